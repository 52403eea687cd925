import { Service, inject } from '@angular/core';
import { Title } from '@angular/platform-browser';

import { UserRecord } from '../models/client/user.record';
import { escapeHtml } from '../utilities/escape.html';

/** The browser's title, and the heading that the header shows. */
@Service()
export class TitleService {
  dashboardHeading = '';
  private readonly title = inject(Title);

  set(name: string): void {
    this.title.setTitle(`LumraFX | ${name}`);
  }

  setDashboardHeader(heading: string): void {
    this.dashboardHeading = heading;
  }

  /** Markup for the header: operators are welcomed on their dashboard. */
  getDashboardHeading(userName: string, role?: string): string {
    const heading = this.dashboardHeading && `<p class="bold-header">${escapeHtml(this.dashboardHeading)}</p>`;
    const onDashboard = location.href.includes('/admin/dashboard');
    if (UserRecord.isLumraAdmin(role) && (onDashboard || !heading)) return `<b>Welcome ${escapeHtml(userName)}</b>`;
    return heading;
  }
}

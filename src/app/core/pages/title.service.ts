import { Service, inject, signal } from '@angular/core';
import { Title } from '@angular/platform-browser';

import { UserRecord } from '@app/core/session/user.record';
import { escapeHtml } from '@app/core/format/escape.html';

/** The browser's title, and the heading shown in the header. */
@Service()
export class TitleService {
  private readonly title = inject(Title);
  private readonly heading = signal('');

  get dashboardHeading(): string {
    return this.heading();
  }

  set(name: string): void {
    this.title.setTitle(`LumraFX | ${name}`);
  }

  setDashboardHeader(heading: string): void {
    this.heading.set(heading);
  }

  /** Markup for the header. Operators are welcomed on their dashboard, and on pages without a heading. */
  getDashboardHeading(userName: string, role?: string): string {
    const heading = this.dashboardHeading && `<p class="bold-header">${escapeHtml(this.dashboardHeading)}</p>`;
    const isOnDashboard = location.href.includes('/admin/dashboard');
    if (UserRecord.isLumraAdmin(role) && (isOnDashboard || !heading)) return `<b>Welcome ${escapeHtml(userName)}</b>`;
    return heading;
  }
}

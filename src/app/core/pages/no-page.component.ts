import { Component, computed, inject, input } from '@angular/core';
import { RouterLink } from '@angular/router';

import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { BrioButtonDirective } from '@brio/button.directive';
import { BrioStateComponent } from '@brio/state.component';
import { TitleService } from './title.service';

/** Shown at an address that has no page, or none for this user. Links to the user's dashboard, or to the sign-in page. */
@Component({
  selector: 'app-no-page',
  imports: [BrioButtonDirective, BrioStateComponent, RouterLink],
  host: { class: 'flex min-h-80 flex-1 flex-col justify-center' },
  template: `
    <br-state isPage [heading]="text().heading" [text]="text().text">
      <a brButton [routerLink]="start().path">{{ start().name }}</a>
    </br-state>
  `,
})
export class NoPageComponent {
  /** Whether the page exists, but isn't open to this user. */
  readonly isClosed = input(false);

  private readonly session = inject(AuthenticatorService);

  protected readonly text = computed(() =>
    this.isClosed()
      ? { heading: 'You can’t open this page', text: 'Your account doesn’t have access to it.' }
      : { heading: 'Page not found', text: 'The address may be misspelt, or the page has moved.' },
  );
  protected readonly start = computed(() => {
    if (!this.session.getToken()) return { path: '/auth/login', name: 'Go to sign-in' };
    return { path: this.session.isAdmin() ? '/admin/dashboard' : '/platform/dashboard', name: 'Go to the dashboard' };
  });

  constructor() {
    inject(TitleService).setDashboardHeader('');
  }
}

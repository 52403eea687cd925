/*
 * Shows a placeholder under the current route's title, with a link to the dashboard of the area
 * that the address belongs to, unless that dashboard is the current address.
 */
import { Component, inject } from '@angular/core';
import { ActivatedRoute, Router, RouterLink } from '@angular/router';

import { BrioButtonDirective } from '@brio/button.directive';
import { BrioStateComponent } from '@brio/state.component';
import { TitleService } from './title.service';

/** Stands where an area is still to come. */
@Component({
  selector: 'app-not-available',
  imports: [BrioButtonDirective, BrioStateComponent, RouterLink],
  host: { class: 'flex flex-1 flex-col justify-center' },
  template: `
    <br-state
      heading="This area is not available yet"
      text="We are still building it. It opens here as soon as it is ready."
    >
      @if (home !== address) {
        <a brButton variant="secondary" [routerLink]="home">Go to dashboard</a>
      }
    </br-state>
  `,
})
export class NotAvailableComponent {
  protected readonly address = inject(Router).url;
  /**
   * Needs `address` to be declared first, as fields are initialised in order. `/admin/cases/team`
   * gives the admin dashboard, and `/profile/settings` the platform one.
   */
  protected readonly home = this.address.startsWith('/admin') ? '/admin/dashboard' : '/platform/dashboard';

  constructor() {
    // A route without a title clears the heading that the previous page set.
    inject(TitleService).setDashboardHeader(inject(ActivatedRoute).snapshot.title ?? '');
  }
}

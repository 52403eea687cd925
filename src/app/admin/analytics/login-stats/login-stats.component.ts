/*
 * Sets the page titles and puts the two login lists in tabs. Each list stands in an ng-template,
 * so Angular creates it only when the tabs render that template, and its constructor then starts
 * its first load.
 */
import { Component, inject } from '@angular/core';

import { TitleService } from '@app/core/pages/title.service';
import { BrioTabDirective } from '@brio/tab.directive';
import { BrioTabsComponent } from '@brio/tabs.component';
import { ClientLoginsComponent } from './client-logins.component';
import { IncorrectLoginsComponent } from './incorrect-logins.component';

/** Client sign-ins and failed attempts. */
@Component({
  selector: 'app-login-stats',
  imports: [BrioTabDirective, BrioTabsComponent, ClientLoginsComponent, IncorrectLoginsComponent],
  host: { class: 'block min-h-0 flex-1 overflow-y-auto px-gutter pt-2 pb-6 text-control' },
  template: `
    <br-tabs label="Logins">
      <br-tab heading="Client logins"
        ><ng-template><app-client-logins /></ng-template
      ></br-tab>
      <br-tab heading="Incorrect logins"
        ><ng-template><app-incorrect-logins /></ng-template
      ></br-tab>
    </br-tabs>
  `,
})
export class LoginStatsComponent {
  constructor() {
    // The service is needed only during creation, when inject is allowed, so a local constant is
    // enough.
    const title = inject(TitleService);
    title.set('Admin - Incorrect Logins');
    title.setDashboardHeader('Logins Stats');
  }
}

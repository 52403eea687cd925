/*
 * Splits billing over two tabs, each with its content in an ng-template, so that a tab's component
 * need not exist before the tab is rendered. Nothing is loaded here, and the current plan's
 * request to open the subscription screen is passed on to the parent.
 */
import { Component, output } from '@angular/core';

import { BillingListComponent } from '@app/domain/subscriptions/billing-list.component';
import { CurrentBillingComponent } from '@app/domain/subscriptions/current-billing.component';
import { BrioTabDirective } from '@brio/tab.directive';
import { BrioTabsComponent } from '@brio/tabs.component';

/** The current plan and the invoices, as a section of the settings. */
@Component({
  selector: 'v-billing',
  imports: [BillingListComponent, BrioTabDirective, BrioTabsComponent, CurrentBillingComponent],
  host: { class: 'block' },
  template: `
    <h2 class="mb-3 text-xl font-black">Billing</h2>
    <br-tabs label="Billing">
      <br-tab heading="Current plan"
        ><ng-template><v-current-billing (openSubscriptionScreen)="openSubscriptionScreen.emit()" /></ng-template
      ></br-tab>
      <br-tab heading="Invoices"
        ><ng-template><v-billing-list /></ng-template
      ></br-tab>
    </br-tabs>
  `,
})
export class BillingComponent {
  /**
   * Carries no value, as the parent decides how the screen is opened.
   */
  readonly openSubscriptionScreen = output();
}

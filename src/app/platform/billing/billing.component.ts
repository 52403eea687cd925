/*
 * Puts the current plan and the invoices on two tabs, and sets both the page title and the
 * dashboard header on creation. The plan tab can ask for the subscription screen, which is opened
 * by navigating away from this page.
 */
import { Component, inject, signal } from '@angular/core';
import { Router } from '@angular/router';

import { TitleService } from '@app/core/pages/title.service';
import { BillingListComponent } from '@app/domain/subscriptions/billing-list.component';
import { CurrentBillingComponent } from '@app/domain/subscriptions/current-billing.component';
import { BrioTabDirective } from '@brio/tab.directive';
import { BrioTabsComponent } from '@brio/tabs.component';

/** The company's current plan and its invoices. */
@Component({
  selector: 'app-billing',
  imports: [BillingListComponent, BrioTabDirective, BrioTabsComponent, CurrentBillingComponent],
  host: { class: 'block flex-1 px-gutter pt-2 pb-6 md:min-h-0 md:overflow-y-auto' },
  template: `
    <br-tabs label="Billing" [(active)]="activeTab">
      <br-tab id="currentBilling" heading="Current plan"
        ><ng-template><current-billing (openSubscriptionScreen)="openPlans()" /></ng-template
      ></br-tab>
      <br-tab id="previousBillings" heading="Invoices"
        ><ng-template><app-previous-billing /></ng-template
      ></br-tab>
    </br-tabs>
  `,
})
export class BillingComponent {
  /**
   * Must equal the id of a tab in the template. The binding is two-way, so choosing the other tab
   * writes its id, previousBillings, back here.
   */
  protected readonly activeTab = signal<string | number | undefined>('currentBilling');
  private readonly router = inject(Router);

  constructor() {
    const titles = inject(TitleService);
    titles.set('Billings');
    titles.setDashboardHeader('Billing');
  }

  /**
   * The path is absolute, so it works wherever this page is mounted.
   */
  protected openPlans(): void {
    void this.router.navigateByUrl('/platform/subscriptions');
  }
}

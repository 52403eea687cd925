/*
 * Shows the client's referrals under fixed page titles, and on creation reports its single tab to
 * analytics and to the store.
 */
import { Component, inject } from '@angular/core';
import { Store } from '@ngrx/store';

import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { TitleService } from '@app/core/pages/title.service';
import { BusinessReferralsComponent } from '@app/domain/referrals/business-referrals.component';
import { setActiveTab } from '@app/domain/referrals/management.action';

/** The businesses that the client has referred. */
@Component({
  selector: 'app-management',
  imports: [BusinessReferralsComponent],
  host: { class: 'flex flex-1 flex-col md:min-h-0' },
  template: '<app-business-referrals />',
})
export class ManagementComponent {
  private readonly store = inject(Store);
  private readonly analytics = inject(GoogleAnalytics);
  /**
   * Analytics receive the whole entry, the store only its `id`.
   */
  protected readonly tabsetData = [{ id: 1, heading: 'Referrals' }];

  constructor() {
    const titles = inject(TitleService);
    titles.set('Referrals');
    titles.setDashboardHeader('Referrals');
    // A single tab needs no tab strip, but analytics identify the page by its tabs.
    this.changeTab(this.tabsetData[0]);
  }

  /**
   * The constructor can call this because field initializers run before its body, so `store`,
   * `analytics` and `tabsetData` are set by then.
   */
  private changeTab(tab: { id: number; heading: string }): void {
    this.analytics.selectTab(tab);
    this.store.dispatch(setActiveTab({ tab: tab.id }));
  }
}

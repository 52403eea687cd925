/*
 * Combines the referral link, the toolbar and the paged list, and reports what the user does to
 * analytics. Requests to load, refresh, export or turn the page go to one ReferralFilters object,
 * while the list itself is read from the store, so those calls return nothing that's used here.
 * The constructor asks for the first load. Users who may not write referrals don't get the buttons
 * to invite, but keep everything else.
 */
import { Component, inject } from '@angular/core';
import { Store } from '@ngrx/store';

import { GA_CATEGORY, GA_EVENTS, GA_LABEL } from '@app/core/analytics/ga.tracker';
import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioPaginationComponent } from '@brio/pagination.component';
import { BrioStateComponent } from '@brio/state.component';
import { ReferralFilters } from './referral.filters';
import { BusinessReferralsListComponent } from './business-referrals-list.component';
import { getReferrals } from './management.feature';
import { ReferralLinkComponent } from './referral-link.component';
import { ReferralModalService } from './referral.modal.service';

/** The client's referral link, and the businesses they have referred. */
@Component({
  selector: 'app-business-referrals',
  imports: [
    BrioButtonComponent,
    BrioIconButtonComponent,
    BrioPaginationComponent,
    BrioStateComponent,
    BusinessReferralsListComponent,
    ReferralLinkComponent,
  ],
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  template: `
    <div class="flex flex-wrap items-center gap-3 px-gutter py-4">
      <app-referral-link class="mr-auto w-full max-w-120" (copied)="copyToClipboard()" />
      <span class="flex items-center gap-1 max-md:w-full">
        <br-icon-button label="Refresh" icon="refresh" (onClick)="refresh()" />
        <br-button class="max-md:mr-auto" variant="quiet" icon="download" label="Export" (onClick)="export()" />
        @if (canInvite) {
          <br-button class="ml-2 max-md:hidden" icon="add" label="Refer a business" (onClick)="referToBusiness()" />
        }
      </span>
    </div>
    <app-business-referrals-list [referrals]="referrals()" (retry)="referralActions.refresh()">
      <br-state
        whenEmpty
        icon="redeem"
        heading="No referrals yet"
        text="Refer a business: once it is a verified customer, you both earn. It will appear here with its status."
      >
        @if (canInvite) {
          <br-button variant="secondary" icon="add" label="Refer a business" (onClick)="referToBusiness()" />
        }
      </br-state>
    </app-business-referrals-list>
    @if (referrals().total > 10 && !referrals().error) {
      <br-pagination
        class="border-t border-line px-gutter py-3"
        label="Pages of referrals"
        [page]="referralActions.page()"
        [pageSize]="referralActions.pageSize()"
        [pageSizes]="pageSizes"
        [total]="referrals().total"
        (pageChange)="onPageChange($event)"
        (pageSizeChange)="pageSizeChanged($event)"
      />
    }
    @if (canInvite) {
      <div class="br-bar md:hidden">
        <br-button size="lg" icon="add" label="Refer a business" (onClick)="referToBusiness()" />
      </div>
    }
  `,
})
export class BusinessReferralsComponent {
  private readonly analytics = inject(GoogleAnalytics);
  private readonly panels = inject(ReferralModalService);
  /**
   * Checked once, when the component is created, so a permission that changes later has no effect
   * on the open page. It governs the button in the toolbar, in the empty list and in the bar on
   * phones.
   */
  protected readonly canInvite = inject(AppDataService).checkIfPermissionExist(CorePermission.writeReferralsMenu);
  protected readonly referralActions = new ReferralFilters();
  protected readonly referrals = inject(Store).selectSignal(getReferrals);
  /**
   * The smallest size matches the template's check for more than 10 referrals: 10 fit on one page
   * at any size, so the pagination is left out, and it appears from the 11th.
   */
  protected readonly pageSizes = [10, 25, 50].map((value) => ({ value }));

  constructor() {
    // Without this call, the page wouldn't request any referrals until the user refreshes it.
    this.referralActions.load();
  }

  /**
   * Only records that the link component reported a copy; nothing is written to the clipboard
   * here.
   */
  protected copyToClipboard(): void {
    this.trackGA(GA_CATEGORY.CLICK_REFERRAL_LINK);
  }

  /** Reloads the list when the panel closes, to show the new invitation. */
  protected referToBusiness(): void {
    this.trackGA(GA_CATEGORY.REFER_A_NEW_BUSINESS);
    this.panels.invite();
    // Has to come after invite(), to get the reference to the panel just opened. The result isn't
    // looked at, so closing the panel without inviting anyone reloads the list too.
    this.panels.bsModalRef?.closed.subscribe(() => this.referralActions.refresh());
  }

  /**
   * For the toolbar button. The table's retry calls referralActions.refresh() directly, so it
   * isn't tracked.
   */
  protected refresh(): void {
    this.trackGA(GA_CATEGORY.REFRESH_REFERRAL_);
    this.referralActions.refresh();
  }

  protected export(): void {
    this.trackGA(GA_CATEGORY.EXPORT_REFERRAL);
    this.referralActions.export();
  }

  protected onPageChange(page: number): void {
    this.trackGA(GA_CATEGORY.PAGE_CHANGE);
    this.referralActions.setPage(page);
  }

  protected pageSizeChanged(size: number): void {
    this.trackGA(GA_CATEGORY.PAGE_SIZE_CHANGE);
    this.referralActions.setPageSize(size);
  }

  /**
   * Only the category differs between actions. The event and label are fixed, so even a change of
   * page is recorded as a click on the referral screen.
   */
  private trackGA(category: string): void {
    this.analytics.trackEvent(category, GA_EVENTS.CLICK, GA_LABEL.REFERRAL_SCREEN);
  }
}

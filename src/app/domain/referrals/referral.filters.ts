import { inject } from '@angular/core';
import { Store } from '@ngrx/store';

import type { PanelHandle } from '@brio/panel.service';
import { ReportService } from '@app/domain/history/report.service';
import { type ReferralQuery, loadReferrals, refreshReferrals, setPageNumber, setPageSize } from './management.action';
import { getCurrentPageNumber, getCurrentPageSize } from './management.feature';

/** Selects which of the client's referrals are shown. All screens share the page and page size, through the store. */
export class ReferralFilters {
  private readonly store = inject(Store);
  private readonly reports = inject(ReportService);
  readonly page = this.store.selectSignal(getCurrentPageNumber);
  readonly pageSize = this.store.selectSignal(getCurrentPageSize);
  /** The last report panel that was opened. */
  bsModalRef?: PanelHandle;

  load(): void {
    this.store.dispatch(loadReferrals(this.transformParameters()));
  }

  refresh(): void {
    this.store.dispatch(refreshReferrals(this.transformParameters()));
  }

  setPage(page: number): void {
    this.store.dispatch(setPageNumber({ page }));
    this.refresh();
  }

  setPageSize(size: number): void {
    this.store.dispatch(setPageSize({ size }));
    this.refresh();
  }

  /** Requests a report of all referrals, whatever page is shown. */
  export(): void {
    this.bsModalRef = this.reports.request('Referral Report', null);
  }

  transformParameters(): ReferralQuery {
    return { customPageSize: this.pageSize(), page: this.page(), listAll: false };
  }
}

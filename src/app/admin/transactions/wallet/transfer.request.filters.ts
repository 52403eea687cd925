import { computed, effect, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Actions, ofType } from '@ngrx/effects';
import { Store } from '@ngrx/store';
import { endOfDay, startOfDay } from 'date-fns';
import { firstValueFrom } from 'rxjs';

import { RowsPage } from '@app/core/lists/rows.page';
import type { ReportPayload } from '@app/domain/history/report.service';
import { AdminService } from '@app/domain/people/admin.service';
import type { TransferRequest, TransferType } from '@app/domain/wallets/transfer.request';
import type { BrioDateRange } from '@brio/date-range.component';
import { getItems, setRequests, updateRequest } from './admin.wallets.feature';

export type RequestListType = 'add-funds' | 'wallet-to-wallet' | 'wallet-payments' | 'wallet-freeze';

const listByType: Partial<Record<TransferType, RequestListType>> = {
  'admin-initiated': 'wallet-payments',
  wallet_to_account: 'wallet-payments',
  card_issuing: 'wallet-payments',
  card_withdrawal: 'wallet-payments',
  wallet_deduction: 'wallet-payments',
  wallet_to_wallet: 'wallet-to-wallet',
  freeze: 'wallet-freeze',
};
/** The list that a request belongs to, and whose permissions apply to it. */
export const listOf = ({ type }: Pick<TransferRequest, 'type'>): RequestListType => listByType[type] ?? 'add-funds';

export interface RequestParams {
  searchQuery: string;
  type: RequestListType | '';
  /** Empty for all states. */
  state: string;
  days: BrioDateRange;
  currencyId: readonly (number | string)[];
  transactionType: TransferType | null;
}

export const defaultParams: RequestParams = {
  searchQuery: '',
  type: '',
  state: 'requested',
  days: { from: null, to: null },
  currencyId: [],
  transactionType: null,
};

const reports: Record<RequestListType, string> = {
  'add-funds': 'Wallet - Add Fund Requests',
  'wallet-to-wallet': 'Wallet - Wallet To Wallet Transfer Requests',
  'wallet-payments': 'Wallet - Wallet Payment Requests',
  'wallet-freeze': 'Wallet - Wallet Freeze Requests',
};

/** Whole days in the operator's time zone. */
const bounds = ({ from, to }: BrioDateRange) => ({
  dateFrom: from && startOfDay(from).getTime(),
  dateTo: to && endOfDay(to).getTime(),
});

/** The query for the back end, without the filters that are not set. */
export function transformParameters(
  { page, customPageSize }: { page: number; customPageSize: number },
  { days, currencyId, ...params }: RequestParams,
): Record<string, unknown> {
  const activeFilters = Object.entries({ ...params, ...bounds(days), currencyId: currencyId.join(',') });
  return { customPageSize, page, listAll: false, ...Object.fromEntries(activeFilters.filter(([, value]) => !!value)) };
}

export function reportOf({ type, searchQuery, state, days }: RequestParams): ReportPayload {
  return {
    email: null,
    format: 'CSV',
    type: type && reports[type],
    dateFilters: { listAll: true, ...bounds(days) },
    pageFilters: { listAllPages: true },
    whereQueryFilters: { search: searchQuery, state },
    ordering: [],
    ip: false,
  };
}

/** A list of wallet requests. Its rows are in the store, where the side panel changes them too. */
export class TransferRequestFilters extends RowsPage<TransferRequest> {
  readonly requestParams = signal(defaultParams);
  private readonly items: () => TransferRequest[] | undefined;
  /** `null` until this list has loaded, as the store may hold the rows of another one. */
  readonly shown = computed(() => (this.rows() ? this.items() : null));

  constructor() {
    const admin = inject(AdminService);
    const store = inject(Store);
    super((query) => firstValueFrom(admin.getTransferRequests(transformParameters(query, this.requestParams()))));
    this.items = store.selectSignal(getItems);
    effect(() => {
      const requests = this.rows();
      if (requests) store.dispatch(setRequests({ requests: [...requests] }));
    });
    // A response from before the change would undo it on screen.
    inject(Actions)
      .pipe(ofType(updateRequest), takeUntilDestroyed())
      .subscribe(() => {
        if (this.loading()) void this.reload();
      });
  }

  /** Applies the filters, starting from page 1. */
  applyFilters(change: Partial<RequestParams>): void {
    this.requestParams.update((params) => ({ ...params, ...change }));
    void this.restart();
  }
}

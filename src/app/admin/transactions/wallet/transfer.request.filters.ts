import { computed, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import type { BrioDateRange } from '@brio/date-range.component';
import { RowsPage } from '@app/core/lists/rows.page';
import type { AdminService } from '@app/domain/people/admin.service';
import type { TransferRequest } from '@app/domain/wallets/transfer.request';
import { boundsOf } from '../orders/order.filters';

export type RequestListType = 'add-funds' | 'wallet-to-wallet' | 'wallet-payments' | 'wallet-freeze';

export interface RequestParams {
  searchQuery: string;
  /** Empty for all. */
  state: string;
  days: BrioDateRange;
  currencyId: readonly number[];
  transactionType: string | null;
}

const states = [
  { name: 'Requested', value: 'requested' },
  { name: 'Disputed', value: 'disputed' },
  { name: 'Completed', value: 'completed' },
  { name: 'Refunded', value: 'refunded' },
  { name: 'Archived', value: 'archived' },
  { name: 'Assigned', value: 'assignedToMe' },
  { name: 'Scheduled', value: 'scheduled' },
];

/** Transfers between wallets need no operator as a rule, so their list begins with all. */
export const statesOf = (type: RequestListType) =>
  type === 'wallet-to-wallet' ? [{ name: 'All', value: '' }, ...states] : states;

export const fundingKinds = [
  { name: 'Account To Wallet', value: 'account_to_wallet' },
  { name: 'IBAN To Wallet', value: 'iban_to_wallet' },
  { name: 'Card To Wallet', value: 'card_to_wallet' },
  { name: 'Bank Account To Wallet', value: 'bank_account_to_wallet' },
];

export const startOf = (type: RequestListType): RequestParams => ({
  ...{ searchQuery: '', state: statesOf(type)[0].value, days: { from: null, to: null } },
  ...{ currencyId: [], transactionType: null },
});

/** The filters as the back end is asked. */
export function transformParameters(type: RequestListType, params: RequestParams): object {
  const { days, currencyId, ...texts } = params;
  const given = { type, ...texts, ...boundsOf(days), currencyId: currencyId.length ? [...currencyId] : null };
  return { listAll: false, ...Object.fromEntries(Object.entries(given).filter(([, value]) => value)) };
}

/** One list of requests to move the money of wallets, with what narrows it. */
export class TransferRequestFilters extends RowsPage<TransferRequest> {
  readonly requestParams = signal<RequestParams>({ ...startOf('add-funds') });
  readonly isFiltered = computed(() => {
    const ofState = ({ state: _, ...others }: RequestParams) => JSON.stringify(others);
    return ofState(this.requestParams()) !== ofState(startOf(this.type));
  });

  constructor(
    admin: AdminService,
    readonly type: RequestListType,
  ) {
    super((page) =>
      firstValueFrom(admin.getTransferRequests({ ...page, ...transformParameters(this.type, this.requestParams()) })),
    );
    this.requestParams.set(startOf(type));
  }

  narrow(changes: Partial<RequestParams>): void {
    this.requestParams.update((params) => ({ ...params, ...changes }));
    void this.show(1);
  }

  /** Leaves the state, which is no filter but the list that was opened. */
  clear(): void {
    this.narrow({ ...startOf(this.type), state: this.requestParams().state });
  }
}

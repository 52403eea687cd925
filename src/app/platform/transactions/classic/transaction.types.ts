import type { BrioOption } from '@brio/select.component';

/** The kinds of lists in the transaction history. */
export type ListType = 'lumra-rate' | 'marketplace' | 'e-wallet' | 'bank-accounts';

/** The types that each list can be filtered by. */
export const transactionTypes: Record<ListType, BrioOption<string>[]> = {
  'lumra-rate': [
    { name: 'Awaiting funds transfer verification', value: 'inward_remittance_pending' },
    { name: 'Funds transferred have been disputed', value: 'inward_remittance_disputed' },
    { name: 'Transfer to recipient pending', value: 'inward_remittance_confirmed' },
    { name: 'Transfer to recipient disputed', value: 'outward_remittance_disputed' },
    { name: 'Funds transferred to the recipient', value: 'outward_remittance_complete' },
    { name: 'Funds yet to be transferred to Lumra', value: 'order_placed' },
    { name: 'Refunded', value: 'refunded' },
    { name: 'Cancelled', value: 'cancelled' },
  ],
  marketplace: [
    { name: 'Pending', value: 'pending' },
    { name: 'Partial', value: 'partial' },
    { name: 'Incomplete', value: 'incomplete' },
    { name: 'Completed', value: 'complete' },
  ],
  'e-wallet': [
    { name: 'Withdrawal', value: 'withdrawal' },
    { name: 'Deposit', value: 'deposit' },
  ],
  'bank-accounts': [],
};

/** The back end's filters for a type. Orders that aren't paid yet are found by `status` alone. */
export function filtersOfType(type: string): { status: string; transactionState: string } {
  if (type === 'order_placed') return { status: type, transactionState: '' };
  return { status: type === 'inward_remittance_pending' ? 'deposit_recorded' : '', transactionState: type };
}

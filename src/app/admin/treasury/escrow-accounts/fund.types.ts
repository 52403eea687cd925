import type { FundType } from '@app/domain/wallets/recipient';

/** What clients' payments into an account are for. */
export const fundTypes: { name: string; value: FundType }[] = [
  { name: 'Wallets', value: 'wallets' },
  { name: 'Exchange', value: 'exchange' },
];

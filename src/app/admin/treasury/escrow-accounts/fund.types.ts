import type { FundType } from '@app/domain/wallets/recipient';

/** What clients pay for into an account. */
export const fundTypes: { name: string; value: FundType }[] = [
  { name: 'Wallets', value: 'wallets' },
  { name: 'Exchange', value: 'exchange' },
];

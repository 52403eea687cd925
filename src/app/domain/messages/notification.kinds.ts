/*
 * Gives each kind of record its display name and icon, both for showing notifications and for
 * building filter options.
 */
import type { IconName } from '@brio/icon-names';

/** What notifications are about, by the `referenceToEntity` of their records. */
const kinds = {
  accounts: { name: 'Recipients', icon: 'groups' },
  orders: { name: 'Orders', icon: 'currency_exchange' },
  offers: { name: 'Bids', icon: 'currency_exchange' },
  requests: { name: 'Fund Requests', icon: 'account_balance_wallet' },
  users: { name: 'Profile', icon: 'domain' },
  'reporting-requests': { name: 'Reports', icon: 'mail' },
} satisfies Record<string, { name: string; icon: IconName }>;

type Kind = keyof typeof kinds;

/**
 * An unknown, `null` or missing entity gets "Other" with the mail icon, so callers needn't check
 * first. For example, `offers` gives "Bids".
 */
export function kindOf(entity?: string | null): { name: string; icon: IconName } {
  return kinds[entity as Kind] ?? { name: 'Other', icon: 'mail' };
}

/** Filter options: "All", then the given kinds. */
export const kindOptions = (...selected: Kind[]): { name: string; value: string }[] => [
  { name: 'All', value: '' },
  ...selected.map((value) => ({ name: kinds[value].name, value })),
];

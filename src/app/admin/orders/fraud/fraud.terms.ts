export const fraudLosses = [
  { name: 'Client', value: 'client' },
  { name: 'Lumra', value: 'lumra' },
  { name: 'Partner bank', value: 'bank' },
];

export const fraudReasons = [
  { name: 'Fraud', value: 'fraud' },
  { name: 'Payment scam', value: 'payment_scam' },
  { name: 'Account takeover', value: 'account_takeover' },
  { name: 'Money laundering', value: 'money_laundering' },
];

/** Returns an option's display name, or the value itself if it's unknown. */
export const nameOf = (options: { name: string; value: string }[], value: string): string =>
  options.find((option) => option.value === value)?.name ?? value;

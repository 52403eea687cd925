/*
 * Turns an account into labelled rows for a payer, and rows into plain text for copying.
 * `accountLines` picks the rows by provider and puts the account name before them and the bank
 * address after them. `notesOf` is a separate lookup, and its result isn't added to the rows.
 */
import { accountAdditionalDetails } from './account.notes';
import type { VirtualAccount } from './wallet';

export interface AccountLine {
  label: string;
  value: string;
  /** Copied instead of the value, in the format that other forms accept. */
  copyText?: string;
  /** A reminder shown below the value. */
  note?: string;
}

/** The partner's notes on an account. */
export function notesOf({ provider, accountMode }: VirtualAccount, currencyName?: string) {
  // Without a `currencyName` nothing matches, as each note has a currency.
  return accountAdditionalDetails.findLast(
    (note) => note.vendor === provider && note.local_or_global === accountMode && note.currency === currencyName,
  );
}

/** The details that a payer needs, with the partner's names for them. */
export function accountLines(account: VirtualAccount, bankAddress = ''): AccountLine[] {
  const { provider = '', accountMode, name, sortCode, accountNumber, iban, metadata } = account;
  // Any mode other than "LOCAL", even a missing one, gets the international rows.
  const isLocalClearbank = provider === 'Clearbank' && accountMode === 'LOCAL';
  const linesByProvider: Record<string, [string, string | undefined][]> = {
    Clearbank: isLocalClearbank
      ? [
          ['Recipient Sort Code', sortCode],
          ['Account Number', accountNumber],
          ['Bank', provider],
        ]
      : [
          ['Recipient BIC', 'CLRBGB22'],
          ['IBAN', iban],
          ['Bank', provider],
          ['Intermediary BIC', 'CHASGB2L'],
        ],
    CFSB: [
      ['ACH Routing Code', sortCode],
      ['Account Number', accountNumber],
      ['Wire Routing Number', metadata?.secondarySortCode],
      ['Bank', 'Community Federal Savings Bank'],
    ],
    Providus: [
      ['Account Number', accountNumber],
      ['Bank', 'Providus Bank'],
    ],
  };
  // Used for a provider without an entry above, and for an account without a provider.
  const defaultLines: [string, string | undefined][] = [
    ['Recipient BIC', sortCode],
    ['IBAN', accountNumber],
    ['Bank', provider],
  ];
  return [
    ['Account Name', name] as const,
    ...(linesByProvider[provider] ?? defaultLines),
    ['Bank Address', bankAddress] as const,
  ].map(([label, value]) => ({ label, value: value ?? '' }));
}

/**
 * Keeps rows with an empty value, which give a label with nothing after it, so callers that don't
 * want them filter first.
 */
export function linesToText(lines: readonly AccountLine[]): string {
  return lines.map(({ label, value }) => `${label}: ${value}`).join('\n');
}

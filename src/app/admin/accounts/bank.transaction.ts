/*
 * Turns transactions and counterparties of different shapes into short labels for a list. Both
 * functions are pure and answer with a placeholder, 'NA' or '-NA-', if nothing fits.
 */
import type { BankTransaction } from '@app/domain/wallets/wallet';

/** A transaction as reported by the bank, as requested for a payment, or as booked by the platform. */
export type AnyBankTransaction = Partial<BankTransaction> & {
  requestedPaymentMethod?: string;
  /** The reference in the platform's own books. */
  reference?: string;
};

/**
 * Keyed by the first two characters of a reference; upper and lower case differ.
 */
const kinds: Record<string, string> = {
  EN: 'Exchange Now',
  EL: 'Exchange Later',
  WR: 'Withdrawal',
  MT: 'Manual Transfer',
  FR: 'Frozen',
};
const directions: Record<string, string> = { CRDT: 'Pay in', DBIT: 'Pay out' };

export function getTransactionType(transaction: AnyBankTransaction): string {
  const { requestedPaymentMethod, currency, reference, transactionReference, debitCreditCode } = transaction;
  if (requestedPaymentMethod) return requestedPaymentMethod === 'Wire Payment' ? 'Pay out' : 'Wallet Topup';
  // With a currency only `reference` counts, and `transactionReference` isn't used even if
  // `reference` is missing.
  const bookedReference = currency ? reference : transactionReference;
  if (!bookedReference) return 'NA';
  // 'WR-1' gives 'Withdrawal'. 'XX-1' has no kind, so 'CRDT' makes it 'Pay in', and without a
  // direction it is 'NA'.
  return kinds[bookedReference.slice(0, 2)] ?? directions[debitCreditCode ?? ''] ?? 'NA';
}

interface Identification {
  accountNumber?: string;
  sortCode?: string;
  accountIdentifiers?: { identifier: string }[];
}

export function getCounterpartDetails(identification?: Identification | string | null): string {
  if (!identification || typeof identification === 'string') return '-NA-';
  const { accountNumber, sortCode, accountIdentifiers } = identification;
  // Cuts the sort code into pairs: '123456' becomes '12-34-56'.
  if (accountNumber && sortCode)
    return `${accountNumber}, ${[0, 2, 4].map((start) => sortCode.slice(start, start + 2)).join('-')}`;
  return accountIdentifiers?.[0]?.identifier ?? '-NA-';
}

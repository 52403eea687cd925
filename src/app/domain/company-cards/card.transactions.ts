import { moneyText } from '@app/core/format/amount';
import type { CardTransaction } from './corporate.card';
import { ECartaISOServiceName } from './lumra.cards';

/** Whether a transaction returned money to the card; `null` if it's neither a payment nor a reversal. */
export function isCredited(isoServiceName: string): boolean | null {
  switch (isoServiceName) {
    case ECartaISOServiceName.ONLINE_AUTHORIZATION:
    case ECartaISOServiceName.ONLINE_AUTHORIZATION_ADVICE:
      return false;
    case ECartaISOServiceName.ONLINE_AUTHORIZATION_REVERSAL:
      return true;
    default:
      return null;
  }
}

/** Parses the processor's format: a letter, then the amount in hundredths, such as "D000000012345" for 123.45. */
export function parseTransactionAmount(amount: string): number {
  const digits = amount.slice(1);
  return parseFloat(`${digits.slice(0, -2)}.${digits.slice(-2)}`);
}

/** The billed amount, or the transaction amount if there is none. */
export function amountOfTransaction(transaction: CardTransaction) {
  const { cardholderBillingAmount, transactionAmount, currency, transactionState } = transaction;
  const credited = isCredited(transactionState);
  return {
    text: moneyText('', parseTransactionAmount(cardholderBillingAmount || transactionAmount || '')),
    code: currency?.currencyName,
    direction: credited === null ? null : credited ? ('in' as const) : ('out' as const),
  };
}

import { moneyText } from '@app/core/format/amount';
import type { CardTransaction } from './corporate.card';
import { ECartaISOServiceName } from './lumra.cards';

/** Whether money came back to the card; null for what is neither. */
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

/** The processor writes a mark, then the amount in hundredths. */
export function parseTransactionAmount(amount: string): number {
  const digits = amount.slice(1);
  return parseFloat(`${digits.slice(0, -2)}.${digits.slice(-2)}`);
}

/** What the card's holder was billed, or else the amount of the transaction, as lists show it. */
export function amountOfTransaction(transaction: CardTransaction) {
  const { cardholderBillingAmount, transactionAmount, currency, transactionState } = transaction;
  const credited = isCredited(transactionState);
  return {
    text: moneyText('', parseTransactionAmount(cardholderBillingAmount || transactionAmount || '')),
    code: currency?.currencyName,
    direction: credited === null ? null : credited ? ('in' as const) : ('out' as const),
  };
}

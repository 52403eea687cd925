import { partners } from '@app/domain/banks/partners';
import type { Currency } from '@app/domain/currencies/currency';
import type { Order } from '@app/domain/orders/order';
import { isPaidOut as isOrderPaidOut } from '@app/domain/orders/order.rules';
import type { Recipient } from '@app/domain/wallets/recipient';

export const handlingBanks = partners.flatMap(({ name, notificationName }) =>
  notificationName ? [{ name, value: notificationName }] : [],
);

/** An exchange order or another request with a payout. */
export interface PayoutRecord {
  reference: string;
  status?: string;
  state?: string;
  transactionState?: string;
  amountTo?: number | string;
  currencyTo?: Partial<Currency>;
  depositAccount?: Recipient | null;
  amount?: number | string;
  currency?: Partial<Currency>;
  account?: Recipient | null;
}

/** The amount paid out, and its receiver. An exchange pays out another currency than it takes in. */
export function payoutOf(order: PayoutRecord) {
  const isExchange = order.reference.startsWith('EN');
  const account = isExchange ? order.depositAccount : order.account;
  return {
    amount: isExchange ? order.amountTo : order.amount,
    currency: (isExchange ? order.currencyTo : order.currency)?.currencyName,
    receiver: {
      accountNumber: account?.accountNumber,
      name: account?.beneficiaryCompanyName,
      bankCode: account?.nationalId,
      isOperatingAc: false,
    },
  };
}

/** Whether the record already shows the payout that the notice reports. */
export const isPaidOut = (order: PayoutRecord): boolean =>
  order.state === 'completed' || isOrderPaidOut(order as Order);

import { readAmount } from '@app/core/format/amount';
import { readDate } from '@app/core/format/read.date';
import { type CurrencyAmount, refundableAmountsOfRequest } from '@app/domain/wallets/refunds';
import { isPayout } from '@app/domain/wallets/request.rules';
import type { TransferRequest } from '@app/domain/wallets/transfer.request';
import type { Order, OrderTransaction } from './order';
import { hasOpenMoney } from './order.rules';
import { refundableAmountsOfOrder } from './refund';

/** Money that has left the platform, and its destination. */
export interface SentPayout extends CurrencyAmount {
  /** When the money left, if recorded. */
  at?: string;
  account?: OrderTransaction['accountTo'];
  /** The vendor or bank that carried out the payout. */
  partner?: string;
}
/** A payout of an order, with the recorded transaction and its IDs. */
export interface SentOrderPayout extends SentPayout {
  movement: OrderTransaction;
}

/** Where the money of a payment is. */
export interface MoneyLocation<Payout extends SentPayout = SentPayout> {
  /** Oldest first. `undefined` while unknown: money may have left. */
  payouts?: readonly Payout[];
  /**
   * The amount known to be here, neither paid out nor refunded. Once money has left, only its bank knows whether it has come
   * back, even if the payout is disputed, so nothing counts as here.
   */
  onPlatform?: CurrencyAmount;
}

const timeOf = ({ createdAt }: OrderTransaction) => (createdAt ? readDate(createdAt).getTime() || 0 : 0);

/** Only an order's transactions show whether money has left, not its state. Pass nothing while they load or if that failed. */
export function moneyOfOrder(
  order: Order,
  movements: readonly OrderTransaction[] | null | undefined,
): MoneyLocation<SentOrderPayout> {
  const payouts = movements
    ?.filter(({ mode }) => mode === 'escrow_to_user')
    .toSorted((a, b) => timeOf(a) - timeOf(b))
    .map((movement) => ({
      at: movement.createdAt,
      amount: movement.amount ?? order.amountTo,
      currency: order.currencyTo,
      account: movement.accountTo,
      partner: movement.paymentGateway || movement.accountFrom?.bankName || undefined,
      movement,
    }));
  return {
    payouts,
    ...(payouts?.length === 0 && hasOpenMoney(order) && { onPlatform: refundableAmountsOfOrder(order)[0] }),
  };
}

const ACKNOWLEDGED = 'Acknowledge Wallet Request';

/** The audit entry that shows who completed a request, and when. */
export const completionOf = ({ audits }: Pick<TransferRequest, 'audits'>) =>
  audits?.find(({ subType }) => subType === ACKNOWLEDGED);

/** Where the money of a wallet request is. Once a payout is refunded, only its audits show whether the money had left. */
export function moneyOfRequest(request: TransferRequest): MoneyLocation {
  const { state, amount, currency, account, archive } = request;
  const completion = completionOf(request);
  const isOutgoing = isPayout(request);
  const isSent = isOutgoing && (state === 'completed' || !!completion);
  // An empty list of audits may arrive as `null`.
  const isKnown = !isOutgoing || isSent || 'audits' in request || state === 'requested' || state === 'disputed';
  const [remaining] = refundableAmountsOfRequest(request);
  const isOnPlatform = isOutgoing && isKnown && !isSent && !archive && readAmount(remaining.amount) > 0;
  return {
    payouts: isSent ? [{ at: completion?.createdAt, amount, currency, account }] : isKnown ? [] : undefined,
    ...(isOnPlatform && { onPlatform: remaining }),
  };
}

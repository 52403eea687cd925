import { readAmount } from '@app/core/format/amount';
import { readDate } from '@app/core/format/read.date';
import { type RefundPair, refundPairsOf } from '@app/domain/wallets/refunds';
import { isPayout } from '@app/domain/wallets/request.rules';
import type { TransferRequest } from '@app/domain/wallets/transfer.request';
import type { Order, OrderTransaction } from './order';
import { hasOpenMoney, isPayInReceived } from './order.rules';
import { refundPairs } from './refund';

/** Money that has left the platform, and where to. */
export interface MadePayout extends RefundPair {
  /** When, as far as that was written down. */
  at?: string;
  account?: OrderTransaction['accountTo'];
  /** The vendor or the bank that has carried it. */
  partner?: string;
}
/** Of an order, as it was written down too, with its IDs. */
export interface OrderPayoutMade extends MadePayout {
  movement: OrderTransaction;
}

/** Where the money of a payment is. */
export interface MoneyPlace<Payout extends MadePayout = MadePayout> {
  /** What the client has paid for it, once that has come in. */
  cameIn?: RefundPair;
  /** The newest last. Nothing while nobody knows: then money may have left. */
  payouts?: readonly Payout[];
  refunded: readonly RefundPair[];
  /**
   * What is known to be here, and neither paid on nor given back. Of money that has left, nobody but its bank can tell whether
   * it has come back, also where its payout is disputed: then there is nothing here.
   */
  here?: RefundPair;
}

const whenOf = ({ createdAt }: OrderTransaction) => (createdAt ? readDate(createdAt).getTime() || 0 : 0);

/** The state of an order does not tell it: only its movements do. While they load, or did not, they are nothing. */
export function moneyOfOrder(
  order: Order,
  movements: readonly OrderTransaction[] | null | undefined,
): MoneyPlace<OrderPayoutMade> {
  const payouts = movements
    ?.filter(({ mode }) => mode === 'escrow_to_user')
    .toSorted((one, other) => whenOf(one) - whenOf(other))
    .map((movement) => ({
      at: movement.createdAt,
      amount: movement.amount ?? order.amountTo,
      currency: order.currencyTo,
      account: movement.accountTo,
      partner: movement.paymentGateway || movement.accountFrom?.bankName || undefined,
      movement,
    }));
  return {
    ...(isPayInReceived(order) && { cameIn: { amount: order.amountFrom, currency: order.currencyFrom } }),
    payouts,
    refunded: order.refunds ?? [],
    ...(payouts?.length === 0 && hasOpenMoney(order) && { here: refundPairs(order)[0] }),
  };
}

const ACKNOWLEDGED = 'Acknowledge Wallet Request';

/** Who has completed a request, and when. */
export const completionOf = ({ audits }: Pick<TransferRequest, 'audits'>) =>
  audits?.find(({ subType }) => subType === ACKNOWLEDGED);

/** The same of a wallet's payout. Once it is refunded, only what operators have done about it tells whether it had left. */
export function moneyOfRequest(request: TransferRequest): MoneyPlace {
  const { state, amount, currency, account, refunds = [], audits, archive } = request;
  const completion = completionOf(request);
  const isOut = isPayout(request);
  const isSent = isOut && (state === 'completed' || !!completion);
  const isKnown = !isOut || isSent || !!audits || state === 'requested' || state === 'disputed';
  const [left] = refundPairsOf(request);
  const isHere = isOut && isKnown && !isSent && !archive && readAmount(left.amount) > 0;
  return {
    cameIn: { amount, currency },
    payouts: isSent ? [{ at: completion?.createdAt, amount, currency, account }] : isKnown ? [] : undefined,
    refunded: refunds,
    ...(isHere && { here: left }),
  };
}

import type { TransferRequest, TransferState } from '@app/domain/wallets/transfer.request';
import { refundOfRequest, type RefundStanding } from '@app/domain/wallets/refunds';
import type { Order, OrderTransaction } from '@app/domain/orders/order';
import { isGivenUp, isMoneyHere, isOnHold, standingOf } from '@app/domain/orders/order.rules';
import { refundOf, refundPairs } from '@app/domain/orders/refund';
import { FormatDatePipe } from '@app/core/format/format-date.pipe';
import { amountText } from '@app/core/format/amount';
import { escapeHtml } from '@app/core/format/escape.html';
import type { Moment } from '@app/core/format/read.date';
import { environment } from '@env';

export interface Progress {
  mark: 'progress' | 'disputed' | 'held' | 'done';
  /** May hold markup. */
  text: string;
}

const { platform } = environment.mailboxes;
const contact =
  'Please reach out to us via the chat on the bottom right or via phone or email to provide more details and resolve the dispute.';
const questions = `Questions? Write to <a class="anchored br-link" href="mailto:${platform}">${platform}</a>`;
const ON_HOLD = 'Lumra has put this order on hold';
const unknown: Progress = { mark: 'held', text: `We can’t tell yet where this money is. <br>${questions}` };
const held: Progress = { mark: 'disputed', text: `Lumra is not able to transfer your funds. <br>${contact}` };

/** What is back in the client's wallet, and what is not. */
function refundProgress(refund?: RefundStanding): Progress {
  if (!refund) return payouts.refunded;
  const { back, left } = refund;
  if (!left) return { mark: 'done', text: `Lumra has refunded ${escapeHtml(back)} into your wallet.` };
  const rest = `The rest, ${escapeHtml(left)}, is not refunded yet, and is not paid out any more.`;
  return { mark: 'held', text: `Lumra has refunded ${escapeHtml(back)} into your wallet. ${rest} <br>${questions}` };
}

/** " on 05 Mar 2026", and nothing without a date. */
function on(date: Moment): string {
  const day = new FormatDatePipe().transform(date);
  return day === '-' ? '' : ` on ${day}`;
}

/** The client's money on its way to the platform. */
export function inwardProgress(order: Order): Progress {
  if (isGivenUp(order))
    return { mark: 'disputed', text: `This order was cancelled before your funds have arrived. <br>${questions}` };
  if (standingOf(order) === 'unknown') return unknown;
  switch (order.transactionState) {
    case 'inward_remittance_pending':
      return {
        mark: 'progress',
        text: [
          'We will send a confirmation when your money has arrived. <br>',
          'This step should be completed within 24 - 48 hours. Please email us for any further enquiries via',
          `<a class="anchored br-link" href="mailto:${platform}">${platform}</a>`,
        ].join('\n  '),
      };
    case 'inward_remittance_disputed':
      return { mark: 'disputed', text: `Lumra is not able to verify the receipt of your funds. ${contact}` };
    default: {
      const amount = amountText(order.amountFrom, order.currencyFrom.currencyName);
      return { mark: 'done', text: `${escapeHtml(amount)} received${on(order.inwardTransactionConfirmedAt)}` };
    }
  }
}

/** What the platform pays on: to the recipient, or into the client's wallet. */
export function outwardProgress(order: Order, closingTransaction?: OrderTransaction | null): Progress {
  const toWallet = !!order.deliverToWallet;
  if (isGivenUp(order)) return { mark: 'disputed', text: 'This order is cancelled. Nothing is transferred for it.' };
  if (standingOf(order) === 'unknown') return unknown;
  if (order.transactionState !== 'refunded' && isOnHold(order)) {
    if (!isMoneyHere(order)) return { mark: 'held', text: `${ON_HOLD}. <br>${questions}` };
    const [{ amount, currency }] = refundPairs(order);
    const money = escapeHtml(amountText(amount, currency.currencyName));
    const text = `${ON_HOLD}, and still has your ${money}. It goes on from here, or you get it back.`;
    return { mark: 'held', text: `${text} <br>${questions}` };
  }
  switch (order.transactionState) {
    case 'wallet_transfer_completed':
      return { mark: 'done', text: 'Funds have been transferred to your wallet as requested.' };
    case 'completed':
    case 'outward_remittance_complete': {
      if (!closingTransaction)
        return { mark: 'done', text: `Lumra has transferred funds into the ${toWallet ? 'wallet' : 'account'}` };
      const date = on(closingTransaction.createdAt);
      const text = toWallet
        ? `Funds have been transferred to your wallet as requested${date}.`
        : `Funds have been transferred as requested${date}. You will be notified as soon as the funds reach your bank account or wallet.`;
      return { mark: 'done', text };
    }
    case 'outward_remittance_disputed':
      return held;
    case 'refunded':
      return refundProgress(refundOf(order));
    case 'inward_remittance_confirmed': {
      const target = toWallet ? 'your wallet' : "recipient's account";
      return { mark: 'progress', text: `Lumra is in the process of transferring funds into ${target}.` };
    }
    default:
      return { mark: 'progress', text: 'We will let you know when the transfer is completed.' };
  }
}

const payouts: Record<TransferState, Progress> = {
  requested: {
    mark: 'progress',
    text: "Lumra is in the process of transferring funds into recipient's account.",
  },
  disputed: held,
  completed: {
    mark: 'done',
    text: 'Funds have been transferred. You will be notified as soon as the funds reach the recipient account.',
  },
  refunded: { mark: 'progress', text: 'Lumra has refunded the payment into your wallet.' },
};

/** A payout from a wallet. One that was just accepted may come without a state. */
export function payoutProgress(request: Partial<TransferRequest>): Progress | undefined {
  const { state = 'requested' } = request;
  return state === 'refunded' ? refundProgress(refundOfRequest(request)) : payouts[state];
}

/*
 * Turns an order or a wallet payout into a mark and a text that tell the client where the money
 * is. An order has two legs, to the platform and onwards, and each has a table from phase to
 * progress, with functions where the text needs data from the order. Before using its table, each
 * leg checks for conditions that outrank the phase, such as a cancellation or a hold. Payouts have
 * a smaller table by state and share the texts for disputes and refunds. All of it is computed
 * from the arguments, with no state kept between calls.
 */
import type { TransferRequest, TransferState } from '@app/domain/wallets/transfer.request';
import { refundOfRequest, type RefundSummary } from '@app/domain/wallets/refunds';
import { moneyOfOrder } from '@app/domain/orders/money.location';
import type { Order, OrderTransaction } from '@app/domain/orders/order';
import {
  type OrderPhase,
  isAbandoned,
  isOnHold,
  isPaymentReported,
  isSettled,
  phaseOf,
} from '@app/domain/orders/order.rules';
import { hasOtherPaid, underlyingBid } from '@app/domain/orders/offer';
import { refundOf } from '@app/domain/orders/refund';
import { FormatDatePipe } from '@app/core/format/format-date.pipe';
import { amountText } from '@app/core/format/amount';
import { escapeHtml } from '@app/core/format/escape.html';
import type { Moment } from '@app/core/format/read.date';
import { environment } from '@env';

/**
 * `text` is rendered as HTML, so amounts are escaped before they go into it.
 */
export interface Progress {
  mark: 'progress' | 'disputed' | 'onHold' | 'done';
  /** Can contain HTML. */
  text: string;
  /** Says where the money went, if not to its original destination. */
  title?: string;
}

const { platform } = environment.mailboxes;
const contactText =
  'Please reach out to us via the chat on the bottom right or via phone or email to provide more details and resolve the dispute.';
const questionsText = `Questions? Write to <a class="anchored br-link" href="mailto:${platform}">${platform}</a>`;
const ON_HOLD = 'Lumra has put this order on hold';
const BACK_TO_YOU = 'Back to you';
/**
 * Used for both legs when the phase is unknown, so that the client is never told that money
 * arrived or left without evidence.
 */
const unknownProgress: Progress = {
  mark: 'onHold',
  text: `We can’t tell yet where this money is. <br>${questionsText}`,
};
const payoutDisputed: Progress = {
  mark: 'disputed',
  text: `Lumra is not able to transfer your funds. <br>${contactText}`,
};

/** What was refunded into the client's wallet. The rest may still be here, or have reached the recipient. */
function refundProgress(refund?: RefundSummary): Progress {
  // `payoutByState` is declared further down, which works because this function runs only after
  // the module has loaded. That entry names no amount and is marked as in progress, not as done.
  if (!refund) return payoutByState.refunded;
  const text = `Lumra has refunded ${escapeHtml(refund.refunded)} into your wallet.`;
  // If 200 of 12,500 GBP were refunded, `remaining` is set and the contact line is added, since
  // the text doesn't say where the rest is.
  return { mark: 'done', text: refund.remaining ? `${text} <br>${questionsText}` : text, title: BACK_TO_YOU };
}

/** Returns " on 05 Mar 2026", or nothing without a date. */
function onDate(date: Moment): string {
  const day = new FormatDatePipe().transform(date);
  // The pipe gives "-" when there is no date. Without this check, the text would read "received on
  // -".
  return day === '-' ? '' : ` on ${day}`;
}

const awaitingFunds: Progress = {
  mark: 'progress',
  text: [
    'We will send a confirmation when your money has arrived. <br>',
    'This step should be completed within 24 - 48 hours. Please email us for any further enquiries via',
    `<a class="anchored br-link" href="mailto:${platform}">${platform}</a>`,
  ].join('\n  '),
};
const payInDisputed: Progress = {
  mark: 'disputed',
  text: `Lumra is not able to verify the receipt of your funds. ${contactText}`,
};
const cancelledBeforeArrival: Progress = {
  mark: 'disputed',
  text: `This order was cancelled before your funds arrived. <br>${questionsText}`,
};

/** An operator archived the order after the client had paid: from a wallet, or by a transfer that was still on its way. */
function cancelledAfterPayment({ amountFrom, currencyFrom, isInitiatedFromWallet }: Order): Progress {
  const amount = escapeHtml(amountText(amountFrom, currencyFrom.currencyName));
  // Money from a wallet is already here and will be returned for sure, but a bank transfer may
  // never arrive, so that promise is conditional.
  const text = isInitiatedFromWallet
    ? `This order was cancelled after ${amount} had left your wallet. You’ll get it back.`
    : `This order was cancelled before your ${amount} arrived. If your transfer still comes through, you’ll get it back.`;
  return { mark: 'disputed', text: `${text} <br>${questionsText}` };
}

function fundsReceived({ amountFrom, currencyFrom, inwardTransactionConfirmedAt }: Order): Progress {
  const amount = amountText(amountFrom, currencyFrom.currencyName);
  // For example "12,500.00 GBP received on 05 Mar 2026", or just "12,500.00 GBP received" without
  // a date.
  return { mark: 'done', text: `${escapeHtml(amount)} received${onDate(inwardTransactionConfirmedAt)}` };
}

/**
 * `satisfies` makes the compiler reject a phase without an entry. From `funded` on, the client's
 * money has arrived, so later trouble with the payout doesn't change this leg.
 */
const inwardByPhase = {
  placed: awaitingFunds,
  recipientAdded: awaitingFunds,
  traded: awaitingFunds,
  paymentReported: awaitingFunds,
  payInDisputed,
  funded: fundsReceived,
  payoutDisputed: fundsReceived,
  sent: fundsReceived,
  credited: fundsReceived,
  refunded: fundsReceived,
  over: cancelledBeforeArrival,
  unknown: unknownProgress,
} satisfies Record<OrderPhase, Progress | ((order: Order) => Progress)>;

/** The progress of the client's money to the platform. */
export function inwardProgress(order: Order): Progress {
  // Abandonment is checked before the phase, because an archived order can keep its pending state.
  // By phase alone, the client would still be told to wait for a confirmation.
  const progress = isAbandoned(order)
    ? isPaymentReported(order)
      ? cancelledAfterPayment
      : cancelledBeforeArrival
    : inwardByPhase[phaseOf(order)];
  return typeof progress === 'function' ? progress(order) : progress;
}

/**
 * Entries that don't need the closing transaction can leave out the second parameter.
 */
type OutwardProgress = Progress | ((order: Order, closingTransaction?: OrderTransaction | null) => Progress);

const payoutPending: Progress = { mark: 'progress', text: 'We will let you know when the transfer is completed.' };
/** The recipient was deleted. Money that a bank already has may still arrive. */
export const recipientDeleted: Progress = {
  mark: 'onHold',
  text: `This recipient was deleted, so your money may not get there. <br>To say where it goes instead, write to <a class="anchored br-link" href="mailto:${platform}">${platform}</a>`,
};
const nothingToTransfer: Progress = {
  mark: 'disputed',
  text: 'This order is cancelled. Nothing will be transferred for it.',
};

/** One side of a trade, after the other one was refunded. */
const fellThrough: Progress = {
  mark: 'onHold',
  text: `The other business has been refunded, so this trade is over. You’ll get back what you have paid. <br>${questionsText}`,
};

function transferred(
  { transactionState, deliverToWallet }: Order,
  closingTransaction?: OrderTransaction | null,
): Progress {
  // Decided by the state and not by `deliverToWallet`, so a transfer between own wallets reads
  // correctly even if that flag isn't set.
  const isBetweenOwnWallets = transactionState === 'wallet_transfer_completed';
  // Without a closing transaction there is no date to give, so a shorter text has to do.
  if (!closingTransaction && !isBetweenOwnWallets)
    return { mark: 'done', text: `Lumra has transferred funds into the ${deliverToWallet ? 'wallet' : 'account'}` };
  const date = closingTransaction && !isBetweenOwnWallets ? onDate(closingTransaction.createdAt) : '';
  const text =
    deliverToWallet || isBetweenOwnWallets
      ? `Funds have been transferred to your wallet as requested${date}.`
      : `Funds have been transferred as requested${date}. You will be notified as soon as the funds reach your bank account or wallet.`;
  return { mark: 'done', text };
}

/**
 * While the pay-in is open or disputed, this leg just waits. The problem is shown on the other
 * leg, not twice.
 */
const outwardByPhase = {
  placed: payoutPending,
  recipientAdded: payoutPending,
  traded: payoutPending,
  paymentReported: payoutPending,
  payInDisputed: payoutPending,
  funded: (order) => {
    const target = order.deliverToWallet ? 'your wallet' : "recipient's account";
    const bid = underlyingBid(order);
    // A trade without a bid has no counterparty yet, so nothing can be paid out, although the
    // client's own money is here.
    if (order.isInternal && !bid) return payoutPending;
    // An order without a bid isn't a trade at this point and goes straight to "in the process".
    // With a bid, that needs the payment of the other business too.
    return {
      mark: 'progress',
      text:
        bid && !hasOtherPaid(order, bid)
          ? `As soon as the other business has paid too, Lumra will transfer funds into ${target}.`
          : `Lumra is in the process of transferring funds into ${target}.`,
    };
  },
  payoutDisputed,
  sent: transferred,
  credited: transferred,
  refunded: (order) => refundProgress(refundOf(order)),
  over: nothingToTransfer,
  unknown: unknownProgress,
} satisfies Record<OrderPhase, OutwardProgress>;

/** The progress of money from the platform to the recipient or the client's wallet. If that stopped, `movements` add details. */
export function outwardProgress(
  order: Order,
  closingTransaction?: OrderTransaction | null,
  movements?: readonly OrderTransaction[],
): Progress {
  const phase = phaseOf(order);
  // The order of these checks matters. An archived order whose money never came is cancelled, not
  // on hold, so this has to come before the check for a hold.
  if (isAbandoned(order)) return nothingToTransfer;
  // A settled order keeps the text of its own phase. Otherwise, a client who already has the money
  // would be promised it again.
  if (underlyingBid(order)?.state === 'rejected' && !isSettled(order)) return fellThrough;
  // Refunded and unknown orders skip the hold, as their own texts say more: an archived order in
  // an unheard-of state gets "can’t tell yet", not a claim that its money is held.
  if (phase !== 'refunded' && phase !== 'unknown' && isOnHold(order)) {
    const { onPlatform } = moneyOfOrder(order, movements);
    // Names no amount when none is known to be here, for instance after a movement from escrow to
    // the user.
    if (!onPlatform) return { mark: 'onHold', text: `${ON_HOLD}. <br>${questionsText}` };
    const money = escapeHtml(amountText(onPlatform.amount, onPlatform.currency.currencyName));
    const text = `${ON_HOLD}, and still holds your ${money}. We will either send it on or give it back to you.`;
    return { mark: 'onHold', text: `${text} <br>${questionsText}` };
  }
  // Takes the last payout in the list. If there is none, or the phase is another one, the result
  // is falsy and the table decides; a dispute then reads "not able to transfer".
  const sentPayout = phase === 'payoutDisputed' && moneyOfOrder(order, movements).payouts?.at(-1);
  if (sentPayout)
    return {
      mark: 'disputed',
      text: `Your funds were sent${onDate(sentPayout.at)}, and this transfer is disputed. <br>${contactText}`,
    };
  // The annotation widens the entry to the common type. Under `satisfies` each entry keeps its own
  // narrow type, and the call with two arguments wouldn't compile.
  const progress: OutwardProgress = outwardByPhase[phase];
  return typeof progress === 'function' ? progress(order, closingTransaction) : progress;
}

/**
 * A state from the server that isn't listed gives `undefined`, which is why `payoutProgress` can
 * return it.
 */
const payoutByState: Record<TransferState, Progress> = {
  requested: {
    mark: 'progress',
    text: "Lumra is in the process of transferring funds into recipient's account.",
  },
  disputed: payoutDisputed,
  completed: {
    mark: 'done',
    text: 'Funds have been transferred. You will be notified as soon as the funds reach the recipient account.',
  },
  refunded: { mark: 'progress', text: 'Lumra has refunded the payment into your wallet.', title: BACK_TO_YOU },
};

/** The progress of a payout from a wallet. One that was just accepted may have no state. */
export function payoutProgress(request: Partial<TransferRequest>): Progress | undefined {
  // The default replaces only `undefined`; a `null` would find no entry in the table.
  const { state = 'requested' } = request;
  return state === 'refunded' ? refundProgress(refundOfRequest(request)) : payoutByState[state];
}

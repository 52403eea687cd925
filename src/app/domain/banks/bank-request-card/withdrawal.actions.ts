/*
 * Defines the operator's actions on a withdrawal request and the states in which they are offered.
 * actionsFor turns a state and a reference into action keys, and the card looks these up in
 * withdrawalActions for the texts, the call to make and the expected outcome. Each action has
 * either run or pay, and this choice decides which confirmation the card opens.
 */
import type { ConfirmationCode } from '@app/core/requests/requests.with.code';
import type { MoneyRequest } from '@app/core/requests/money.request';
import type { Seen } from '@app/core/requests/seen';
import type { WalletService } from '@app/domain/wallets/wallet.service';

export type WithdrawalState = 'requested' | 'processing' | 'hold' | 'disputed' | 'rejected' | 'completed';

/**
 * The wallet calls take the ID in the form that the card's check returns, which ties sending to a
 * check made before it.
 */
type Id = Seen<number | string>;

interface ActionDetails {
  /** The label of the button and the heading of the confirmation. */
  title: string;
  /** The question in the confirmation. */
  question: string;
  /**
   * The label of the confirm button. Two actions share "REJECT", so it doesn't identify an action.
   */
  confirmLabel: string;
  successMessage: string;
  /** The state of the request afterwards. */
  resultingState: WithdrawalState;
  /** Which output notifies the host after success. */
  notifies?: 'select' | 'refresh';
  /**
   * Passed to the confirmation dialog. Both actions that end in "rejected" set it.
   */
  danger?: boolean;
}

/** Actions that pay somebody need a confirmation code. */
export type WithdrawalAction = ActionDetails &
  (
    | { run: (wallets: WalletService, id: Id) => MoneyRequest<unknown> }
    | {
        /**
         * Having this property instead of run is what makes the card ask for a code.
         */
        pay: (
          wallets: WalletService,
          id: Id,
          code: ConfirmationCode,
          shownState?: WithdrawalState,
        ) => MoneyRequest<unknown>;
      }
  );

/** What an operator can do with a client's withdrawal request. */
export const withdrawalActions = {
  transfer: {
    title: 'Transfer funds',
    question: 'Are you sure you transfer funds to recipient?',
    confirmLabel: 'TRANSFER',
    // Offered for requested and disputed withdrawals alike, so the shown state is passed on to
    // tell them apart.
    pay: (wallets, id, code, shownState) => wallets.acknowledgeWithdrawalRequest(id, code, shownState),
    successMessage: 'Transfer request added in queue',
    resultingState: 'processing',
  },
  dispute: {
    title: 'Send to review',
    question: 'Are you sure you send the withdrawal request to review?',
    confirmLabel: 'DISPUTE',
    run: (wallets, id) => wallets.disputeWithdrawalRequest(id),
    successMessage: 'Transfer request disputed',
    resultingState: 'disputed',
    notifies: 'select',
  },
  reject: {
    title: 'Reject',
    question: 'Are you sure you reject the withdrawal request?',
    confirmLabel: 'REJECT',
    run: (wallets, id) => wallets.rejectWithdrawalRequest(id),
    successMessage: 'Transfer request rejected',
    resultingState: 'rejected',
    notifies: 'select',
    danger: true,
  },
  hold: {
    title: 'Hold funds',
    question: 'Are you sure you hold the funds?',
    confirmLabel: 'HOLD',
    run: (wallets, id) => wallets.holdWithdrawalRequest(id),
    successMessage: 'Funds moved to Holding account',
    resultingState: 'hold',
    notifies: 'select',
  },
  unhold: {
    title: 'Return funds to client',
    question: 'Are you sure you move funds back to client account?',
    confirmLabel: 'UNHOLD',
    // The request returns to "requested", where it can be rejected, held, disputed or transferred
    // again.
    run: (wallets, id) => wallets.unholdWithdrawalRequest(id),
    successMessage: 'Funds moved back to client account',
    resultingState: 'requested',
    notifies: 'select',
  },
  unFreezeTransaction: {
    title: 'Mark as rejected',
    question: 'Are you sure you mark this request as rejected?',
    confirmLabel: 'REJECT',
    // Ends in the same state as reject but uses its own call, and it is offered only for held
    // requests with frozen funds.
    run: (wallets, id) => wallets.unFreezeWithdrawalRequest(id),
    successMessage: 'Transfer request marked as rejected',
    resultingState: 'rejected',
    notifies: 'select',
    danger: true,
  },
  markComplete: {
    title: 'Mark as completed',
    question: 'Are you sure you mark this request as completed?',
    confirmLabel: 'COMPLETE',
    // The one action that makes the card emit refreshRequest on success instead of
    // onSelectRequest.
    run: (wallets, id) => wallets.markAsCompletedWithdrawalRequest(id),
    successMessage: 'Transfer request marked as completed',
    resultingState: 'completed',
    notifies: 'refresh',
  },
} satisfies Record<string, WithdrawalAction>;

/**
 * Derived from the object, so a new action extends it automatically. The action appears on the
 * card only once actionsFor returns its key.
 */
export type WithdrawalActionKey = keyof typeof withdrawalActions;

/** The actions available in each state, with the usual next step last. */
const actionsByState = {
  requested: ['reject', 'hold', 'dispute', 'transfer'],
  disputed: ['reject', 'hold', 'transfer'],
  hold: ['unhold'],
  processing: ['markComplete'],
  rejected: [],
  completed: [],
} satisfies Record<WithdrawalState, WithdrawalActionKey[]>;

/** Frozen funds have their own kind of reference. They can only be returned by marking the request as rejected. */
export function actionsFor({
  state,
  reference,
}: {
  state?: WithdrawalState;
  reference?: string;
}): WithdrawalActionKey[] {
  // Has to come before the table, which would offer unhold for any held request. The match is
  // case-sensitive and works anywhere in the reference: "XFR-1" counts, "fr-1" doesn't.
  if (state === 'hold' && reference?.includes('FR')) return ['unFreezeTransaction'];
  // A missing or unknown state gives an empty list, so callers can use the result without a check.
  return (state && actionsByState[state]) ?? [];
}

import type { ConfirmationCode } from '@app/core/requests/coded.requests';
import type { MoneyRequest } from '@app/core/requests/money.request';
import type { Seen } from '@app/core/requests/seen';
import type { WalletService } from '@app/domain/wallets/wallet.service';

export type WithdrawalState = 'requested' | 'processing' | 'hold' | 'disputed' | 'rejected' | 'completed';

type Id = Seen<number | string>;

interface Step {
  /** The label of the button and the heading of the confirmation. */
  title: string;
  /** The question in the confirmation. */
  question: string;
  verb: string;
  notice: string;
  /** The state of the request afterwards. */
  after: WithdrawalState;
  /** Which output notifies the host after success. */
  tells?: 'select' | 'refresh';
  danger?: boolean;
}

/** Actions that pay somebody need a confirmation code. */
export type WithdrawalAction = Step &
  (
    | { run: (wallet: WalletService, id: Id) => MoneyRequest<unknown> }
    | {
        pay: (wallet: WalletService, id: Id, code: ConfirmationCode, seenIn?: WithdrawalState) => MoneyRequest<unknown>;
      }
  );

/** What an operator can do with a client's withdrawal request. */
export const withdrawalActions = {
  transfer: {
    title: 'Transfer funds',
    question: 'Are you sure you transfer funds to recipient?',
    verb: 'TRANSFER',
    pay: (wallet, id, code, seenIn) => wallet.acknowledgeWithdrawalRequest(id, code, seenIn),
    notice: 'Transfer request added in queue',
    after: 'processing',
  },
  dispute: {
    title: 'Send to review',
    question: 'Are you sure you send the withdrawal request to review?',
    verb: 'DISPUTE',
    run: (wallet, id) => wallet.disputeWithdrawalRequest(id),
    notice: 'Transfer request disputed',
    after: 'disputed',
    tells: 'select',
  },
  reject: {
    title: 'Reject',
    question: 'Are you sure you reject the withdrawal request?',
    verb: 'REJECT',
    run: (wallet, id) => wallet.rejectWithdrawalRequest(id),
    notice: 'Transfer request rejected',
    after: 'rejected',
    tells: 'select',
    danger: true,
  },
  hold: {
    title: 'Hold funds',
    question: 'Are you sure you hold the funds?',
    verb: 'HOLD',
    run: (wallet, id) => wallet.holdWithdrawalRequest(id),
    notice: 'Funds moved to Holding account',
    after: 'hold',
    tells: 'select',
  },
  unhold: {
    title: 'Return funds to client',
    question: 'Are you sure you move funds back to client account?',
    verb: 'UNHOLD',
    run: (wallet, id) => wallet.unholdWithdrawalRequest(id),
    notice: 'Funds moved back to client account',
    after: 'requested',
    tells: 'select',
  },
  unFreezeTransaction: {
    title: 'Mark as rejected',
    question: 'Are you sure you mark this request as rejected?',
    verb: 'REJECT',
    run: (wallet, id) => wallet.unFreezeWithdrawalRequest(id),
    notice: 'Transfer request marked as rejected',
    after: 'rejected',
    tells: 'select',
    danger: true,
  },
  markComplete: {
    title: 'Mark as completed',
    question: 'Are you sure you mark this request as completed?',
    verb: 'COMPLETE',
    run: (wallet, id) => wallet.markAsCompletedWithdrawalRequest(id),
    notice: 'Transfer request marked as completed',
    after: 'completed',
    tells: 'refresh',
  },
} satisfies Record<string, WithdrawalAction>;

export type WithdrawalActionKey = keyof typeof withdrawalActions;

/** The actions available in each state, with the usual next step last. */
const steps = {
  requested: ['reject', 'hold', 'dispute', 'transfer'],
  disputed: ['reject', 'hold', 'transfer'],
  hold: ['unhold'],
  processing: ['markComplete'],
  rejected: [],
  completed: [],
} satisfies Record<WithdrawalState, WithdrawalActionKey[]>;

/** Frozen funds have their own kind of reference. They can only be returned by marking the request as rejected. */
export function actionsIn({
  state,
  reference,
}: {
  state?: WithdrawalState;
  reference?: string;
}): WithdrawalActionKey[] {
  if (state === 'hold' && reference?.includes('FR')) return ['unFreezeTransaction'];
  return (state && steps[state]) ?? [];
}

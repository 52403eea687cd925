/*
 * Builds the dialogs in which an operator closes, reopens or deletes a bank account, and carries
 * out the decision after it is confirmed with a code. The three show functions go through
 * `confirmationOf`, which captures the account, status and balance on screen and puts them into
 * the question. Its callback hands `action.run` a recheck of that snapshot, the request to send
 * and a test of whether the outcome already exists. The local `status` and the caller's `balance`
 * are shared state that the recheck refreshes. `accountDecisions` calls `inject`, so it must run
 * in an injection context, such as a component's constructor or field initializer.
 */
import { DestroyRef, type Signal, type WritableSignal, computed, inject, linkedSignal } from '@angular/core';

import { amountText } from '@app/core/format/amount';
import { accountNumberText } from '@app/core/format/bank.text';
import { isSameId } from '@app/core/lists/by.id';
import { ToasterService } from '@app/core/notices/toaster.service';
import { type CodeConfirmationConfig, ConfirmationModalService } from '@app/core/panels/confirmation.modal.service';
import type { ConfirmationCode } from '@app/core/requests/requests.with.code';
import { onceOnly } from '@app/core/requests/once.only';
import { type Seen, ensureUnchanged } from '@app/core/requests/seen';
import { type PartnerAccount, clientNameOf } from '@app/domain/banks/vendors.service';
import { isAccountOpen } from '@app/domain/wallets/account.status';
import { type AccountState, VirtualAccountRequests } from './virtual-account.requests';

type Question = Omit<CodeConfirmationConfig, 'callback'>;

/** The questions before a client's bank account is closed, reopened or deleted, with its holder and balance. */
function accountQuestions(account: PartnerAccount, balance: number | null) {
  const { name, accountReference, iban, accountNumber, currency } = account;
  const client = clientNameOf(account);
  // An account 'Savings' of client 'Acme' becomes 'Savings of Acme'. If the client's name equals
  // the account's, or is empty, only the first part stays.
  const accountLabel = [name || accountReference, client && client !== name && `of ${client}`]
    .filter(Boolean)
    .join(' ');
  const number = accountNumberText(iban || accountNumber) || accountReference;
  const summary =
    balance === null
      ? `${number}. Its balance is not known.`
      : `${number} holds ${amountText(balance, currency.currencyName)}.`;
  return {
    close: {
      text: 'close this account permanently',
      heading: `Close ${accountLabel}?`,
      summary,
      confirmLabel: 'Close account',
      cancelLabel: 'Keep account',
      isFinal: true,
    },
    reopen: {
      text: 'reopen this account',
      heading: `Reopen ${accountLabel}?`,
      summary,
      confirmLabel: 'Reopen account',
      cancelLabel: 'Leave it closed',
    },
    delete: {
      text: 'delete this account',
      heading: `Delete ${accountLabel}?`,
      summary,
      confirmLabel: 'Delete account',
      cancelLabel: 'Keep account',
      isFinal: true,
    },
  } satisfies Record<string, Question>;
}

/** Whether the account is open afterwards; `undefined` if it no longer exists. */
const isOpenAfterwards = { close: false, reopen: true, delete: undefined };

/**
 * Lets operators close, reopen or delete a bank account. `changed` gets `true` if that succeeded or the account no longer exists,
 * and `false` if its status or balance has changed in the meantime.
 */
export function accountDecisions(
  account: Signal<PartnerAccount>,
  balance: WritableSignal<number | null>,
  changed: (isFinished: boolean) => void,
) {
  const requests = inject(VirtualAccountRequests);
  const confirmation = inject(ConfirmationModalService);
  const toaster = inject(ToasterService);
  const destroyRef = inject(DestroyRef);
  const action = onceOnly();
  // A request can finish after the host is gone, so `changed` is skipped once it is destroyed.
  const notify = (isFinished: boolean) => destroyRef.destroyed || changed(isFinished);
  // Follows the account input but can be overwritten by the recheck, until the input changes
  // again.
  const status = linkedSignal(() => account().status);
  const recheck = (shownAccount: PartnerAccount, shown: AccountState) =>
    ensureUnchanged(shownAccount.id, {
      recordLabel: 'account',
      shown,
      read: () => requests.currentState(shownAccount),
      dependsOn: (current) => [current.status, current.balance],
      show: (current) => {
        // The host may show another account by the time the answer arrives. Without the id check,
        // that account would get this one's status and balance.
        if (current && isSameId(shownAccount.id, account().id)) {
          status.set(current.status);
          balance.set(current.balance);
        }
        // A deleted account has no current state, so this reports `true`; any other change reports
        // `false`.
        notify(!current);
      },
    });
  const confirmationOf = (decision: keyof typeof isOpenAfterwards, message: string): CodeConfirmationConfig => {
    // Read when the dialog opens, not when the code is entered, so that the recheck compares with
    // what the operator saw in the question.
    const [shownAccount, shown] = [account(), { status: status(), balance: balance() }];
    const callback = async (code: ConfirmationCode) => {
      await action.run<unknown, Seen<PartnerAccount['id']>>({
        record: ['bank account', shownAccount.id],
        check: () => recheck(shownAccount, shown),
        send: (id) => requests[decision](id, code),
        resultIfDoneByAnyone: async () => {
          const current = await requests.currentState(shownAccount);
          // For a deleted account the left side is `undefined`, which matches only 'delete'. A
          // closed one gives `false`, which matches 'close'. A mismatch becomes `undefined` rather
          // than `false`.
          return (current && isAccountOpen(current)) === isOpenAfterwards[decision] || undefined;
        },
        message,
      });
      // If `action.run` rejects, neither this nor the success message is reached.
      notify(true);
      toaster.success(message);
    };
    return { ...accountQuestions(shownAccount, shown.balance)[decision], callback };
  };
  return {
    isClosed: computed(() => !isAccountOpen({ status: status() })),
    showCloseAccountModal: () => confirmation.showWithCode(confirmationOf('close', 'Account Permanently Closed')),
    showOpenAccountModal: () => confirmation.showWithCode(confirmationOf('reopen', 'Account Reopened')),
    deleteAdminAccountDialog: () => confirmation.showWithCode(confirmationOf('delete', 'Account Deleted')),
  };
}

import { DestroyRef, type Signal, type WritableSignal, computed, inject, linkedSignal } from '@angular/core';

import { amountText } from '@app/core/format/amount';
import { accountNumberText } from '@app/core/format/bank.text';
import { isSameId } from '@app/core/lists/by.id';
import { ToasterService } from '@app/core/notices/toaster.service';
import { type CodedConfig, ConfirmationModalService } from '@app/core/panels/confirmation.modal.service';
import type { ConfirmationCode } from '@app/core/requests/coded.requests';
import { onceOnly } from '@app/core/requests/once.only';
import { type Seen, ensureUnchanged } from '@app/core/requests/seen';
import { type PartnerAccount, clientOf } from '@app/domain/banks/vendors.service';
import { isAccountOpen } from '@app/domain/wallets/account.status';
import { type AccountStanding, VirtualAccountRequests } from './virtual-account.requests';

type Question = Omit<CodedConfig, 'callback'>;

/** The questions before a client's bank account is closed, reopened or deleted, with its holder and balance. */
function accountQuestions(account: PartnerAccount, balance: number | null) {
  const { name, accountReference, iban, accountNumber, currency } = account;
  const client = clientOf(account);
  const named = [name || accountReference, client && client !== name && `of ${client}`].filter(Boolean).join(' ');
  const number = accountNumberText(iban || accountNumber) || accountReference;
  const about =
    balance === null
      ? `${number}. Its balance is not known.`
      : `${number} holds ${amountText(balance, currency.currencyName)}.`;
  return {
    close: {
      text: 'close this account permanently',
      heading: `Close ${named}?`,
      about,
      verb: 'Close account',
      cancelLabel: 'Keep account',
      isFinal: true,
    },
    reopen: {
      text: 'reopen this account',
      heading: `Reopen ${named}?`,
      about,
      verb: 'Reopen account',
      cancelLabel: 'Leave it closed',
    },
    delete: {
      text: 'delete this account',
      heading: `Delete ${named}?`,
      about,
      verb: 'Delete account',
      cancelLabel: 'Keep account',
      isFinal: true,
    },
  } satisfies Record<string, Question>;
}

/** Whether the account is open afterwards; `undefined` if it no longer exists. */
const outcomes = { close: false, reopen: true, delete: undefined };

/**
 * Lets operators close, reopen or delete a bank account. `changed` gets `true` if that succeeded or the account no longer exists,
 * and `false` if its status or balance has changed in the meantime.
 */
export function accountDecisions(
  account: Signal<PartnerAccount>,
  balance: WritableSignal<number | null>,
  changed: (isOver: boolean) => void,
) {
  const requests = inject(VirtualAccountRequests);
  const confirmation = inject(ConfirmationModalService);
  const toaster = inject(ToasterService);
  const page = inject(DestroyRef);
  const action = onceOnly();
  const tell = (isOver: boolean) => page.destroyed || changed(isOver);
  const status = linkedSignal(() => account().status);
  const look = (asked: PartnerAccount, shown: AccountStanding) =>
    ensureUnchanged(asked.id, {
      what: 'account',
      shown,
      read: () => requests.standing(asked),
      on: (one) => [one.status, one.balance],
      show: (now) => {
        if (now && isSameId(asked.id, account().id)) {
          status.set(now.status);
          balance.set(now.balance);
        }
        tell(!now);
      },
    });
  const asking = (deed: keyof typeof outcomes, told: string): CodedConfig => {
    const [asked, shown] = [account(), { status: status(), balance: balance() }];
    const callback = async (code: ConfirmationCode) => {
      await action.run<unknown, Seen<PartnerAccount['id']>>({
        record: ['bank account', asked.id],
        check: () => look(asked, shown),
        send: (id) => requests[deed](id, code),
        doneByAnyone: async () => {
          const now = await requests.standing(asked);
          return (now && isAccountOpen(now)) === outcomes[deed] || undefined;
        },
        told,
      });
      tell(true);
      toaster.success(told);
    };
    return { ...accountQuestions(asked, shown.balance)[deed], callback };
  };
  return {
    isClosed: computed(() => !isAccountOpen({ status: status() })),
    showCloseAccountModal: () => confirmation.showWithCode(asking('close', 'Account Permanently Closed')),
    showOpenAccountModal: () => confirmation.showWithCode(asking('reopen', 'Account Reopened')),
    deleteAdminAccountDialog: () => confirmation.showWithCode(asking('delete', 'Account Deleted')),
  };
}

/*
 * Words the questions for closing, reopening or deleting a client's bank account, as plain data
 * without a callback. All three share one label and one sentence about the balance, so they can't
 * contradict each other.
 */
import { amountText } from '@app/core/format/amount';
import { accountNumberText } from '@app/core/format/bank.text';
import type { ConfirmationConfig } from '@app/core/panels/confirmation.modal.service';
import { type PartnerAccount, clientOf } from '@app/domain/banks/vendors.service';

type Question = Omit<ConfirmationConfig, 'callback'>;

/** What is asked before a client's bank account is closed, reopened or deleted: whose it is, and what it holds. */
export function accountQuestions(account: PartnerAccount, balance: number | null) {
  const { name, accountReference, iban, accountNumber, currency } = account;
  const client = clientOf(account);
  // With the name 'Main' and the client 'Acme' this reads 'Main of Acme'; with 'Acme' for both,
  // just 'Acme'.
  const named = [name || accountReference, client && client !== name && `of ${client}`].filter(Boolean).join(' ');
  // The IBAN goes before the account number, and the reference stands in if neither gives a text.
  const number = accountNumberText(iban || accountNumber) || accountReference;
  // Compares with `null` because a balance of 0 is known and must be shown.
  const about =
    balance === null
      ? `${number}. Its balance is not known.`
      : `${number} holds ${amountText(balance, currency.currencyName)}.`;
  return {
    close: {
      ...{ text: 'close this account permanently', heading: `Close ${named}?`, about },
      ...{ verb: 'Close account', wayOut: 'Keep account' },
    },
    reopen: {
      ...{ text: 'reopen this account', heading: `Reopen ${named}?`, about },
      ...{ verb: 'Reopen account', wayOut: 'Leave it closed' },
    },
    delete: {
      ...{ text: 'delete this account', heading: `Delete ${named}?`, about },
      ...{ verb: 'Delete account', wayOut: 'Keep account' },
    },
  } satisfies Record<string, Question>;
}

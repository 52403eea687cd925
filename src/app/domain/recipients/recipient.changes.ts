import { bankCodeName, bankText } from '@app/core/format/bank.text';
import { isSameId } from '@app/core/lists/by.id';
import type { Currency } from '@app/domain/currencies/currency';
import type { CompanySettings } from '@app/core/session/user.record';
import type { Recipient } from '@app/domain/wallets/recipient';
import { AccountUtils } from './account.utils';

/** The fields that determine where a payment goes. */
const destinationFields: [
  name: string | typeof bankCodeName,
  read: (account: Partial<Recipient>) => string | null | undefined,
][] = [
  ['Account name', AccountUtils.getTitle],
  ['Account number', ({ accountNumber }) => accountNumber],
  [bankCodeName, ({ nationalId }) => nationalId],
  ['Bank', ({ bankName }) => bankName],
  ['Country', ({ beneficiaryCountryCode, country }) => beneficiaryCountryCode ?? country],
  ['Intermediary account', ({ ffcAccountNumber }) => ffcAccountNumber],
  ['Intermediary routing number', ({ ffcRoutingNumber }) => ffcRoutingNumber],
];

/** For comparing where payments go, without describing what has changed. */
export const destinationOf = (account: Partial<Recipient>) => destinationFields.map(([, read]) => read(account) || '');

/** Describes what has changed, such as "Account number was 20790001". */
export function changesOf(checked: Partial<Recipient>, current: Partial<Recipient>): string[] {
  return destinationFields.flatMap(([name, read]) => {
    const [was, is] = [read(checked) || '', read(current) || ''];
    const title = typeof name === 'string' ? name : name(checked);
    return was === is ? [] : [`${title} was ${was ? bankText(title, was) : 'empty'}`];
  });
}

/** Whether an account is a stored record. A client's own virtual account isn't, so it can't be approved or edited. */
export const isStored = ({ bankName, isSelfAccount }: Partial<Recipient>): boolean =>
  bankName !== 'Clearbank' || typeof isSelfAccount === 'boolean';

/** Whether an account is known to be a recipient's, not the client's own. */
export const isOfOthers = (account: Pick<Partial<Recipient>, 'isSelfAccount'> | null | undefined): boolean =>
  account?.isSelfAccount === false;

/** Whether an account still needs approval. Only approved accounts can be paid, and changed ones are reviewed again. */
export const awaitsReview = (account: Partial<Recipient> | null | undefined): boolean =>
  !!account && isStored(account) && account.adminVerified !== 'approved';

/** Shown if operators have switched off payments to recipients. The company's own accounts can still be paid. */
export const BLOCKED = 'Payments to recipients are switched off for this company.';

const unavailableReasons = {
  blocked: {
    note: 'Switched off',
    text: BLOCKED,
  },
  pending: {
    note: 'Not approved yet',
    text: 'Account is not approved yet. Please select other account or connect with LumraFX.',
  },
  rejected: {
    note: 'Rejected',
    text: 'We could not approve this account, so no money can go to it. Check its details or ask our team.',
  },
};

/** Why an account can't be chosen: `note` is shown next to it, `text` to anyone who tries. `undefined` if it can be. */
export function unavailableReason(
  account: Partial<Recipient>,
  settings?: CompanySettings,
): { note: string; text: string } | undefined {
  if (settings?.blockBeneficiary && isOfOthers(account)) return unavailableReasons.blocked;
  if (!awaitsReview(account)) return undefined;
  return unavailableReasons[account.adminVerified === 'rejected' ? 'rejected' : 'pending'];
}

/** Says that a saved account has to be approved first, as users may want to pay it right away for the `order`. */
export const approvalNotes = (account: Partial<Recipient>, order?: string): string[] => {
  if (!awaitsReview(account)) return [];
  const orderNotes = order ? [`Order ${order} stays under Transactions until then.`] : [];
  return ['Lumra has to check it before money can be sent to it.', ...orderNotes];
};

/** Explains why an account that was just added is missing from a list in another currency. */
export function otherCurrencyNotes(added: Partial<Recipient>, listCurrency?: Currency): string[] {
  const currencyId = added.currency?.id ?? added.currencyId;
  if (!listCurrency || !currencyId || isSameId(currencyId, listCurrency.id)) return [];
  return [
    `It takes ${added.currency?.currencyName ?? 'another currency'}, so it is not listed for ${listCurrency.currencyName}.`,
  ];
}

/** Why a payout can't be made. */
export const GONE = 'The recipient was deleted.';
export const DELETED = 'This account has been deleted, and nothing was paid.';

/** Why a recipient wasn't paid, or can't be. Empty if nothing is wrong. */
export function warningOf(changes: readonly string[], mustBeReviewed: boolean): string {
  const changeWarning = changes.length
    ? `The recipient’s account has changed, and nothing was paid. ${changes.join(', ')}.`
    : '';
  if (mustBeReviewed) return `${changeWarning} This account has to be approved before it is paid.`.trim();
  return changeWarning && `${changeWarning} Check it again before you pay.`;
}

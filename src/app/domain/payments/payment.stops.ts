import { type Company, EClientStatus } from '@app/core/session/company';
import type { CompanySettings } from '@app/core/session/user.record';
import { accessWords, knownStopOf } from '@app/domain/onboarding/client.access';
import { awaitsReview, isOfOthers } from '@app/domain/recipients/recipient.changes';
import type { Recipient } from '@app/domain/wallets/recipient';

export const SWITCHED_OFF = 'Switched off for your company';

export type Payee = Pick<Partial<Recipient>, 'isSelfAccount'>;

/** What is known of money on its way. What is left out stops nothing. */
export interface Passage {
  /** Of the company whose money it is. */
  settings?: CompanySettings;
  company?: Pick<Company, 'status' | 'isKYBDone'>;
  recipient?: Partial<Recipient> | null;
  /** The same, where its approval is told elsewhere. */
  payee?: Payee | null;
  /** Operators have frozen the wallet that it comes from. */
  isFrozen?: boolean;
  isDisputed?: boolean;
  /** An operator is told, about a client. */
  isAtDesk?: boolean;
}

interface Stop {
  isClosed: (money: Passage) => boolean;
  text: string;
  atDesk?: string;
}

const switchedOff = (name: keyof CompanySettings, isMeant: (money: Passage) => boolean = () => true): Stop => ({
  isClosed: (money) => !!money.settings?.[name] && isMeant(money),
  text: `${SWITCHED_OFF}. Please contact us.`,
  atDesk: 'Switched off for this client, under “Access”.',
});

/** All that can stop money, and what is said then. */
const stops = {
  walletOutDisabled: switchedOff('walletOutDisabled'),
  bankOutDisabled: switchedOff('bankOutDisabled'),
  blockB2BTransfer: switchedOff('blockB2BTransfer'),
  /** The client's own accounts are no recipients. Before anybody is chosen, it stops nothing. */
  blockBeneficiary: switchedOff('blockBeneficiary', ({ recipient, payee }) => isOfOthers(payee ?? recipient)),
  newBeneficiary: switchedOff('blockBeneficiary', ({ payee }) => !payee?.isSelfAccount),
  access: {
    isClosed: ({ company }) => !!knownStopOf(company),
    text: 'This company has no access at the moment.',
  },
  freeze: {
    isClosed: ({ company, isFrozen }) => !!isFrozen || company?.status === EClientStatus.FREEZED,
    text: 'This money is frozen. It can only leave once the freeze is lifted.',
  },
  review: {
    isClosed: ({ recipient }) => awaitsReview(recipient),
    text: 'The recipient’s account has to be approved before it is paid.',
  },
  dispute: {
    isClosed: ({ isDisputed }) => !!isDisputed,
    text: 'This payment is disputed. It’s on hold until that is settled.',
  },
} satisfies Record<string, Stop>;

/** What stops which road. Menus and panels ask it before they offer one, and the back end wherever money leaves. */
const roads = {
  // What clients do
  fromWallet: ['freeze', 'walletOutDisabled'],
  toAccount: ['freeze', 'bankOutDisabled', 'blockBeneficiary', 'review'],
  fromWalletToAccount: ['freeze', 'walletOutDisabled', 'bankOutDisabled', 'blockBeneficiary', 'review'],
  toBusiness: ['freeze', 'blockB2BTransfer'],
  betweenOwnWallets: ['freeze'],
  /** Both sides pay another business by it. */
  byTrade: ['access', 'freeze', 'blockB2BTransfer'],
  /** What both have agreed on is paid, whatever was switched off since. */
  byAgreedTrade: ['freeze'],
  /** The desk buys and sells for Lumra itself. */
  byDeal: ['freeze'],
  newRecipient: ['newBeneficiary'],
  // What others do with what a client has given them
  byCard: ['access', 'freeze'],
  byPaymentLink: ['access'],
  byApiKey: ['access'],
  // What operators let go. Who completes a disputed payment at its desk has settled the dispute; a queue has not.
  byOperator: ['freeze', 'review'],
  fromQueue: ['freeze', 'review', 'dispute'],
} satisfies Record<string, readonly (keyof typeof stops)[]>;
export type Road = keyof typeof roads;

/** What stops money on a road, in words; nothing where it may pass. */
export function paymentObstacle(road: Road, money: Passage): string | undefined {
  const closed = roads[road].map((name): Stop => stops[name]).find((stop) => stop.isClosed(money));
  return closed && ((money.isAtDesk && closed.atDesk) || closed.text);
}

/** What the question names before an operator lets a client's money go; it may go all the same. */
export function cautionOf(company?: Partial<Company>, isFraud = false): string {
  const stop = knownStopOf(company);
  return [
    ...(stop ? [`${company?.companyName ?? 'The client'} ${accessWords[stop]}.`] : []),
    ...(isFraud ? ['This payment is marked as fraud.'] : []),
  ].join(' ');
}

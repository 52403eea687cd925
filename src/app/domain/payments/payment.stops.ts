import { type Company, EClientStatus } from '@app/core/session/company';
import type { CompanySettings } from '@app/core/session/user.record';
import { accessStopTexts, knownAccessStopOf } from '@app/domain/onboarding/client.access';
import { awaitsReview, isOfOthers } from '@app/domain/recipients/recipient.changes';
import type { Recipient } from '@app/domain/wallets/recipient';

export const SWITCHED_OFF = 'Switched off for your company';

export type Payee = Pick<Partial<Recipient>, 'isSelfAccount'>;

/** What is known about a payment. */
export interface PaymentContext {
  /** The settings of the company that owns the money. */
  settings?: CompanySettings;
  company?: Pick<Company, 'status' | 'isKYBDone'>;
  recipient?: Partial<Recipient> | null;
  /** The recipient, if its approval is checked elsewhere. */
  payee?: Payee | null;
  /** Operators have frozen the wallet that the money comes from. */
  isFrozen?: boolean;
  isDisputed?: boolean;
  /** Words the reason for an operator, about a client. */
  isForOperator?: boolean;
}

interface Stop {
  applies: (context: PaymentContext) => boolean;
  text: string;
  operatorText?: string;
}

const switchedOff = (
  name: keyof CompanySettings,
  matches: (context: PaymentContext) => boolean = () => true,
): Stop => ({
  applies: (context) => !!context.settings?.[name] && matches(context),
  text: `${SWITCHED_OFF}. Please contact us.`,
  operatorText: 'Switched off for this client, under “Access”.',
});

/** Everything that can stop money, and the text shown then. */
const stops = {
  walletOutDisabled: switchedOff('walletOutDisabled'),
  bankOutDisabled: switchedOff('bankOutDisabled'),
  blockB2BTransfer: switchedOff('blockB2BTransfer'),
  /** The client's own accounts don't count as recipients. Until a recipient is chosen, this stops nothing. */
  blockBeneficiary: switchedOff('blockBeneficiary', ({ recipient, payee }) => isOfOthers(payee ?? recipient)),
  newBeneficiary: switchedOff('blockBeneficiary', ({ payee }) => !payee?.isSelfAccount),
  access: {
    applies: ({ company }) => !!knownAccessStopOf(company),
    text: 'This company has no access at the moment.',
  },
  freeze: {
    applies: ({ company, isFrozen }) => !!isFrozen || company?.status === EClientStatus.FREEZED,
    text: 'This money is frozen. It can only leave once the freeze is lifted.',
  },
  review: {
    applies: ({ recipient }) => awaitsReview(recipient),
    text: 'The recipient’s account has to be approved before it is paid.',
  },
  dispute: {
    applies: ({ isDisputed }) => !!isDisputed,
    text: 'This payment is disputed. It’s on hold until that is settled.',
  },
} satisfies Record<string, Stop>;

/** What stops which kind of payment. Menus and panels check it before they offer one, the back end wherever money leaves. */
const stopsByKind = {
  // What clients do
  fromWallet: ['freeze', 'walletOutDisabled'],
  toAccount: ['freeze', 'bankOutDisabled', 'blockBeneficiary', 'review'],
  fromWalletToAccount: ['freeze', 'walletOutDisabled', 'bankOutDisabled', 'blockBeneficiary', 'review'],
  toBusiness: ['freeze', 'blockB2BTransfer'],
  betweenOwnWallets: ['freeze'],
  /** Each side of a trade pays another business. */
  byTrade: ['access', 'freeze', 'blockB2BTransfer'],
  /** An agreed trade is paid, even if such payments have been switched off since. */
  byAgreedTrade: ['freeze'],
  /** The desk buys and sells for Lumra itself. */
  byDeal: ['freeze'],
  newRecipient: ['newBeneficiary'],
  // Started by others, with a card, link or key that a client gave them
  byCard: ['access', 'freeze'],
  byPaymentLink: ['access'],
  byApiKey: ['access'],
  // Released by operators. Completing a disputed payment at the desk settles the dispute; releasing it from a queue doesn't.
  byOperator: ['freeze', 'review'],
  fromQueue: ['freeze', 'review', 'dispute'],
} satisfies Record<string, readonly (keyof typeof stops)[]>;
export type PaymentKind = keyof typeof stopsByKind;

/** Why a payment isn't possible, or `undefined` if it is. */
export function paymentObstacle(paymentKind: PaymentKind, context: PaymentContext): string | undefined {
  const activeStop = stopsByKind[paymentKind].map((name): Stop => stops[name]).find((stop) => stop.applies(context));
  return activeStop && ((context.isForOperator && activeStop.operatorText) || activeStop.text);
}

/** What the confirmation points out before an operator releases a client's money. It doesn't prevent the release. */
export function releaseWarning(company?: Partial<Company>, isFraud = false): string {
  const stop = knownAccessStopOf(company);
  return [
    ...(stop ? [`${company?.companyName ?? 'The client'} ${accessStopTexts[stop]}.`] : []),
    ...(isFraud ? ['This payment is marked as fraud.'] : []),
  ].join(' ');
}

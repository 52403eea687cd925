import { type Company, EClientStatus } from '@app/core/session/company';
import type { CompanySettings } from '@app/core/session/user.record';
import { accessWords, knownStopOf } from '@app/domain/onboarding/client.access';
import { awaitsReview } from '@app/domain/recipients/recipient.changes';
import type { Recipient } from '@app/domain/wallets/recipient';

export const SWITCHED_OFF = 'Switched off for your company';

/** What is known of money on its way. What is left out stops nothing. */
export interface Passage {
  /** Of the company whose money it is. */
  settings?: CompanySettings;
  company?: Pick<Company, 'status' | 'isKYBDone'>;
  recipient?: Partial<Recipient> | null;
  /** Operators have frozen the wallet that it comes from. */
  isFrozen?: boolean;
  isDisputed?: boolean;
}

const switchedOff = (name: keyof CompanySettings) => ({
  isClosed: ({ settings }: Passage) => !!settings?.[name],
  text: `${SWITCHED_OFF}. Please contact us.`,
});

/** All that can stop money, and what is said then. */
const stops = {
  walletOutDisabled: switchedOff('walletOutDisabled'),
  bankOutDisabled: switchedOff('bankOutDisabled'),
  blockB2BTransfer: switchedOff('blockB2BTransfer'),
  blockBeneficiary: switchedOff('blockBeneficiary'),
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
    text: 'This payment is disputed. It waits until that is settled.',
  },
} satisfies Record<string, { isClosed: (money: Passage) => boolean; text: string }>;
type Stop = keyof typeof stops;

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
  byDeal: ['freeze', 'walletOutDisabled', 'blockB2BTransfer'],
  newRecipient: ['blockBeneficiary'],
  // What others do with what a client has given them
  byCard: ['access', 'freeze'],
  byPaymentLink: ['access'],
  byApiKey: ['access'],
  // What operators let go. Who completes a disputed payment at its desk has settled the dispute; a queue has not.
  byOperator: ['freeze', 'review'],
  fromQueue: ['freeze', 'review', 'dispute'],
} satisfies Record<string, readonly Stop[]>;
export type Road = keyof typeof roads;

/** What stops money on a road, in words; nothing where it may pass. */
export function stopOn(road: Road, money: Passage): string | undefined {
  const closed = (roads[road] as readonly Stop[]).find((stop) => stops[stop].isClosed(money));
  return closed && stops[closed].text;
}

/** What the question names before an operator lets a client's money go; it may go all the same. */
export function cautionOf(company?: Partial<Company>, isFraud = false): string {
  const stop = knownStopOf(company);
  return [
    ...(stop ? [`${company?.companyName ?? 'The client'} ${accessWords[stop]}.`] : []),
    ...(isFraud ? ['This payment is marked as fraud.'] : []),
  ].join(' ');
}

/*
 * Creates the sample company cards and their payments, reports how much of the limits is used and
 * makes new payments. Payments are kept in world.cardPayments and point to their card by its
 * reference. usageOf and spendOnCard both work out the spending from that list, with the same
 * periods and the same sum, instead of keeping running totals. spendOnCard checks the card first,
 * then takes the money from the wallet that walletOfCards picks, and records the payment last.
 */
import { startOfDay, startOfMonth, startOfWeek, subDays } from 'date-fns';

import {
  type CardLimit,
  type CardSecrets,
  type CardTransaction,
  type CorporateCard,
} from '../../src/app/domain/company-cards/corporate.card';
import {
  ECartaCardStatus,
  ECartaCustomerFamilyStatus,
  ECartaCustomerGender,
  ECartaCustomerTitle,
  ECartaISOServiceName,
  ECorporateCardTransactionMode as Mode,
  ECorporateCardType,
} from '../../src/app/domain/company-cards/lumra.cards';
import { refuse } from '../refuse';
import type { World } from '.';
import { cents, moveMoney, newReference } from './ledger';
import { referenceOf } from './officers';

/** A card with its secrets. */
export interface StoredCard extends CorporateCard {
  companyId: number;
  currencyId: number;
  /**
   * At most one entry for each mode, as spendOnCard uses the first that fits.
   */
  limits: CardLimit[];
  secrets: CardSecrets;
  /** Failed attempts to see the PIN. */
  failedPins: number;
}

/** A card payment. `billed` is the amount in the card's currency. */
export interface CardPayment extends CardTransaction {
  card: string;
  /**
   * Decides which of the card's limits the payment counts towards in spendOnCard.
   */
  mode: Mode;
  billed: number;
  /**
   * An ISO time in UTC, so that sorting it as text in createCardPayments also sorts by time.
   */
  createdAt: string;
}

export function newSecrets(lastFourDigits: string): CardSecrets {
  // Everything below follows from these digits, so a card gets the same values each time. Adding
  // 100 to the remainder keeps the cvc at three digits, and the padding keeps the pin at four:
  // 0100 gives 200 and 0700.
  const code = Number(lastFourDigits);
  return {
    cardNumber: `541275123412${lastFourDigits}`,
    expiryDate: '2909',
    cvc: `${(code % 900) + 100}`,
    pin: `${(code * 7) % 10_000}`.padStart(4, '0'),
  };
}

/** Virtual cards can't be used at cash machines. */
export function limitsFor(type: ECorporateCardType, monthly: number): CardLimit[] {
  // A day gets a twelfth of the month's limit and a week a third, rounded to whole units: 2,500 a
  // month allows 208 a day and 833 a week.
  const limit = (type: Mode, monthlyLimit: number): CardLimit => ({
    type,
    dailyLimit: `${Math.round(monthlyLimit / 12)}`,
    weeklyLimit: `${Math.round(monthlyLimit / 3)}`,
    monthlyLimit: `${monthlyLimit}`,
  });
  if (type === ECorporateCardType.VIRTUAL) return [limit(Mode.ONLINE, monthly)];
  // The two shares add up to the whole again: 6,000 a month splits into 1,500 for cash and 4,500
  // for online payments.
  return [limit(Mode.ATM, monthly / 4), limit(Mode.ONLINE, (monthly * 3) / 4)];
}

/**
 * atm starts switched off for physical cards too, so spendOnCard refuses cash withdrawals until
 * the setting changes, even though limitsFor gives these cards a cash limit.
 */
export const defaultSettings = (type: ECorporateCardType) => ({
  online: true,
  contactless: type === ECorporateCardType.PHYSICAL,
  atm: false,
  abroad: true,
});

/**
 * kind and status are names of enum members, which createCards looks up; a misspelt one doesn't
 * compile.
 */
type CardSketch = [
  name: string,
  kind: keyof typeof ECorporateCardType,
  lastFour: string,
  status: keyof typeof ECartaCardStatus,
  monthly: number,
];
/**
 * The order matters: ids count up from 21, and createCardPayments gives the first card it receives
 * all the sample payments, but each later card only every third one.
 */
const northgateCards: CardSketch[] = [
  ['Mara Okafor', 'PHYSICAL', '2208', 'ACTIVATE', 6000],
  ['Jonas Reid', 'PHYSICAL', '6140', 'ACTIVATE', 4000],
  ['Jonas Reid', 'VIRTUAL', '7714', 'ACTIVATE', 2500],
  ['Priya Nair', 'VIRTUAL', '0932', 'SUSPENDED', 2500],
  ['Tom Ashworth', 'PHYSICAL', '3387', 'TEMPORARILY_BLOCKED', 4000],
  ['Tom Ashworth', 'VIRTUAL', '5126', 'ACTIVATE', 1500],
  ['Elena Marsh', 'VIRTUAL', '8051', 'ACTIVATE', 3000],
  ['Elena Marsh', 'PHYSICAL', '4419', 'LOST', 4000],
];

const holderDetailsOf = (firstName: string) =>
  ['Jonas', 'Tom'].includes(firstName)
    ? {
        cardHolderTitle: ECartaCustomerTitle.MISTER,
        cardHolderGender: ECartaCustomerGender.MALE,
        cardHolderFamilyStatus: ECartaCustomerFamilyStatus.SINGLE,
      }
    : {
        cardHolderTitle: ECartaCustomerTitle.MISS,
        cardHolderGender: ECartaCustomerGender.FEMALE,
        cardHolderFamilyStatus: ECartaCustomerFamilyStatus.MARRIED,
      };

export const createCards = (): StoredCard[] =>
  northgateCards.map(([name, kind, lastFourDigits, status, monthly], index) => {
    // Expects a name of two words; a third would be dropped from both fields.
    const [cardHolderFirstName, cardHolderLastName] = name.split(' ');
    // Limits and settings both depend on the type: a virtual card gets neither a cash limit nor
    // contactless payment.
    const cardType = ECorporateCardType[kind];
    return {
      id: 21 + index,
      reference: `CARD-${lastFourDigits}`,
      associatedUserReference: referenceOf(name),
      companyId: 501,
      currencyId: 3,
      cardHolderFirstName,
      cardHolderLastName,
      cardHolderEmbossedName: name.toUpperCase(),
      ...holderDetailsOf(cardHolderFirstName),
      cardType,
      status: ECartaCardStatus[status],
      lastFourDigits,
      isDeleted: false,
      limits: limitsFor(cardType, monthly),
      maxTransactionAmount: '1000',
      allowAutoConvert: true,
      settings: defaultSettings(cardType),
      secrets: newSecrets(lastFourDigits),
      failedPins: 0,
    } as StoredCard;
  });

/** Refunds are negative. */
const samplePayments: [
  days: number,
  billed: number,
  currency: string,
  merchant: string,
  place: string,
  category: string,
][] = [
  [0, 64.2, 'GBP', 'Pennine Rail', 'Manchester', 'travel'],
  [0, 118.2, 'GBP', 'Corner Desk', 'Manchester', 'office supplies'],
  [1, 301.62, 'USD', 'Sable Air', 'Online', 'travel'],
  [2, -38.9, 'GBP', 'Harbour Print', 'Liverpool', 'office supplies'],
  [2, 214.5, 'GBP', 'Harbour Print', 'Liverpool', 'office supplies'],
  [4, 46.75, 'GBP', 'The Lime Kiln', 'Manchester', 'restaurants'],
  [6, 389, 'GBP', 'Alder Hotels', 'Leeds', 'travel'],
  [8, 72.4, 'EUR', 'Taxi Rivière', 'Lyon', 'travel'],
  [11, 240, 'GBP', 'Fieldnote Software', 'Online', 'software'],
  [15, 95.1, 'GBP', 'Pennine Rail', 'Manchester', 'travel'],
  [19, 512.3, 'GBP', 'Corner Desk', 'Manchester', 'office supplies'],
  [27, 240, 'GBP', 'Fieldnote Software', 'Online', 'software'],
  [34, 61.8, 'GBP', 'Pennine Rail', 'Leeds', 'travel'],
];
/**
 * Converts billed pounds into the currency of the merchant: 100 billed for a payment in USD
 * becomes 133.58. Each currency in samplePayments needs an entry, or the amount turns into NaN.
 */
const unitsPerPound: Record<string, number> = { GBP: 1, USD: 1.3358, EUR: 1.1642 };

/** The processor's format: a letter, then the amount in cents as twelve digits. */
const processorAmount = (amount: number) => `D${`${Math.abs(cents(amount))}`.padStart(12, '0')}`;

/** Today's payments are in the past, even shortly after midnight. */
function daysAgo(days: number, shareOfDay: number): string {
  // One moment serves for both the day and its end. shareOfDay then picks a point between start
  // and end.
  const now = new Date();
  const start = startOfDay(subDays(now, days));
  // An earlier day ends 22 hours after its start, today ends now. A share of 0.5 therefore
  // normally means 11:00 on an earlier day, but 5:00 today if it is now 10:00.
  const end = days ? start.getTime() + 22 * 60 * 60 * 1000 : now.getTime();
  return new Date(start.getTime() + (end - start.getTime()) * shareOfDay).toISOString();
}

/** Newest first. */
export const createCardPayments = (cards: StoredCard[]): CardPayment[] =>
  cards
    .flatMap((card, cardIndex) =>
      samplePayments
        .filter((_, index) => !cardIndex || (index + cardIndex) % 3 === 0)
        .map(([days, billed, currencyName, merchantName, merchantPlace, merchantCategory], index) => ({
          card: card.reference,
          reference: `CT-${card.lastFourDigits}${index}`,
          mode: Mode.ONLINE,
          billed,
          transactionState:
            billed < 0 ? ECartaISOServiceName.ONLINE_AUTHORIZATION_REVERSAL : ECartaISOServiceName.ONLINE_AUTHORIZATION,
          cardholderBillingAmount: '',
          transactionAmount: processorAmount(billed * unitsPerPound[currencyName]),
          currency: { currencyName },
          createdAt: daysAgo(days, 0.9 - ((index * 3 + cardIndex) % 5) / 10),
          merchantName,
          merchantPlace,
          merchantCategory,
        })),
    )
    .toSorted((a, b) => b.createdAt.localeCompare(a.createdAt));

/**
 * Ties each period to its limit field and its start, for usageOf and spendOnCard alike. The
 * shortest comes first, so spendOnCard names the daily limit when a payment would break several.
 * Weeks start on Monday, where date-fns would otherwise take Sunday.
 */
const periods = [
  ['today', 'dailyLimit', startOfDay],
  ['weekly', 'weeklyLimit', (now: Date) => startOfWeek(now, { weekStartsOn: 1 })],
  ['monthly', 'monthlyLimit', startOfMonth],
] as const;
type Period = (typeof periods)[number][0];

/**
 * A payment made exactly at the start counts. Without a mode, payments of all modes do.
 */
const paymentsSince = (world: World, reference: string, start: Date, mode?: Mode) =>
  world.cardPayments.filter(
    (payment) => payment.card === reference && new Date(payment.createdAt) >= start && (!mode || payment.mode === mode),
  );
/**
 * Adds up cents and divides once at the end, so that rounding errors of decimal fractions don't
 * build up. Refunds lower the total, and no payments give 0.
 */
const sum = (payments: CardPayment[]) => payments.reduce((total, { billed }) => total + cents(billed), 0) / 100;

/** A card's spending, number of payments and limit for today, this week and this month. */
export function usageOf(
  world: World,
  card: StoredCard,
): Record<Period, { spent: number; count: number; limit: number }> {
  // Taken once, so that all three periods are measured from the same moment.
  const now = new Date();
  return Object.fromEntries(
    periods.map(([period, limitField, startOf]) => {
      // No mode is passed, because the limit below also adds up all modes.
      const payments = paymentsSince(world, card.reference, startOf(now));
      // The limits are stored as text, hence Number. A physical card with 6,000 a month shows 125
      // + 375 = 500 for today.
      const totalLimit = card.limits.reduce((total, limit) => total + Number(limit[limitField]), 0);
      return [period, { spent: sum(payments), count: payments.length, limit: totalLimit }];
    }),
  ) as ReturnType<typeof usageOf>;
}

/** The wallet that a company's cards draw on. */
export function walletOfCards(world: World, companyId: number, currencyId: number) {
  const companyWallets = world.money.wallets.filter(
    (wallet) => wallet.companyId === companyId && wallet.currencyId === currencyId,
  );
  // A wallet with this label wins. Otherwise the first match is taken, so the order of
  // world.money.wallets decides.
  return (
    companyWallets.find(({ customReferenceLabel }) => customReferenceLabel === 'Card spending') ??
    companyWallets[0] ??
    refuse(409, 'Add a wallet in the currency of the card first.')
  );
}

/** Makes a card payment in the card's currency. Refuses what the card doesn't allow. */
export function spendOnCard(
  world: World,
  card: StoredCard,
  { amount, merchant, mode = Mode.ONLINE }: { amount: number; merchant: string; mode?: Mode },
): CardPayment {
  // Written as a negation so that NaN is refused along with zero and negative amounts. The checks
  // rely on refuse not returning, since nothing else keeps the code below from running.
  if (!(amount > 0)) refuse(400, 'Enter an amount.');
  if (card.status !== ECartaCardStatus.ACTIVATE) refuse(409, 'This card is blocked.');
  // Missing settings count as a refusal. Any mode other than ATM falls under the online setting.
  if (!card.settings?.[mode === Mode.ATM ? 'atm' : 'online']) refuse(409, 'This card may not be used for this.');
  if (amount > Number(card.maxTransactionAmount)) refuse(409, 'This is more than the card may pay at once.');
  const modeLimits = card.limits.find(({ type }) => type === mode);
  // Limits apply to each mode separately here, unlike in usageOf. Reaching a limit exactly is
  // allowed: with 375 a day and 300 already spent today, 75 passes and 76 is refused.
  for (const [, limitField, startOf] of periods)
    if (
      modeLimits &&
      sum(paymentsSince(world, card.reference, startOf(new Date()), mode)) + amount > Number(modeLimits[limitField])
    )
      refuse(409, `This is more than the ${limitField.replace('Limit', '')} limit of the card allows.`);
  const wallet = walletOfCards(world, card.companyId, card.currencyId);
  // The wallet movement and the card payment carry the same reference, so that one can be found
  // from the other.
  const reference = newReference('CT');
  // Comes before the payment is stored: if this throws, no card payment is left behind without its
  // movement. The amount is negative because the money leaves the wallet.
  moveMoney(world, wallet, -amount, { reference, type: 'card_withdrawal', counterparty: merchant });
  // The amount is already in the card's currency, so the billed and the transaction amount are
  // equal and no rate is applied.
  const payment: CardPayment = {
    card: card.reference,
    reference,
    mode,
    billed: amount,
    transactionState: ECartaISOServiceName.ONLINE_AUTHORIZATION,
    cardholderBillingAmount: processorAmount(amount),
    transactionAmount: processorAmount(amount),
    currency: { currencyName: wallet.currency.currencyName },
    createdAt: new Date().toISOString(),
    merchantName: merchant,
    merchantPlace: 'Online',
    merchantCategory: 'shops',
  };
  // Goes to the front, in keeping with the order that createCardPayments produces.
  world.cardPayments.unshift(payment);
  return payment;
}

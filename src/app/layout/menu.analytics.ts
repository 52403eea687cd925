/*
 * Maps menu titles to the arguments of an analytics call and sends them, and derives category
 * names for web analytics. Entries of the same area share their first three arguments through a
 * tuple and differ in the last.
 */
import { Page, UserJourney, UserSubJourney } from '@app/core/analytics/mparticle.events';
import { Mparticle } from '@app/core/analytics/mparticle';

/**
 * Taken from `track` itself, so an entry that no longer fits its parameters fails to compile.
 */
type EventDetails = Parameters<typeof Mparticle.track>;

/**
 * `as const` keeps the fixed length and order; a plain array could not be spread into an argument
 * list of this type.
 */
const hub = [UserJourney.CUSTOMER_SUPPORT_NAVIGATION, UserSubJourney.CUSTOMER_HUB, Page.CUSTOMER_HUB] as const;
const collect = [UserJourney.ADD_WALLET_AND_FUNDS, UserSubJourney.ADD_WALLET_AND_FUNDS, Page.COLLECT_AND_HOLD] as const;
const pay = [UserJourney.PAYMENTS, UserSubJourney.PAY_NOW_1, Page.PAY_NOW] as const;
const convert = [UserJourney.FX_CONVERSIONS, UserSubJourney.EN_FROM_ACCOUNT, Page.CONVERT_AND_PAY] as const;
const trends = [UserJourney.FX_CONVERSIONS, UserSubJourney.EN_VIA_CURRENCY_TRENDS, Page.CURRENCY_TRENDS] as const;
const exchange = [UserJourney.FX_CONVERSIONS, UserSubJourney.WALLET_CONVERSION_1, Page.CONVERT_WITHIN_WALLET] as const;

/** The product analytics events of menu entries, by their `event` or title. */
const menuEvents: Record<string, EventDetails> = {
  'Customer Hub': [...hub, 'CUSTOMER_HUB_OPEN'],
  'Collect & Hold': [...collect, 'COLLECT_AND_HOLD_OPEN'],
  Pay: [...pay, 'PAY_OPENED'],
  Convert: [...convert, 'CONVERT_OPENED'],
  'Currency trends': [...trends, 'CURRENCY_TRENDS_OPENED'],
  Statements: [...hub, 'Statements'],
  'Send Money': [...hub, 'Send Money'],
  Marketplace: [...hub, 'Marketplace'],
  Accounts: [...collect, 'Accounts'],
  'Pay Now': [...pay, 'PAY_NOW_OPENED'],
  'Corporate Cards': [UserJourney.NEW_PRODUCTS, UserSubJourney.CARDS, Page.CARDS, 'CARDS_OPENED'],
  'Payment Links': [UserJourney.NEW_PRODUCTS, UserSubJourney.PAYMENT_LINKS, Page.PAYMENT_LINKS, 'PAYMENT_LINKS_OPENED'],
  'Convert & Pay': [...convert, 'CONVERT_&_PAY_OPENED'],
  'Convert between wallets': [...exchange, 'INITIATE_WALLET_CONVERT'],
};

export function trackMenu(title: string): void {
  // The match is exact, and a title without an entry is skipped silently. When a title changes,
  // its key has to change with it.
  const event = menuEvents[title];
  if (event) void Mparticle.track(...event);
}

export function trackSupport(eventName: string): void {
  void Mparticle.track(...hub, eventName);
}

/** A menu entry's category in web analytics: "Sign-out now" becomes "sign_out_now_menu". */
export function menuCategory(name: string, kind: 'menu' | 'link'): string {
  // The hyphen has to become a space first, so that the next step turns it into an underscore
  // along with the other spaces.
  return `${name.replace('-', ' ').replaceAll(' ', '_').toLowerCase()}_${kind}`;
}

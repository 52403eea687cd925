/*
 * Describes what a business user can do on the marketplace, from bidding on a trade to answering a
 * deal, as data for browser tests. Each entry walks the page up to its last button without
 * pressing it, then gives that button, the request that belongs to it and the message to expect.
 * The count reads a number from the sandbox world that the action raises, so it reflects stored
 * state and not what the page shows. The concurrent change alters the trade, bid or deal that the
 * same entry works on.
 */
import type { Page } from '@playwright/test';

import type { World } from '../../../sandbox/world';
import type { Order } from '../../../src/app/domain/orders/order';
import type { Action } from '../action';
import { mara, finalChange } from './steps';

/**
 * Takes the states first and the world later, so the offers are read afresh at each call. With
 * offers in the states accepted, rejected and partially_accepted, asking for 'accepted' and
 * 'partially_accepted' gives 2.
 */
const countInState =
  (...states: string[]) =>
  (world: World) =>
    world.offers.filter(({ state }) => states.includes(state)).length;
/** Whether another business sells euros in this trade. */
export const isOthersTrade = (order: Order) =>
  order.exchangeLaterStatus && order.companyId !== 501 && order.currencyFrom.currencyName === 'EUR';
/**
 * Joining the two names checks both currencies and their direction at once: a trade from EUR to
 * GBP gives 'EUR,GBP' and doesn't match.
 */
const isOwnTrade = (order: Order) =>
  order.exchangeLaterStatus &&
  order.companyId === 501 &&
  [order.currencyFrom, order.currencyTo].map(({ currencyName }) => currencyName).join() === 'GBP,EUR';
/** The bidder has changed the terms. */
const newTerms = finalChange(({ offers }) => offers[0], { rate: 1.16 });
const findDeal = ({ deals }: World) => deals.find(({ id }) => id === 'TC-2303');
const confirmButton = (page: Page) => page.getByRole('button', { name: 'Confirm' });
/**
 * The click needs exactly one matching row, since Playwright refuses to click when a locator finds
 * several.
 */
const openOwnTrade = async (page: Page) => {
  await page.goto('/platform/marketplace/my-trades');
  await page.getByRole('row', { name: /GBP for EUR/ }).click();
};

export const marketplace: Action[] = [
  {
    name: 'Accept a trade as posted',
    as: mara,
    goToLastStep: async (page) => {
      await page.goto('/platform/marketplace/active');
      await page.getByRole('row', { name: /EUR for GBP/ }).click();
      await page.getByRole('button', { name: 'Accept trade' }).click();
    },
    button: confirmButton,
    request: ['POST', /\/orders\/offers$/],
    // Counts offers in any state, so a bid sent twice shows up as two more.
    count: ({ offers }) => offers.length,
    message: /Bid successfully placed/,
    // The trade's owner now asks for more.
    concurrentChange: finalChange(({ money }) => money.orders.find(isOthersTrade), { rate: 0.9 }),
  },
  {
    name: 'Accept a bid',
    as: mara,
    goToLastStep: async (page) => {
      await openOwnTrade(page);
      await page.getByRole('button', { name: 'Accept bid' }).click();
    },
    button: confirmButton,
    request: ['POST', /\/offers\/accept$/],
    count: countInState('accepted', 'partially_accepted'),
    message: /Bid accepted/,
    concurrentChange: newTerms,
  },
  {
    name: 'Counter a bid',
    as: mara,
    goToLastStep: async (page) => {
      await openOwnTrade(page);
      await page.getByRole('button', { name: 'Negotiate' }).click();
      // Without exact, 'Rate' would also match longer labels that contain the word. The value
      // differs from the 1.16 in newTerms, which keeps the two changes apart.
      await page.getByLabel('Rate', { exact: true }).fill('1.17');
      await page.getByRole('button', { name: 'Send counter-offer' }).click();
    },
    button: confirmButton,
    request: ['PATCH', /\/orders\/offers\/\d+$/],
    // Adds up the messages of all offers; the default lets an offer without a list count as none.
    // Two offers, one with two messages and one without a list, give 2.
    count: ({ offers }) => offers.flatMap(({ messages = [] }) => messages).length,
    message: /Revised offer successfully/,
    concurrentChange: newTerms,
  },
  {
    name: 'Reject a bid',
    as: mara,
    goToLastStep: async (page) => {
      await openOwnTrade(page);
      await page.getByRole('button', { name: 'Reject bid' }).click();
    },
    button: confirmButton,
    request: ['PUT', /\/offers\/reject$/],
    count: countInState('rejected'),
    message: /Bid rejected/,
    concurrentChange: newTerms,
  },
  {
    name: 'Archive a trade',
    as: mara,
    goToLastStep: async (page) => {
      await openOwnTrade(page);
      await page.getByRole('button', { name: 'Archive trade' }).click();
    },
    button: confirmButton,
    request: ['POST', /\/orders\/\d+\/archive$/],
    count: ({ money }) => money.orders.filter(({ archive }) => archive).length,
    message: /Order archived successfully/,
    // Part of the trade has been sold.
    concurrentChange: finalChange(({ money }) => money.orders.find(isOwnTrade), {
      pendingExchangeLaterAmountFrom: 100,
    }),
  },
  {
    name: 'Accept a deal',
    as: mara,
    goToLastStep: async (page) => {
      await page.goto('/platform/marketplace/deals');
      await page.getByRole('row', { name: /TC-2303/ }).click();
      await page.getByRole('button', { name: 'Accept deal' }).click();
    },
    // The button that opened the question has the same name, so the later match in the document is
    // the one to press.
    button: (page) => page.getByRole('button', { name: 'Accept deal' }).last(),
    request: ['POST', /doRespond$/],
    // Accepting and rejecting share one request pattern, so the stored status is what tells them
    // apart. A deal that has expired adds nothing here.
    count: ({ deals }) => deals.filter(({ status }) => status === 'clientAccepted').length,
    message: /OTC deal is accepted/,
    concurrentChange: finalChange(findDeal, { status: 'expired' }),
  },
  {
    name: 'Reject a deal',
    as: mara,
    goToLastStep: async (page) => {
      await page.goto('/platform/marketplace/deals');
      await page.getByRole('row', { name: /TC-2303/ }).click();
      await page.getByRole('button', { name: 'Reject deal' }).click();
    },
    button: (page) => page.getByRole('button', { name: 'Reject deal' }).last(),
    request: ['POST', /doRespond$/],
    // Looks at this one deal, and the concurrent change to 'clientAccepted' leaves the number at
    // 0.
    count: ({ deals }) => deals.filter(({ id, status }) => id === 'TC-2303' && status === 'clientRejected').length,
    message: /OTC deal is rejected/,
    concurrentChange: finalChange(findDeal, { status: 'clientAccepted' }),
  },
];

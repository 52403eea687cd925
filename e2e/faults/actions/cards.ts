/*
 * Describes what a client can do with company cards as a list of actions that a test can drive one
 * by one. An action's goToLastStep walks the page to the point where a single click is left, and
 * button, request and message then name that click, the call it sends and the sign of success.
 * Where there is a count, it reads the result from the sandbox world and not from the page. The
 * helpers build on each other: openCards chooses the interface, openCard and startOrder continue
 * from there, and openSettings goes one level deeper. The actions on an existing card share
 * CARD-2208.
 */
import type { Page } from '@playwright/test';

import type { World } from '../../../sandbox/world';
import { ECartaCardStatus, ECorporateCardTransactionMode } from '../../../src/app/domain/company-cards/lumra.cards';
import type { Action } from '../action';
import { changeRecord, ADDS_NEW_RECORD, mara, finalChange, inputValue } from './steps';

/**
 * Dialogs can be stacked, so the last one in the document is taken. The locator is resolved again
 * at each use, and so follows a dialog that opens later.
 */
const panel = (page: Page) => page.getByRole('dialog').last();
/**
 * Returns a function of the page, so that it can be an action's button as it stands, or be called
 * at once within a step. The exact match matters: without it, 'Block card' would also find
 * 'Unblock card'.
 */
const lastButton = (name: string) => (page: Page) => panel(page).getByRole('button', { name, exact: true }).last();
/**
 * Looks the card up at each call, so a count sees the record as it is now. The world must hold
 * CARD-2208, or reading a property of the result throws.
 */
const findCard = ({ cards }: World) => cards.find(({ reference }) => reference === 'CARD-2208')!;

/**
 * Shared by the actions that block, replace or renew the card: meanwhile, the card itself has
 * become blocked and deleted.
 */
const replaced = finalChange(findCard, { status: ECartaCardStatus.BLOCKED, isDeleted: true });
/**
 * A card has a list of limits by transaction mode. This is the entry for online payments, the same
 * group that 'Save online limits' sends.
 */
const onlineLimits = (world: World) =>
  findCard(world).limits.find(({ type }) => type === ECorporateCardTransactionMode.ONLINE)!;

/**
 * Storage belongs to an origin, so the page must already show the application when this is called.
 */
async function openCards(page: Page, isNewInterface = true): Promise<void> {
  // Local storage holds only strings, hence the template that turns the boolean into 'true' or
  // 'false'. It has to be set before the navigation below, so that the cards page finds it when it
  // loads.
  await page.evaluate((showNewUI) => localStorage.setItem('showNewUI', showNewUI), `${isNewInterface}`);
  await page.goto('/platform/cards');
}

async function openCard(page: Page, isNewInterface = true): Promise<void> {
  await openCards(page, isNewInterface);
  // The holder's name may be on the page more than once, and a click on several matches would
  // throw, hence the first.
  await page.getByRole('main').getByText('Mara Okafor').first().click();
}

/**
 * Works in the new interface only, because openCard is called with its default. Without a section,
 * it stops at the settings themselves.
 */
async function openSettings(page: Page, section?: string): Promise<void> {
  await openCard(page);
  await lastButton('Card settings')(page).click();
  if (section) await lastButton(section)(page).click();
}

/**
 * The label must match exactly, or 'Country' would also find 'Country of residence'. The option is
 * looked up in the whole page and not in the panel, so it is found wherever the list is rendered.
 */
async function chooseOption(page: Page, label: string, option: string): Promise<void> {
  await panel(page).getByLabel(label, { exact: true }).click();
  await page.getByRole('option', { name: option }).first().click();
}

async function startOrder(page: Page, isNewInterface: boolean): Promise<void> {
  await openCards(page, isNewInterface);
  await page.getByRole('button', { name: 'Order card' }).first().click();
  await page.getByRole('radio', { name: 'Virtual card' }).click();
  // The classic interface has one more step between the kind of card and the terms.
  if (!isNewInterface) await lastButton('Continue')(page).click();
  await page.getByText('I accept').click();
  await lastButton('Continue')(page).click();
}

async function startClassicOrder(page: Page): Promise<void> {
  await startOrder(page, false);
  await chooseOption(page, 'Currency', 'GBP');
}

export const cards: Action[] = [
  {
    name: 'Order a card',
    as: mara,
    goToLastStep: async (page) => {
      await startOrder(page, true);
      await lastButton('Continue')(page).click();
      await chooseOption(page, 'Shareholder', 'Priya Nair');
      // Three more steps, for 2, 3 and 4. Each click waits until the button can be used.
      for (let step = 2; step < 5; step++) await lastButton('Continue')(page).click();
      // Waits for the amount, so that the last step has been rendered before the order is sent.
      await page.getByText('0.00 USD').waitFor();
    },
    button: lastButton('Order card'),
    request: ['POST', /cards-api\/cards$/],
    count: (world) => world.cards.length,
    message: /Your card order has been placed successfully/,
    // Copies the nested card user too, so the body that was passed in stays as it was and only the
    // first name differs.
    similarRecord: (body) => ({ ...body, cardUser: { ...body.cardUser, firstName: 'Rowan' } }),
    concurrentChange: ADDS_NEW_RECORD,
  },
  {
    name: 'Order a card, classic',
    as: mara,
    goToLastStep: async (page) => {
      await startClassicOrder(page);
      await chooseOption(page, 'Card user', 'Priya Nair');
      await lastButton('Continue')(page).click();
    },
    button: lastButton('Order card'),
    request: ['POST', /cards-api\/cards$/],
    count: (world) => world.cards.length,
    message: /Your card order has been placed successfully/,
    concurrentChange: ADDS_NEW_RECORD,
  },
  {
    name: 'Add a card user',
    as: mara,
    goToLastStep: async (page) => {
      await startClassicOrder(page);
      // Opens the form for a new person, in place of choosing an existing card user.
      await page.getByText('No, this user does not exist').click();
      await panel(page).getByLabel('First name').fill('Rowan');
      await panel(page).getByLabel('Last name').fill('Blake');
      await panel(page).getByLabel('Email address').fill('rowan@northgate.example');
      await panel(page).getByLabel('Mobile number').fill('7911123456');
      await panel(page).getByLabel('Date of birth', { exact: true }).fill('4/7/1991');
      await chooseOption(page, 'Country of residence', 'United Kingdom');
      await panel(page).getByLabel('Street and number').fill('9 Mill Bank');
      await panel(page).getByLabel('City').fill('Leeds');
      await panel(page).getByLabel('Postcode').fill('LS2 7EW');
      await chooseOption(page, 'Country', 'United Kingdom');
    },
    button: lastButton('Add user'),
    request: ['POST', /companies\/501\/users$/],
    // Counts people and not cards: the request adds a user to the company, and the order itself
    // isn't placed here.
    count: (world) => world.people.length,
    message: (page) => page.getByText('140.00 USD'),
    typed: inputValue('Email address'),
    skippedFaults: { 'page left in the middle': 'Leaving the page discards the order that the person was added for.' },
    concurrentChange: ADDS_NEW_RECORD,
  },
  {
    name: 'Block a card',
    as: mara,
    goToLastStep: (page) => openSettings(page),
    button: lastButton('Block card'),
    code: 'after',
    request: ['PUT', /cards\/CARD-2208\/status$/],
    // Blocking sets a state, so this is 0 or 1, and sending the request twice can't raise it
    // further.
    count: (world) => Number(findCard(world).status === 'S'),
    message: /Your card is blocked/,
    concurrentChange: replaced,
  },
  {
    name: 'Unblock a card',
    as: mara,
    // The card has to be suspended first for there to be something to unblock. The void drops the
    // value of the assignment.
    changeWorld: (world) => void (findCard(world).status = ECartaCardStatus.SUSPENDED),
    goToLastStep: (page) => openSettings(page),
    button: lastButton('Unblock card'),
    code: 'after',
    request: ['PUT', /cards\/CARD-2208\/status$/],
    count: (world) => Number(findCard(world).status === ECartaCardStatus.ACTIVATE),
    message: /Your card is unblocked/,
    // The card is lost, and stays blocked.
    concurrentChange: finalChange(findCard, { status: ECartaCardStatus.LOST }),
  },
  {
    name: 'Replace a card',
    as: mara,
    goToLastStep: async (page) => {
      await openSettings(page, 'Replace');
      await chooseOption(page, 'Reason', 'Lost');
    },
    button: lastButton('Replace card'),
    code: 'after',
    request: ['POST', /cards\/CARD-2208\/replace$/],
    // The replacement counts as one more card in the list.
    count: (world) => world.cards.length,
    message: /Your request for replace card has been raised/,
    concurrentChange: replaced,
  },
  {
    name: 'Renew a card',
    as: mara,
    goToLastStep: (page) => openSettings(page, 'Renew'),
    button: lastButton('Renew card'),
    code: 'after',
    request: ['POST', /cards\/CARD-2208\/renew$/],
    // A rise of 300 in the expiry, read as a number, counts as 1: from 927 to 1227, the result
    // goes from 3.09 to 4.09.
    count: (world) => Number(findCard(world).secrets.expiryDate) / 300,
    message: /Your card is renew request is sent/,
    concurrentChange: replaced,
  },
  {
    name: 'Change a card’s limits',
    as: mara,
    goToLastStep: async (page) => {
      await openCard(page);
      await lastButton('Edit limits')(page).click();
      // The label occurs once for each group of limits shown, so the last field is the one filled
      // in. The concurrent change below touches the daily limit of the online group, which this
      // step leaves alone.
      await panel(page).getByLabel('Per month').last().fill('4700');
    },
    button: lastButton('Save online limits'),
    request: ['PUT', /cards\/CARD-2208\/limits$/],
    message: /Your card spending settings has been updated/,
    typed: inputValue('Per month'),
    concurrentChange: changeRecord(onlineLimits, { dailyLimit: '300' }),
  },
  {
    name: 'Allow a card to withdraw cash',
    as: mara,
    goToLastStep: (page) => openCard(page),
    // The switch takes the place of a final button: clicking it sends the request, with no
    // separate step to save.
    button: (page) => panel(page).getByRole('switch', { name: 'Withdraw cash' }),
    request: ['PATCH', /cards\/CARD-2208\/settings$/],
    message: /Card settings updated/,
    concurrentChange: changeRecord((world) => findCard(world).settings!, { online: false }),
  },
  {
    name: 'Block a card, classic',
    as: mara,
    goToLastStep: async (page) => {
      await openCard(page, false);
      await page.getByRole('tab', { name: 'Controls' }).click();
    },
    button: lastButton('Block card'),
    request: ['PUT', /cards\/CARD-2208\/status$/],
    count: (world) => Number(findCard(world).status === 'S'),
    // Success is read from the card's status on the page, not from the wording of a notice as in
    // the new interface.
    message: (page) => page.getByRole('main').getByText('Suspended'),
    concurrentChange: replaced,
  },
  {
    name: 'Change a card’s spending settings',
    as: mara,
    goToLastStep: async (page) => {
      await openCard(page, false);
      await lastButton('Spending settings')(page).click();
      await page.getByLabel('Maximum transaction amount').fill('750');
    },
    button: lastButton('Save settings'),
    request: ['PUT', /cards\/CARD-2208\/spending-settings$/],
    message: /Your card spending settings has been updated/,
    typed: inputValue('Maximum transaction amount'),
    concurrentChange: changeRecord(findCard, { allowAutoConvert: false }),
  },
];

/*
 * Describes what can be done with payment links from both sides: a signed-in user creates,
 * changes, cancels and sends reminders, and a payer confirms a phone number and pays by card. The
 * entries for an existing link use the fixed id k7qm2x4c, which reactivate sets back to active
 * first, and several let paidMeanwhile mark it as paid. The helpers build on one another: openList
 * leads to openLink and on to the link's menu, while sendCode leads to fillBilling and on to the
 * card page. An entry stops at the helper that comes just before its own last click.
 */
import type { Page } from '@playwright/test';

import type { World } from '../../../sandbox/world';
import { CODE } from '../../../sandbox/world/people';
import { expect, inDays } from '../../test';
import type { Action } from '../action';
import { payNow } from './funding';
import { choosePurpose, ADDS_NEW_RECORD, mara, inputValue } from './steps';

/**
 * Returns a function of the page, which is the form the button field takes. last() decides when
 * more than one button in the dialogs contains the name.
 */
const lastButton = (name: string) => (page: Page) => page.getByRole('dialog').getByRole('button', { name }).last();
const countActive = ({ paymentLinks }: World) => paymentLinks.filter(({ status }) => status === 'active').length;

/** Every try starts with an active link. */
const reactivate = ({ paymentLinks }: World) =>
  void paymentLinks.filter(({ id }) => id === 'k7qm2x4c').forEach((link) => (link.status = 'active' as never));

/**
 * Marks the link as paid and returns a check that looks at the same object later. The check turns
 * false if something has overwritten the status in the meantime.
 */
const paidMeanwhile = ({ paymentLinks }: World) => {
  const link = paymentLinks.find(({ id }) => id === 'k7qm2x4c')!;
  link.status = 'paid' as never;
  return () => link.status === ('paid' as never);
};

async function openList(page: Page): Promise<void> {
  // Local storage belongs to the origin of the page that is open, so a page of the application
  // must be loaded already. The flag is set before the navigation so that the list finds it while
  // loading.
  await page.evaluate(() => localStorage.setItem('showNewUI', 'true'));
  await page.goto('/platform/payment-links');
}

/**
 * Goes through the panel's steps and stops with the last one filled in. With a frequency it also
 * picks a duration, which makes it a series; without one, both fields are left alone.
 */
async function fillLink(page: Page, frequency?: string): Promise<void> {
  await openList(page);
  await page.getByRole('button', { name: 'Create payment link' }).first().click();
  const panel = page.getByRole('dialog', { name: 'Create payment link' });
  await panel.getByLabel('Name', { exact: true }).fill('Rowan Blake');
  await panel.getByLabel('Email address').fill('rowan@blake.example');
  await panel.getByRole('button', { name: 'Continue' }).click();
  await panel.getByLabel('Your customer pays').fill('480');
  await choosePurpose(panel, page);
  if (frequency) {
    await panel.getByLabel('Frequency').click();
    await page.getByRole('option', { name: frequency }).click();
    await panel.getByLabel('Duration').click();
    // Takes whichever duration is listed first. The number of links in a series depends on it, and
    // the count of the series entry divides by 3.
    await page.getByRole('option').first().click();
  }
  await panel.getByRole('button', { name: 'Continue' }).click();
  await panel.getByLabel('Due date', { exact: true }).fill(inDays(9));
  await panel.getByLabel('Invoice reference').fill('20611');
  await panel.getByLabel('Reminders').click();
  await page.getByRole('option').first().click();
  await page.keyboard.press('Tab');
}

/**
 * Finds the link by the customer name shown in the list, not by its id, so that name's first
 * appearance must belong to the link the entries work on.
 */
async function openLink(page: Page): Promise<void> {
  await openList(page);
  await page.getByText('Iris Calder').first().click();
}

async function chooseFromLinkMenu(page: Page, entry: string): Promise<void> {
  await openLink(page);
  await page.getByRole('button', { name: 'More actions' }).click();
  await page.getByRole('menuitem', { name: entry }).click();
}

/** Follows the payer's steps up to the code. */
async function sendCode(page: Page): Promise<void> {
  await page.goto('/pay/k7qm2x4c');
  await page.getByLabel('Mobile phone').fill('7700900318');
  await page.getByRole('button', { name: 'Send code' }).click();
  // Seeing the first digit box shows that the page has moved on to the code, so callers can type
  // straight away.
  await expect(page.getByLabel('Digit 1')).toBeVisible();
}

async function fillBilling(page: Page): Promise<void> {
  await sendCode(page);
  // Types the code key by key from the first box, as a person would, and leaves it to the page to
  // move on to the next box. Filling would put the whole code into a single box.
  await page.getByLabel('Digit 1').pressSequentially(CODE);
  await page.getByLabel('Street').fill('7 Quay Street');
  await page.getByLabel('City').fill('Bristol');
  await page.getByLabel('Postcode').fill('BS1 4TB');
}

export const paymentLinks: Action[] = [
  {
    name: 'Create a payment link',
    as: mara,
    // Wrapped in a function so that only the page is passed on and the frequency stays undefined.
    goToLastStep: (page) => fillLink(page),
    button: lastButton('Create payment link'),
    request: ['POST', /pay-by-link$/],
    count: (world) => world.paymentLinks.length,
    message: /Your payment link is ready/,
    typed: inputValue('Invoice reference'),
    // Repeats the submitted body under another customer name, so the two differ in that field
    // alone.
    similarRecord: (body) => ({ ...body, customerName: 'Iris Calder' }),
    concurrentChange: ADDS_NEW_RECORD,
  },
  {
    name: 'Create a series of payment links',
    as: mara,
    goToLastStep: (page) => fillLink(page, 'Monthly'),
    button: lastButton('Create payment link'),
    request: ['POST', /pay-by-link\/recurring$/],
    // Counts in series, taking three links for each: going from 6 links to 9 moves the number from
    // 2 to 3.
    count: (world) => world.paymentLinks.length / 3,
    message: /payment links are ready|payment link is ready/,
    typed: inputValue('Invoice reference'),
    similarRecord: (body) => ({ ...body, customerName: 'Iris Calder' }),
    concurrentChange: ADDS_NEW_RECORD,
  },
  {
    name: 'Change a payment link',
    as: mara,
    changeWorld: reactivate,
    goToLastStep: async (page) => {
      await chooseFromLinkMenu(page, 'Change');
      const panel = page.getByRole('dialog', { name: 'Change payment link' });
      // The first two steps are passed without changes; the invoice reference in the third is the
      // only edit.
      await panel.getByRole('button', { name: 'Continue' }).click();
      await panel.getByRole('button', { name: 'Continue' }).click();
      await panel.getByLabel('Invoice reference').fill('20612');
    },
    button: lastButton('Save changes'),
    request: ['PUT', /pay-by-link\/k7qm2x4c$/],
    // Counts links, not edits, so a save that created a second link instead of changing this one
    // would raise it.
    count: (world) => world.paymentLinks.length,
    // The new reference in the table serves as the sign of success here, in place of a message
    // text.
    message: (page) => page.getByRole('cell', { name: '20612' }).first(),
    typed: inputValue('Invoice reference'),
    concurrentChange: paidMeanwhile,
  },
  {
    name: 'Cancel a payment link',
    as: mara,
    changeWorld: reactivate,
    // The menu entry and the final button have the same name. This click on the entry only opens
    // the dialog in which lastButton then looks.
    goToLastStep: (page) => chooseFromLinkMenu(page, 'Cancel payment link'),
    button: lastButton('Cancel payment link'),
    request: ['PATCH', /pay-by-link\/k7qm2x4c\/cancel/],
    // Negated so that a cancellation raises the number: from 4 active links to 3, it goes from -4
    // to -3. Marking a link as paid has the same effect, since it is then no longer active.
    count: (world) => -countActive(world),
    message: /Payment Link cancelled successfully/,
    concurrentChange: paidMeanwhile,
  },
  {
    name: 'Send a reminder for a payment link',
    as: mara,
    changeWorld: reactivate,
    goToLastStep: openLink,
    button: lastButton('Send reminder'),
    request: ['POST', /pay-by-link\/k7qm2x4c\/remind/],
    repeatable: true,
    message: /Reminder sent successfully/,
    concurrentChange: paidMeanwhile,
  },
  {
    name: 'Pay a link: request a code',
    changeWorld: reactivate,
    // Repeats the start of sendCode instead of calling it, because sendCode already presses the
    // button that this entry is about.
    goToLastStep: async (page) => {
      await page.goto('/pay/k7qm2x4c');
      await page.getByLabel('Mobile phone').fill('7700900318');
    },
    button: (page) => page.getByRole('button', { name: 'Send code' }),
    request: ['POST', /pay-by-link-otp/],
    repeatable: true,
    message: /We have texted it to/,
    typed: inputValue('Mobile phone'),
    concurrentChange: 'the code says nothing about the link',
  },
  {
    name: 'Pay a link: confirm the phone number with the code',
    changeWorld: reactivate,
    goToLastStep: sendCode,
    // The target is the first digit box, not a button, since the code itself is what gets
    // submitted.
    button: (page) => page.getByLabel('Digit 1'),
    code: 'last',
    request: ['PUT', /pay-by-link-otp/],
    repeatable: true,
    message: /As registered with the bank that issued your card/,
    concurrentChange: 'the code says nothing about the link',
  },
  {
    name: 'Pay a link: open the card page',
    changeWorld: reactivate,
    goToLastStep: fillBilling,
    button: (page) => page.getByRole('button', { name: 'Continue to card' }),
    // Presses "Try again" if it is showing at this moment. isVisible does not wait, so nothing is
    // delayed when the button is absent.
    beforeEachClick: async (page) => {
      const tryAgain = page.getByRole('button', { name: 'Try again' });
      if (await tryAgain.isVisible()) await tryAgain.click();
    },
    request: ['POST', /card-payment-page/],
    repeatable: true,
    needsResponse: true,
    message: payNow,
    concurrentChange: 'the acquirer charges nobody for a link that is paid or cancelled',
  },
  {
    name: 'Pay a link by card',
    changeWorld: reactivate,
    // Goes one click further than the entry above: opening the card page is preparation here, and
    // the pay button must be visible before the steps end.
    goToLastStep: async (page) => {
      await fillBilling(page);
      await page.getByRole('button', { name: 'Continue to card' }).click();
      await expect(payNow(page)).toBeVisible();
    },
    button: payNow,
    request: ['POST', /files\/card-payment/],
    // Looks at one type of ledger entry, so other movements of money leave the number alone.
    count: ({ money }) => money.ledger.filter(({ type }) => type === 'pay_by_link_to_wallet').length,
    message: /payment has arrived/,
    concurrentChange: 'the acquirer charges nobody for a link that is paid or cancelled',
  },
];

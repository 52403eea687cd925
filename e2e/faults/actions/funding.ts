/*
 * Lists the steps for adding money to a wallet, by bank transfer or by card, and for looking after
 * a saved card. One helper fills in the form for either method, and openSavedCards goes on from
 * there to the saved cards, so the later entries build on the same path. The acquirer's page sits
 * in a frame, with its own locator, count and list of skipped faults, which are exported for use
 * elsewhere. Where a fault or a concurrent change makes no sense for an entry, a sentence gives
 * the reason instead.
 */
import type { Page } from '@playwright/test';

import type { World } from '../../../sandbox/world';
import { expect } from '../../test';
import type { Action } from '../action';
import { choosePurpose, fillPayer, ADDS_NEW_RECORD, mara, finalChange, inputValue } from './steps';

/**
 * Ends with the method chosen but nothing sent, and returns the panel for the steps that follow.
 * The method must match its label exactly, as Card could also be part of a longer text.
 */
async function fillInFundingForm(page: Page, method: 'Bank transfer' | 'Card') {
  await page.goto('/platform/e-wallets');
  await page.getByRole('button', { name: 'Add money' }).click();
  const panel = page.getByRole('dialog', { name: 'Add money' });
  await panel.getByLabel('Wallet').click();
  await page.getByRole('option', { name: /Tax reserve/ }).click();
  await panel.getByRole('button', { name: 'Pay in another way' }).click();
  await panel.getByLabel('You add').fill('250');
  await choosePurpose(panel, page);
  await panel.getByText(method, { exact: true }).click();
  return panel;
}

/** Starts to add money by card, up to the list of saved cards. */
async function openSavedCards(page: Page) {
  const panel = await fillInFundingForm(page, 'Card');
  await panel.getByRole('button', { name: 'Continue' }).click();
  // Waits until the saved card has loaded. The locator must match a single button, so this expects
  // exactly one saved card.
  await expect(panel.getByRole('button', { name: 'Delete card' })).toBeVisible();
  return panel;
}

const CONTINUES_ANYWAY = 'the payment continues with the entered address, whether or not it’s saved with the card';
export const payNow = (page: Page) => page.frameLocator('iframe').getByRole('button', { name: 'Pay now' });
/**
 * Counts card payments whose id is above 1e9 and leaves out the rest. Number also accepts ids kept
 * as text; one that isn't numeric becomes NaN and isn't counted.
 */
export const cardPayments = ({ money }: World) =>
  money.ledger.filter(({ type, id }) => type === 'card_to_wallet' && Number(id) > 1e9).length;
const CLOSES_CARD_PAGE = 'the acquirer’s page closes with ours, and only it knows whether the card was charged';
/**
 * The keys have to match the names of the faults, and the values say why each is left out.
 */
export const skippedAtAcquirer: Action['skippedFaults'] = {
  'page left in the middle': CLOSES_CARD_PAGE,
  // The panel can be closed at that point.
  'slow, with everything else clicked': CLOSES_CARD_PAGE,
  'session ended': 'the acquirer doesn’t know our sessions',
};

export const funding: Action[] = [
  {
    name: 'Place a request to fund a wallet',
    as: mara,
    goToLastStep: (page) => fillInFundingForm(page, 'Bank transfer'),
    button: (page) => page.getByRole('dialog', { name: 'Add money' }).getByRole('button', { name: 'Continue' }),
    request: ['POST', /wallet\/add-funds/],
    count: ({ money }) => money.requests.length,
    message: (page) => page.getByRole('button', { name: 'I have sent the money' }),
    typed: inputValue('You add'),
    // Differs from the first request in the amount alone: a numeric 250 becomes 251.
    similarRecord: (body) => ({ ...body, amount: body.amount + 1 }),
    concurrentChange: ADDS_NEW_RECORD,
  },
  {
    name: 'Report the bank transfer for a wallet',
    as: mara,
    goToLastStep: async (page) => {
      const panel = await fillInFundingForm(page, 'Bank transfer');
      await panel.getByRole('button', { name: 'Continue' }).click();
      // Continue places the request that the transfer is reported against. Waiting for this text
      // keeps the payer's details from being filled in before that step is shown.
      await expect(panel.getByText('40020012')).toBeVisible();
      await fillPayer(panel);
      await panel.getByLabel('Country of the bank').click();
      // Types into whatever has the focus, so it has to follow the click on the country field
      // directly.
      await page.keyboard.type('United Kingdom');
      await page.getByRole('option', { name: 'United Kingdom' }).click();
    },
    button: (page) => page.getByRole('button', { name: 'I have sent the money' }),
    request: ['POST', /wallet\/\d+\/add-transaction/],
    // Counts requests that have a transaction, not the transactions themselves, so two reports on
    // one request count as 1.
    count: ({ money }) => money.requests.filter((request) => request.transaction).length,
    message: /We’ll add the money to your wallet as soon as it arrives/,
    typed: inputValue('Account holder'),
    concurrentChange: finalChange(({ money }) => money.requests[0], { archive: true }),
  },
  {
    name: 'Open the card payment page',
    as: mara,
    goToLastStep: openSavedCards,
    button: (page) => page.getByRole('button', { name: 'Continue to payment' }),
    // A failed try can leave a Try again button, which has to be clicked first. The visibility
    // test doesn't wait, so the first click goes ahead without delay.
    beforeEachClick: async (page) => {
      const tryAgain = page.getByRole('button', { name: 'Try again' });
      if (await tryAgain.isVisible()) await tryAgain.click();
    },
    request: ['POST', /card-payment-page/],
    repeatable: true,
    needsResponse: true,
    message: payNow,
    skippedFaults: {
      'page left in the middle': 'there’s nothing to report yet',
      'slow, with everything else clicked': 'the panel can be closed, as nothing has been charged yet',
    },
    concurrentChange: 'nothing has been done yet',
  },
  {
    name: 'Pay by card into a wallet',
    as: mara,
    goToLastStep: async (page) => {
      const panel = await openSavedCards(page);
      // Opening the card page is part of the way there, so that the click under test is the one on
      // Pay now inside the frame.
      await panel.getByRole('button', { name: 'Continue to payment' }).click();
      await expect(payNow(page)).toBeVisible();
    },
    button: payNow,
    request: ['POST', /files\/card-payment/],
    count: cardPayments,
    message: /Your card was charged/,
    skippedFaults: skippedAtAcquirer,
    concurrentChange: ADDS_NEW_RECORD,
  },
  {
    name: 'Delete a saved card',
    as: mara,
    goToLastStep: async (page) => {
      const panel = await openSavedCards(page);
      await panel.getByRole('button', { name: 'Delete card' }).click();
    },
    // The panel behind has a Delete card button too, so the dialog is picked by its title.
    button: (page) =>
      page.getByRole('dialog', { name: 'Delete this saved card?' }).getByRole('button', { name: 'Delete card' }),
    request: ['DELETE', /saved-cards\/1/],
    // Negated so that the number goes up when a card is deleted.
    count: ({ money }) => -money.savedCards.length,
    message: /Card deleted successfully/,
    refusalMessage: /Failed to delete card/,
    concurrentChange: 'all that matters is whether the card is still saved',
  },
  {
    name: 'Change the address of a saved card',
    as: mara,
    goToLastStep: async (page) => {
      const panel = await openSavedCards(page);
      await panel.getByRole('button', { name: 'Change billing address' }).click();
      await panel.getByLabel('Street').fill('9 New Street');
    },
    // One click saves the changed address and goes on to the payment. That's why several faults
    // are skipped below: the payment page opens even if the address wasn't saved.
    button: (page) => page.getByRole('button', { name: 'Continue to payment' }),
    request: ['PATCH', /saved-cards\/1/],
    repeatable: true,
    message: /Your card’s billing address has been updated/,
    refusalMessage: /Failed to update card/,
    skippedFaults: {
      offline: CONTINUES_ANYWAY,
      'never arrived': CONTINUES_ANYWAY,
      refused: CONTINUES_ANYWAY,
      'permission withdrawn': CONTINUES_ANYWAY,
    },
    concurrentChange: 'the address that was typed last is the one to keep',
  },
];

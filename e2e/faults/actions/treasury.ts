/*
 * Describes the work of the treasury desk on currencies, deals, the ledger, top-ups and rates, all
 * as the operator idris. The helpers at the top open a deal, pick options and currencies or bring
 * up a question, and the entries combine them into the way to the last step. Questions that close
 * on a click have an "ask" helper, used both to get there and before each click, so it must cope
 * with a question that is already open. Counts read the world, and most concurrent changes go
 * through changeRecord, which also requires that the ledger hasn't grown.
 */
import type { Page } from '@playwright/test';

import type { OtcDealStatus } from '../../../src/app/domain/marketplace/otc.state';
import type { World } from '../../../sandbox/world';
import { confirm } from '../../test';
import { type Action, withConfirmation } from '../action';
import { changeRecord, idris, ADDS_NEW_RECORD } from './steps';

/**
 * The field's name must match exactly, while the option may match in part, in which case the first
 * hit wins. A text that begins several options therefore depends on their order.
 */
const chooseOption = async (page: Page, field: string, option: string | RegExp) => {
  await page.getByRole('combobox', { name: field, exact: true }).click();
  await page.getByRole('option', { name: option }).first().click();
};
/**
 * Fills the first currency picker that is still empty. A picker is recognised as empty by its
 * name, "Select currency", so calling this twice fills two pickers from the top down.
 */
const chooseCurrency = async (page: Page, code: string) => {
  await page.getByRole('button', { name: 'Select currency' }).first().click();
  await page.getByLabel('Search currencies').fill(code);
  await page.getByRole('option', { name: code }).click();
  // Waits until the picker shows its currency. Without this, a second call could still find the
  // old name on the picker just used and open that one instead of the next.
  await page
    .getByRole('button', { name: `Currency ${code}` })
    .first()
    .waitFor();
};
/**
 * Takes the reference first and the page later, so openDeal('TC-2300') can itself be the way to
 * the last step, while longer ways call it with the page and carry on.
 */
const openDeal = (reference: string) => async (page: Page) => {
  await page.goto('/admin/treasury/otc-deals');
  // The reference becomes a pattern as it stands, so it mustn't contain characters with a special
  // meaning there. A hyphen, as in TC-2300, is fine.
  await page.getByRole('row', { name: new RegExp(reference) }).click();
};
const countWithStatus =
  (...statuses: string[]) =>
  ({ deals }: World) =>
    deals.filter(({ status }) => statuses.includes(status)).length;

/**
 * Fills in one line of a ledger entry. The side, account and amount are looked up in the whole
 * page without taking the first match, so just one line may be open for editing when this runs.
 */
const fillInLine = async (page: Page, side: string, register: string) => {
  await page.getByRole('radio', { name: side }).click();
  await chooseOption(page, 'Register', register);
  // Typing narrows the list of accounts down to those in pounds, and the first of them is taken.
  await page.getByRole('combobox', { name: 'Account' }).fill('GBP');
  await page.getByRole('option', { name: /GBP/ }).first().click();
  await chooseCurrency(page, 'GBP');
  await page.getByRole('textbox', { name: 'Amount' }).fill('250.10');
};

/** The click closes the question, so it has to be opened again after a refusal. */
async function askToChangeRate(page: Page): Promise<void> {
  const question = page.getByRole('dialog', { name: 'Change this rate?' });
  // isVisible answers at once without waiting. An open question is left alone, because the buttons
  // behind it may be out of reach.
  if (await question.isVisible()) return;
  const editButton = page.getByRole('button', { name: 'Edit GBP to NGN' });
  const rateField = page.getByLabel('Rate from GBP to NGN');
  // After a refusal the rate may still be open for editing, with the field in place of the edit
  // button. Waiting for either one is what makes the check on the next line reliable, as that
  // doesn't wait.
  await editButton.or(rateField).waitFor();
  if (await editButton.isVisible()) await editButton.click();
  // This figure comes back in the count and the message of the entry for changing a rate, so all
  // three have to agree.
  await rateField.fill('1970');
  await page.getByRole('button', { name: 'Save GBP to NGN' }).click();
  await question.waitFor();
}

/** The same for deleting the only entry of a list. */
async function askToDelete(page: Page): Promise<void> {
  const question = page.getByRole('dialog', { name: /^Delete the/ });
  // The click fails if several buttons begin with "Delete", which is why the entries using this
  // cut their list down to one record first.
  if (!(await question.isVisible())) await page.getByRole('button', { name: /^Delete/ }).click();
  await question.waitFor();
}

/**
 * Serves as the end of the way to the last step and again before each click. Flicking the switch
 * only raises the question; the request belongs to the button in the dialog.
 */
async function askToStopPayouts(page: Page): Promise<void> {
  const question = page.getByRole('dialog', { name: 'Stop sending and converting into GBP?' });
  if (await question.isVisible()) return;
  await page.getByRole('switch', { name: 'Clients can send or convert into it' }).click();
  await question.waitFor();
}

/** The client has answered the deal in the meantime, or a colleague has settled it. */
const changeDealStatus = (reference: string, status: OtcDealStatus) =>
  changeRecord(({ deals }) => deals.find(({ referenceId }) => referenceId === reference)!, { status });
/**
 * Returns the currency object held in the world, so changeRecord alters the very record that the
 * back end of the sandbox would read from it.
 */
const findPounds = ({ money }: World) => money.currencies.find(({ currencyName }) => currencyName === 'GBP')!;

export const treasury: Action[] = [
  {
    name: 'Treasury: stop payouts in a currency',
    as: idris,
    goToLastStep: async (page) => {
      await page.goto('/admin/treasury/spread-rates');
      await page.getByRole('row', { name: /GBP/ }).click();
      await askToStopPayouts(page);
    },
    beforeEachClick: askToStopPayouts,
    button: (page) => page.getByRole('dialog').getByRole('button', { name: 'Switch off' }),
    request: ['PATCH', /admin\/currencies\/\d+$/],
    // Counts the currencies that are switched off, so one more raises it by one. The concurrent
    // change switches off the same currency, which leaves nothing for a late click to add.
    count: ({ money }) => money.currencies.filter(({ isPayoutEnabled }) => !isPayoutEnabled).length,
    message: /Currency updated/,
    similarRecord: 'same',
    concurrentChange: changeRecord(findPounds, { isPayoutEnabled: false }),
  },
  {
    name: 'Treasury: save the payout vendors for a currency',
    as: idris,
    goToLastStep: async (page) => {
      await page.goto('/admin/treasury/spread-rates');
      await page.getByRole('row', { name: /GBP/ }).click();
      await chooseOption(page, 'Who pays out', 'Manual');
      // A currency can have several vendors. Escape closes the list if it's still open after the
      // choice, so that it can't cover the save button.
      await page.keyboard.press('Escape');
    },
    button: (page) => page.getByRole('button', { name: 'Save vendors' }),
    request: ['PATCH', /admin\/currencies\/\d+$/],
    // A currency without a list of vendors isn't counted. The concurrent change is checked by
    // identity: a new array, even one with equal contents, would count as a lost change.
    count: ({ money }) => money.currencies.filter(({ vendors }) => vendors?.includes('manual')).length,
    message: /Currency updated/,
    concurrentChange: changeRecord(findPounds, { vendors: ['bankingcircle'] }),
  },
  {
    name: 'Treasury: create a deal',
    as: idris,
    goToLastStep: async (page) => {
      await page.goto('/admin/treasury/otc-deals');
      await page.getByRole('button', { name: 'Create deal' }).click();
      await page.getByRole('combobox', { name: 'Client', exact: true }).fill('Brightwater');
      await page.getByRole('option', { name: /Brightwater Foods/ }).click();
      await page.getByLabel('Client sells').fill('1000');
      await page.getByLabel('Client buys').fill('1166');
      // The plus sign is escaped, since in a pattern it would otherwise mean "one or more T" and
      // "T+0" wouldn't match.
      await page.getByRole('radiogroup', { name: 'Client pays' }).getByLabel(/T\+0/).check();
      await page.getByRole('radiogroup', { name: 'Client is paid' }).getByLabel(/T\+1/).check();
      await chooseOption(page, 'Offer valid for', '60 Min');
    },
    button: (page) => page.getByRole('dialog').getByRole('button', { name: 'Create deal' }),
    request: ['PUT', /\/deals\/$/],
    count: ({ deals }) => deals.length,
    message: /OTC Deal Created/,
    typed: (page) => page.getByLabel('Client buys').inputValue(),
    // Differs from the deal filled in above in its validity alone: 10 minutes where the form has
    // 60.
    similarRecord: (body) => ({ ...body, expirationPeriodMins: 10 }),
    concurrentChange: ADDS_NEW_RECORD,
  },
  withConfirmation('Debit this client?', {
    name: 'Treasury: debit a client for a deal',
    as: idris,
    goToLastStep: openDeal('TC-2300'),
    button: (page) => page.getByRole('button', { name: /^Debit/ }),
    request: ['POST', /inwardSettle/],
    // Counts every ledger entry and not just those of this deal, so a second debit of any kind
    // would show.
    count: ({ money }) => money.ledger.length,
    message: /Inward Settlement Complete/,
    similarRecord: 'same',
    concurrentChange: changeDealStatus('TC-2300', 'settled'),
  }),
  {
    name: 'Treasury: debit a client without enough money',
    as: idris,
    // The first debit, including its confirmation, is part of the way here. The last step is the
    // dialog that follows it, where the operator may debit the client all the same.
    goToLastStep: async (page) => {
      await openDeal('TC-2298')(page);
      await page.getByRole('button', { name: /^Debit/ }).click();
      await confirm(page, 'debit this client');
      await page.getByRole('dialog', { name: 'Not enough money' }).waitFor();
    },
    // The page has a debit button of its own, used above, so the search is confined to the dialog
    // by its name.
    button: (page) => page.getByRole('dialog', { name: 'Not enough money' }).getByRole('button', { name: /^Debit/ }),
    request: ['POST', /inwardSettle/],
    count: ({ money }) => money.ledger.length,
    message: /Wallet balance might be negative now/,
    similarRecord: 'same',
    concurrentChange: changeDealStatus('TC-2298', 'settled'),
  },
  withConfirmation('Pay out this deal?', {
    name: 'Treasury: pay out a deal',
    as: idris,
    goToLastStep: openDeal('TC-2299'),
    button: (page) => page.getByRole('button', { name: /^Pay out/ }),
    request: ['POST', /outwardSettle$/],
    count: ({ money }) => money.ledger.length,
    message: /Outward Settlement Complete/,
    similarRecord: 'same',
    concurrentChange: changeDealStatus('TC-2299', 'settled'),
  }),
  {
    name: 'Treasury: record the profit from a deal',
    as: idris,
    goToLastStep: async (page) => {
      await openDeal('TC-2300')(page);
      await page.getByLabel('Trade amount').fill('51660');
      await page.getByLabel('Market amount').fill('51800');
    },
    button: (page) => page.getByRole('button', { name: 'Record PnL' }),
    request: ['POST', /pnl$/i],
    // Matches the market amount typed above. The concurrent change records 51,900 instead, so the
    // deal isn't counted unless that gets overwritten. Its check compares the pnl object by
    // identity, so replacing the object fails it, whatever the figures.
    count: ({ deals }) => deals.filter(({ pnl }) => pnl?.marketAmount?.amount === 51_800).length,
    message: /PnL Recorded/,
    typed: (page) => page.getByLabel('Market amount').inputValue(),
    concurrentChange: changeRecord(({ deals }) => deals.find(({ referenceId }) => referenceId === 'TC-2300')!, {
      isPnlRecorded: true,
      pnl: { marketAmount: { amount: 51_900, currency: 'GBP' } },
    }),
  },
  withConfirmation('Accept this deal?', {
    name: 'Treasury: accept a deal on behalf of a client',
    as: idris,
    // Turns the setting on for everyone in the company, so it doesn't matter whose record is
    // consulted. Each of them must have company settings, or this throws.
    changeWorld: ({ people }) => {
      for (const { record } of people) if (record.companyId === 501) record.companySettings!.otcOfflineAccept = true;
    },
    goToLastStep: openDeal('TC-2303'),
    button: (page) => page.getByRole('button', { name: 'Accept for client' }),
    request: ['POST', /doRespond$/],
    count: countWithStatus('clientAccepted'),
    message: /OTC deal is accepted/,
    // The back end's own message is shown only if a permission or a code was missing.
    refusalMessage: /Error occurred|You may not do this any more|This code is not right/,
    concurrentChange: changeDealStatus('TC-2303', 'clientRejected'),
  }),
  {
    name: 'Treasury: cancel a deal',
    as: idris,
    goToLastStep: async (page) => {
      await openDeal('TC-2300')(page);
      await page.getByRole('button', { name: 'Cancel deal' }).click();
    },
    // This is the button that confirms; "Cancel deal" above merely leads to it. Neither name
    // contains the other, so the two can't be mixed up.
    button: (page) => page.getByRole('button', { name: 'Cancel this deal' }),
    request: ['POST', /archive$/],
    count: countWithStatus('expired'),
    message: /Order Cancelled/,
    concurrentChange: changeDealStatus('TC-2300', 'inwardSettlementDone'),
  },
  {
    name: 'Treasury: offer a deal again',
    as: idris,
    goToLastStep: async (page) => {
      await openDeal('TC-2300')(page);
      await page.getByRole('button', { name: 'Duplicate deal' }).click();
    },
    button: (page) => page.getByRole('button', { name: 'Offer it again' }),
    request: ['POST', /duplicate$/],
    // The copy is a deal of its own, so the length of the list goes up by one while the original
    // stays in it.
    count: ({ deals }) => deals.length,
    message: /Order Duplicated/,
    concurrentChange: changeDealStatus('TC-2300', 'inwardSettlementDone'),
  },
  {
    name: 'Treasury: post to the ledger',
    as: idris,
    // Builds an entry that balances: 250.10 on the debit side and 250.10 on the credit side. The
    // first line has to be complete before the second is added.
    goToLastStep: async (page) => {
      await page.goto('/admin/treasury/ledgers');
      await page.getByRole('button', { name: 'Add entry' }).click();
      await fillInLine(page, 'Debit', 'Operating Account');
      await page.getByRole('button', { name: 'Add line' }).click();
      await fillInLine(page, 'Credit', 'Liquidity Accounts');
    },
    button: (page) => page.getByRole('button', { name: 'Post entry' }),
    request: ['POST', /ledger\/insert$/],
    // The books hold single lines, and an entry here has two. Posting once adds 2 / 2 = 1, while a
    // single stored line would show up as a half.
    count: ({ treasury }) => treasury.books.length / 2,
    message: /Ledger created successfully/,
    typed: (page) => page.getByRole('textbox', { name: 'Amount' }).inputValue(),
    // Sets the same amount on every line, so the altered entry still balances, with 7 against 7.
    similarRecord: ({ payload }) => ({ payload: payload.map((line: object) => ({ ...line, amount: 7 })) }),
    concurrentChange: ADDS_NEW_RECORD,
  },
  {
    name: 'Treasury: add a top-up',
    as: idris,
    goToLastStep: async (page) => {
      await page.goto('/admin/treasury/liquidity');
      await page.getByRole('button', { name: 'Add top-up' }).click();
      await chooseOption(page, 'Provider', 'Aldgate FX');
      await chooseCurrency(page, 'GBP');
      // Fills the second picker: the first one lost its "Select currency" name when the pounds
      // were chosen.
      await chooseCurrency(page, 'EUR');
      // These names are matched exactly, because short words like these may be part of other
      // labels. The figures fit the deal rate below: 1166 / 1000 = 1.166.
      for (const [field, figure] of Object.entries({ Paid: '1000', Received: '1166' }))
        await page.getByLabel(field, { exact: true }).fill(figure);
      for (const [field, figure] of Object.entries({ 'Deal rate': '1.166', 'Sell rate': '1.168' }))
        await page.getByLabel(field).fill(figure);
    },
    button: (page) => page.getByRole('dialog').getByRole('button', { name: 'Add top-up' }),
    request: ['POST', /topUps\/add$/],
    count: ({ liquidity }) => liquidity.topUps.length,
    message: /Top-up added/,
    typed: (page) => page.getByLabel('Deal rate').inputValue(),
    // Keeps everything but the deal rate, which becomes 1.2 in place of the 1.166 typed above.
    similarRecord: (body) => ({ ...body, dealRate: 1.2 }),
    concurrentChange: ADDS_NEW_RECORD,
  },
  {
    name: 'Treasury: add a rate',
    as: idris,
    goToLastStep: async (page) => {
      await page.goto('/admin/treasury/custom-rates');
      await page.getByRole('button', { name: 'Add rate' }).click();
      await page.getByLabel('Rate', { exact: true }).fill('1.1642');
    },
    // The button that opened the dialog has the same name as the one that saves, so the search has
    // to start from the dialog.
    button: (page) => page.getByRole('dialog', { name: 'Add rate' }).getByRole('button', { name: 'Add rate' }),
    request: ['POST', /currency-rates\/$/],
    count: ({ treasury }) => treasury.rates.length,
    message: (page) => page.getByText('GBP to EUR'),
    typed: (page) => page.getByLabel('Rate', { exact: true }).inputValue(),
    concurrentChange: 'the back end keeps one rate for each pair, and refuses a second one',
  },
  {
    name: 'Treasury: change a rate',
    as: idris,
    // Few enough for a single page.
    changeWorld: ({ treasury }) => void treasury.rates.splice(3),
    goToLastStep: async (page) => {
      await page.goto('/admin/treasury/custom-rates');
      await askToChangeRate(page);
    },
    beforeEachClick: askToChangeRate,
    button: (page) => page.getByRole('dialog').getByRole('button', { name: 'Change rate' }),
    request: ['PUT', /currency-rates\/\d+$/],
    // Reads the first rate, so that has to be the pair from GBP to NGN which askToChangeRate
    // edits. The inner Number lets the rate be a text or a number. The colleague's 1.5 gives 0.
    count: ({ treasury }) => Number(Number(treasury.rates[0].overriddenRate) === 1970),
    // Accepts either the notice or the new figure in the list. The figure is anchored at both
    // ends, so a longer text that contains it doesn't count.
    message: (page) => page.getByText(/The rate from GBP to NGN was changed|^1,970\.00$/),
    concurrentChange: changeRecord(({ treasury }) => treasury.rates[0], { overriddenRate: 1.5 }),
  },
  {
    name: 'Treasury: delete a rate',
    as: idris,
    // Keeps the first rate alone, so that askToDelete finds a single delete button and the list is
    // empty afterwards.
    changeWorld: ({ treasury }) => void treasury.rates.splice(1),
    goToLastStep: async (page) => {
      await page.goto('/admin/treasury/custom-rates');
      await askToDelete(page);
    },
    beforeEachClick: askToDelete,
    button: (page) => page.getByRole('dialog').getByRole('button', { name: /^Delete/ }),
    request: ['DELETE', /currency-rates\/\d+$/],
    // Negative, so that a deletion raises it: from -1 with the one rate left to 0 without it.
    count: ({ treasury }) => -treasury.rates.length,
    message: /No rates yet|The rate from GBP to NGN was deleted/,
    concurrentChange: changeRecord(({ treasury }) => treasury.rates[0], { overriddenRate: 1.5 }),
  },
  {
    name: 'Treasury: delete a top-up',
    as: idris,
    // No order has used this top-up.
    changeWorld: ({ liquidity }) => void liquidity.topUps.splice(0, Infinity, liquidity.topUps[1]),
    // By now the list holds one top-up, the one that used to be second. It's read as an argument
    // before splice empties the list, so it survives as the new first entry.
    goToLastStep: async (page) => {
      await page.goto('/admin/treasury/liquidity');
      await askToDelete(page);
    },
    beforeEachClick: askToDelete,
    button: (page) => page.getByRole('dialog').getByRole('button', { name: /^Delete/ }),
    request: ['DELETE', /topUps\/\d+$/],
    // Rises from -1 to 0 on deletion. The top-up that a colleague's order has drawn on is the same
    // one, as the list has no other.
    count: ({ liquidity }) => -liquidity.topUps.length,
    message: /Nothing was bought on these days|The top-up was deleted/,
    // An order has used part of the top-up.
    concurrentChange: changeRecord(({ liquidity }) => liquidity.topUps[0], { remainingAmount: 1 }),
  },
];

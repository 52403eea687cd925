/*
 * Describes what an operator does by hand with clients' wallets: crediting them, approving
 * beneficiaries, and settling, stopping or returning requests. Most ways to the last step open a
 * request by its reference, either a fixed one or that of the oldest pending request of a type,
 * and stop at a question whose button confirmButton finds. The counts mostly tell how many
 * requests have reached a state. The concurrent changes usually complete the same request first,
 * so that a late click has nothing left to do and no money may move.
 */
import type { Page } from '@playwright/test';

import type { TransferRequest, TransferType } from '../../../src/app/domain/wallets/transfer.request';
import type { World } from '../../../sandbox/world';
import { moveMoney } from '../../../sandbox/world/ledger';
import { type Action, withConfirmation } from '../action';
import { changeRecord, idris, changeAccountNumber } from './steps';

/** The oldest pending request of a type, so that it can't be confused with another one of the same client. */
const oldestPending = ({ money }: World, type: TransferType): TransferRequest =>
  money.requests.findLast((request) => request.type === type && request.state === 'requested')!;

/**
 * The tab has to be the one that lists this type of request, for instance wallet-payments for
 * card_withdrawal, or the row is never found. With no pending request of the type there's no
 * reference to read, and this throws before the page is opened.
 */
async function openRequest(page: Page, world: World, tab: string, type: TransferType) {
  const { reference } = oldestPending(world, type);
  await page.goto(`/admin/transactions/wallet?tab=${tab}&reference=${reference}`);
  await page.getByRole('row', { name: reference }).click();
}

/**
 * The menu item exists only while the menu is open, so the two clicks must come in this order.
 */
const chooseStopAction = async (page: Page, action: string) => {
  await page.getByRole('button', { name: 'Stop this request' }).click();
  await page.getByRole('menuitem', { name: action }).click();
};
/**
 * Takes the last dialog in the page, as the question may lie on top of a panel that is a dialog
 * too. The name matches in part, so "Credit 125.50" is found even if a currency follows it.
 */
const confirmButton = (name: string) => (page: Page) => page.getByRole('dialog').last().getByRole('button', { name });
/** A colleague has completed the request. */
const completed = (find: (world: World) => TransferRequest) => changeRecord(find, { state: 'completed' });
/** A colleague has already credited the same payment. */
const creditedBefore = (world: World) => {
  // The amount and the reason are those that openClientWallet types in. The entries are counted
  // only after the money has moved, so the colleague's own credit is part of the starting figure
  // and any further entry fails the check.
  const entry = { reference: 'MT-1', type: 'admin-initiated', label: 'Goodwill' } as const;
  moveMoney(world, world.money.wallets[0], 125.5, entry);
  const entryCount = world.money.ledger.length;
  return () => world.money.ledger.length === entryCount;
};
/**
 * Counts requests of all types, so an entry relies on nothing else reaching the same state while
 * it runs.
 */
const countInState = (state: string) => (world: World) =>
  world.money.requests.filter((request) => request.state === state).length;

/** Opens a tool for a client's first wallet, as an operator, and fills it in. */
async function openClientWallet(page: Page, tool: string) {
  await page.goto('/admin/onboarding/profile/501?companyId=501');
  await page.getByRole('tab', { name: 'Account Details' }).click();
  // More than one row may carry this name, and a click on several matches fails, hence the first.
  await page
    .getByRole('row', { name: /Main account/ })
    .first()
    .click();
  await page.getByRole('button', { name: tool }).click();
  // Matched by its beginning, so that a label which goes on after "Amount" is found as well.
  await page.getByLabel(/^Amount/).fill('125.50');
  await page.getByLabel('Reason').fill('Goodwill');
}
/**
 * Credits by hand and incoming payments booked by hand share this type, so one count serves both
 * entries. The credit from creditedBefore has the type as well.
 */
const countManualEntries = ({ money }: World) => money.ledger.filter(({ type }) => type === 'admin-initiated').length;

export const walletDesk: Action[] = [
  withConfirmation('Credit this wallet?', {
    name: 'Operator: credit a wallet by hand',
    as: idris,
    goToLastStep: (page) => openClientWallet(page, 'Credit or debit'),
    typed: (page) => page.getByLabel('Reason').inputValue(),
    button: confirmButton('Credit 125.50'),
    request: ['POST', /admin\/wallets\/\d+\/transactions/],
    count: countManualEntries,
    // The balance after exactly one credit: 62,480.35 + 125.50 = 62,605.85. A second credit would
    // make it 62,731.35, and this text would be missing. A different opening balance in the world
    // calls for a new figure here.
    message: (page) => page.getByRole('table', { name: 'Wallets' }).getByText('62,605.85'),
    similarRecord: 'same',
    concurrentChange: creditedBefore,
  }),
  withConfirmation('Book this payment?', {
    name: 'Operator: book an incoming payment by hand',
    as: idris,
    goToLastStep: async (page) => {
      await openClientWallet(page, 'Record an incoming payment');
      // This field comes on top of the amount and the reason, which openClientWallet has already
      // filled in for both tools.
      await page.getByLabel("Partner's transaction ID").fill('CLR-1');
    },
    typed: (page) => page.getByLabel('Reason').inputValue(),
    button: confirmButton('Book 125.50'),
    request: ['POST', /admin\/wallets\/\d+\/inbound-payments/],
    count: countManualEntries,
    message: /Manual Inbound Payment successful/,
    similarRecord: 'same',
    concurrentChange: creditedBefore,
  }),
  {
    name: 'Operator: approve a beneficiary',
    as: idris,
    goToLastStep: async (page) => {
      await page.goto('/admin/transactions/beneficiaries');
      await page.getByRole('row', { name: 'Quayside Storage' }).click();
    },
    button: (page) => page.getByRole('dialog').getByRole('button', { name: 'Approve' }),
    request: ['POST', /admin\/recipients\/\d+\/approve/],
    // Goes up by one with the approval. The concurrent change alters the account number of the
    // same beneficiary, and its check is that the new number stays.
    count: ({ money }) => money.recipients.filter(({ adminVerified }) => adminVerified === 'approved').length,
    message: /Beneficiary Approved/,
    concurrentChange: changeAccountNumber('Quayside Storage'),
  },
  {
    name: 'Operator: credit a deposit',
    as: idris,
    goToLastStep: async (page) => {
      await page.goto('/admin/transactions/wallet?tab=add-funds&reference=TO-52317');
      await page.getByRole('row', { name: 'TO-52317' }).click();
      await page.getByLabel('Transaction ID').fill('CLR-1');
      // The pattern expects an amount after the word, as in "Transfer 1,250.00 GBP", so a plain
      // "Transfer" button isn't taken for it. The click brings up the question that the button
      // below answers.
      await page.getByRole('button', { name: /^Transfer [\d,.]+ / }).click();
    },
    typed: (page) => page.getByLabel('Transaction ID').inputValue(),
    button: confirmButton('Acknowledge request'),
    request: ['POST', /requests\/\d+\/acknowledge/],
    count: countInState('completed'),
    message: /Funds transfer request acknowledged/,
    similarRecord: 'same',
    concurrentChange: completed(({ money }) => money.requests.find(({ reference }) => reference === 'TO-52317')!),
  },
  {
    name: 'Operator: release a wallet’s payout',
    as: idris,
    // The request is looked up again when the concurrent change runs. As long as it's still
    // pending, that finds the same one, and changeRecord then holds on to it, so its check can't
    // drift to the next request.
    goToLastStep: async (page, world) => {
      await openRequest(page, world, 'wallet-payments', 'card_withdrawal');
      await page.getByRole('button', { name: /^Acknowledge [\d,.]+ / }).click();
    },
    button: confirmButton('Acknowledge request'),
    request: ['POST', /requests\/\d+\/acknowledge/],
    count: countInState('completed'),
    message: /Funds transfer request acknowledged/,
    similarRecord: 'same',
    concurrentChange: completed((world) => oldestPending(world, 'card_withdrawal')),
  },
  {
    name: 'Operator: queue a wallet’s payout',
    as: idris,
    goToLastStep: async (page, world) => {
      await openRequest(page, world, 'wallet-payments', 'card_withdrawal');
      // Choosing whom to pay through is all that sets this way apart from releasing the payout.
      // With it, the same button leads to the approval queue and not to the acknowledge request.
      await page.getByRole('combobox', { name: 'Pay through' }).click();
      await page.getByRole('option', { name: 'Banking Circle' }).click();
      await page.getByRole('button', { name: /^Acknowledge [\d,.]+ / }).click();
    },
    button: confirmButton('Acknowledge request'),
    request: ['POST', /payment-approval\/automatic/],
    // Counts the approvals that were queued and not the completed requests, since the payout
    // itself is still waiting.
    count: ({ paymentApprovals }) => paymentApprovals.length,
    message: /is waiting in its queue|waits for Banking Circle/,
    concurrentChange: completed((world) => oldestPending(world, 'card_withdrawal')),
  },
  {
    name: 'Operator: refund part of a wallet’s payout',
    as: idris,
    goToLastStep: async (page) => {
      await page.goto('/admin/transactions/wallet?tab=wallet-payments&reference=TO-704000');
      await page.getByRole('row', { name: 'TO-704000' }).click();
      await chooseStopAction(page, 'Refund client');
      // The request and the refund form can both be open as dialogs. The text narrows them down,
      // and the last match is the one on top.
      const panel = page.getByRole('dialog').filter({ hasText: 'Refund TO-704000' }).last();
      await panel.getByLabel('Amount').fill('47.14');
      await panel.getByRole('combobox', { name: 'Reason' }).click();
      await page.getByRole('option', { name: 'Account closed' }).click();
      await panel.getByRole('button', { name: /^Refund / }).click();
    },
    // The final question has a name that starts with "Refund" and ends in a question mark, which
    // tells it from the form beneath. The mark is escaped, since it's meant literally.
    button: (page) => page.getByRole('dialog', { name: /^Refund .*\?$/ }).getByRole('button', { name: /^Refund/ }),
    request: ['POST', /refund-payout-order/],
    // Counts refunds by their label in the ledger, so a second refund of the same payout shows
    // even though the request stays a single record.
    count: ({ money }) => money.ledger.filter(({ label }) => label === 'Refund').length,
    message: /Amount Refunded successfully/,
    concurrentChange: completed(({ money }) => money.requests.find(({ reference }) => reference === 'TO-704000')!),
  },
  {
    name: 'Operator: take a wallet’s payout out of the routing queue',
    as: idris,
    goToLastStep: async (page) => {
      await page.goto('/admin/transactions/wallet?tab=wallet-payments&reference=TO-52352');
      await page.getByRole('row', { name: 'TO-52352' }).click();
      await chooseStopAction(page, 'Take out of the queue');
    },
    button: confirmButton('Take payment out'),
    request: ['DELETE', /routing-queue/],
    // Gives 0 while the payment is queued and 1 once its flag is off. The record itself has to
    // stay in the map: if it were removed, reading the flag would throw.
    count: ({ routingQueue }) => Number(!routingQueue.get('TO-52352')!.paymentQueued),
    message: /Payment Removed From Queue/,
    similarRecord: 'same',
    concurrentChange: changeRecord(({ routingQueue }) => routingQueue.get('TO-52352')!, { paymentQueued: false }),
  },
  {
    name: 'Operator: dispute a wallet request',
    as: idris,
    // Disputing goes through the same acknowledge address as completing a request, so only the
    // state that is counted tells the two outcomes apart.
    goToLastStep: async (page, world) => {
      await openRequest(page, world, 'add-funds', 'iban_to_wallet');
      await chooseStopAction(page, 'Dispute request');
    },
    button: confirmButton('Dispute request'),
    request: ['POST', /requests\/\d+\/acknowledge/],
    count: countInState('disputed'),
    message: /Funds transfer request disputed/,
    concurrentChange: completed((world) => oldestPending(world, 'iban_to_wallet')),
  },
  {
    name: 'Operator: delete a wallet request',
    as: idris,
    goToLastStep: async (page, world) => {
      await openRequest(page, world, 'add-funds', 'iban_to_wallet');
      await chooseStopAction(page, 'Delete request');
    },
    button: confirmButton('Delete request'),
    request: ['DELETE', /admin\/requests\/\d+/],
    // A deleted request is one marked as archived. The mark is counted and not the length of the
    // list, so the request may stay in it.
    count: ({ money }) => money.requests.filter(({ archive }) => archive).length,
    message: /Funds transfer request deleted/,
    concurrentChange: completed((world) => oldestPending(world, 'iban_to_wallet')),
  },
  {
    name: 'Operator: return a frozen amount',
    as: idris,
    // The pending freeze is opened like any other request. "Return" with a space after it skips a
    // button that says nothing more, and the click leads to the question.
    goToLastStep: async (page, world) => {
      await openRequest(page, world, 'wallet-freeze', 'freeze');
      await page.getByRole('button', { name: /^Return / }).click();
    },
    button: confirmButton('Return freeze amount'),
    request: ['POST', /wallet-freezes\/\d+\/acknowledge/],
    count: countInState('refunded'),
    message: /The frozen amount is back|^Refunded/,
    concurrentChange: completed((world) => oldestPending(world, 'freeze')),
  },
  {
    name: 'Operator: confirm that the money for an exchange has left a wallet',
    as: idris,
    goToLastStep: async (page, world) => {
      await openRequest(page, world, 'wallet-payments', 'wallet_deduction');
      // Looser than the pattern for payouts: whatever follows the word will do, so the label
      // needn't hold an amount.
      await page.getByRole('button', { name: /^Acknowledge / }).click();
    },
    button: confirmButton('Acknowledge the funds'),
    request: ['POST', /orders\/references\/[^/]+\/state/],
    count: countInState('completed'),
    message: /Request successfully acknowledged/,
    similarRecord: 'same',
    concurrentChange: completed((world) => oldestPending(world, 'wallet_deduction')),
  },
  {
    name: 'Operator: pay an exchange into a wallet',
    as: idris,
    goToLastStep: async (page, world) => {
      await openRequest(page, world, 'add-funds', 'wallet_topup');
      // The label has to end its variable part with "to wallet", which tells this button from the
      // one that credits a deposit by its amount alone.
      await page.getByRole('button', { name: /^Transfer .* to wallet/ }).click();
    },
    button: confirmButton('Transfer the funds'),
    request: ['POST', /transfers\/wallet/],
    count: countInState('completed'),
    message: /Funds successfully transferred to wallet/,
    similarRecord: 'same',
    concurrentChange: completed((world) => oldestPending(world, 'wallet_topup')),
  },
];

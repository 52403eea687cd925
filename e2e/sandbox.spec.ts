/*
 * Sends requests straight to the back end, mostly without a page, and compares the answers with
 * the records in `world`. `requesterFor` signs a user in and returns a function that sends
 * requests as that user, and `statusRequesterFor` narrows its result to the status. Tests often
 * change records in `world` first to reach a state quickly, so the order of those changes and the
 * requests matters. A generated group of tests repeats operators' actions on the stored orders and
 * requests, and balances the books after each one.
 */
import type { APIRequestContext } from '@playwright/test';

import { EOnboardingState } from '../src/app/domain/onboarding/onboarding.record';
import type { World } from '../sandbox/world';
import { availableCents } from '../sandbox/world/ledger';
import { updateProgress } from '../sandbox/world/onboarding';
import { CODE, PASSWORD } from '../sandbox/world/people';
import { books, discrepancies } from './books';
import { expect, test } from './test';

/** Returns a function that sends requests to the back end as a user, without any page. */
async function requesterFor(request: APIRequestContext, email: string) {
  const data = { email, password: PASSWORD };
  const response = await request.post('/api/profile/verify-otp', { data, headers: { 'X-MFA': CODE } });
  const Authorization = `Bearer ${(await response.json()).token}`;
  // An operator's code stays valid for a while, so it's sent with every request.
  const defaultHeaders = { Authorization, ...(email.endsWith('@lumra.example') && { 'X-MFA': CODE }) };
  return async (method: string, path: string, data?: object, headers = {}) => {
    const response = await request.fetch(path, { method, data, headers: { ...defaultHeaders, ...headers } });
    return { status: response.status(), body: await response.json().catch(() => null) };
  };
}

/** The same, but the function returns only the status. */
async function statusRequesterFor(request: APIRequestContext, email: string) {
  const send = await requesterFor(request, email);
  return async (...details: Parameters<typeof send>) => (await send(...details)).status;
}

test('the back end moves money once, and only what is available', async ({ request, world }) => {
  // Without a team there is nobody to approve a payment, so a payment by this client is made at
  // once and answers 201. The test about approvals gets 202 for a payment that has to wait.
  world.companiesWithoutTeam.add(501);
  const email = 'mara@northgate.example';
  const { userRecordId } = await (
    await request.post('/api/users/login', { data: { email, password: PASSWORD } })
  ).json();
  const code = { 'X-MFA': CODE };
  const signInResponse = await request.post('/api/profile/verify-otp', {
    data: { email, password: PASSWORD, otp: CODE, userRecordId },
    headers: code,
  });
  const Authorization = `Bearer ${(await signInResponse.json()).token}`;
  const pay = (sourceAmount: number, headers = {}) =>
    request.post('/api/profile/payments', {
      data: { paymentType: 'walletPayout', usageToken: 'U-1', sourceWalletId: 701, sourceAmount, targetAccountId: 901 },
      headers: { Authorization, ...headers },
    });

  // No code was sent, so the payment is refused even though the amount is small and available.
  expect((await pay(10)).status()).toBe(403);
  world.companiesWithoutTeam.delete(501);
  // With a team, a wrong code is refused as well. The code is checked before the payment could be
  // left to a colleague.
  expect((await pay(10, { 'X-MFA': '111111' })).status()).toBe(403);
  world.companiesWithoutTeam.add(501);
  const overdraftResponse = await pay(60_000, code);
  // The balance is 62,480.35, as the later checks show, but only 59,480.35 is available. The limit
  // is therefore not the balance itself: 3,000.00 of it can't be spent.
  expect([overdraftResponse.status(), await overdraftResponse.json()]).toEqual([
    400,
    { message: 'This wallet has 59480.35 GBP available.' },
  ]);
  expect(await (await pay(480.355, code)).json()).toEqual({ message: 'Amounts in GBP have 2 decimals at most.' });
  // 62,480.35 less 480.35 leaves 62,000.00, so the refused attempts above have cost nothing.
  expect((await pay(480.35, code)).status()).toBe(201);
  await expect.poll(() => world.money.wallets[0].balance).toBe('62000.00');
  // Each payout uses up one of the plan's transfers.
  expect(world.usages.get('501')?.lumralocalUsages).toBe(15);

  const refund = await request.post('/api/profile/wallet/701/refund', {
    data: { amount: 1000, account: { id: 901 }, lfx_token: 'U-1' },
    headers: { Authorization, ...code },
  });
  expect(refund.status()).toBe(201);
  // This payment goes through another route but draws on the same wallet: 62,000.00 less 1,000 is
  // 61,000.00.
  await expect.poll(() => world.money.wallets[0].balance).toBe('61000.00');

  // An unknown field is an error and isn't ignored, so a spelling mistake in the app shows up at
  // once. The message names the route and the field.
  const misspeltFieldResponse = await request.post('/api/profile/bank-accounts/4471/transfers', {
    data: { amount: 10, recipient: 901, acountId: 4471 },
    headers: { Authorization },
  });
  expect([misspeltFieldResponse.status(), await misspeltFieldResponse.json()]).toEqual([
    400,
    { message: 'POST /profile/bank-accounts/:id/transfers takes no field "acountId".' },
  ]);

  // A route that the back end doesn't have answers 501, which sets it apart from the 404 for a
  // record that isn't found.
  expect((await request.get('/api/unheard-of', { headers: { Authorization } })).status()).toBe(501);
});

test('money for an archived wallet still reaches its owner', async ({ request, world }) => {
  const { money, paymentLinks } = world;
  const [link] = paymentLinks.filter(({ status }) => status === 'active');
  const pay = () =>
    request.post('/files/card-payment', { data: { reference: link.reference, number: '4111111111111111' } });
  // These wallets hold the same currency as the link's wallet, so a payment could go to one of
  // them instead.
  const otherWallets = money.wallets.filter(
    ({ currencyId, id }) => currencyId === link.wallet.currencyId && id !== link.walletId,
  );
  const [mainWallet] = otherWallets;
  const balanceBefore = Number(mainWallet.balance);
  Object.assign(link.wallet, { isArchived: true, isDefault: false, balance: '0.00' });
  // The link still points to the archived wallet. Its balance stays at 0.00, and the money goes to
  // the first other wallet.
  await pay();
  expect([link.wallet.balance, Number(mainWallet.balance) > balanceBefore]).toEqual(['0.00', true]);

  // Now no open wallet in this currency is left, so the next payment has to make one usable again.
  for (const wallet of otherWallets) Object.assign(wallet, { isArchived: true, isDefault: false });
  // The first payment used up the link, so it's made active again before it can be paid a second
  // time.
  link.status = 'active' as typeof link.status;
  await pay();
  // The wallets in question were all archived above, so any that is open now was reopened by the
  // payment. Exactly one may be, and it has to be the default one.
  const openWallets = money.wallets.filter(
    (wallet) => otherWallets.concat(link.wallet).includes(wallet) && !wallet.isArchived,
  );
  expect(openWallets).toMatchObject([{ isDefault: true }]);
  expect(Number(openWallets[0].balance)).toBeGreaterThan(0);
});

test('a trade pays both businesses once both have paid, and neither after one was refunded', async ({
  request,
  world,
}) => {
  const [mara, idris] = await Promise.all(
    ['mara@northgate.example', 'idris@lumra.example'].map((email) => requesterFor(request, email)),
  );
  // Company 501 is Mara's business and 611 is the other side of the trade.
  const walletOf = (company: number, code: string) =>
    world.money.wallets.find(({ companyId, currency }) => companyId === company && currency.currencyName === code)!;
  const [pounds, euros, theirPounds, theirEuros] = [
    ...[walletOf(501, 'GBP'), walletOf(501, 'EUR')],
    ...[walletOf(611, 'GBP'), walletOf(611, 'EUR')],
  ];
  // Reads the four balances anew at each call, in a fixed order: the bidder's pounds and euros,
  // then the owner's. The comparisons below rely on these positions.
  const balances = () => [pounds, euros, theirPounds, theirEuros].map(({ balance }) => balance);
  // Each wallet covers the lock, but not the payment.
  Object.assign(pounds, { balance: '5000.00' });
  // The trade is 20,668.80 GBP against 24,000 EUR, as 20,668.8 / 0.8612 is 24,000. Both 5,000.00
  // and 2,400.00 are far below that, so neither side can pay from its wallet.
  Object.assign(theirEuros, { balance: '2400.00' });
  const terms = {
    rate: 0.8612,
    originalRate: 0.8612,
    originalAmount: 20_668.8,
    fee: 206.688,
    destinationOrderId: 4001,
  };
  const acceptTrade = (amount: number, rate = terms.rate) =>
    mara('POST', '/api/orders/offers', { ...terms, rate, amount, amountTo: 0, shouldAcceptDirectly: true });
  // 15,000 isn't the amount of the trade that these terms describe, so accepting it directly is
  // refused.
  expect(await acceptTrade(15_000)).toMatchObject({
    status: 409,
    body: { message: /terms of this trade have changed/ },
  });
  // Accepting creates one order for each side, and the offer holds both of their ids.
  const { offer } = (await acceptTrade(20_668.8)).body;
  const [bidderOrder, ownerOrder] = [offer.internalOrderForBidderId, offer.internalOrderForOwnerId].map((id) =>
    world.money.orders.find((order) => order.id === id)!,
  );
  // Recorded after the trade was accepted, so whatever acceptance itself did to the wallets is
  // already included and the comparisons show payouts alone.
  const balancesBefore = balances();

  // Puts both orders where an operator can confirm the incoming payment, without going through the
  // clients' steps.
  for (const order of [bidderOrder, ownerOrder])
    Object.assign(order, { status: 'deposit_recorded', transactionState: 'inward_remittance_pending' });
  const confirmPayment = ({ id }: { id: number }) =>
    idris('POST', `/api/orders/${id}/state`, { transactionState: 'inward_remittance_confirmed' });
  const transfer = () => idris('PUT', '/api/orders/offer/transfer', { orderId: 4001, offerId: offer.id });
  expect((await confirmPayment(bidderOrder)).status).toBe(200);
  const notPaidResponse = { status: 409, body: { message: 'The other business of this trade has not paid yet.' } };
  // With one side paid, neither the route for the trade nor the one for a single order may pay
  // out. Otherwise one business would get its money before the other has given any.
  expect([await transfer(), await idris('POST', '/api/orders/transfers/wallet', { orderId: bidderOrder.id })]).toEqual([
    notPaidResponse,
    notPaidResponse,
  ]);
  expect(balances()).toEqual(balancesBefore);

  // Copies are needed because the records are changed in place. They are taken when the bidder has
  // paid and the owner hasn't, so the second half can start from there.
  const savedRecords = structuredClone([bidderOrder, ownerOrder, world.offers[0]]);
  await confirmPayment(ownerOrder);
  // The second confirmation pays both sides by itself: the bidder gets euros and the owner gets
  // pounds. The wallets that they sell from, at the first and last position, stay as they were.
  expect(balances()).toEqual([balancesBefore[0], '105214.75', '68789.30', balancesBefore[3]]);
  expect((await transfer()).status).toBe(200);

  // The same again, but one side is refunded first.
  for (const [index, record] of [bidderOrder, ownerOrder, world.offers[0]].entries())
    Object.assign(record, savedRecords[index]);
  // The bidder gets back the full 20,668.80 in the currency that they paid.
  const refundDetails = { amount: 20_668.8, currency: bidderOrder.currencyFrom.id };
  expect((await idris('POST', `/api/admin/refund-payout-order/${bidderOrder.reference}`, refundDetails)).status).toBe(
    200,
  );
  // The wallets weren't restored with the records and the refund may have changed them, so the
  // comparison needs a new starting point here.
  const balancesAfter = balances();
  // The owner's payment is the second one, as before, but the trade can't be completed any more,
  // so confirming it credits nobody.
  await confirmPayment(ownerOrder);
  expect(balances()).toEqual(balancesAfter);
  expect((await transfer()).status).toBe(409);
});

test('a trade changed to the live rate leaves the marketplace', async ({ request, world }) => {
  const mara = await requesterFor(request, 'mara@northgate.example');
  const trade = world.money.orders.find(({ id }) => id === 4004)!;
  const { currencyFrom, currencyTo, amountFrom } = trade;
  // The quote's rate and its token go into the change together, so the back end can tell which
  // quote the client accepted.
  const quote = (await mara('POST', '/api/orders/exchange-rate', { currencyFrom, currencyTo })).body;
  const terms = { currencyFrom: currencyFrom.id, currencyTo: currencyTo.id, amountFrom, expiry: trade.expiry };
  const conversion = { ...terms, rate: quote.rateAfterSpread, isLiveRate: true, lfx_token: quote.lfx_token };
  expect((await mara('PUT', `/api/orders/${trade.id}`, conversion)).status).toBe(200);

  const { body } = await mara('GET', '/api/marketplace/orders?myOrder=true');
  // The marketplace returns ids as strings, while the stored order has a number, so they are
  // converted before the comparison.
  expect((body.items ?? []).map(({ id }: { id: string }) => Number(id))).not.toContain(trade.id);
  // A bid that was waiting on this trade can't be accepted any more, and is rejected and not left
  // open.
  expect(world.offers.find(({ destinationOrderId }) => destinationOrderId === trade.id)?.state).toBe('rejected');
});

test('a corrected trade no longer sells in its old currencies, nor bids at its old rate', async ({
  request,
  world,
}) => {
  const mara = await requesterFor(request, 'mara@northgate.example');
  const { id, currencyFrom, currencyTo, amountFrom, expiry } = world.money.orders.find(({ id }) => id === 4004)!;
  const received = world.offers.find(({ destinationOrderId }) => destinationOrderId === id)!;
  // The trade plays two parts: others bid on it with `received`, and it is itself a bid on trade
  // 4001 with `made`. The two have to react differently to a correction.
  const made = { ...received, id: 6003, companyId: 501, destinationOrderId: 4001, sourceOrderId: id, amount: 100 };
  world.offers.push(made);
  const terms = { currencyFrom: currencyFrom.id, currencyTo: currencyTo.id, amountFrom, expiry, isLiveRate: false };
  // The corrections build on one another, since the states aren't reset in between. A new amount
  // at 1.172 leaves both bids open. The rate 1.2 ends the bid that this trade makes but not the
  // one it has received. Another currency ends that one too, because it was made for the old pair.
  for (const [correction, states] of [
    [{ amountFrom: 29_000, rate: 1.172 }, ['offered', 'offered']],
    [{ rate: 1.2 }, ['offered', 'rejected']],
    [{ rate: 1.2, currencyTo: 1 }, ['rejected', 'rejected']],
  ] as const) {
    expect((await mara('PUT', `/api/orders/${id}`, { ...terms, ...correction })).status).toBe(200);
    expect([received.state, made.state]).toEqual(states);
  }
});

test('each side of an agreed trade keeps the payment reference of its own trade', async ({ request, world }) => {
  const { offers, money } = world;
  const bid = offers.find(({ id }) => id === 6001)!;
  // Gives the bid a trade of its own on the bidder's side, so that each side has a reference that
  // could be mixed up with the other.
  bid.sourceOrderId = 4001;
  // `deliverToWallet` is switched off along with setting the reference, so both trades pay out to
  // an account.
  for (const [id, customPaymentReference] of [
    [bid.destinationOrderId, 'Invoice 7'],
    [bid.sourceOrderId, 'Invoice 8'],
  ])
    Object.assign(
      money.orders.find((order) => order.id === id)!,
      { deliverToWallet: false, customPaymentReference },
    );
  const [mara, idris] = await Promise.all(
    ['mara@northgate.example', 'idris@lumra.example'].map((email) => requesterFor(request, email)),
  );
  const accepted = await mara('POST', '/api/orders/offers/accept', [{ id: bid.id, state: 'accepted' }]);
  expect(accepted.status).toBe(200);
  // Read after the bid was accepted, because the two orders and their ids on the bid don't exist
  // before. The owner's order belongs to the destination trade, and the bidder's to the source
  // trade.
  const referenceOf = async (id?: number) =>
    (await idris('GET', `/api/orders/${id}`)).body.order.customPaymentReference;
  expect(await referenceOf(bid.internalOrderForOwnerId)).toBe('Invoice 7');
  expect(await referenceOf(bid.internalOrderForBidderId)).toBe('Invoice 8');
});

test('operators see whether an order was paid from a balance or by bank transfer', async ({ request, world }) => {
  const [mara, idris] = await Promise.all(
    ['mara@northgate.example', 'idris@lumra.example'].map((email) => requesterFor(request, email)),
  );
  const order = world.money.orders.find(({ reference }) => reference === 'EN-48110')!;
  // Serves as the template that each round starts from. It's cloned again inside the loop, so that
  // a payment in one round can't change it for the next.
  const unpaid = structuredClone({ ...order, deliverToWallet: true });
  // The client sends false in each case. The expected values differ all the same, so the back end
  // has to derive the flag from the way of paying and not copy it.
  const transaction = { transactionID: '', isInitiatedFromWallet: false };
  for (const [funding, isInitiatedFromWallet] of [
    [{ paymentMode: 'wallet', virtualAccountId: 'wallet' }, true],
    [{ paymentMode: 'virtual_account', virtualAccountId: 4471 }, true],
    [{ paymentMode: 'bank_transfer' }, false],
  ] as const) {
    Object.assign(order, structuredClone(unpaid), { transactions: [] });
    const path = `/api/orders/${order.id}/transactions`;
    expect((await mara('POST', path, { ...funding, transaction, accountFrom: {} })).status).toBe(201);
    expect((await idris('GET', path)).body.transactions).toMatchObject([{ isInitiatedFromWallet }]);
  }
});

test('the back end refuses what would lose money, or change something that has ended', async ({ request, world }) => {
  const [mara, idris] = await Promise.all(
    ['mara@northgate.example', 'idris@lumra.example'].map((email) => requesterFor(request, email)),
  );
  const callum = world.people.find(({ record }) => record.profile?.firstName === 'Callum')!.record;
  const [{ planId }] = world.subscriptions[501];
  const deletion = { action: 'delete', actionLabel: 'hard_delete', reason: 'Asked for', state: false };
  const subject = { entity: 'user', entityReference: 'C-48231', isCompany: true };
  const [account] = world.partners.accounts;
  // `Object.assign` returns the record that it changed, so this blocks the stored card and keeps
  // it for the request below.
  const card = Object.assign(
    world.cards.find(({ companyId }) => companyId === 501)!,
    { status: 'T' },
  );
  const wallet = Object.assign(world.money.wallets[13], { isArchived: true });
  const transfer = { toUser: '611', amount: 10, purposeId: 27 };
  // The requests run one after the other and in this order, and the messages below are matched by
  // position. A new case has to be added to both lists at the same place.
  const refused = [
    await idris('POST', `/api/profile/bank-accounts/${account.id}/close`),
    await idris('DELETE', `/api/admin/virtual-accounts/${account.id}`),
    await idris('POST', '/api/admin/clients/101/actions', { ...deletion, ...subject }),
    await idris('POST', '/subscriptions-api/subscriptions', { companyId: '501', planId }),
    await mara('POST', '/subscriptions-api/subscriptions/501/upgrade', { planId }),
    await mara('PATCH', `/api/companies/501/users/${callum.id}`, { profile: { firstName: 'Cal' } }),
    await mara('POST', `/cards-api/cards/${card.reference}/replace`, { operationFlag: 'L' }),
    await mara('PATCH', `/api/profile/wallets/${wallet.id}/label`, { customReferenceLabel: 'Again' }),
    await idris('POST', '/api/admin/clients/101/actions', { ...deletion, ...subject, action: 'inactive' }),
    await mara('POST', '/api/profile/wallet/701/transfer-to-wallet', transfer, { 'X-MFA': '111111' }),
  ];
  // The status and the message are compared together, as a 409 alone could come from a different
  // rule than the one meant.
  expect(refused.map(({ status, body }) => [status, body.message])).toEqual([
    [409, expect.stringMatching(/^Move the [\d,.]+ GBP out of this account first\.$/)],
    [409, expect.stringMatching(/^Move the [\d,.]+ GBP out of this account first\.$/)],
    [409, 'This client still has money in its wallets. Pay it out before you delete the client.'],
    [409, 'This client has a plan already.'],
    [409, 'You are on this plan already.'],
    [409, 'This member is archived. Unarchive them first.'],
    [409, 'Card is blocked by Lumra.'],
    [409, 'This wallet is archived.'],
    [409, 'A colleague has changed this client’s access in the meantime.'],
    [403, 'This code is not right. Check your latest message.'],
  ]);

  // Checks the other side of two rules: an empty account can be closed, and an archived member can
  // be changed if the change is to activate them.
  account.balance = 0;
  expect((await idris('POST', `/api/profile/bank-accounts/${account.id}/close`)).status).toBe(200);
  expect((await mara('PATCH', `/api/companies/501/users/${callum.id}`, { profile: { status: 'ACTIVE' } })).status).toBe(
    200,
  );
});

test('an invoice payment is refunded once, into the client’s wallet', async ({ request, world }) => {
  const idris = await statusRequesterFor(request, 'idris@lumra.example');
  const { id } = world.invoices.find((invoice) => invoice.companyId === 501 && invoice.isPaid && !invoice.isRefunded)!;
  const refund = () => idris('POST', `/invoices-api/invoices/501/${id}/refund`);
  // The two calls are awaited in turn, so the second finds the invoice refunded already and gets
  // 409.
  expect([await refund(), await refund()]).toEqual([200, 409]);
  // The newest entry comes first in the ledger. It credits 49.00, which makes the balance
  // 41,949.00, so the wallet held 41,900.00 before.
  expect(world.money.ledger[0]).toMatchObject({ reference: id, amount: '49.00', balance: '41949.00' });
});

test('the back end refuses amounts with more decimals than their currency has', async ({ request, world }) => {
  const [mara, idris] = await Promise.all(
    ['mara@northgate.example', 'idris@lumra.example'].map((email) => requesterFor(request, email)),
  );
  const { id: currencyId } = world.money.currencies.find(({ currencyName }) => currencyName === 'JPY')!;
  const line = { register: 'op-ac', currency: 'JPY', amount: 1000.5, account: { id: 411 } };
  // The amount in pounds is valid, so the refusal can only come from the yen.
  const amounts = { sellAmount: { amount: 1000.5, currency: 'JPY' }, buyAmount: { amount: 5, currency: 'GBP' } };
  // 10.005 has three decimals, one more than pounds allow, while the other two limits are valid.
  const limits = { type: 'ATM', dailyLimit: '10.005', weeklyLimit: '20', monthlyLimit: '30' };
  const refused = [
    await idris('POST', '/api/admin/ledger/insert', { payload: [line] }),
    await idris('PUT', '/deals-api/deals/', { companyId: 501, ...amounts }),
    await idris('POST', '/api/admin/fx-limits', { companyId: 501, currencyId, dailyLimit: 1000.5 }),
    await idris('PATCH', `/api/admin/currencies/${currencyId}`, { dailyLimit: 1000.5 }),
    await mara('PUT', `/cards-api/cards/${world.cards[0].reference}/limits`, limits),
  ];
  const noDecimals = [400, 'Amounts in JPY have no decimals.'];
  const twoDecimals = [400, 'Amounts in GBP have 2 decimals at most.'];
  expect(refused.map(({ status, body }) => [status, body.message])).toEqual([
    noDecimals,
    noDecimals,
    noDecimals,
    noDecimals,
    twoDecimals,
  ]);
});

test('the back end refuses requests without permission, for another company’s data or without enough money', async ({
  request,
  world,
}) => {
  const clients = ['mara@northgate', 'jonas@northgate', 'ada@holliswren', 'iris@brightwater'];
  const operators = ['idris@lumra', 'ines@lumra', 'tomas@lumra', 'leila@lumra'];
  // `Promise.all` keeps the order of the names, so the clients' functions come first and the
  // operators' after them.
  const [mara, jonas, ada, iris, idris, ines, tomas, leila] = await Promise.all(
    [...clients, ...operators].map((name) => statusRequesterFor(request, `${name}.example`)),
  );
  const wallet = { currencyId: 14, customReferenceLabel: 'Reserve' };
  const transfer = { amount: 99_999_999, recipient: 901 };
  const order = world.money.orders.find(({ status }) => status === 'recipient_added')!;
  const wrongCode = { 'X-MFA': '111111' };
  // Remembered so that the end of the refusals can show that no wallet was added.
  const walletCount = world.money.wallets.length;

  // The statuses tell the reasons apart: 418 stands for a missing permission, 404 for a record of
  // another company, 409 for too little money and 403 for a wrong code.
  expect(await jonas('POST', '/api/profile/wallets', wallet)).toBe(418);
  expect(await jonas('POST', `/api/orders/${order.id}/transactions`, {})).toBe(418);
  expect(await jonas('POST', `/api/orders/${order.id}/cancel`)).toBe(418);
  // A record of another company answers as if it didn't exist, so the answer doesn't reveal that
  // it does.
  expect(await ada('GET', '/api/profile/wallets/701')).toBe(404);
  expect(await iris('POST', `/api/orders/${order.id}/cancel`)).toBe(404);
  expect(await iris('GET', `/api/profile/wallet/transfer-requests/${world.money.requests[0].id}`)).toBe(404);
  expect(await iris('DELETE', '/api/profile/recipients/901', undefined, { 'X-MFA': CODE })).toBe(404);
  expect(await mara('POST', '/api/profile/bank-accounts/4471/transfers', transfer)).toBe(409);
  expect(await mara('PUT', '/cards-api/cards/CARD-2208/status', { status: 'B' }, wrongCode)).toBe(403);
  expect(await mara('GET', '/api/admin/reminders/1')).toBe(418);
  expect(await mara('POST', `/api/orders/${order.id}/state`, { transactionState: 'completed' })).toBe(418);
  // The same address as two lines above, so it's the user's rights that make the difference and
  // not the address.
  expect(await idris('GET', '/api/admin/reminders/1')).toBe(200);
  expect(await tomas('PATCH', '/api/admin/notes/update/401', { description: 'Not mine' })).toBe(418);
  // A private note, although its settings let everybody edit it.
  expect(await ines('PATCH', '/api/admin/notes/update/402', { description: 'Not mine' })).toBe(418);
  expect(await tomas('GET', '/api/orders/references/EN-73281')).toBe(418);
  expect(await leila('POST', '/cases-api/macros', { title: 'Hello' })).toBe(418);
  // A refusal must also have no effect: there are as many wallets as before, and the first card is
  // still active and not blocked.
  await expect.poll(() => [world.money.wallets.length, world.cards[0]['status']]).toEqual([walletCount, 'A']);

  expect(await mara('POST', '/api/profile/bank-accounts/4471/transfers', { ...transfer, amount: 480.35 })).toBe(201);
  // The transfer waits for an operator, and its amount can't be spent on anything else in the meantime.
  expect(availableCents(world, world.money.wallets[0])).toBe(5_900_000);
});

test('an order can’t change while its payment waits for approval, and the payment has to match the order', async ({
  request,
  world,
}) => {
  const [tomas, mara] = await Promise.all(
    ['tomas', 'mara'].map((name) => requesterFor(request, `${name}@northgate.example`)),
  );
  const order = world.money.orders.find(({ reference }) => reference === 'EN-48110')!;
  Object.assign(order, { status: 'order_placed', lfx_token: 'quote-1' });
  const { id } = order;
  // The amounts belong to one quote: 6,400 at 1.3387 is 8,567.68. If one of them changes, the
  // payment no longer matches the order.
  const payment = { sourceWalletId: 701, sourceAmount: 6_400, targetAmount: 8567.68, targetAccountId: 907 };
  const pay = (send: typeof tomas, changes: object) =>
    send(
      'POST',
      '/api/profile/payments/convertWalletPayout',
      { ...payment, lfxToken: 'quote-1', ...changes },
      { 'X-MFA': CODE },
    );
  expect((await pay(mara, { sourceAmount: 5 })).body.message).toBe('The payment’s amounts do not match this order.');
  // 202 means that the payment is queued for a colleague and no money has moved yet. From here on
  // the order is locked.
  expect((await pay(tomas, {})).status).toBe(202);

  // These amounts agree with each other, as 20,000 at 1.3387 is 26,774, so the change is refused
  // for the waiting approval and not for its figures.
  const amounts = {
    currencyFrom: 3,
    currencyTo: 1,
    amountFrom: '20000',
    amountTo: '26774',
    rate: 1.3387,
    isLiveRate: false,
  };
  const refused = [
    await tomas('PUT', `/api/orders/${id}`, amounts),
    await tomas('PATCH', `/api/orders/${id}/rate`, { rate: 2 }),
    await tomas('POST', '/api/orders/recipient-as-wallet', { order: id, recipient: null, deliverToWallet: true }),
    await mara('POST', `/api/orders/${id}/cancel`),
    await mara('POST', `/api/orders/${id}/archive`, { archive: true, reason: '' }),
    await pay(mara, {}),
  ];
  const awaitsApproval = [409, 'The payment for this order is waiting for a colleague’s approval.'];
  // A second payment is refused with the same answer as a change or a cancellation, so the order
  // can't be paid twice while it waits.
  expect(refused.map(({ status, body }) => [status, body.message])).toEqual(refused.map(() => awaitsApproval));

  const [queuedRequest] = world.approvals;
  const { recipients, wallets } = world.money;
  // The balance is kept from before the approval, to show afterwards that the failed approval has
  // taken nothing.
  const { balance } = wallets[0];
  // The recipient disappears between the request and its approval, so the back end has to look at
  // the account again when the colleague approves.
  world.money.recipients = recipients.filter((recipient) => recipient.id !== payment.targetAccountId);
  const approved = await mara('PATCH', `/api/profile/client-requests/approve/${queuedRequest.id}`, { otp: CODE });
  expect([approved.status, approved.body.message, wallets[0].balance]).toEqual([
    409,
    'This account has been deleted, and nothing was paid.',
    balance,
  ]);
  // The failed approval leaves the request open, so it can still be rejected. That unlocks the
  // order, and the rate that was refused above can be changed.
  expect((await mara('PATCH', `/api/profile/client-requests/reject/${queuedRequest.id}`, {})).status).toBe(200);
  expect((await tomas('PATCH', `/api/orders/${id}/rate`, { rate: 2 })).status).toBe(200);
});

test('the back end changes an order or a request only in ways that its state allows', async ({ request, world }) => {
  const [mara, idris] = await Promise.all(
    ['mara@northgate', 'idris@lumra'].map((name) => statusRequesterFor(request, `${name}.example`)),
  );
  // Leaves out orders that are queued for routing or have a payment in approval, because those
  // could be refused for another reason. It searches anew at each call and therefore returns a
  // different order once the first has left the state.
  const idOf = (transactionState: string, companyId?: number) =>
    world.money.orders.find(
      (order) =>
        order.transactionState === transactionState &&
        !world.routingQueue.has(order.reference) &&
        !world.paymentApprovals.some(({ reference }) => reference === order.reference) &&
        (!companyId || order.companyId === companyId),
    )!.id;

  // Once an order is paid, the client can't change it any more.
  const paidId = idOf('inward_remittance_confirmed', 501);
  const walletAsRecipient = { order: paidId, recipient: null, deliverToWallet: true };
  expect(await mara('POST', '/api/orders/recipient-as-wallet', walletAsRecipient)).toBe(409);
  expect(await mara('PATCH', `/api/orders/${paidId}/rate`, { rate: 2 })).toBe(409);
  expect(await mara('POST', `/api/orders/${paidId}/archive`, { archive: true, reason: '' })).toBe(409);
  expect(await mara('POST', `/api/orders/${paidId}/cancel`)).toBe(409);
  // None of the four refused changes may have altered the order's status.
  expect(world.money.orders.find(({ id }) => id === paidId)).toMatchObject({ status: 'deposit_recorded' });

  // Orders that were paid out or archived can't be converted.
  const archivedId = idOf('inward_remittance_confirmed');
  const convert = (id: number) =>
    idris('POST', `/api/admin/orders/${id}/escrow-conversion`, { exchangeMethod: 'corpay' });
  const archive = (isArchived: boolean) =>
    idris('POST', `/api/orders/${archivedId}/archive`, { archive: isArchived, reason: 'temporary' });
  // An order that has been paid out is refused first. The next lines archive a different one,
  // which has been paid in but not out.
  expect(await convert(idOf('outward_remittance_complete'))).toBe(409);
  expect(await archive(true)).toBe(200);
  expect(await convert(archivedId)).toBe(409);
  expect(await idris('POST', '/api/orders/transfers/wallet', { orderId: archivedId })).toBe(409);
  // Takes the order out of the archive again, so the checks that follow don't start with it
  // archived.
  expect(await archive(false)).toBe(200);

  // The same payment on a bank's statement is credited only once, wherever it's entered.
  const state = { transactionState: 'inward_remittance_confirmed', gatewayTransactionID: 'CLR-1' };
  // The first call moves its order out of the pending state, so the second `idOf` finds another
  // order. The same bank reference is thus refused across orders and not just for the same one.
  expect(await idris('POST', `/api/orders/${idOf('inward_remittance_pending')}/state`, state)).toBe(200);
  expect(await idris('POST', `/api/orders/${idOf('inward_remittance_pending')}/state`, state)).toBe(409);
  const deposit = world.money.requests.find(({ reference }) => reference === 'TO-52317')!;
  // The space after the reference is deliberate: it has to be recognised as the same payment even
  // so, and for a deposit as well as for an order.
  const acknowledgement = { proceed: true, gatewayTransactionID: 'CLR-1 ' };
  expect(await idris('POST', `/api/admin/requests/${deposit.id}/acknowledge`, acknowledgement)).toBe(409);
  expect(deposit.state).toBe('requested');
});

/**
 * Two refunds of this size reach the whole amount or go beyond it: 5,200 gives 2,600 twice, but
 * 47.14 gives 24 twice, which is 48. Rounding up to a whole number also avoids decimals that a
 * currency may not have.
 */
const half = (amount: unknown) => Math.ceil(Number(amount) / 2);
/**
 * Takes the currency as a record and sends its id. The same function serves orders and requests,
 * since the route finds either by its reference.
 */
const refund = (reference: string, amount: unknown, { id: currency }: { id: number }) =>
  ['POST', `/api/admin/refund-payout-order/${reference}`, { amount: half(amount), currency }] as const;

/** What operators do to orders and requests, whatever their state. */
const operatorActions: Record<string, (world: World) => (readonly [method: string, path: string, data?: object])[]> = {
  confirm: ({ money }) => [
    ...money.orders.map(({ id }) => setState(`/api/orders/${id}/state`, 'inward_remittance_confirmed')),
    ...money.requests.map(({ id }) => acknowledge(id, true)),
  ],
  dispute: ({ money }) => [
    ...money.orders.map(({ id }) => setState(`/api/orders/${id}/state`, 'outward_remittance_disputed')),
    ...money.requests.map(({ id }) => acknowledge(id, false)),
  ],
  // Orders are refunded both in the currency that they pay out and in the one that they were paid
  // in, because only one of them may fit the order's state.
  refund: ({ money }) => [
    ...money.orders.map((order) => refund(order.reference, order.amountTo, order.currencyTo)),
    ...money.orders.map((order) => refund(order.reference, order.amountFrom, order.currencyFrom)),
    ...money.requests.map((request) => refund(request.reference, request.amount, request.currency)),
  ],
  'pay into the wallet': ({ money }) =>
    money.orders.map(({ id: orderId }) => ['POST', '/api/orders/transfers/wallet', { orderId }]),
  delete: ({ money }) => money.requests.map(({ id }) => ['DELETE', `/api/admin/requests/${id}`]),
  'send a payment notice for': ({ money }) =>
    [...money.orders, ...money.requests].map(({ reference: lumraReference }) => {
      // The notice has no amount and empty parties, so the order or request can be found just
      // through the reference in its metadata.
      const notice = { mode: 'out', transaction: {}, receiver: {}, sender: {}, handlingBank: 'Clearbank' };
      const metadata = { transactionId: `T-${lumraReference}`, lumraReference };
      return ['POST', '/api/admin/manual-webhooks', { ...notice, metadata }];
    }),
};
/**
 * This constant and the next are declared after the functions that use them. That works because
 * those functions are called inside the tests, when the whole module has run.
 */
const setState = (path: string, transactionState: string) => ['POST', path, { transactionState }] as const;
const acknowledge = (id: number, proceed: boolean) =>
  ['POST', `/api/admin/requests/${id}/acknowledge`, { proceed, gatewayTransactionID: `T-${id}` }] as const;

// Reads just the names while the tests are declared. The requests are built later, from the
// `world` of the test that runs.
for (const [name, requests] of Object.entries(operatorActions))
  test(`all money is still there, whichever order or request operators ${name}`, async ({ request, world }) => {
    const idris = await statusRequesterFor(request, 'idris@lumra.example');
    // A snapshot of the books from before the first request. Each comparison goes back to it and
    // not to the previous step, so small differences would add up.
    const before = books(world);
    let acceptedCount = 0;
    // A repeated request must not count twice.
    for (const operation of requests(world).flatMap((operation) => [operation, operation])) {
      if ((await idris(...operation)) < 300) acceptedCount++;
      // Checked after each request, whether it was accepted or refused. The request is the message
      // of the failure, so it's clear which one upset the books.
      expect(discrepancies(before, world), JSON.stringify(operation)).toEqual({});
    }
    // Guards against a test that proves nothing: if the back end refused everything, the books
    // would balance as well.
    expect(acceptedCount).toBeGreaterThan(0);
  });

test('a stopped payment can’t be made in any other way', async ({ baseURL, request, world }) => {
  const { adminActions, approvals, deals, money, paymentApprovals, paymentLinks, people } = world;
  const [mara, idris] = await Promise.all(
    ['mara@northgate.example', 'idris@lumra.example'].map((email) => requesterFor(request, email)),
  );
  // Turns a 409 into its message and anything else into its status, so one comparison covers both
  // why something was refused and that something succeeded.
  const outcomeOf = async (response: ReturnType<typeof mara>) => {
    const { status, body } = await response;
    return status === 409 ? body.message : status;
  };
  const switchedOff = 'Switched off for your company. Please contact us.';
  const members = people.filter(({ record }) => record.companyId === 501).map(({ record }) => record);
  const settings = members[0].companySettings!;
  const queuedRequest = approvals.find(
    ({ status, requestPayload }) => status === 'REQUESTED' && requestPayload.account,
  )!;
  // The usage is reserved before each approval and named in it, so a missing reservation can't be
  // the reason for a refusal.
  const approve = () => {
    const claimResponse = { usageId: 'U-1' };
    world.reservedUsages.add('U-1');
    return outcomeOf(
      mara('PATCH', `/api/profile/client-requests/approve/${queuedRequest.id}`, { otp: CODE, claimResponse }),
    );
  };
  const order = money.orders.find(({ status, companyId }) => status === 'recipient_added' && companyId === 501)!;
  const bid = { rate: 0.8612, originalRate: 0.8612, originalAmount: 20_668.8, fee: 0, destinationOrderId: 4001 };
  const placeBid = () => outcomeOf(mara('POST', '/api/orders/offers', { ...bid, amount: 861.2, amountTo: 1000 }));
  const answerDeal = () => outcomeOf(mara('POST', `/deals-api/deals/${deals[0].id}/doRespond`, { accept: true }));
  const addRecipient = () => outcomeOf(mara('POST', '/api/profile/recipients', { currencyId: 3 }, { 'X-MFA': CODE }));

  // Clients can't pay what operators have switched off since it was requested.
  Object.assign(settings, { bankOutDisabled: true, blockB2BTransfer: true, blockBeneficiary: true });
  // The members then share one settings object, so switching things back on below reaches them all
  // with a single change.
  for (const record of members) record.companySettings = settings;
  const funding = { paymentMode: 'virtual_account', virtualAccountId: 4471, accountFrom: {}, transaction: {} };
  const pay = () => outcomeOf(mara('POST', `/api/orders/${order.id}/transactions`, funding));
  // Four ways to send money or prepare to do so: approving an older request, bidding on a trade,
  // adding a recipient and paying an order. Each has to be refused with the same message.
  expect([await approve(), await placeBid(), await addRecipient(), await pay()]).toEqual(Array(4).fill(switchedOff));
  // Deals are made with Lumra's own desk, not with another business.
  expect(await answerDeal()).toBe(200);
  Object.assign(settings, { bankOutDisabled: false, blockB2BTransfer: false, blockBeneficiary: false });

  // Operators can't pay a recipient that compliance has rejected, nor after a dispute or a freeze.
  const queued = paymentApprovals.filter(({ status, vendor }) => status === 'pending' && vendor === 'Manual');
  const release = ({ id }: { id: number }) =>
    outcomeOf(idris('PATCH', '/api/admin/payment-approval?status=processing', [id] as object));
  const [first, second] = queued;
  const recipient = money.recipients.find(({ id }) => id === first.account.id)!;
  // The recipient is rejected after the payment was queued, so the approval has to be checked when
  // the payment is released. It's restored right after, to keep this reason out of the next
  // checks.
  recipient.adminVerified = 'rejected';
  expect(await release(first)).toBe('The recipient’s account has to be approved before it is paid.');
  recipient.adminVerified = 'approved';
  const payoutRequest = money.requests.find(({ reference }) => reference === first.reference)!;
  // The payment is due already, so only the dispute stands in its way. Reading the list must then
  // neither complete it nor end the dispute, and the other queued payment stays pending.
  Object.assign(first, { status: 'processing', dueAt: Date.now() - 1 });
  payoutRequest.state = 'disputed';
  await idris('GET', '/api/admin/payment-approval');
  expect([first.status, payoutRequest.state, second.status]).toEqual(['processing', 'disputed', 'pending']);
  const deal = deals.find(({ status }) => status === 'clientAccepted')!;
  // The deal keeps its company id as a string and the wallet as a number, so the latter is
  // converted for the comparison.
  const wallet = money.wallets.find(
    ({ companyId, currency }) =>
      `${companyId}` === deal.companyId && currency.currencyName === deal.sellAmount.currency,
  )!;
  const freeze = { action: 'freeze', actionLabel: 'wallet_freeze', entity: 'wallet', entityReference: `${wallet.id}` };
  // The freeze is recorded after the client accepted the deal. Settling has to notice it, and
  // `forceDebit=true` doesn't override it.
  adminActions.unshift({ ...freeze, state: true, id: 1, reason: 'Review', createdAt: '' } as never);
  expect(await outcomeOf(idris('POST', `/deals-api/deals/${deal.id}/inwardSettle?forceDebit=true`, {}))).toMatch(
    /frozen/,
  );

  // Nobody is charged for a company that has lost its access.
  const [link] = paymentLinks.filter(({ status }) => status === 'active');
  // Each member holds their own company object, so the status is changed for each of them.
  // Afterwards a card payment leaves the link active, so it wasn't paid, while the payer is shown
  // a cancelled one.
  for (const record of members) record.company = { ...record.company!, status: 'BLOCKED' as never };
  const { reference } = link;
  await request.post('/files/card-payment', { data: { reference, number: '4111111111111111' } });
  const shownLink = await (await fetch(`${baseURL}/pay-by-link-api/api/pay-by-link/${link.id}`)).json();
  expect([link.status, shownLink.result?.status]).toEqual(['active', 'cancelled']);
});

test('a new client sees their own details, and nothing of other clients', async ({ request, world }) => {
  const [idris, mara] = await Promise.all(
    ['idris@lumra.example', 'mara@northgate.example'].map((email) => requesterFor(request, email)),
  );
  const company = { companyName: 'Weiss Optik GmbH', country: 'Germany', companyNumber: 'HRB 4711' };
  // The new client gets the shared password, because `requesterFor` signs in with that one.
  const person = { firstName: 'Jana', lastName: 'Weiss', email: 'jana@weiss.example', password: PASSWORD };
  const phone = { countryCode: '+49', telephone: '3012345' };
  expect((await idris('POST', '/api/admin/clients', { ...company, ...person, ...phone })).status).toBe(201);
  const { email, password } = person;
  const login = await request.post('/api/users/login', { data: { email, password } });
  // The country code and the number are sent apart and come back joined by a hyphen.
  expect(await login.json()).toMatchObject({ mobile: '+49-3012345' });
  const jana = await requesterFor(request, email);
  // New people are added at the end, so the last record is the client created above.
  const { record } = world.people.at(-1)!;
  expect(record.profile?.createdAt?.slice(0, 10)).toBe(new Date().toISOString().slice(0, 10));
  expect(world.onboarding.get(record.companyId!)?.company).toMatchObject({ identificationNumber: 'HRB 4711' });
  const countNotifications = async (send: typeof jana) =>
    (await send('GET', '/api/profile/notifications/inbox')).body.notifications.length;
  // Mara's count shows that there are notifications to be seen, so the zero for the new client
  // means that they are kept apart and not that the list is empty.
  expect([await countNotifications(jana), (await countNotifications(mara)) > 0]).toEqual([0, true]);

  // The last reference comes from the last payment.
  world.companiesWithoutTeam.add(501);
  const payment = { paymentType: 'walletPayout', usageToken: 'U-1', sourceWalletId: 701, targetAccountId: 901 };
  const sentPayment = { ...payment, sourceAmount: 10, customPaymentReference: 'Invoice 9' };
  expect((await mara('POST', '/api/profile/payments', sentPayment, { 'X-MFA': CODE })).status).toBe(201);
  const { reference } = world.money.recipients.find(({ id }) => id === 901)!;
  // `toEqual` allows no other field, so the answer contains the reference and nothing else about
  // the payment.
  expect((await mara('GET', `/api/profile/recipients/${reference}/last-reference`)).body).toEqual({
    customReferenceLabel: 'Invoice 9',
  });
});

test('both businesses can open a payment between them, and a bid can have a very high rate', async ({
  request,
  world,
}) => {
  const [mara, iris] = await Promise.all(
    ['mara@northgate.example', 'iris@brightwater.example'].map((email) => requesterFor(request, email)),
  );
  const [entry] = world.money.ledger;
  const theirWallet = world.money.wallets.find(({ companyId }) => companyId === 611)!;
  const payment = { ...entry, reference: 'TO-9', type: 'wallet_to_wallet' } as const;
  // Both entries have the same reference, and the one of company 611 comes first. A search by
  // reference alone would show Mara the other side's entry, with 25.00 where she should see
  // -25.00.
  world.money.ledger.unshift(
    { ...payment, id: 99_002, companyId: 611, walletId: theirWallet.id, amount: '25.00' },
    { ...payment, id: 99_001, companyId: 501, amount: '-25.00' },
  );
  const amountSeenBy = async (send: typeof mara) =>
    (await send('GET', '/api/profile/transaction-history/TO-9')).body.amount;
  expect([await amountSeenBy(mara), await amountSeenBy(iris)]).toEqual(['-25.00', '25.00']);

  // 506.33 pounds are 1,000,001.75 naira at this rate.
  const bid = { rate: 1975, originalRate: 1975, originalAmount: 7_900_000, fee: 0, destinationOrderId: 4008 };
  const offer = (amountTo: number) => iris('POST', '/api/orders/offers', { ...bid, amount: 1_000_000, amountTo });
  // 507 pounds would be 1,001,325 naira, too far from 1,000,000. A penny is worth 19.75 naira
  // here, so 506.33 can't match exactly either, and its difference of 1.75 has to be accepted as
  // rounding.
  expect((await offer(507)).status).toBe(422);
  expect((await offer(506.33)).status).toBe(201);
});

test('the back end shows operators what clients, colleagues and its own checks have recorded', async ({
  request,
  world,
}) => {
  const [idris, mara] = await Promise.all(
    ['idris@lumra.example', 'mara@northgate.example'].map((email) => requesterFor(request, email)),
  );
  const ownAccount = { isSelfAccount: true, currencyId: 3, accountNumber: '55779912', nationalId: '204471' };
  const { reference } = (await mara('POST', '/api/profile/recipients', ownAccount, { 'X-MFA': CODE })).body.account;
  const waiting = (await idris('GET', '/api/admin/recipients?filter=pending')).body.items;
  // The client marked the account as their own, and operators have to see that mark while it waits
  // for approval.
  expect(waiting).toContainEqual(expect.objectContaining({ reference, isSelfAccount: true }));
  const { onboardingItems } = (await idris('GET', '/onboarding-api/companies?search=Hollis')).body;
  // Matching against a list with one element also checks the length, so the search must not return
  // other companies.
  expect(onboardingItems).toMatchObject([{ company: { name: 'Hollis & Wren' } }]);
  const [waitingClient] = (await idris('GET', '/api/admin/clients?label=waiting')).body.items;
  expect(waitingClient.company.companyName).toBe('Halden Marine Supplies');

  const jonas = world.people.find(({ record }) => record.profile?.email === 'jonas@northgate.example')!.record;
  const role = world.roles.find(({ name }) => name !== jonas.roleName && name.startsWith('CLIENT_'))!;
  await idris('PATCH', `/api/users/${jonas.id}`, { roleId: role.id });
  // The rights have to follow the role. If just the name changed, the member would keep what the
  // old role allowed.
  expect(jonas).toMatchObject({ roleName: role.name, permissions: { length: role.permissions.length } });

  const wallet = world.money.wallets.find(({ walletAccounts }) => !walletAccounts?.length)!;
  // The same request twice gives two different accounts: first an international one with an IBAN,
  // then a local one with a sort code.
  for (let count = 0; count < 2; count++)
    await idris('POST', `/api/profile/wallets/${wallet.id}/iban`, { provider: 'CLEARBANK' });
  const sharedDetails = { name: 'Northgate Trading', provider: 'Clearbank' };
  expect(wallet.walletAccounts).toMatchObject([
    { virtualAccount: { ...sharedDetails, accountMode: 'INTERNATIONAL', iban: /^GB/ } },
    { virtualAccount: { ...sharedDetails, accountMode: 'LOCAL', sortCode: '04-06-05' } },
  ]);

  const readAmlCheck = async () => (await idris('GET', '/onboarding-api/companies/640/checks')).body.amlCheck;
  expect(await readAmlCheck()).toEqual({ status: 'PENDING' });
  await idris('POST', '/onboarding-api/companies/640/checks/aml');
  // The check leaves its result beside the status. Even without matches the status stays pending,
  // so running the check doesn't decide it.
  expect(await readAmlCheck()).toMatchObject({ status: 'PENDING', result: { matches: 0 } });

  const [order] = world.money.orders;
  const noteTarget = { entity: 'order', entityId: order.id, entityReference: order.reference };
  // The note is a copy of an existing one with its own id, tied to an order, so the notification
  // has to take its link from the order.
  world.notes.unshift({ ...world.notes[0], ...noteTarget, id: 9001, description: 'Look' });
  await idris('POST', '/api/admin/notes/mentions', { userIds: [jonas.id], noteId: 9001 });
  // New notifications come first. The text joins who wrote, where and what, and the link opens the
  // list filtered to this order's reference.
  expect(world.notifications[0]).toMatchObject({
    type: `Idris mentioned you on ${order.reference}: Look`,
    adminActionableLink: `/admin/transactions/exchange?tab=now&filter=all&reference=${order.reference}`,
  });
});

test('operators find the orders whose client was told, and what is left of a client’s first plan', async ({
  request,
  world,
}) => {
  const idris = await requesterFor(request, 'idris@lumra.example');
  const paidOrder = world.money.orders.find(
    ({ transactionState }) => transactionState === 'inward_remittance_confirmed',
  )!;
  await idris('POST', `/api/orders/${paidOrder.id}/outward-acknowledgement`, {});
  const response = await idris('GET', '/api/orders/active?filter=pending&nestedFilter=outward_acknowledged');
  // Exactly one order may be listed, the one acknowledged above, although others may be pending
  // too.
  expect(response.body.items).toMatchObject([{ reference: paidOrder.reference }]);

  const firstPlan = { companyId: '640', planId: 'plan-start' };
  const { id } = (await idris('POST', '/subscriptions-api/subscriptions', firstPlan)).body;
  const { items } = (await idris('GET', `/subscriptions-api/subscriptions/${id}/usages/allowances`)).body;
  // Company 640 has just started its plan, so the full allowance of 10 is there and nothing of it
  // has been used.
  expect(items[0].allowances).toMatchObject({ lumralocalAllowance: 10, lumralocalUsages: 0 });
});

test('a company’s addresses are the same in its record and in its onboarding, whichever is corrected', async ({
  request,
  world,
}) => {
  // Both copies have to agree before anything is corrected, otherwise the checks below couldn't
  // show which correction failed to arrive.
  for (const { record } of world.people)
    expect(world.onboarding.get(record.companyId!)!.company!.addresses).toMatchObject(record.company!.address!);

  const idris = await requesterFor(request, 'idris@lumra.example');
  const { company } = world.people.find(({ record }) => record.id === 101)!.record;
  const [registered, trading] = company!.address!;
  // The list is replaced as a whole, so the registered address is sent along unchanged. The order
  // matters: the second entry is the trading address, which onboarding calls the operating one.
  const address = [registered, { ...trading, zipcode: 'L3 9XY' }];
  await idris('PATCH', '/api/users/101', { company: { address } });
  const readAddresses = async () =>
    (await idris('GET', '/onboarding-api/companies/501')).body.onboardingData.company.addresses;
  const [, operating] = await readAddresses();
  // The correction arrives in onboarding with the new postcode, while the city and the type are
  // still there.
  expect(operating).toMatchObject({ zipcode: 'L3 9XY', city: 'Liverpool', type: 'OPERATING_ADDRESS' });

  // Now the other way round: onboarding is corrected, and the user's record has to follow.
  const companyAddresses = [{ action: 'UPDATE', data: { ...operating, zipcode: 'L1 1AA' } }];
  await idris('PATCH', '/onboarding-api/companies/501/addresses', { companyAddresses });
  // The record is looked up again, since `company` from above may no longer be the object that it
  // holds.
  expect(world.people.find(({ record }) => record.id === 101)!.record.company!.address).toEqual(await readAddresses());
});

test('an onboarding question whose answer was emptied is unanswered', ({ world }) => {
  const record = world.onboarding.get(640)!;
  // Calculates the progress anew from the record at each call, without a request, so a change to
  // an answer shows directly.
  const progress = () =>
    updateProgress(record).progress!.find(({ state }) => state === EOnboardingState.RISK_ASSESSMENT)!
      .percentageCompleted;
  expect(progress()).toBe(100);
  // An empty list is still a value, so a check for a missing answer alone would go on counting the
  // question as answered.
  record.riskAssessment![0].answer = [];
  expect(progress()).toBeLessThan(100);
});

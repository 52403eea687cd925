import { CODE, PASSWORD } from '../sandbox/world/people';
import { expect, test } from './test';

test('the back end moves money once, and only what is there', async ({ request, world }) => {
  world.companiesWithoutTeam.add(501);
  const email = 'mara@northgate.example';
  const { userRecordId } = await (
    await request.post('/api/users/login', { data: { email, password: PASSWORD } })
  ).json();
  const code = { 'X-MFA': CODE };
  const signedIn = await request.post('/api/profile/verify-otp', {
    data: { email, password: PASSWORD, otp: CODE, userRecordId },
    headers: code,
  });
  const Authorization = `Bearer ${(await signedIn.json()).token}`;
  const pay = (sourceAmount: number, headers = {}) =>
    request.post('/api/profile/payments', {
      data: { paymentType: 'walletPayout', usageToken: 'U-1', sourceWalletId: 701, sourceAmount, targetAccountId: 901 },
      headers: { Authorization, ...headers },
    });

  expect((await pay(10)).status()).toBe(403);
  const tooMuch = await pay(60_000, code);
  expect([tooMuch.status(), await tooMuch.json()]).toEqual([
    400,
    { message: 'This wallet has 59480.35 GBP available.' },
  ]);
  expect(await (await pay(480.355, code)).json()).toEqual({ message: 'Amounts in GBP have 2 decimals at most.' });
  expect((await pay(480.35, code)).status()).toBe(201);
  await expect.poll(() => world.money.wallets[0].balance).toBe('62000.00');
  // Each payout is one transfer less of the plan.
  expect(world.usages.get('501')?.lumralocalUsages).toBe(15);

  const refund = await request.post('/api/profile/wallet/701/refund', {
    data: { amount: 1000, account: { id: 901 }, lfx_token: 'U-1' },
    headers: { Authorization, ...code },
  });
  expect(refund.status()).toBe(201);
  await expect.poll(() => world.money.wallets[0].balance).toBe('61000.00');

  const misspelt = await request.post('/api/profile/bank-accounts/4471/transfers', {
    data: { amount: 10, recipient: 901, acountId: 4471 },
    headers: { Authorization },
  });
  expect([misspelt.status(), await misspelt.json()]).toEqual([
    400,
    { message: 'POST /profile/bank-accounts/:id/transfers takes no field "acountId".' },
  ]);

  expect((await request.get('/api/unheard-of', { headers: { Authorization } })).status()).toBe(501);
});

test('money for an archived wallet reaches its owner all the same', async ({ request, world }) => {
  const { money, paymentLinks } = world;
  const [link] = paymentLinks.filter(({ status }) => status === 'active');
  const pay = () =>
    request.post('/files/card-payment', { data: { reference: link.reference, number: '4111111111111111' } });
  const others = money.wallets.filter(
    ({ currencyId, id }) => currencyId === link.wallet.currencyId && id !== link.walletId,
  );
  const [main] = others;
  const before = Number(main.balance);
  Object.assign(link.wallet, { isArchived: true, isDefault: false, balance: '0.00' });
  await pay();
  expect([link.wallet.balance, Number(main.balance) > before]).toEqual(['0.00', true]);

  for (const one of others) Object.assign(one, { isArchived: true, isDefault: false });
  link.status = 'active' as typeof link.status;
  await pay();
  const open = money.wallets.filter((one) => others.concat(link.wallet).includes(one) && !one.isArchived);
  expect(open).toMatchObject([{ isDefault: true }]);
  expect(Number(open[0].balance)).toBeGreaterThan(0);
});

test('the back end refuses what a role, another company or a lack of money forbids', async ({ request, world }) => {
  const as = async (email: string) => {
    const data = { email, password: PASSWORD };
    const signedIn = await request.post('/api/profile/verify-otp', { data, headers: { 'X-MFA': CODE } });
    const Authorization = `Bearer ${(await signedIn.json()).token}`;
    return async (method: string, path: string, data?: object, headers = {}) =>
      (await request.fetch(path, { method, data, headers: { Authorization, ...headers } })).status();
  };
  const clients = ['mara@northgate', 'jonas@northgate', 'ada@holliswren', 'iris@brightwater'];
  const operators = ['idris@lumra', 'tomas@lumra', 'leila@lumra'];
  const [mara, jonas, ada, iris, idris, tomas, leila] = await Promise.all(
    [...clients, ...operators].map((name) => as(`${name}.example`)),
  );
  const wallet = { currencyId: 14, customReferenceLabel: 'Reserve' };
  const transfer = { amount: 99_999_999, recipient: world.money.recipients[0] };
  const order = world.money.orders.find(({ status }) => status === 'recipient_added')!;
  const wrongCode = { 'X-MFA': '111111' };
  const held = world.money.wallets.length;

  expect(await jonas('POST', '/api/profile/wallets', wallet)).toBe(418);
  expect(await jonas('POST', `/api/orders/${order.id}/transactions`, {})).toBe(418);
  expect(await jonas('POST', `/api/orders/${order.id}/cancel`)).toBe(418);
  expect(await ada('GET', '/api/profile/wallets/701')).toBe(404);
  expect(await iris('POST', `/api/orders/${order.id}/cancel`)).toBe(404);
  expect(await iris('GET', `/api/profile/wallet/transfer-requests/${world.money.requests[0].id}`)).toBe(404);
  expect(await iris('DELETE', '/api/profile/recipients/901', undefined, { 'X-MFA': CODE })).toBe(404);
  expect(await mara('POST', '/api/profile/bank-accounts/4471/transfers', transfer)).toBe(400);
  expect(await mara('PUT', '/cards-api/cards/CARD-2208/status', { status: 'B' }, wrongCode)).toBe(403);
  expect(await mara('GET', '/api/admin/reminders/1')).toBe(418);
  expect(await mara('POST', `/api/orders/${order.id}/state`, { transactionState: 'completed' })).toBe(418);
  expect(await idris('GET', '/api/admin/reminders/1')).toBe(200);
  expect(await tomas('PATCH', '/api/admin/notes/update/401', { description: 'Not mine' })).toBe(418);
  expect(await tomas('GET', '/api/orders/references/EN-73281')).toBe(418);
  expect(await leila('POST', '/cases-api/macros', { title: 'Hello' })).toBe(418);
  await expect.poll(() => [world.money.wallets.length, world.cards[0]['status']]).toEqual([held, 'A']);

  expect(await mara('POST', '/api/profile/bank-accounts/4471/transfers', { ...transfer, amount: 480.35 })).toBe(201);
  await expect.poll(() => world.money.wallets[0].balance).toBe('62000.00');
});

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
  expect((await pay(480.35, code)).status()).toBe(201);
  expect(world.money.wallets[0].balance).toBe('62000.00');

  const refund = await request.post('/api/profile/wallet/701/refund', {
    data: { amount: 1000, account: { id: 901 }, lfx_token: 'U-1' },
    headers: { Authorization, ...code },
  });
  expect(refund.status()).toBe(201);
  expect(world.money.wallets[0].balance).toBe('61000.00');

  expect((await request.get('/api/unheard-of', { headers: { Authorization } })).status()).toBe(501);
});

/*
 * Checks which requests, pages and controls each kind of account may use. The first two tests walk
 * the sandbox's own route table, so that a route registered there is covered without a change
 * here, and compare the status of each answer with the pattern lists or with the app's list of
 * requests that need a code. The payment test walks the same table but looks at the ledger and the
 * approvals afterwards, starting from new data whenever a request has succeeded. The remaining
 * tests send chosen requests or open pages, and change records in the shared `world` between
 * steps, which the back end then answers from.
 */
import { fieldsOf } from '../sandbox/routes/fields';
import { openSession } from '../sandbox/routes/session';
import { createSandbox } from '../sandbox/server';
import { type World, createWorld } from '../sandbox/world';
import { CODE, permissionEntries } from '../sandbox/world/people';
import { requestsWithCode } from '../src/app/core/requests/requests.with.code';
import { recipientIdOf } from '../src/app/domain/orders/order';
import { expect, signIn, test } from './test';

/** Requests open to strangers, most of them with a password, a code or the token of a link. */
const openToStrangers = [
  / \/api\/users\/(login|version|register|ghost-otp|invitations|search|(set|reset|forgot)-password|verify-email)/,
  / \/api\/users\/(:token|resend-otp|generate-upload-link|pay-by-link-otp)/,
  / \/api\/(public-api|profile\/(:token|verify-otp|document-types|documents\/upload-link))/,
  / \/onboarding-api\/(shareholders\/current|countries)/,
  / \/pay-by-link-api\/api\//,
];
/** The user's own account, what is sent to the user, and what is the same for everybody. */
const openToUsers = [
  / \/api\/(profile|users\/:id|users\/logout|users\/:userRecordId\/terms\/:action)$/,
  / \/api\/profile\/(authenticator|password|resend-otp|send-otp|notifications\/(?!:entity)|alarms|feedback\/add)/,
  / \/api\/profile\/(card-payment-page|favourite-currencies|wallet\/currencies|onboarding|referrals\/update)/,
  /GET \/api\/profile\/(referrals|api\/whitelist|currencies\/(:currencyId$|:currencyName))/,
  / \/api\/(vendors\/bank-details|orders\/exchange-rate|admin\/roles\/available-roles)$/,
  / \/onboarding-api\/(riskfactors|industries|questions|options|companies\/:companyId\/documentsToSubmit)/,
];
/** What a read-only member can do with their own alerts, support requests and downloads. */
const openToReaders = [
  / \/api\/profile\/(currency-|changes|client-requests|getReport|kyc\/generate-download-link)/,
  / \/api\/orders\/(offers\/:id\/clear-activity|purpose-documents)/,
  /(POST|PATCH) \/cases-api\/(cases|tickets|conversation)/,
  / \/(deals-api\/deals\/:id\/requestReceipt|onboarding-api\/companies\/:companyId\/download-link)/,
];
/**
 * The patterns are tested against the method, a space and the route. A leading space therefore
 * ties a pattern to the start of the path for whatever method, while `GET` in front lets only
 * reading through: changing a role is still expected to be refused.
 */
const openToOperators = [
  / \/api\/admin\/(reminders|operators|dashboard\/reminder-stats)/,
  /GET \/api\/admin\/roles\/:(id|roleId\/operators)$/,
];

// Each row becomes a test of its own. A `userId` of 0 means that no session is opened. `isReader`
// leaves out the GET requests, so for the read-only member only the requests with other methods
// are compared with the lists.
for (const [who, userId, allowed, isReader] of [
  ['a stranger', 0, openToStrangers, false],
  ['a read-only member', 102, [...openToStrangers, ...openToUsers, ...openToReaders], true],
  ['an operator without permissions', 43, [...openToStrangers, ...openToUsers, ...openToOperators], false],
] as const)
  test(`the back end accepts only the allowed requests from ${who}`, async ({ world }) => {
    // The requests go straight to this app object, without a page or a browser, which keeps a walk
    // through the whole route table quick.
    const app = createSandbox(world);
    // A request that is let through may then fail, as its body is empty.
    app.onError((failure) => ('getResponse' in failure ? failure.getResponse() : new Response(null, { status: 500 })));
    // Leaves operator 43 with nothing but what the role itself opens. The other rows don't sign in
    // as 43, so it makes no difference to them.
    world.people.find(({ record }) => record.id === 43)!.record.permissions = [];
    const violations: string[] = [];
    for (const { method, path } of app.routes) {
      // Keeps paths such as `/api/users` and `/cards-api/cards`, and skips whatever has no such
      // first segment. `/client-api` would fit the expression too, so it is excluded by name.
      const isOutside = !/^\/([a-z-]+-)?api\//.test(path) || path.startsWith('/client-api');
      if (method === 'ALL' || isOutside || (isReader && method === 'GET')) continue;
      // Set again for each request, because the walk includes `users/logout` and the requests
      // after it still need a session. A stranger sends the same header, but no session stands
      // behind it.
      if (userId) world.sessions.set('session', userId);
      // Fills each parameter with 0, together with the expression that may follow its name:
      // `/api/users/:id{[0-9]+}/terms` becomes `/api/users/0/terms`.
      const address = path.replace(/:\w+(\{.*?\})?/g, '0');
      // A GET request must not carry a body, or building the request throws.
      const [headers, body] = [{ Authorization: 'Bearer session' }, method === 'GET' ? undefined : '{}'];
      const { status } = await app.request(address, { method, headers, body });
      // Only 401 and 418 count as a refusal. A 400, 404 or 500 means that the request got past the
      // permission check and failed later on.
      const isAccepted = ![401, 418].includes(status);
      // Works in both directions: a request that is let through without being listed is a
      // violation, and so is a listed one that is refused. A 501 is reported in either case. The
      // patterns see the route and not the filled-in address, so `:id` in a list is literal text.
      // For a stranger, `GET /api/users/:id` matches no pattern, so 401 is right and 404 is
      // reported.
      if (status === 501 || isAccepted !== allowed.some((pattern) => pattern.test(`${method} ${path}`)))
        violations.push(`${method} ${path}: ${status}`);
    }
    // Comparing the whole list shows every violation in a single failure, not just the first.
    expect(violations).toEqual([]);
  });

// First tries every route that the app lists as needing a code, then single requests where the
// need depends on the body or on the record.
test('what operators confirm with a code in the page also needs one in the back end', async ({ world }) => {
  const app = createSandbox(world);
  app.onError((failure) => ('getResponse' in failure ? failure.getResponse() : new Response(null, { status: 500 })));
  const idris = world.people.find(({ record }) => record.id === 1)!;
  const Authorization = `Bearer ${openSession(world, idris).token}`;
  // Sends a request as this one operator and returns only the status. `code` travels in the
  // `X-MFA` header.
  const statusOf = async (method: string, path: string, body = {}, code = '') =>
    (await app.request(path, { method, headers: { Authorization, 'X-MFA': code }, body: JSON.stringify(body) })).status;
  // Flattens the lists per method into names such as `POST /orders/:id/transactions`, the form in
  // which the routes are looked up below.
  const routesWithCode = Object.entries(requestsWithCode).flatMap(([method, paths]) =>
    paths.map((path) => `${method} ${path}`),
  );
  const statuses = new Map<string, number[]>();
  for (const { method, path } of app.routes) {
    // The app's list leaves out the first segment, so it is cut off here:
    // `/api/orders/:id/transactions` becomes `/orders/:id/transactions`.
    const name = `${method} ${path.replace(/^\/[a-z-]+/, '')}`;
    const address = path.replace(/:\w+(\{.*?\})?/g, '0');
    // Each route is tried twice, without passing a code and with a wrong one, so a back end that
    // merely checks for the presence of a code would fail.
    if (routesWithCode.includes(name))
      statuses.set(name, [await statusOf(method, address), await statusOf(method, address, {}, '999999')]);
  }
  // The expected object is built from the app's list, so a listed route that the sandbox doesn't
  // have fails as well: its name is missing on the left.
  expect(Object.fromEntries(statuses)).toEqual(Object.fromEntries(routesWithCode.map((name) => [name, [403, 403]])));

  const { id } = world.money.requests.find(({ reference }) => reference === 'TO-52345')!;
  // Finds the first pending payout that was, or wasn't, entered with the vendor `Manual`. Only the
  // manual one can be deleted without a code.
  const payout = (isManual: boolean) =>
    world.paymentApprovals.find(({ vendor, status }) => status === 'pending' && (vendor === 'Manual') === isManual)!.id;
  // The attempt that must be refused comes first, so that the same request is still open when it
  // is turned down without a code.
  expect(await statusOf('POST', `/api/admin/requests/${id}/acknowledge`, { proceed: true })).toBe(403);
  expect(await statusOf('POST', `/api/admin/requests/${id}/acknowledge`, { proceed: false })).toBe(200);
  expect(await statusOf('DELETE', `/api/admin/payment-approval/${payout(false)}`)).toBe(403);
  expect(await statusOf('DELETE', `/api/admin/payment-approval/${payout(true)}`)).toBe(200);
  expect(await statusOf('POST', '/api/admin/clients/43/actions')).toBe(403);
  // The same route needs a code for a new status as well as for a new phone number, so both bodies
  // are tried.
  expect(await statusOf('PATCH', '/api/users/102', { profile: { status: 'BLOCKED' } })).toBe(403);
  expect(await statusOf('PATCH', '/api/users/102', { profile: { telephone: '7700900123' } })).toBe(403);
  const [order] = world.money.orders;
  expect(await statusOf('POST', `/api/orders/${order.id}/transactions`, { paymentMode: 'wallet' })).toBe(403);
  // Accepting a bid needs a code and rejecting it doesn't. Both answers concern the same bid and
  // are awaited in turn, so the rejection comes after the refused acceptance.
  const answerBid = (state: string) =>
    statusOf('POST', '/api/orders/offers/accept', [{ id: world.offers[0].id, state }]);
  expect([await answerBid('accepted'), await answerBid('rejected')]).toEqual([403, 200]);
  expect(await statusOf('POST', '/api/companies/501/users', { roleName: 'CLIENT_SUB_ADMIN' })).toBe(403);
});

test('a member whose payments need approval can’t take money out of the company with any request', async () => {
  // In alphabetical order, as `tryAllRequests` sorts what it returns. Both members are held to the
  // same list: each route that pays at once for the first must queue for the second. A new route
  // that moves money has to be added here.
  const paymentRoutes = [
    'POST /api/orders/:id/transactions',
    'POST /api/profile/bank-accounts/:id/transfers',
    'POST /api/profile/payments',
    'POST /api/profile/payments/convertWalletPayout',
    'POST /api/profile/wallet/:id/refund',
    'POST /api/profile/wallet/:id/transfer-to-wallet',
  ];
  expect(await tryAllRequests('mara')).toEqual({ paid: paymentRoutes, queued: [] });
  expect(await tryAllRequests('tomas')).toEqual({ paid: [], queued: paymentRoutes });
});

/**
 * Sends every request that changes something, filled in so that it would pay. Returns the routes that paid, and those whose
 * payment waits for approval.
 */
async function tryAllRequests(name: string) {
  const [paid, queued]: [string[], string[]] = [[], []];
  // Builds a world, an app and a session that belong together. `approvalCount` is taken before any
  // request is sent, so approvals that are there from the start aren't mistaken for new ones.
  const startSandbox = () => {
    const world = createWorld();
    const caller = world.people.find(({ record }) => record.profile?.email === `${name}@northgate.example`)!;
    const app = createSandbox(world);
    app.onError((failure) => ('getResponse' in failure ? failure.getResponse() : new Response(null, { status: 500 })));
    const headers = { Authorization: `Bearer ${openSession(world, caller).token}`, 'X-MFA': CODE };
    return { world, app, headers, approvalCount: world.approvals.length };
  };
  let sandbox = startSandbox();
  // A path can be registered more than once, and the set keeps each name a single time.
  const routes = new Set(sandbox.app.routes.map(({ method, path }) => `${method} ${path}`));
  for (const route of routes) {
    const [method, path] = route.split(' ');
    // Routes for which no fields are known are skipped, since there is nothing to fill in.
    const fields = fieldsOf(`${method} ${path.replace(/^\/[a-z-]+/, '')}`);
    if (['GET', 'ALL'].includes(method) || !fields) continue;
    const { app, world, headers, approvalCount } = sandbox;
    // Must run before the request is sent, as it also puts the order into the status that the
    // route expects.
    const values = valuesFor(world, path);
    // Sends only the fields that the route knows. A field without a value in `valuesFor` is
    // undefined, and `JSON.stringify` drops it.
    const body = JSON.stringify(Object.fromEntries(fields.map((field) => [field, values[field]])));
    const address = path.replace(/:\w+(\{.*?\})?/g, `${values['id']}`);
    const { ok } = await app.request(address, { method, headers, body });
    if (hasPaid(world)) paid.push(route);
    // A longer list means that this request added an approval, which is read from the front.
    // Asking for an amount leaves out approvals that aren't about money.
    if (world.approvals.length > approvalCount && world.approvals[0].requestPayload.amount) queued.push(route);
    // After a success the world has changed, and the payment or approval would be counted again
    // for the next route. A failed request keeps the world, which saves building a new one each
    // time.
    if (ok) sandbox = startSandbox();
  }
  return { paid: paid.toSorted(), queued: queued.toSorted() };
}

/** Values for any payment request, by field name. */
function valuesFor({ money }: World, path: string): Record<string, unknown> {
  // This is the order in the given world and not a copy, so the status set below is what the back
  // end finds.
  const order = money.orders.find(({ reference }) => reference === 'EN-48110')!;
  const isConversion = /payments\/convert/.test(path);
  // Requests that convert and pay at once name the recipient themselves.
  order.status = isConversion ? 'order_placed' : 'recipient_added';
  // `/payments/convertWalletPayout` gets the order's own two amounts and its recipient, so that
  // they agree with the order. Other routes get 100 on both sides and recipient 902.
  const [sourceAmount, targetAmount] = isConversion ? [order.amountFrom, order.amountTo].map(Number) : [100, 100];
  const account = isConversion ? recipientIdOf(order) : 902;
  return {
    id: path.includes('/orders/') ? order.id : path.includes('/bank-accounts/') ? 4471 : 701,
    sourceWalletId: 701,
    sourceAmount,
    targetAmount,
    targetAccountId: account,
    amount: 100,
    paymentType: 'walletPayout',
    paymentMode: 'wallet',
    virtualAccountId: 'wallet',
    accountFrom: {},
    account: { id: account },
    recipient: account,
    toUser: '612',
    accountId: 4471,
    purposeId: 27,
    otp: CODE,
  };
}

/** Whether money has left the company, or waits at the operators' desk to do so. Converted money stays. */
function hasPaid({ money }: World): boolean {
  // Money stays if the order behind it is delivered to a wallet, or if company 501 also received
  // something under the same reference. An entry of -100 with one of +116 for the same company is
  // a conversion; if the +100 belongs to another company, the money has left.
  const staysInCompany = (reference: string) =>
    money.orders.some((order) => order.reference === reference && order.deliverToWallet) ||
    money.ledger.some((entry) => entry.reference === reference && entry.companyId === 501 && Number(entry.amount) > 0);
  // Entries that the world starts with are older than this and don't count. The check has to
  // follow the request within five seconds.
  const since = Date.now() - 5_000;
  const outgoing = money.ledger.filter(
    ({ companyId, amount, createdAt }) => companyId === 501 && Number(amount) < 0 && Date.parse(createdAt) > since,
  );
  // Transfers from bank accounts count whatever their age, so this relies on a new world having
  // none.
  return !!money.accountTransfers.length || outgoing.some(({ reference }) => !staysInCompany(reference));
}

test('no request lets users extend their own permissions or reach another company', async ({ world }) => {
  const app = createSandbox(world);
  const person = (email: string) => world.people.find(({ record }) => record.profile?.email === `${email}.example`)!;
  // Opens one session for the person and returns a function that sends requests with it. The valid
  // code goes along each time, so a refusal below is never due to a missing code.
  const statusRequesterFor = (email: string) => {
    const headers = { Authorization: `Bearer ${openSession(world, person(email)).token}`, 'X-MFA': CODE };
    return async (method: string, path: string, body?: object) =>
      (await app.request(path, { method, headers, body: body && JSON.stringify(body) })).status;
  };
  // All four share one world, so a change made by one is there for the next.
  const [mara, sana, greta, ada] = ['mara@northgate', 'sana@northgate', 'greta@northgate', 'ada@holliswren'].map(
    statusRequesterFor,
  );
  const accountCount = world.treasury.accounts.length;

  // Fields that users may not set are ignored or refused.
  const operator = { accessType: 'LUMRA_ADMIN', companyId: 1, profile: { userType: 'ADMIN', isKYCDone: true } };
  // A 200 alone proves little, because the forbidden fields may be dropped silently. The record is
  // therefore compared after both attempts.
  expect(await ada('PUT', '/api/profile', operator)).toBe(200);
  expect(await ada('PATCH', '/api/users/103', operator)).toBe(200);
  expect(person('ada@holliswren').record).toMatchObject({ accessType: 'NORMAL_CLIENT', companyId: 502 });
  const company = { isCompanyDetailsApproved: true, website: 'https://wren.example' };
  // A status of one's own choosing is refused outright. Without it the same company data is
  // accepted: the website is stored, but the approval in it isn't.
  expect(await ada('POST', '/onboarding-api/companies/502', { status: 'APPROVED', company })).toBe(400);
  expect(await ada('POST', '/onboarding-api/companies/502', { company })).toBe(200);
  expect(world.onboarding.get(502)).toMatchObject({
    status: 'IN_PROGRESS',
    company: { website: 'https://wren.example' },
  });
  expect(world.onboarding.get(502)!.company!.isCompanyDetailsApproved).toBeFalsy();
  // Asks for an account among the operators' own and for its approval at once. The number of those
  // accounts must stay the same, and the new recipient still has to wait as `pending`.
  const account = { isAdminAccount: true, currencyId: 3, accountNumber: '20000001', adminVerified: 'approved' };
  expect(await mara('POST', '/api/profile/recipients', account)).toBe(201);
  expect([world.treasury.accounts.length, world.money.recipients[0].adminVerified]).toEqual([accountCount, 'pending']);

  // Nobody can give themselves another role, and a card's secret details are for its user.
  const memberId = person('greta@northgate').record.id;
  // The member who tries to change her own role gets 418, the refusal for a missing permission.
  // Another member who may edit users still can't hand out role 1.
  expect(await greta('PATCH', `/api/companies/501/users/${memberId}`, { roleId: 15 })).toBe(418);
  expect(await mara('PATCH', `/api/companies/501/users/${memberId}`, { roleId: 1 })).toBe(404);
  // Same card and same valid code: only the person who asks differs.
  expect(await sana('POST', '/cards-api/cards/CARD-2208/pci-details')).toBe(418);
  expect(await mara('POST', '/cards-api/cards/CARD-2208/pci-details')).toBe(200);

  // A member of another company gets 404 and not 418, so the answer doesn't give away that the
  // record exists. The path is part of the comparison so that a failure names it.
  for (const path of [
    ...['/onboarding-api/companies/501', '/api/companies/501/users', '/api/profile/wallets/companies/501'],
    ...['/api/profile/transaction-history/wallet/701', '/cards-api/cards/CARD-2208', '/api/profile/changes/101'],
  ])
    expect([path, await ada('GET', path)]).toEqual([path, 404]);
});

test('a read-only member can follow the company’s onboarding, and is offered no step of an order', async ({
  page,
  world,
}) => {
  const order = world.money.orders.find(({ status, companyId }) => status === 'recipient_added' && companyId === 501)!;
  // Takes the order back to the step before a recipient is chosen, in both fields that hold its
  // state, so that there would be a step to offer.
  Object.assign(order, { status: 'order_placed', transactionState: 'order_placed' });
  const { record } = world.people.find((person) => person.record.profile?.email === 'jonas@northgate.example')!;
  // Added to what the member already has, before signing in, so that the pages load with it.
  record.permissions!.push(...permissionEntries('read', 'CLIENT_READER', ['At Lumra Rate']));
  await signIn(page, 'jonas@northgate.example');
  await page.goto('/platform/onboarding');
  await expect(page.getByRole('heading', { name: 'Application for Northgate Trading' })).toBeVisible();
  await expect(page.getByRole('button', { name: /Business information|Change company/ })).toBeHidden();
  await page.goto('/platform/questionnaire');
  await expect(page.getByText('The owner and the admins of your team answer for the company.')).toBeVisible();

  await page.goto(`/platform/orders/${order.id}`);
  await expect(page.getByText("You don't have the permission to Send Money")).toBeVisible();
  // `toBeHidden` also passes for a page that is still empty. Waiting for the text above first
  // makes sure that the order has been drawn.
  await expect(page.getByRole('button', { name: 'Cancel order' })).toBeHidden();
});

test('an operator finds only the pages and controls that their permissions allow', async ({ page, world }) => {
  const { record } = world.people.find((person) => person.record.profile?.email === 'tomas@lumra.example')!;
  const names = ['Exchange Now', 'Manual Webhooks', 'Reconciliation'];
  // To read `Manual Webhooks` and `Reconciliation` isn't enough for the partner pages of those
  // names: they lead back to the dashboard as well.
  record.permissions = permissionEntries('read', 'Account Manager', names);
  await signIn(page, 'tomas@lumra.example');
  for (const path of [
    'onboarding/profile',
    'users/onboarding',
    'partners/manual-webhooks',
    'partners/reconciliation',
  ]) {
    await page.goto(`/admin/${path}`);
    await expect(page).toHaveURL('/admin/dashboard');
  }

  // Replaces the permissions while the operator stays signed in. The `goto` that follows loads the
  // app anew, and the new permissions apply from there.
  record.permissions = permissionEntries('write', 'Account Manager', ['Clients', 'User Details']);
  await page.goto('/admin/users/business/C-48231');
  // Without `exact`, any button with "more" somewhere in its name would match too.
  await page.getByRole('button', { name: 'More', exact: true }).click();
  await expect(page.getByRole('menuitem', { name: 'Set a password' })).toBeVisible();
  await expect(page.getByRole('menuitem', { name: 'Add shareholder' })).toBeHidden();

  const caseNames = ['Exchange Now', 'Onboarding Case Management'];
  record.permissions = permissionEntries('write', 'Account Manager', caseNames);
  await page.goto('/admin/transactions/exchange');
  await page.getByRole('row', { name: /EN-73290/ }).click();
  // The tab belongs to the case permission, not to the one for the list of exchanges that it is
  // opened from.
  await expect(page.getByRole('dialog').getByRole('tab', { name: 'Cases' })).toBeVisible();
});

test('a member who can pay but not exchange is offered no exchange that would end halfway', async ({ page, world }) => {
  const { record } = world.people.find((person) => person.record.profile?.email === 'mara@northgate.example')!;
  // Covers wallets, bank accounts and payments, but nothing that allows an exchange.
  record.permissions = permissionEntries('write', 'Payer', ['Ewallets', 'Bank Accounts', 'Make Payment To Account']);
  await signIn(page, 'mara@northgate.example');
  for (const [path, menuEntry] of [
    ['/platform/e-wallets', 'Pay from a wallet'],
    ['/platform/bank-accounts', 'Pay from a bank account'],
  ]) {
    await page.goto(path);
    await page
      .getByRole('button', { name: /^More for/ })
      .first()
      .click();
    await expect(page.getByRole('menuitem', { name: menuEntry })).toBeVisible();
    // Checked only once the payment entry is visible, as a menu that hasn't opened yet would have
    // no exchange entries either.
    await expect(page.getByRole('menuitem', { name: /Lumra rate|own rate/ })).toHaveCount(0);
  }
});

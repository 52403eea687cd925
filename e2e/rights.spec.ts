/*
 * Compares what routes of the back end answer to three callers with lists of the routes that may
 * be open to them. The lists build on each other: a member gets the strangers' routes and more,
 * and so does an operator. Each pattern is tested against the method and the route's path as it
 * was declared, such as "GET /api/users/:id", and not against a real address.
 */
import { createSandbox } from '../sandbox/server';
import { expect, test } from './test';

/** With a password, a code, or the token of a link. */
const strangers = [
  / \/api\/users\/(login|version|register|ghost-otp|invitations|search|(set|reset|forgot)-password|verify-email)/,
  / \/api\/users\/(:token|resend-otp|generate-upload-link|pay-by-link-otp)/,
  / \/api\/(public-api|profile\/(:token|verify-otp|document-types|documents\/upload-link))/,
  / \/onboarding-api\/(shareholders\/current|countries)/,
  / \/pay-by-link-api\/api\//,
];
/** One's own account, what is sent to oneself, and what is the same for all. */
const everyone = [
  / \/api\/(profile|users\/:id|users\/logout|users\/:userRecordId\/terms\/:action)$/,
  / \/api\/profile\/(authenticator|password|resend-otp|send-otp|notifications\/(?!:entity)|alarms|feedback\/add)/,
  / \/api\/profile\/(card-payment-page|favourite-currencies|wallet\/currencies|onboarding|referrals\/update)/,
  /GET \/api\/profile\/(referrals|api\/whitelist|currencies\/(:currencyId$|:currencyName))/,
  / \/api\/(vendors\/bank-details|orders\/exchange-rate|admin\/roles\/available-roles)$/,
  / \/onboarding-api\/(riskfactors|industries|questions|options|companies\/:companyId\/documentsToSubmit)/,
];
/** What a member who may only read does with the own alerts, requests for help and downloads. */
const reader = [
  / \/api\/profile\/(currency-|changes|questions|client-requests|getReport|kyc\/generate-download-link)/,
  / \/api\/orders\/(offers\/:id\/clear-activity|purpose-documents)/,
  /(POST|PATCH) \/cases-api\/(cases|tickets|conversation)/,
  / \/(deals-api\/deals\/:id\/requestReceipt|onboarding-api\/companies\/:companyId\/download-link)/,
];
/**
 * The first pattern has no `$` and so also covers longer paths, while the second covers just the
 * two paths that it spells out.
 */
const operator = [
  / \/api\/admin\/(reminders|operators|dashboard\/reminder-stats)/,
  /GET \/api\/admin\/roles\/:(id|roleId\/operators)$/,
];

for (const [who, id, open, isRead] of [
  ['a stranger', 0, strangers, false],
  ['a member who may only read', 102, [...strangers, ...everyone, ...reader], true],
  ['an operator without rights', 43, [...strangers, ...everyone, ...operator], false],
] as const)
  test(`the back end opens to ${who} only what is theirs`, async ({ world }) => {
    const app = createSandbox(world);
    // Who is let in fails for want of a body.
    app.onError((failure) => ('getResponse' in failure ? failure.getResponse() : new Response(null, { status: 500 })));
    // Operator 43 loses their rights before any request, so what is still open to them needs none.
    world.people.find(({ record }) => record.id === 43)!.record.permissions = [];
    const wrong: string[] = [];
    for (const { method, path } of app.routes) {
      const isOutside = !/ \/[a-z-]*api\//.test(path) || path.startsWith('/client-api');
      if (method === 'ALL' || isOutside || (isRead && method === 'GET')) continue;
      // A stranger has the id 0, so no session is stored and the token in the header stays
      // unknown.
      if (id) world.sessions.set('session', id);
      // Fills each parameter with 0, along with its pattern if it has one: "/api/users/:id"
      // becomes "/api/users/0".
      const address = path.replace(/:\w+(\{.*?\})?/g, '0');
      const [headers, body] = [{ Authorization: 'Bearer session' }, method === 'GET' ? undefined : '{}'];
      const { status } = await app.request(address, { method, headers, body });
      // 401 and 418 count as refusals. A 400, 404 or 500 means that the caller got past them.
      const isOpen = ![401, 418].includes(status);
      if (status === 501 || isOpen !== open.some((one) => one.test(`${method} ${path}`)))
        wrong.push(`${method} ${path}: ${status}`);
    }
    expect(wrong).toEqual([]);
  });

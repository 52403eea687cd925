/*
 * Lets companies read and save webhook settings, tells them when a payment, order or recipient
 * changes status, and logs those calls. The middleware compares the statuses after a request with
 * the snapshot it kept, and hands each difference to `deliver`. That looks up the enabled setting
 * for the company and type, posts the notice and puts the outcome at the front of the log. Routes
 * and middleware meet only in `world`, so both must be given the same one.
 */
import { Hono } from 'hono';
import { createMiddleware } from 'hono/factory';

import type { WebhookSetting, WebhookType } from '../../src/app/profile/api/webhooks/webhook';

import { agreedEndpoints } from '../../src/app/core/requests/endpoints';
import type { World } from '../world';
import { refuse } from '../refuse';
import { type WithCaller, demandCode, demandCompany } from './caller';
import { windowOf } from './paged';

/** How long a company's own system may take to respond, in milliseconds. */
const RESPONSE_TIMEOUT = 5000;

/** Webhook settings of companies, and the log of calls to them. */
export function webhookRoutes(world: World) {
  return new Hono<WithCaller>()
    .get(agreedEndpoints.webhooks.settings, (c) => {
      const companyId = c.req.param('companyId');
      demandCompany(c, companyId);
      return c.json(world.webhookSettings[companyId] ?? []);
    })
    .patch(agreedEndpoints.webhooks.setting, async (c) => {
      const { companyId, type } = c.req.param();
      demandCompany(c, companyId);
      demandCode(c);
      const setting: WebhookSetting = await c.req.json();
      if (setting.url && !/^https?:\/\/\S+$/.test(setting.url)) refuse(400, 'This is not a web address.');
      const others = (world.webhookSettings[companyId] ?? []).filter((other) => other.type !== type);
      // `userId` comes after the spread, so the caller's own id replaces one sent in the body.
      world.webhookSettings[companyId] = [...others, { ...setting, userId: c.get('caller').record.id }];
      return c.json({ success: true });
    })
    .post(agreedEndpoints.webhooks.log, async (c) => {
      const companyId = c.req.param('companyId');
      demandCompany(c, companyId);
      const { limit, pageNo, searchField, searchValue, startDate, endDate } = await c.req.json();
      // The path parameter is text, hence the template around `companyId`. Without an end date the
      // limit is `~`, which sorts after the digits of ISO times and so excludes none.
      const matching = world.webhookLogs.filter(
        (log) =>
          `${log.companyId}` === companyId &&
          (searchField === 'all' || log[searchField as keyof typeof log] === searchValue) &&
          log.createdAt! >= (startDate ?? '') &&
          log.createdAt! <= (endDate ?? '~'),
      );
      return c.json({ data: windowOf(matching, pageNo * limit, limit), totalCount: matching.length });
    });
}

interface StatusNotice {
  type: WebhookType;
  companyId?: number;
  payload: { reference: string | number; status?: string | null };
}

/** After each request that may have changed something, sends companies the statuses that are new. */
export function callWebhooks(world: World) {
  const readStatuses = () => {
    const { requests, orders, recipients } = world.money;
    const hasWebhooks = ({ companyId }: { companyId?: number }) => `${companyId}` in world.webhookSettings;
    const notices: StatusNotice[] = [
      ...requests.filter(hasWebhooks).map(({ companyId, reference, state }) => ({
        type: 'PAYMENT_STATUS_CHANGE' as const,
        companyId,
        payload: { reference, status: state },
      })),
      ...orders.filter(hasWebhooks).map(({ companyId, reference, status }) => ({
        type: 'FX_STATUS_CHANGE' as const,
        companyId,
        payload: { reference, status },
      })),
      ...recipients.filter(hasWebhooks).map(({ companyId, id, adminVerified }) => ({
        type: 'BENEFICIARY_STATUS_CHANGE' as const,
        companyId,
        payload: { reference: id, status: adminVerified },
      })),
    ];
    // The type is part of the key because an order and a request can share a reference. Notices
    // hold copies of the statuses, so later changes to the records don't alter an earlier
    // snapshot.
    return new Map(notices.map((notice) => [`${notice.type} ${notice.payload.reference}`, notice]));
  };
  let before = readStatuses();

  return createMiddleware(async (c, next) => {
    await next();
    if (c.req.method === 'GET') return;
    const after = readStatuses();
    for (const [key, notice] of after)
      if (notice.payload.status !== before.get(key)?.payload.status) void deliver(world, notice);
    // Moves the baseline on, so that a change is announced once. GET requests return earlier and
    // leave it as it was.
    before = after;
  });
}

async function deliver(world: World, { type, companyId, payload }: StatusNotice): Promise<void> {
  const setting = world.webhookSettings[`${companyId}`]?.find(
    (candidate) => candidate.type === type && candidate.enabled,
  );
  if (!setting) return;
  const start = Date.now();
  const body = { type, ...payload };
  // Nobody awaits `deliver`, so a refused connection or a timeout becomes `undefined` here and is
  // logged with status code 0.
  const response = await fetch(setting.url, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify(body),
    signal: AbortSignal.timeout(RESPONSE_TIMEOUT),
  }).catch(() => undefined);
  world.webhookLogs.unshift({
    companyId: companyId!,
    type,
    payload: body,
    isSuccessful: !!response?.ok,
    isResponseReceived: !!response,
    responseStatusCode: response?.status ?? 0,
    responseBody: (await response?.text().catch(() => '')) ?? '',
    responseTime: Date.now() - start,
    createdAt: new Date(start).toISOString(),
  });
}

import { type Context, Hono } from 'hono';

import { endpoints } from '../../src/app/core/requests/endpoints';

import type { World } from '../world';
import { billed, usages } from '../world/company';
import { newReference } from '../world/ledger';
import { type Signed, demandCompany, demandRight, refuse } from './caller';
import { byId } from './paged';

const { subscriptions } = endpoints;

/** Plans, subscriptions and their usage. */
export function subscriptionRoutes(world: World) {
  const plan = (id: string) => byId(world.plans, id) ?? refuse(404, 'There is no such plan.');
  const own = (companyId?: number | string) => (world.subscriptions[`${companyId}`] ??= []);
  const subscribe = (companyId: string, planId: string, startedAt = new Date()) => {
    const subscription = {
      id: newReference('sub'),
      planId: plan(planId).id,
      startedAt: startedAt.toISOString(),
      status: 'active',
    };
    own(companyId).push(subscription);
    return subscription;
  };
  const allowances = () =>
    [1, 0].map((age) => {
      const now = new Date();
      const month = new Date(now.getFullYear(), now.getMonth() - age, 1);
      const used = age ? { ...usages, lumralocalUsages: 51, lumrainternationalUsages: 18 } : usages;
      return { year: month.getFullYear(), month: month.getMonth(), allowances: used };
    });
  const demandPlanRight = (c: Context<Signed>, companyId: string) => {
    demandCompany(c, companyId);
    demandRight(c, 'Subscriptions');
  };

  return new Hono<Signed>()
    .get(subscriptions.own, (c) => c.json({ items: own(c.get('caller').record.companyId) }))
    .get(subscriptions.plans, (c) => c.json({ items: world.plans }))
    .get('/plans', (c) => c.json(world.plans))
    .post('/plans', async (c) => {
      const added = { ...(await c.req.json()), id: newReference('plan') };
      world.plans.push(added);
      return c.json(added, 201);
    })
    .post('/plans/:id/makedefault', (c) => {
      const chosen = plan(c.req.param('id'));
      for (const one of world.plans) one['isDefault'] = one === chosen;
      return c.json({ success: true });
    })
    .post('/plans/:id/move', (c) => c.json({ success: true }))
    .get(subscriptions.plan, (c) => c.json(plan(c.req.param('id'))))
    .put(subscriptions.plan, async (c) => c.json(Object.assign(plan(c.req.param('id')), await c.req.json())))
    .get('/subscriptions', (c) => c.json(Object.values(world.subscriptions).flat()))
    .post('/subscriptions/search', (c) => c.json(own(c.req.query('companyId'))))
    .post('/subscriptions', async (c) => {
      const { companyId, planId } = await c.req.json();
      return c.json(subscribe(companyId, planId), 201);
    })
    .get(subscriptions.allowances, (c) => c.json({ items: allowances() }))
    .get('/subscriptions/:id/usages/allowances', (c) => c.json(allowances()))
    .post(subscriptions.upgrade, async (c) => {
      const companyId = c.req.param('companyId');
      const { planId } = await c.req.json();
      demandPlanRight(c, companyId);
      const { amount } = plan(planId).price;
      world.subscriptions[companyId] = [];
      const number = 2044 + world.invoices.filter(({ id }) => id > 'INV-2043').length;
      if (amount) world.invoices.unshift(billed(Number(companyId), amount, new Date(), number));
      return c.json({ newSubscription: subscribe(companyId, planId) });
    })
    .post(subscriptions.downgrade, async (c) => {
      const companyId = c.req.param('companyId');
      const { planId } = await c.req.json();
      demandPlanRight(c, companyId);
      world.subscriptions[companyId] = own(companyId).slice(0, 1);
      const now = new Date();
      return c.json({
        newSubscription: subscribe(companyId, planId, new Date(now.getFullYear(), now.getMonth() + 1, 1)),
      });
    })
    .post('/subscriptions/:companyId/changeplan', async (c) =>
      c.json({ newSubscription: subscribe(c.req.param('companyId'), (await c.req.json()).newPlanId) }),
    )
    .delete(subscriptions.usage, (c) => c.json({ success: world.reservedUsages.delete(c.req.param('usageId')) }));
}

export function invoiceRoutes(world: World) {
  return new Hono<Signed>()
    .get('/invoices/:companyId', (c) => {
      const companyId = c.req.param('companyId');
      demandCompany(c, companyId);
      const { skip = '0', limit = '10', startDate = '', endDate = '~' } = c.req.query();
      const found = world.invoices.filter(
        (one) => `${one.companyId}` === companyId && one.createdAt >= startDate && one.createdAt <= endDate,
      );
      const urlActiveTillApprox = new Date(Date.now() + 60 * 60 * 1000).toISOString();
      const items = found.slice(Number(skip), Number(skip) + Number(limit));
      return c.json({ items: items.map((one) => ({ ...one, urlActiveTillApprox })), totalCount: found.length });
    })
    .get('/invoices/:companyId/paymentstatus', (c) => {
      const companyId = c.req.param('companyId');
      demandCompany(c, companyId);
      return c.json({ isPastDue: !!world.subscriptions[companyId]?.some(({ status }) => status === 'pastDue') });
    })
    .post('/invoices/:companyId/:invoiceId/refund', (c) => {
      const invoice = byId(world.invoices, c.req.param('invoiceId')) ?? refuse(404, 'There is no such invoice.');
      return c.json(Object.assign(invoice, { isRefunded: true }));
    });
}

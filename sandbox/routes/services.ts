/*
 * Runs the life of a plan: operators define plans, companies subscribe, switch now or next month,
 * and get invoices that can be refunded. Each company has a list of subscriptions in which the
 * first is the current one and a second is a planned switch; much of the code relies on that
 * order. The move functions replace this list, and an immediate move also bills. Usage figures are
 * partly computed from the age of a month, and refunds go through the ledger.
 */
import { type Context, Hono } from 'hono';

import { agreed, endpoints } from '../../src/app/core/requests/endpoints';
import { AuditLogTypeEnum } from '../../src/app/domain/audit/audit';
import type { PricingPlan } from '../../src/app/domain/subscriptions/pricing.service';
import type { SubscriptionItem } from '../../src/app/domain/subscriptions/subscriptions.feature';

import type { World } from '../world';
import { billed, pastOf, usagesOf } from '../world/company';
import { move, newReference } from '../world/ledger';
import { usualWallet } from '../world/locks';
import { refuse } from '../refuse';
import { type WithCaller, demandCompany } from './caller';
import { addAuditLog } from './client-details';
import { byId, windowOf } from './paged';

const { subscriptions } = endpoints;

/** Plans, subscriptions and their usage. */
export function subscriptionRoutes(world: World) {
  const plan = (id: string) => byId(world.plans, id) ?? refuse(404, 'There is no such plan.');
  // Logs under id 1, in the place where routes about one client pass that client's company id. The
  // price is stored as text, so later edits to the plan don't alter the entry.
  const tell = (c: Context<WithCaller>, what: string, { name, price }: PricingPlan) =>
    addAuditLog(world, c, 1, what, { type: AuditLogTypeEnum.PLANS, reference: name, payload: JSON.stringify(price) });
  // Creates the list on first use and returns the stored one, so pushing to it changes the world.
  const own = (companyId?: number | string) => (world.subscriptions[`${companyId}`] ??= []);
  // Adds to the end of the list without looking at what is there; callers clear or shorten it
  // first where needed. An unknown plan is refused before anything is added.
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
  // Compares with the current plan only, not with a planned switch.
  const demandOther = (companyId: string, planId: string) => {
    if (own(companyId)[0]?.planId === planId) refuse(409, 'You are on this plan already.');
  };
  /** Switches to a new plan at once, and bills it. */
  const moveNow = (companyId: string, planId: string) => {
    // Looks the plan up before the list is emptied, so that an unknown plan leaves the company's
    // subscriptions alone.
    const { amount } = plan(planId).price;
    // Drops the current subscription and any planned switch together.
    world.subscriptions[companyId] = [];
    // Counts the invoices after INV-2043 to get the next number: with INV-2044 and INV-2045
    // present, it is 2046. It has to run before the new invoice is added.
    const number = 2044 + world.invoices.filter(({ id }) => id > 'INV-2043').length;
    // A plan without a price gets no invoice.
    if (amount) world.invoices.unshift(billed(Number(companyId), amount, new Date(), number));
    return subscribe(companyId, planId);
  };
  /** Switches to another plan next month. Choosing the current plan cancels a planned switch. */
  const moveLater = (companyId: string, planId: string) => {
    // Keeps the first entry only, so an earlier planned switch is dropped before a new one is
    // added and two never pile up.
    const [current] = (world.subscriptions[companyId] = own(companyId).slice(0, 1));
    if (current?.planId === planId) return current;
    const now = new Date();
    // Date carries the month over: a switch chosen in December starts on 1 January of the next
    // year.
    return subscribe(companyId, planId, new Date(now.getFullYear(), now.getMonth() + 1, 1));
  };
  /** The company that has the requested subscription. */
  const subscriber = (c: Context<WithCaller>) => {
    const isMeant = ({ id }: SubscriptionItem) => id === c.req.param('id');
    // Subscriptions don't hold their company, so this searches the lists and returns the key of
    // the one that has the id, or undefined.
    return Object.keys(world.subscriptions).find((companyId) => own(companyId).some(isMeant));
  };
  const pastYear = (companyId?: string) => {
    const [usages, past] = [usagesOf(world, companyId), pastOf(companyId)];
    const current = byId(world.plans, world.subscriptions[`${companyId}`]?.[0]?.planId);
    // Gives twelve months, newest first, where age 0 is the current month. In January, age 1 is
    // December of the year before.
    return Array.from({ length: 12 }, (_, age) => {
      const now = new Date();
      const month = new Date(now.getFullYear(), now.getMonth() - age, 1);
      // Derives steady but varied figures from the age. At age 3 the local usages are 14 + (51 %
      // 40) = 25 and the international ones 5 + (21 % 13) = 13, each multiplied by past.
      const used = {
        ...usages,
        lumralocalUsages: past * (14 + ((age * 17) % 40)),
        lumrainternationalUsages: past * (5 + ((age * 7) % 13)),
        lumralocalAllowance: current?.lumralocalAllowance,
        lumrainternationalAllowance: current?.lumrainternationalAllowance,
        paymentsVolume: past * (1_400_000 + age * 310_000),
        fxVolume: past * (900_000 + age * 120_000),
      };
      // For the current month the actual usages are spread last and win over the derived ones.
      // Older months keep the derived figures.
      return { year: month.getFullYear(), month: month.getMonth(), allowances: age ? used : { ...used, ...usages } };
    });
  };
  const allowances = (companyId?: string) => {
    const [usages, past] = [usagesOf(world, companyId), pastOf(companyId)];
    // Oldest first, unlike pastYear: last month with derived counts, then this month with the
    // actual ones.
    return [1, 0].map((age) => {
      const now = new Date();
      const month = new Date(now.getFullYear(), now.getMonth() - age, 1);
      const used = age ? { ...usages, lumralocalUsages: past * 51, lumrainternationalUsages: past * 18 } : usages;
      return { year: month.getFullYear(), month: month.getMonth(), allowances: used };
    });
  };

  return new Hono<WithCaller>()
    .get(subscriptions.own, (c) => c.json({ items: own(c.get('caller').record.companyId) }))
    .get(subscriptions.plans, (c) => c.json({ items: world.plans.filter(({ isActive }) => isActive) }))
    .get(agreed.plans.all, (c) => {
      const { includeInactive, companyId } = c.req.query();
      // With a companyId, only plans made for that company remain, and the general ones are left
      // out.
      const items = world.plans.filter(
        (one) => (includeInactive === 'true' || one.isActive) && (!companyId || `${one.companyId}` === companyId),
      );
      return c.json({ items, totalCount: items.length });
    })
    .post(agreed.plans.all, async (c) => {
      const given = await c.req.json();
      const added = { ...given, id: newReference('plan'), isActive: true, overageTransactionFeeCurrency: 'USD' };
      world.plans.push(added);
      tell(c, 'Plan Added', added);
      return c.json(added, 201);
    })
    .post(agreed.plans.makeDefault, (c) => {
      const chosen = plan(c.req.param('id'));
      // Sets the flag on every plan, so that exactly one is the default afterwards.
      for (const one of world.plans) one['isDefault'] = one === chosen;
      tell(c, 'Default Plan Changed', chosen);
      return c.json({ success: true });
    })
    .post(agreed.plans.move, async (c) => {
      const { changeOn, newPlanId } = await c.req.json();
      // Hides the ledger's move function inside this handler.
      const move = changeOn === 'immediate' ? moveNow : moveLater;
      const old = plan(c.req.param('id'));
      const { isActive, companyId: owner } = plan(newPlanId);
      // A plan with a companyId belongs to one client. This is checked before the loop, so a
      // refusal moves nobody.
      if (!isActive || owner) refuse(422, 'Choose an active plan that is for everyone.');
      // Object.entries makes its own array, so the move functions can replace lists during the
      // loop. Only a company whose current plan is the old one moves; a planned switch to it
      // doesn't count.
      for (const [companyId, [current]] of Object.entries(world.subscriptions))
        if (current?.planId === old.id) move(companyId, newPlanId);
      tell(c, 'Clients Moved To Another Plan', old);
      return c.json({ success: true });
    })
    .get(agreed.plans.one, (c) => c.json(plan(c.req.param('id'))))
    .put(agreed.plans.one, async (c) => {
      // Merges the changes, so fields that the request leaves out stay. Subscriptions refer to
      // plans by id and therefore follow the change at once.
      const changed = Object.assign(plan(c.req.param('id')), await c.req.json());
      tell(c, 'Plan Changed', changed);
      return c.json(changed);
    })
    .get(agreed.subscriptions.all, (c) => {
      const items = Object.entries(world.subscriptions).flatMap(([companyId, all]) =>
        all.map((one) => ({ ...one, companyId })),
      );
      return c.json({ items });
    })
    .post(agreed.subscriptions.search, (c) => c.json({ items: own(c.req.query('companyId')) }))
    .post(agreed.subscriptions.all, async (c) => {
      const { companyId, planId } = await c.req.json();
      if (own(companyId).length) refuse(409, 'This client has a plan already.');
      return c.json(subscribe(companyId, planId), 201);
    })
    .get(subscriptions.allowances, (c) => c.json({ items: allowances(subscriber(c)) }))
    .get(agreed.subscriptions.allowances, (c) => {
      // Months count from 0 and both ends are included: 0 to 2 is January to March. Without a
      // year, matching months from either calendar year in the past twelve are returned.
      const { zeroBasedMonthStart = '0', zeroBasedMonthEnd = '11', year } = c.req.query();
      const items = pastYear(subscriber(c)).filter(
        (one) =>
          (!year || `${one.year}` === year) &&
          one.month >= Number(zeroBasedMonthStart) &&
          one.month <= Number(zeroBasedMonthEnd),
      );
      return c.json({ items, totalCount: items.length });
    })
    .post(subscriptions.upgrade, async (c) => {
      const companyId = c.req.param('companyId');
      const { planId } = await c.req.json();
      demandCompany(c, companyId);
      demandOther(companyId, planId);
      return c.json({ newSubscription: moveNow(companyId, planId) });
    })
    .post(subscriptions.downgrade, async (c) => {
      const companyId = c.req.param('companyId');
      const { planId } = await c.req.json();
      demandCompany(c, companyId);
      // Refuses the current plan, so a planned switch is cancelled through the changePlan route
      // below, which has no such check.
      demandOther(companyId, planId);
      return c.json({ newSubscription: moveLater(companyId, planId) });
    })
    .post(agreed.subscriptions.changePlan, async (c) => {
      const companyId = c.req.param('companyId');
      const { changeOn, newPlanId } = await c.req.json();
      const newSubscription =
        changeOn === 'immediate' ? moveNow(companyId, newPlanId) : moveLater(companyId, newPlanId);
      addAuditLog(world, c, Number(companyId), 'Plan Changed');
      return c.json({ newSubscription });
    })
    .delete(subscriptions.usage, (c) => c.json({ success: world.reservedUsages.delete(c.req.param('usageId')) }));
}

/**
 * A company's invoices, whether it is behind on payment, and refunds. The two reading routes check
 * the caller's access to the company in the path.
 */
export function invoiceRoutes(world: World) {
  return new Hono<WithCaller>()
    .get(agreed.invoices.all, (c) => {
      const companyId = c.req.param('companyId');
      demandCompany(c, companyId);
      // The dates are compared as text. The default end "~" sorts after digits and letters, so it
      // excludes nothing.
      const { skip = '0', limit = '10', startDate = '', endDate = '~' } = c.req.query();
      const found = world.invoices.filter(
        (one) => `${one.companyId}` === companyId && one.createdAt >= startDate && one.createdAt <= endDate,
      );
      const urlActiveTillApprox = new Date(Date.now() + 60 * 60 * 1000).toISOString();
      const items = windowOf(found, skip, limit);
      // The total counts all the matches, not just this page.
      return c.json({ items: items.map((one) => ({ ...one, urlActiveTillApprox })), totalCount: found.length });
    })
    .get(agreed.invoices.paymentStatus, (c) => {
      const companyId = c.req.param('companyId');
      demandCompany(c, companyId);
      // Reads the list directly, not through a helper that creates it, so a company without
      // subscriptions is simply not past due.
      return c.json({ isPastDue: !!world.subscriptions[companyId]?.some(({ status }) => status === 'pastDue') });
    })
    .post(agreed.invoices.refund, (c) => {
      const invoice = byId(world.invoices, c.req.param('invoiceId')) ?? refuse(404, 'There is no such invoice.');
      // The flag set at the end of this handler makes a second refund end here.
      if (!invoice.isPaid || invoice.isRefunded) refuse(409, 'There is nothing to refund.');
      const { amount, currency } = invoice;
      const { id } = world.money.currencies.find(({ currencyName }) => currencyName === currency)!;
      // The invoice was paid from this wallet.
      const wallet = usualWallet(world, invoice.companyId, id) ?? refuse(409, `This client has no ${currency} wallet.`);
      // A positive amount brings money in. The invoice id as reference links the ledger entry to
      // the invoice.
      move(world, wallet, amount, {
        reference: invoice.id,
        type: 'admin-initiated',
        counterparty: 'Lumra',
        label: 'Refund',
      });
      addAuditLog(world, c, invoice.companyId, 'Invoice Refunded', { payload: JSON.stringify({ amount, currency }) });
      // Marked last, so that an error on the way leaves the invoice open for a refund.
      return c.json(Object.assign(invoice, { isRefunded: true }));
    });
}

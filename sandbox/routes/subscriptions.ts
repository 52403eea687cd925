/*
 * Serves pricing plans, the subscriptions of companies with their usage, and invoices with their
 * refunds. Subscriptions are kept in `world.subscriptions`, a list for each company id, where the
 * first entry is the current plan and a second one is a switch planned for next month. Plan
 * changes go through `moveNow` or `moveLater`, which both end in `subscribe`, and only `moveNow`
 * bills. Invoices are shared too: a switch adds them in front, and `invoiceRoutes` lists and
 * refunds them.
 */
import { type Context, Hono } from 'hono';

import { agreedEndpoints, endpoints } from '../../src/app/core/requests/endpoints';
import { AuditLogTypeEnum } from '../../src/app/domain/audit/audit';
import type { PricingPlan } from '../../src/app/domain/subscriptions/pricing.service';
import type { SubscriptionItem } from '../../src/app/domain/subscriptions/subscriptions.feature';

import type { World } from '../world';
import { createInvoice, pastUsageFactor, usagesOf } from '../world/company';
import { moveMoney, newReference } from '../world/ledger';
import { walletInCurrency } from '../world/locks';
import { refuse } from '../refuse';
import { type WithCaller, demandCompany } from './caller';
import { addAuditLog } from './client-details';
import { byId, windowOf } from './paged';

const { subscriptions } = endpoints;

/** Plans, subscriptions and their usage. */
export function subscriptionRoutes(world: World) {
  const findPlan = (id: string) => byId(world.plans, id) ?? refuse(404, 'There is no such plan.');
  const logPlan = (c: Context<WithCaller>, subType: string, { name, price }: PricingPlan) =>
    addAuditLog(world, c, 1, subType, {
      type: AuditLogTypeEnum.PLANS,
      reference: name,
      payload: JSON.stringify(price),
    });
  // Stores an empty list for a company that has none yet, so that callers can push to the result.
  // Even a read through this helper therefore adds an entry to `world.subscriptions`.
  const subscriptionsOf = (companyId?: number | string) => (world.subscriptions[`${companyId}`] ??= []);
  // An unknown plan is refused while the subscription is being built, before anything is stored.
  // The status is `active` even when `startedAt` lies in the future, so a planned switch is told
  // apart by its place in the list and its date.
  const subscribe = (companyId: string, planId: string, startedAt = new Date()) => {
    const subscription = {
      id: newReference('sub'),
      planId: findPlan(planId).id,
      startedAt: startedAt.toISOString(),
      status: 'active',
    };
    subscriptionsOf(companyId).push(subscription);
    return subscription;
  };
  // Compares with the first entry only, so a plan that is merely planned for next month can still
  // be chosen.
  const demandOtherPlan = (companyId: string, planId: string) => {
    if (subscriptionsOf(companyId)[0]?.planId === planId) refuse(409, 'You are on this plan already.');
  };
  /** Switches to a new plan at once, and bills it. */
  const moveNow = (companyId: string, planId: string) => {
    // The plan is looked up before the list is emptied, so an unknown id leaves the company's
    // subscriptions as they were.
    const { amount } = findPlan(planId).price;
    // Drops the current plan and any planned switch, which leaves the new plan as the first entry.
    world.subscriptions[companyId] = [];
    // Counts the invoices from INV-2044 on: with INV-2044 and INV-2045 there, the next number is
    // 2046. Ids are compared as text, which follows their numbers only while these have equally
    // many digits.
    const number = 2044 + world.invoices.filter(({ id }) => id > 'INV-2043').length;
    // A plan that costs nothing creates no invoice. New invoices go to the front of the list.
    if (amount) world.invoices.unshift(createInvoice(Number(companyId), amount, new Date(), number));
    return subscribe(companyId, planId);
  };
  /** Switches to another plan next month. Choosing the current plan cancels a planned switch. */
  const moveLater = (companyId: string, planId: string) => {
    // Keeps the current plan alone, so a new choice replaces an earlier planned switch and the
    // list never grows beyond two entries here.
    const [current] = (world.subscriptions[companyId] = subscriptionsOf(companyId).slice(0, 1));
    if (current?.planId === planId) return current;
    const now = new Date();
    // The first day of next month. In December the month becomes 12, which `Date` turns into
    // January of the next year.
    return subscribe(companyId, planId, new Date(now.getFullYear(), now.getMonth() + 1, 1));
  };
  /** The company that has the requested subscription. */
  const subscribedCompanyId = (c: Context<WithCaller>) => {
    const matches = ({ id }: SubscriptionItem) => id === c.req.param('id');
    // Gives the company id as text, because it is a key of the object, or `undefined` if no
    // company has the subscription.
    return Object.keys(world.subscriptions).find((companyId) => subscriptionsOf(companyId).some(matches));
  };
  // Builds twelve months of usage, the current one first. Past months have no records, so their
  // figures are calculated from `monthsAgo` and stay the same from one request to the next.
  const pastYear = (companyId?: string) => {
    const [usages, pastFactor] = [usagesOf(world, companyId), pastUsageFactor(companyId)];
    const currentPlan = byId(world.plans, world.subscriptions[`${companyId}`]?.[0]?.planId);
    return Array.from({ length: 12 }, (_, monthsAgo) => {
      const now = new Date();
      // Months below zero roll back into the previous year: in March, five months ago is 2 - 5 =
      // -3, which is October.
      const month = new Date(now.getFullYear(), now.getMonth() - monthsAgo, 1);
      // For three months ago, the local usages are 14 + (51 % 40) = 25 and the international ones
      // 5 + (21 % 13) = 13, each times `pastFactor`.
      const used = {
        ...usages,
        lumralocalUsages: pastFactor * (14 + ((monthsAgo * 17) % 40)),
        lumrainternationalUsages: pastFactor * (5 + ((monthsAgo * 7) % 13)),
        lumralocalAllowance: currentPlan?.lumralocalAllowance,
        lumrainternationalAllowance: currentPlan?.lumrainternationalAllowance,
        paymentsVolume: pastFactor * (1_400_000 + monthsAgo * 310_000),
        fxVolume: pastFactor * (900_000 + monthsAgo * 120_000),
      };
      // `month` counts from zero. For the current month the usages are spread last, so they win
      // over the calculated figures.
      return {
        year: month.getFullYear(),
        month: month.getMonth(),
        allowances: monthsAgo ? used : { ...used, ...usages },
      };
    });
  };
  const allowances = (companyId?: string) => {
    const [usages, pastFactor] = [usagesOf(world, companyId), pastUsageFactor(companyId)];
    // Last month comes first, then the current one with its usages as they are.
    return [1, 0].map((monthsAgo) => {
      const now = new Date();
      const month = new Date(now.getFullYear(), now.getMonth() - monthsAgo, 1);
      const used = monthsAgo
        ? { ...usages, lumralocalUsages: pastFactor * 51, lumrainternationalUsages: pastFactor * 18 }
        : usages;
      return { year: month.getFullYear(), month: month.getMonth(), allowances: used };
    });
  };

  return new Hono<WithCaller>()
    .get(subscriptions.own, (c) => c.json({ items: subscriptionsOf(c.get('caller').record.companyId) }))
    .get(subscriptions.plans, (c) => c.json({ items: world.plans.filter(({ isActive }) => isActive) }))
    .get(agreedEndpoints.plans.all, (c) => {
      const { includeInactive, companyId } = c.req.query();
      // With a `companyId`, only the plans made for that company are listed, and plans for
      // everyone are left out.
      const items = world.plans.filter(
        (plan) => (includeInactive === 'true' || plan.isActive) && (!companyId || `${plan.companyId}` === companyId),
      );
      return c.json({ items, totalCount: items.length });
    })
    .post(agreedEndpoints.plans.all, async (c) => {
      const newPlan = await c.req.json();
      // These fields come after the spread, so an id or state sent with the new plan is ignored.
      const added = { ...newPlan, id: newReference('plan'), isActive: true, overageTransactionFeeCurrency: 'USD' };
      world.plans.push(added);
      logPlan(c, 'Plan Added', added);
      return c.json(added, 201);
    })
    .post(agreedEndpoints.plans.makeDefault, (c) => {
      const defaultPlan = findPlan(c.req.param('id'));
      // Compares objects, not ids, which makes the found plan the default and clears the mark on
      // all others.
      for (const plan of world.plans) plan['isDefault'] = plan === defaultPlan;
      logPlan(c, 'Default Plan Changed', defaultPlan);
      return c.json({ success: true });
    })
    .post(agreedEndpoints.plans.move, async (c) => {
      const { changeOn, newPlanId } = await c.req.json();
      // Any value other than "immediate" means next month.
      const changePlan = changeOn === 'immediate' ? moveNow : moveLater;
      const oldPlan = findPlan(c.req.param('id'));
      const { isActive, companyId: ownerId } = findPlan(newPlanId);
      // Both plans are checked before the loop, so a refused request moves nobody.
      if (!isActive || ownerId) refuse(422, 'Choose an active plan that is for everyone.');
      // Only a company's current plan counts, not a planned one. `Object.entries` makes its list
      // beforehand, so the loop isn't disturbed when `changePlan` replaces a company's
      // subscriptions.
      for (const [companyId, [current]] of Object.entries(world.subscriptions))
        if (current?.planId === oldPlan.id) changePlan(companyId, newPlanId);
      logPlan(c, 'Clients Moved To Another Plan', oldPlan);
      return c.json({ success: true });
    })
    .get(agreedEndpoints.plans.one, (c) => c.json(findPlan(c.req.param('id'))))
    .put(agreedEndpoints.plans.one, async (c) => {
      // Merges into the stored plan, so fields that the request leaves out keep their values.
      const changed = Object.assign(findPlan(c.req.param('id')), await c.req.json());
      logPlan(c, 'Plan Changed', changed);
      return c.json(changed);
    })
    .get(agreedEndpoints.subscriptions.all, (c) => {
      // Planned switches are listed too, so a company can appear twice.
      const items = Object.entries(world.subscriptions).flatMap(([companyId, ownSubscriptions]) =>
        ownSubscriptions.map((subscription) => ({ ...subscription, companyId })),
      );
      return c.json({ items });
    })
    .post(agreedEndpoints.subscriptions.search, (c) => c.json({ items: subscriptionsOf(c.req.query('companyId')) }))
    .post(agreedEndpoints.subscriptions.all, async (c) => {
      const { companyId, planId } = await c.req.json();
      if (subscriptionsOf(companyId).length) refuse(409, 'This client has a plan already.');
      return c.json(subscribe(companyId, planId), 201);
    })
    .get(subscriptions.allowances, (c) => c.json({ items: allowances(subscribedCompanyId(c)) }))
    .get(agreedEndpoints.subscriptions.allowances, (c) => {
      // Months count from zero, so 3 to 5 means April to June. The twelve months usually span two
      // calendar years, which `year` narrows to one.
      const { zeroBasedMonthStart = '0', zeroBasedMonthEnd = '11', year } = c.req.query();
      const items = pastYear(subscribedCompanyId(c)).filter(
        (month) =>
          (!year || `${month.year}` === year) &&
          month.month >= Number(zeroBasedMonthStart) &&
          month.month <= Number(zeroBasedMonthEnd),
      );
      return c.json({ items, totalCount: items.length });
    })
    .post(subscriptions.upgrade, async (c) => {
      const companyId = c.req.param('companyId');
      const { planId } = await c.req.json();
      demandCompany(c, companyId);
      demandOtherPlan(companyId, planId);
      return c.json({ newSubscription: moveNow(companyId, planId) });
    })
    .post(subscriptions.downgrade, async (c) => {
      const companyId = c.req.param('companyId');
      const { planId } = await c.req.json();
      demandCompany(c, companyId);
      demandOtherPlan(companyId, planId);
      // A downgrade waits for next month, while an upgrade applies and is billed at once. The
      // current plan has just been refused, so this route never reaches the branch of `moveLater`
      // that cancels a switch.
      return c.json({ newSubscription: moveLater(companyId, planId) });
    })
    .post(agreedEndpoints.subscriptions.changePlan, async (c) => {
      const companyId = c.req.param('companyId');
      const { changeOn, newPlanId } = await c.req.json();
      const newSubscription =
        changeOn === 'immediate' ? moveNow(companyId, newPlanId) : moveLater(companyId, newPlanId);
      addAuditLog(world, c, Number(companyId), 'Plan Changed');
      return c.json({ newSubscription });
    })
    .delete(subscriptions.usage, (c) => c.json({ success: world.reservedUsages.delete(c.req.param('usageId')) }));
}

export function invoiceRoutes(world: World) {
  return new Hono<WithCaller>()
    .get(agreedEndpoints.invoices.all, (c) => {
      const companyId = c.req.param('companyId');
      demandCompany(c, companyId);
      // Dates are compared as text, which suits ISO timestamps. The defaults sort before and after
      // all of them, so a missing date sets no limit.
      const { skip = '0', limit = '10', startDate = '', endDate = '~' } = c.req.query();
      const invoices = world.invoices.filter(
        (invoice) =>
          `${invoice.companyId}` === companyId && invoice.createdAt >= startDate && invoice.createdAt <= endDate,
      );
      const urlActiveTillApprox = new Date(Date.now() + 60 * 60 * 1000).toISOString();
      const items = windowOf(invoices, skip, limit);
      return c.json({
        items: items.map((invoice) => ({ ...invoice, urlActiveTillApprox })),
        totalCount: invoices.length,
      });
    })
    .get(agreedEndpoints.invoices.paymentStatus, (c) => {
      const companyId = c.req.param('companyId');
      demandCompany(c, companyId);
      // Reads the list directly, so asking about a company without subscriptions stores nothing
      // and gives false.
      return c.json({ isPastDue: !!world.subscriptions[companyId]?.some(({ status }) => status === 'pastDue') });
    })
    .post(agreedEndpoints.invoices.refund, (c) => {
      const invoice = byId(world.invoices, c.req.param('invoiceId')) ?? refuse(404, 'There is no such invoice.');
      // `isRefunded` is set at the end of this handler, so a second request for the same invoice
      // stops here.
      if (!invoice.isPaid || invoice.isRefunded) refuse(409, 'There is nothing to refund.');
      const { amount, currency } = invoice;
      const { id } = world.money.currencies.find(({ currencyName }) => currencyName === currency)!;
      // The invoice was paid from this wallet.
      const wallet =
        walletInCurrency(world, invoice.companyId, id) ?? refuse(409, `This client has no ${currency} wallet.`);
      // Money moves only after the invoice and the wallet have been found, so a refusal leaves
      // both untouched.
      moveMoney(world, wallet, amount, {
        reference: invoice.id,
        type: 'admin-initiated',
        counterparty: 'Lumra',
        label: 'Refund',
      });
      addAuditLog(world, c, invoice.companyId, 'Invoice Refunded', { payload: JSON.stringify({ amount, currency }) });
      return c.json(Object.assign(invoice, { isRefunded: true }));
    });
}

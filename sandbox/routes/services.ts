import { type Context, Hono } from 'hono';

import { endpoints } from '../../src/app/core/requests/endpoints';

import type {
  CardLimit,
  CardSpending,
  CardTransactionSummary,
  CardVelocity,
} from '../../src/app/domain/cards/corporate.card';
import { ECartaCardStatus } from '../../src/app/domain/cards/lumra.cards';
import type { OtcDeal, OtcDealStatus } from '../../src/app/domain/marketplace/otc.state';
import type { World } from '../world';
import { type HeldCard, usages } from '../world/company';
import { newReference } from '../world/ledger';
import { type Signed, demandCode, refuse, refuseWrongCode } from './caller';
import { byId, paged } from './paged';

const { cards, subscriptions } = endpoints;

/** Corporate cards. */
export function cardRoutes(world: World) {
  const card = (reference: string) =>
    world.cards.find((one) => one.reference === reference) ?? refuse(404, 'There is no such card.');
  const secrets = (reference: string) => {
    const { lastFourDigits, expiryDate } = card(reference);
    return { cardNumber: `541275123412${lastFourDigits}`, expiryDate, cvc: '417', pin: '2580' };
  };
  const change = (reference: string, fields: Partial<HeldCard>) => ({
    card: Object.assign(card(reference), fields),
    success: true,
  });

  return new Hono<Signed>()
    .get(cards.all, (c) =>
      c.json(
        paged(
          c,
          world.cards.filter((one) => one.companyId === c.get('caller').record.companyId),
        ),
      ),
    )
    .post(cards.all, async (c) => {
      const { type, currencyId, cardUser } = await c.req.json();
      const { companyId, profile } = c.get('caller').record;
      const { firstName, lastName } = cardUser ?? profile;
      const lastFourDigits = `${1000 + world.cards.length * 37}`;
      const ordered: HeldCard = {
        id: 21 + world.cards.length,
        reference: `CARD-${lastFourDigits}`,
        companyId,
        currencyId,
        cardType: type,
        cardHolderFirstName: firstName,
        cardHolderLastName: lastName,
        cardHolderEmbossedName: `${firstName} ${lastName}`,
        lastFourDigits,
        expiryDate: '2029-12-31',
        status: ECartaCardStatus.ACTIVATE,
        limits: [],
        settings: {},
      };
      world.cards.push(ordered);
      return c.json({ card: ordered }, 201);
    })
    .get(cards.number, (c) => c.json({ cardNumber: secrets(c.req.param('reference')).cardNumber }))
    .get(cards.expiry, (c) => c.json({ expiryDate: secrets(c.req.param('reference')).expiryDate }))
    .get(cards.cvc, (c) => c.json({ cvc: secrets(c.req.param('reference')).cvc }))
    .post(cards.pin, async (c) => {
      const { pin, cvc } = secrets(c.req.param('reference'));
      if ((await c.req.json()).cvc !== cvc) refuse(400, 'Please provide correct details to continue');
      return c.json({ pin });
    })
    .post(cards.details, (c) => {
      demandCode(c);
      return c.json(secrets(c.req.param('reference')));
    })
    .get(cards.user, (c) => c.json({ result: { reference: c.req.param('reference'), address: [] } }))
    .get(cards.address, (c) => c.json({ success: true, address: [] }))
    .put(cards.profile, async (c) => {
      const { addressData, gender, title, familyStatus } = (await c.req.json()).customerProfile;
      const personal = { cardHolderGender: gender, cardHolderTitle: title, cardHolderFamilyStatus: familyStatus };
      return c.json(change(c.req.param('reference'), addressData ? { addressData } : personal));
    })
    .put(cards.properties, async (c) => {
      const { embossedName } = (await c.req.json()).singleCardProperties;
      return c.json(change(c.req.param('reference'), { cardHolderEmbossedName: embossedName }));
    })
    .put(cards.status, async (c) => {
      refuseWrongCode(c);
      const { status } = await c.req.json();
      return c.json(change(c.req.param('reference'), { status }));
    })
    .post(cards.renew, (c) => {
      refuseWrongCode(c);
      return c.json(change(c.req.param('reference'), { expiryDate: '2031-12-31' }));
    })
    .post(cards.replace, (c) => {
      refuseWrongCode(c);
      const old = card(c.req.param('reference'));
      old.status = ECartaCardStatus.BLOCKED;
      const status = ECartaCardStatus.ACTIVATE;
      const replacement = { ...old, id: 21 + world.cards.length, reference: newReference('CARD'), status };
      world.cards.push(replacement);
      return c.json({ card: replacement }, 201);
    })
    .delete(cards.pinAttempts, (c) => c.json({ success: true }))
    .put(cards.spendingSettings, async (c) => c.json(change(c.req.param('reference'), await c.req.json())))
    .patch(cards.settings, async (c) => {
      const { settings } = card(c.req.param('reference'));
      return c.json(change(c.req.param('reference'), { settings: { ...settings, ...(await c.req.json()) } }));
    })
    .put(cards.limits, async (c) => {
      const cardLimit: CardLimit = await c.req.json();
      const others = (card(c.req.param('reference')).limits ?? []).filter(({ type }) => type !== cardLimit.type);
      change(c.req.param('reference'), { limits: [...others, cardLimit] });
      return c.json({ cardLimit });
    })
    .get(cards.spending, (c) => {
      const spending: CardSpending = { todayUsage: 42.5, weeklyUsage: 310.8, monthlyUsage: 1_204.15 };
      return c.json(spending);
    })
    .get(cards.velocity, (c) => {
      const usage: CardSpending = { todayUsage: 1, weeklyUsage: 6, monthlyUsage: 21 };
      const velocity: CardVelocity = { ...usage, todayVelocity: 10, weeklyVelocity: 40, monthlyVelocity: 120 };
      return c.json(velocity);
    })
    .get(cards.transactions, (c) => c.json(paged(c, [])))
    .get(cards.summary, (c) => {
      const spend = { todaySpend: 42.5, weeklySpend: 310.8, monthlySpend: 1_204.15 };
      const result: CardTransactionSummary = { ...spend, todayLimit: 700, weeklyLimit: 2_500, monthlyLimit: 7_000 };
      return c.json({ result });
    })
    .get(cards.transaction, (c) => c.json({ item: null }))
    .post(cards.termsAudit, (c) => c.json({ success: true }))
    .get(cards.one, (c) => c.json({ card: card(c.req.param('reference')) }));
}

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
  const month = new Date();
  const allowances = [
    {
      year: month.getFullYear(),
      month: month.getMonth(),
      allowances: usages,
    },
  ];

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
    .get(subscriptions.allowances, (c) => c.json({ items: allowances }))
    .get('/subscriptions/:id/usages/allowances', (c) => c.json(allowances))
    .post(subscriptions.upgrade, async (c) => {
      const companyId = c.req.param('companyId');
      world.subscriptions[companyId] = [];
      return c.json({ newSubscription: subscribe(companyId, (await c.req.json()).planId) });
    })
    .post(subscriptions.downgrade, async (c) => {
      const nextMonth = new Date(month.getFullYear(), month.getMonth() + 1, 1);
      return c.json({ newSubscription: subscribe(c.req.param('companyId'), (await c.req.json()).planId, nextMonth) });
    })
    .post('/subscriptions/:companyId/changeplan', async (c) =>
      c.json({ newSubscription: subscribe(c.req.param('companyId'), (await c.req.json()).newPlanId) }),
    )
    .delete(subscriptions.usage, (c) => c.json({ success: true }));
}

export function invoiceRoutes(world: World) {
  return new Hono<Signed>()
    .get('/invoices/:companyId', (c) => {
      const { skip = '0', limit = '10' } = c.req.query();
      return c.json({
        items: world.invoices.slice(Number(skip), Number(skip) + Number(limit)),
        totalCount: world.invoices.length,
      });
    })
    .post('/invoices/:companyId/:invoiceId/refund', (c) => {
      const invoice = byId(world.invoices, c.req.param('invoiceId')) ?? refuse(404, 'There is no such invoice.');
      return c.json(Object.assign(invoice, { isRefunded: true }));
    });
}

/** Over-the-counter deals. */
export function dealRoutes(world: World) {
  const deal = (id: string) => byId(world.deals, id) ?? refuse(404, 'There is no such deal.');
  const settled = (status: OtcDealStatus) => (c: Context<Signed>) =>
    c.json(Object.assign(deal(c.req.param('id')!), { status, modifiedAt: new Date().toISOString() }));

  return new Hono<Signed>()
    .get('/deals/', (c) => {
      const { skip = '0', limit = '10', companyId, status, referenceId = '', sellCurrency } = c.req.query();
      const { createdStartDate = '', createdEndDate = '~' } = c.req.query();
      const found = world.deals.filter(
        (one) =>
          (!companyId || `${one.companyId}` === companyId) &&
          (!status || status.split(',').includes(one.status)) &&
          (!sellCurrency || one.sellAmount.currency === sellCurrency) &&
          one.referenceId.includes(referenceId) &&
          one.createdAt >= createdStartDate &&
          one.createdAt <= createdEndDate,
      );
      return c.json({ items: found.slice(Number(skip), Number(skip) + Number(limit)), totalCount: found.length });
    })
    .put('/deals/', async (c) => {
      const reference = newReference('TC');
      const now = new Date().toISOString();
      const created: OtcDeal = {
        ...(await c.req.json()),
        ...{ id: reference, referenceId: reference, status: 'awaitingClientResponse', createdAt: now, modifiedAt: now },
      };
      world.deals.unshift(created);
      return c.json(created, 201);
    })
    .post('/deals/:id/requestReceipt', (c) => c.json({ link: `/files/deal-${c.req.param('id')}.txt` }))
    .post('/deals/:id/duplicate', (c) => {
      const reference = newReference('TC');
      const copy = { ...deal(c.req.param('id')), id: reference, referenceId: reference };
      world.deals.unshift(copy);
      return c.json(copy, 201);
    })
    .post('/deals/:id/doRespond', async (c) =>
      settled((await c.req.json()).accept ? 'clientAccepted' : 'clientRejected')(c),
    )
    .post('/deals/:id/inwardSettle', settled('inwardSettlementDone'))
    .post('/deals/:id/outwardSettle', settled('outwardSettlementDone'))
    .post('/deals/:id/recordPnL', async (c) =>
      c.json(Object.assign(deal(c.req.param('id')), { pnl: await c.req.json(), isPnlRecorded: true })),
    )
    .post('/deals/:id/archive', (c) => {
      const [removed] = world.deals.splice(world.deals.indexOf(deal(c.req.param('id'))), 1);
      return c.json(removed);
    });
}

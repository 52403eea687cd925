import { Hono } from 'hono';

import { endpoints } from '../../src/app/core/requests/endpoints';

import type { CurrencyTrend } from '../../src/app/domain/currencies/currency.trends.service';
import type { MarketplaceOffer } from '../../src/app/domain/orders/offer';
import type { World } from '../world';
import { newReference } from '../world/ledger';
import { type Signed, refuse } from './caller';
import { byId, paged } from './paged';

const { marketplace } = endpoints;

type Bid = Pick<MarketplaceOffer, 'amount' | 'amountTo' | 'rate' | 'destinationOrderId'> & {
  shouldAcceptDirectly?: boolean;
};

/** Conversion orders of other businesses, the bids on them, and how rates have moved. */
export function marketplaceRoutes(world: World) {
  const { offers, listings } = world.marketplace;
  const offer = (id: string | number) => byId(offers, id) ?? refuse(404, 'There is no such offer.');
  const trends = world.money.trends;
  const place = (bid: Bid, companyId: number | undefined) => {
    const destinationOrder = byId(listings, bid.destinationOrderId) ?? refuse(404, 'This order is gone.');
    const { shouldAcceptDirectly, ...terms } = bid;
    const placed: MarketplaceOffer = {
      ...terms,
      id: 6001 + offers.length,
      reference: newReference('B'),
      state: shouldAcceptDirectly ? 'accepted' : 'offered',
      companyId,
      destinationOrder,
      updatedAt: new Date().toISOString(),
    };
    offers.unshift(placed);
    return placed;
  };

  return new Hono<Signed>()
    .on('GET', [marketplace.orders, marketplace.ordersV2], (c) => {
      const isOwn = c.req.query('myOrder') === 'true';
      const { companyId } = c.get('caller').record;
      return c.json(paged(c, isOwn ? listings.filter((one) => one.companyId === companyId) : listings));
    })
    .get(marketplace.activeBids, (c) =>
      c.json(
        paged(
          c,
          offers.filter(({ state }) => state === 'offered'),
        ),
      ),
    )
    .get(marketplace.bids, (c) =>
      c.json(
        paged(
          c,
          offers.filter((one) => `${one.destinationOrderId}` === c.req.param('orderId')),
        ),
      ),
    )

    .get('/orders/offers/bids', (c) => c.json(paged(c, offers)))
    .get('/orders/offers/offers', (c) => c.json({ offers }))
    .post('/orders/offers/accept', async (c) => {
      const answered = (await c.req.json()).map(({ id, state }: MarketplaceOffer) =>
        Object.assign(offer(id), { state }),
      );
      return c.json({ offers: answered });
    })
    .post('/orders/offers/message', async (c) => {
      const { offerId, ...message } = await c.req.json();
      const messages = (offer(offerId).messages ??= []);
      messages.push({ ...message, id: messages.length + 1, senderUserRecordId: c.get('caller').record.id });
      return c.json({ message: messages.at(-1) }, 201);
    })
    .get('/orders/offers/messages/:id', (c) => c.json({ messages: offer(c.req.param('id')).messages ?? [] }))
    .put('/orders/offers/reject', async (c) => {
      offer((await c.req.json()).offerId).state = 'rejected';
      return c.json({ success: true });
    })
    .put('/orders/offer/transfer', async (c) => {
      const settled = offer((await c.req.json()).offerId);
      if (settled.state !== 'accepted') return c.json({ success: false, message: 'This offer is not accepted yet.' });
      settled.state = 'completed';
      return c.json({ success: true });
    })
    .post('/orders/offers', async (c) =>
      c.json({ offer: place(await c.req.json(), c.get('caller').record.companyId) }, 201),
    )
    .post('/orders/offers/:orderId', async (c) => {
      const destinationOrderId = Number(c.req.param('orderId'));
      const bids: Bid[] = await c.req.json();
      const placed = bids.map((bid) => place({ ...bid, destinationOrderId }, c.get('caller').record.companyId));
      return c.json({ offers: placed }, 201);
    })
    .post('/orders/offers/:id/clear-activity', (c) => c.json({ success: true }))
    .get('/orders/offers/:id', (c) => c.json({ offer: offer(c.req.param('id')) }))
    .patch('/orders/offers/:id', async (c) =>
      c.json({ offer: Object.assign(offer(c.req.param('id')), await c.req.json()) }),
    )
    .delete('/orders/offers/:id', (c) => {
      const [removed] = offers.splice(offers.indexOf(offer(c.req.param('id'))), 1);
      return c.json({ offer: removed });
    })

    .get('/profile/currency-trends', (c) => c.json(paged(c, trends)))
    .post('/profile/currency-trends', async (c) => {
      const pair = await c.req.json();
      const trend = { ...pair, id: trends.length + 1, ...rates(world, pair.currencyFromId, pair.currencyToId) };
      trends.unshift(trend);
      return c.json({ trend }, 201);
    })
    .get('/profile/currency-trends/:from/:to', (c) =>
      c.json({ trend: rates(world, c.req.param('from'), c.req.param('to')) }),
    )
    .delete('/profile/currency-trends/:id', (c) => {
      trends.splice(0, trends.length, ...trends.filter(({ id }) => `${id}` !== c.req.param('id')));
      return c.json({ success: true });
    })
    .get('/admin/currency-trends/:id', (c) => c.json(byId(trends, c.req.param('id')) ?? {}));
}

/** Thirty days of a pair's rate, the same in every sandbox. */
function rates(world: World, fromId: string | number, toId: string | number): CurrencyTrend {
  const [from, to] = [byId(world.money.currencies, fromId), byId(world.money.currencies, toId)];
  if (!from || !to) return refuse(404, 'There is no such pair.');
  const rate = world.unitsPerDollar[to.currencyName] / world.unitsPerDollar[from.currencyName];
  const data = Array.from({ length: 30 }, (_, day) =>
    Number((rate * (1 + Math.sin(day / 4 + from.id) / 80 + (day - 29) / 4_000)).toFixed(6)),
  );
  return { currencyFrom: from, currencyTo: to, rate: data.at(-1)!, data, updatedAt: new Date().toISOString() };
}

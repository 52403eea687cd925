/*
 * Answers requests about trades and bids, working on `world.money.orders` and `world.offers` and
 * on the functions that `market(world)` provides. A handler reads the caller from the context,
 * finds or filters the records, hands changes to functions such as `place`, `decide` or `revise`,
 * and passes results through `showOrder` or `showOffer` before they leave. The handlers rely on
 * `refuse` to stop by throwing, since the code after it goes on as if the condition held. Checks
 * therefore come before the first change.
 */
import { type Context, Hono } from 'hono';

import { agreedEndpoints, endpoints } from '../../src/app/core/requests/endpoints';

import { isTradePaymentDue, isOpenTrade } from '../../src/app/domain/marketplace/turn.rules';
import { fxAmount } from '../../src/app/domain/orders/order.amounts';
import type { MarketplaceOffer } from '../../src/app/domain/orders/offer';
import type { Order } from '../../src/app/domain/orders/order';
import type { World } from '../world';
import { lockPercents } from '../world/locks';
import { market, settlingOrdersOf } from '../world/marketplace';
import { stopFor } from '../world/stops';
import { refuse } from '../refuse';
import { type WithCaller, demandOperatorCode, isOperator } from './caller';
import { byId, paged } from './paged';

const { marketplace, orders } = endpoints;

/** Trades at clients' own rates, and the bids on them. */
export function marketplaceRoutes(world: World) {
  const { orderOf, offerOf, showOffer, showOrder, place, revise, decide, clearActivity, addMessage, complete } =
    market(world);
  // Sorts a copy, so the arrays in `world` keep their own order. Times are compared as text, and a
  // missing `updatedAt` counts as an empty string, which puts the item last.
  const newestFirst = <T extends { updatedAt?: string }>(items: T[]) =>
    items.toSorted((a, b) => (b.updatedAt ?? '').localeCompare(a.updatedAt ?? ''));
  const offersOf = (id: string) =>
    newestFirst(world.offers.filter(({ destinationOrderId }) => `${destinationOrderId}` === id)).map(showOffer);

  /** Returns a bid to its two sides and to operators. For others, it doesn't exist. */
  const ownOffer = (c: Context<WithCaller>, id: string | number = c.req.param('id')!) => {
    // The two sides are the company that placed the bid and the company of the order that
    // `orderOf` finds for it. Handlers that get the bid's id in the body pass it in; the others
    // rely on the path parameter.
    const companyIds = [offerOf(id).companyId, orderOf(offerOf(id)).companyId];
    const hasAccess = isOperator(c) || companyIds.includes(c.get('caller').record.companyId);
    return hasAccess ? offerOf(id) : refuse(404, 'There is no such bid.');
  };

  /** Others don't see the trades of a company that may not sell. */
  const isOnSale = (c: Context<WithCaller>, trade: Order) =>
    isOpenTrade(trade) &&
    (trade.companyId === c.get('caller').record.companyId || !stopFor(world, 'byTrade', trade.companyId));

  /** Other companies' trades that sell the first currency for the second. */
  const oppositeTrades = (c: Context<WithCaller>, soldId: string | undefined, boughtId: string | undefined) =>
    world.money.orders
      .filter(
        (trade) =>
          isOnSale(c, trade) &&
          trade.companyId !== c.get('caller').record.companyId &&
          `${trade.currencyFromId}` === soldId &&
          `${trade.currencyToId}` === boughtId,
      )
      .map(showOrder);

  return new Hono<WithCaller>()
    .on('GET', [marketplace.orders, marketplace.ordersV2], (c) => {
      const { expired, myOrder, currencyFromId, currencyToId } = c.req.query();
      const { companyId } = c.get('caller').record;
      // With `expired=true`, a trade is listed if it is archived or its expiry has passed. A
      // missing expiry parses to NaN, which fails the comparison, so such a trade needs `archive`.
      // Otherwise it must be on sale or, when callers ask for their own, still have a payment due
      // from their company. The remaining conditions only narrow this list.
      const trades = world.money.orders.filter(
        (trade) =>
          trade.exchangeLaterStatus &&
          (expired === 'true'
            ? trade.archive || Date.parse(trade.expiry ?? '') <= Date.now()
            : isOnSale(c, trade) || (myOrder === 'true' && isTradePaymentDue(showOrder(trade), companyId))) &&
          (myOrder !== 'true' || trade.companyId === companyId) &&
          (!currencyFromId || `${trade.currencyFromId}` === currencyFromId) &&
          (!currencyToId || `${trade.currencyToId}` === currencyToId),
      );
      return c.json(paged(c, newestFirst(trades).map(showOrder)));
    })
    .get(marketplace.activeBids, (c) => {
      const { companyId } = c.get('caller').record;
      // An open bid is active for both companies, so the bidder and the trade's owner each find it
      // in their list.
      const activeOffers = world.offers.filter(
        (offer) => offer.state === 'offered' && [offer.companyId, orderOf(offer).companyId].includes(companyId),
      );
      return c.json(paged(c, newestFirst(activeOffers).map(showOffer)));
    })
    .get(marketplace.bids, (c) => c.json(paged(c, offersOf(c.req.param('orderId')))))
    .get(agreedEndpoints.orders.lockPercent, (c) => {
      const currency = byId(world.money.currencies, c.req.param('currencyId')) ?? refuse(404, 'Choose a currency.');
      return c.json({ response: lockPercents(world, c.get('caller').record.companyId, currency) });
    })
    .get(orders.offers, (c) => c.json({ offers: offersOf(c.req.param('id')) }))
    .get(orders.opposite, (c) => {
      const { currencyToId, currencyFromId } = c.req.query();
      const { companyId } = c.get('caller').record;
      // Several own trades may match the pair. The most recently updated one is taken, and
      // `ownTrade` is undefined if there is none.
      const [ownTrade] = newestFirst(
        world.money.orders.filter(
          (trade) =>
            isOpenTrade(trade) &&
            trade.companyId === companyId &&
            `${trade.currencyFromId}` === currencyFromId &&
            `${trade.currencyToId}` === currencyToId,
        ),
      );
      // The new order bids with its whole amount, so smaller trades are left out.
      const boughtAmount = ownTrade ? fxAmount(ownTrade) * ownTrade.rate : 0;
      // The currencies change places, because a matching trade sells what the caller buys and buys
      // what the caller sells.
      const trades = oppositeTrades(c, currencyToId, currencyFromId);
      // With an own trade of 1,000 at a rate of 1.2, only trades with at least 1,200 pending
      // remain. Without an own trade the limit is 0. A pending amount that isn't a number fails
      // the comparison and is left out.
      return c.json({ orders: trades.filter((trade) => Number(trade.pendingExchangeLaterAmountFrom) >= boughtAmount) });
    })
    .get(orders.recommended, (c) => {
      const { currencyToId, currencyFromId } = c.req.query();
      // Swaps the currencies as above, but sets no minimum amount.
      return c.json(paged(c, oppositeTrades(c, currencyToId, currencyFromId)));
    })

    .get(agreedEndpoints.offers.bids, (c) => {
      const offers = world.offers.filter((offer) => offer.companyId === c.get('caller').record.companyId);
      return c.json(paged(c, newestFirst(offers).map(showOffer)));
    })
    .get(agreedEndpoints.offers.received, (c) => c.json({ offers: world.offers.map(showOffer) }))
    .post(agreedEndpoints.offers.accept, async (c) => {
      const decisions: Pick<MarketplaceOffer, 'id' | 'state'>[] = await c.req.json();
      // A batch has to be uniform. One acceptance and one rejection make `isAccepted` false, and
      // the accepted one then fails the next check, so the batch is refused before a bid is
      // touched.
      const isAccepted = decisions.every(({ state }) => state === 'accepted');
      if (!isAccepted && decisions.some(({ state }) => state !== 'rejected'))
        refuse(422, 'Accept or reject, not both.');
      // Only acceptance needs the code, and it is demanded before `decide` changes anything.
      if (isAccepted) demandOperatorCode(c);
      // Finds all the bids first, so a lookup that fails leaves none of them decided.
      const bids = decisions.map(({ id }) => offerOf(id));
      const decidedOffers = decide(bids, isAccepted, c.get('caller'));
      return c.json({ offers: decidedOffers.map(showOffer) });
    })
    .post(agreedEndpoints.offers.message, async (c) => {
      const { offerId, message } = await c.req.json();
      return c.json({ message: addMessage(ownOffer(c, offerId), c.get('caller'), message) }, 201);
    })
    .get(agreedEndpoints.offers.messages, (c) => c.json({ messages: ownOffer(c).messages ?? [] }))
    .put(agreedEndpoints.offers.reject, async (c) => {
      decide([offerOf((await c.req.json()).offerId)], false, c.get('caller'));
      return c.json({ success: true });
    })
    .put(agreedEndpoints.offers.transfer, async (c) => {
      const offer = ownOffer(c, (await c.req.json()).offerId);
      complete(offer);
      return c.json({ success: true });
    })
    .post(agreedEndpoints.offers.all, async (c) => {
      const offer = place(await c.req.json(), c.get('caller'));
      return c.json({ offer: showOffer(offer) }, 201);
    })
    .post(agreedEndpoints.offers.ofOrder, async (c) => {
      const sourceOrderId = Number(c.req.param('orderId'));
      const bids: Parameters<typeof place>[0][] = await c.req.json();
      // Remembers which bids were listed and in what order. The rollback refills the same array
      // rather than replacing it, so references to `world.offers` held elsewhere stay valid.
      const previousOffers = [...world.offers];
      try {
        // `sourceOrderId` is spread last, so the order in the path wins over one sent with a bid.
        const placed = bids.map((bid) => place({ ...bid, sourceOrderId }, c.get('caller')));
        return c.json({ offers: placed.map(showOffer) }, 201);
      } catch (error) {
        // Either all bids are placed or none.
        world.offers.splice(0, Infinity, ...previousOffers);
        // Thrown again so that the caller still learns why a bid failed.
        throw error;
      }
    })
    .post(agreedEndpoints.offers.clearActivity, (c) => {
      clearActivity(offerOf(c.req.param('id')), c.get('caller'));
      return c.json({ success: true });
    })
    .get(agreedEndpoints.offers.one, (c) => c.json({ offer: showOffer(offerOf(c.req.param('id'))) }))
    .patch(agreedEndpoints.offers.one, async (c) =>
      c.json({ offer: showOffer(revise(offerOf(c.req.param('id')), await c.req.json(), c.get('caller'))) }),
    )
    .delete(agreedEndpoints.offers.one, (c) => {
      const offer = ownOffer(c);
      // `ownOffer` also lets the trade's owner through, who may see the bid but not delete it.
      if (offer.companyId !== c.get('caller').record.companyId && !isOperator(c)) refuse(418, 'This bid is not yours.');
      // Orders that settle this bid still refer to it, so it has to stay once they exist.
      if (settlingOrdersOf(world, offer).length) refuse(409, 'This bid has already been accepted.');
      // `indexOf` compares by identity, so `offer` must be the stored object and not a copy. For a
      // copy it would give -1, and `splice` would remove the last bid.
      const [removed] = world.offers.splice(world.offers.indexOf(offer), 1);
      return c.json({ offer: showOffer(removed) });
    });
}

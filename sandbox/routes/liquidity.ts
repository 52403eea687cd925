import { Hono } from 'hono';

import type { FxChannelRecord, LiquidityTopUpRecord } from '../../src/app/admin/treasury/liquidity.service';
import { operatorEndpoints } from '../../src/app/core/requests/operator.endpoints';

import type { World } from '../world';
import { demandOrder } from '../world/allowed';
import { currencyNamed, demandAmount } from '../world/ledger';
import type { HeldTopUp } from '../world/liquidity';
import { refuse } from '../refuse';
import { type WithCaller } from './caller';
import { byId, paged } from './paged';

const { liquidity } = operatorEndpoints;
const nextId = (held: { id: number }[]) => Math.max(0, ...held.map(({ id }) => id)) + 1;

/** The currency that the platform has bought, and the processors that convert for it. */
export function liquidityRoutes(world: World) {
  const stock = world.liquidity;
  const topUp = (id: string): HeldTopUp => byId(stock.topUps, id) ?? refuse(404, 'There is no such top-up.');
  const channel = (id: string | number): FxChannelRecord =>
    byId(stock.channels, id) ?? refuse(404, 'There is no such channel.');

  /** Adds the current records of the provider and the currencies. */
  const completed = (given: Partial<LiquidityTopUpRecord>) => {
    const [from, to] = [given.currencyFromId, given.currencyToId].map((id) => byId(world.money.currencies, id));
    const provider = byId(stock.providers, given.providerId) ?? refuse(422, 'Choose a provider.');
    if (!from || !to || from === to) return refuse(422, 'Choose two currencies.');
    if (![given.topUpAmount, given.topUpAmountFrom, given.dealRate, given.sellRate].every((one) => Number(one) > 0))
      refuse(422, 'Enter amounts and rates above 0.');
    demandAmount(given.topUpAmountFrom, from);
    demandAmount(given.topUpAmount, to);
    const { providerId, currencyFromId, currencyToId } = given;
    return { ...given, provider, providerId, currencyFromId, currencyToId, currencyFrom: from, currencyTo: to };
  };

  return new Hono<WithCaller>()
    .get(liquidity.providers, (c) => c.json({ providers: stock.providers }))
    .post(liquidity.newProvider, async (c) => {
      const providerName = `${(await c.req.json()).providerName ?? ''}`.trim();
      if (!providerName) refuse(422, 'Enter the name of the provider.');
      if (stock.providers.some((one) => one.providerName === providerName))
        refuse(409, 'This provider is listed already.');
      const newProvider = { id: nextId(stock.providers), providerName };
      stock.providers.push(newProvider);
      return c.json({ newProvider }, 201);
    })
    .get(liquidity.topUps, (c) => {
      const { dateFrom = 0, dateTo = Infinity, type } = c.req.query();
      const found = stock.topUps.filter(
        (one) =>
          one.type === type &&
          Date.parse(one.createdAt) >= Number(dateFrom) &&
          Date.parse(one.createdAt) <= Number(dateTo),
      );
      return c.json(paged(c, found));
    })
    .post(liquidity.newTopUp, async (c) => {
      const given = completed(await c.req.json());
      const id = nextId(stock.topUps);
      const newTopUp = {
        reference: `LQ-${7_500 + id}`,
        tradeReference: `TD-${91_000 + id}`,
        ...given,
        id,
        remainingAmount: Number(given.topUpAmount),
        createdAt: new Date().toISOString(),
        type: 'Manual',
      } as HeldTopUp;
      stock.topUps.unshift(newTopUp);
      return c.json({ newTopUp }, 201);
    })
    .get(liquidity.availableTopUps, (c) => {
      const { currencyFromId, currencyToId, transactionAmount } = c.req.query();
      return c.json({
        availableTopups: stock.topUps.filter(
          (one) =>
            `${one.currencyFromId}` === currencyFromId &&
            `${one.currencyToId}` === currencyToId &&
            one.remainingAmount >= Number(transactionAmount),
        ),
      });
    })
    .patch(liquidity.undoTopUp, async (c) => {
      const { reference } = await c.req.json();
      const order = world.money.orders.find((one) => one.reference === reference);
      if (!order) return refuse(404, 'There is no such order.');
      demandOrder(world, order, 'reset rates');
      if (!order.executedRate) refuse(409, 'This order has not been converted.');
      const taken = stock.used.get(reference);
      if (taken) taken.topUp.remainingAmount += taken.amount;
      stock.used.delete(reference);
      return c.json({ order: Object.assign(order, { executedRate: null, updatedAt: new Date().toISOString() }) });
    })
    .get(liquidity.providerOf, (c) => {
      const found = stock.topUps.find(({ reference }) => reference === c.req.param('reference'));
      return c.json({ provider: found?.provider ?? null });
    })
    .get(liquidity.topUpsOfPair, (c) => {
      const { from, to } = c.req.param();
      const found = stock.topUps.filter((one) => `${one.currencyFromId}` === from && `${one.currencyToId}` === to);
      return c.json({ topUps: found });
    })
    .patch(liquidity.topUp, async (c) => {
      const held = topUp(c.req.param('id'));
      const given = completed({ ...held, ...(await c.req.json()) });
      const taken = held.topUpAmount - held.remainingAmount;
      if (Number(given.topUpAmount) < taken) refuse(409, `Orders have already used ${taken} of this top-up.`);
      const remainingAmount = Number(given.topUpAmount) - taken;
      return c.json({ updatedTopup: Object.assign(held, given, { id: held.id, remainingAmount }) });
    })
    .delete(liquidity.topUp, (c) => {
      const held = topUp(c.req.param('id'));
      if (held.remainingAmount < held.topUpAmount) refuse(409, 'Orders have used this top-up, so it can’t be deleted.');
      stock.topUps.splice(stock.topUps.indexOf(held), 1);
      return c.json({ success: true });
    })

    .get(liquidity.processors, (c) => c.json({ providers: stock.processors }))
    .get(liquidity.channels, (c) => {
      const { providerId, type } = c.req.query();
      const found = stock.channels.filter((one) => `${one.fxProcessorId}` === providerId && one.type === type);
      return c.json(paged(c, found));
    })
    .post(liquidity.newChannel, async (c) => {
      const given: FxChannelRecord = await c.req.json();
      const isSame = (one: FxChannelRecord) =>
        one.fxProcessorId === given.fxProcessorId &&
        one.type === given.type &&
        one.deliveringCurrency === given.deliveringCurrency;
      if (!given.deliveringCurrency) refuse(422, 'Choose a currency.');
      demandAmount(given.maximumAmount, currencyNamed(world.money, given.deliveringCurrency));
      if (stock.channels.some(isSame)) refuse(409, `There is a channel for ${given.deliveringCurrency} already.`);
      stock.channels.push({ ...given, id: nextId(stock.channels) });
      return c.json({ success: true }, 201);
    })
    .patch(liquidity.changedChannel, async (c) => {
      const given = await c.req.json();
      const { deliveringCurrency, maximumAmount } = { ...channel(given.id), ...given };
      demandAmount(maximumAmount, currencyNamed(world.money, deliveringCurrency));
      Object.assign(channel(given.id), given);
      return c.json({ success: true });
    })
    .delete(liquidity.channel, (c) => {
      stock.channels.splice(stock.channels.indexOf(channel(c.req.param('id'))), 1);
      return c.json({ success: true });
    });
}

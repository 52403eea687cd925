/*
 * Keeps the stock of currency bought in top-ups, and the channels through which processors
 * convert. Each top-up has a bought amount and a remainingAmount; the difference is what orders
 * have used, and changing, deleting and undoing all depend on it. New and changed top-ups pass
 * through withCurrentRecords, which checks them and attaches the provider and currency records.
 * Undoing a conversion looks up its usage in usageByOrder and returns the amount to the top-up.
 * Checks come before changes, so a refused request leaves the lists as they were.
 */
import { Hono } from 'hono';

import type { FxChannelRecord, LiquidityTopUpRecord } from '../../src/app/admin/treasury/liquidity.service';
import { operatorEndpoints } from '../../src/app/core/requests/operator.endpoints';

import type { World } from '../world';
import { demandOrderAllows } from '../world/allowed';
import { currencyNamed, demandAmount } from '../world/ledger';
import type { StoredTopUp } from '../world/liquidity';
import { refuse } from '../refuse';
import { type WithCaller } from './caller';
import { byId, paged } from './paged';

const { liquidity } = operatorEndpoints;
/**
 * The 0 covers an empty list, where Math.max alone would give -Infinity: no records give 1, ids 3
 * and 7 give 8.
 */
const nextId = (records: { id: number }[]) => Math.max(0, ...records.map(({ id }) => id)) + 1;

/** The currency that the platform has bought, and the processors that convert for it. */
export function liquidityRoutes(world: World) {
  const liquidityData = world.liquidity;
  const findTopUp = (id: string): StoredTopUp =>
    byId(liquidityData.topUps, id) ?? refuse(404, 'There is no such top-up.');
  const findChannel = (id: string | number): FxChannelRecord =>
    byId(liquidityData.channels, id) ?? refuse(404, 'There is no such channel.');

  /** Adds the current records of the provider and the currencies. */
  const withCurrentRecords = (topUp: Partial<LiquidityTopUpRecord>) => {
    // The order matters below: from is what is paid and goes with topUpAmountFrom, to is what is
    // bought and goes with topUpAmount.
    const [from, to] = [topUp.currencyFromId, topUp.currencyToId].map((id) => byId(world.money.currencies, id));
    const provider = byId(liquidityData.providers, topUp.providerId) ?? refuse(422, 'Choose a provider.');
    if (!from || !to || from === to) return refuse(422, 'Choose two currencies.');
    // Number turns a missing amount into NaN, which is not above 0, so missing fields are refused
    // along with zero and negative ones.
    if (![topUp.topUpAmount, topUp.topUpAmountFrom, topUp.dealRate, topUp.sellRate].every((value) => Number(value) > 0))
      refuse(422, 'Enter amounts and rates above 0.');
    demandAmount(topUp.topUpAmountFrom, from);
    demandAmount(topUp.topUpAmount, to);
    const { providerId, currencyFromId, currencyToId } = topUp;
    // The looked-up records come after the spread, so they replace any provider or currency
    // objects that came with the request or from the stored top-up.
    return { ...topUp, provider, providerId, currencyFromId, currencyToId, currencyFrom: from, currencyTo: to };
  };

  return new Hono<WithCaller>()
    .get(liquidity.providers, (c) => c.json({ providers: liquidityData.providers }))
    .post(liquidity.newProvider, async (c) => {
      const providerName = `${(await c.req.json()).providerName ?? ''}`.trim();
      if (!providerName) refuse(422, 'Enter the name of the provider.');
      if (liquidityData.providers.some((provider) => provider.providerName === providerName))
        refuse(409, 'This provider is listed already.');
      const newProvider = { id: nextId(liquidityData.providers), providerName };
      liquidityData.providers.push(newProvider);
      return c.json({ newProvider }, 201);
    })
    .get(liquidity.topUps, (c) => {
      // Dates are in milliseconds and both ends count. Without them the range is open, but type
      // has no default: leaving it out finds no top-up that has a type.
      const { dateFrom = 0, dateTo = Infinity, type } = c.req.query();
      const topUps = liquidityData.topUps.filter(
        (topUp) =>
          topUp.type === type &&
          Date.parse(topUp.createdAt) >= Number(dateFrom) &&
          Date.parse(topUp.createdAt) <= Number(dateTo),
      );
      return c.json(paged(c, topUps));
    })
    .post(liquidity.newTopUp, async (c) => {
      const topUp = withCurrentRecords(await c.req.json());
      const id = nextId(liquidityData.topUps);
      // Fields before the spread are defaults that the request can override; those after it are
      // fixed here. With id 5 the defaults are LQ-7505 and TD-91005, and the whole amount starts
      // as remaining.
      const newTopUp = {
        reference: `LQ-${7_500 + id}`,
        tradeReference: `TD-${91_000 + id}`,
        ...topUp,
        id,
        remainingAmount: Number(topUp.topUpAmount),
        createdAt: new Date().toISOString(),
        type: 'Manual',
      } as StoredTopUp;
      liquidityData.topUps.unshift(newTopUp);
      return c.json({ newTopUp }, 201);
    })
    .get(liquidity.availableTopUps, (c) => {
      // Without transactionAmount the comparison is with NaN, so no top-up qualifies.
      const { currencyFromId, currencyToId, transactionAmount } = c.req.query();
      return c.json({
        availableTopups: liquidityData.topUps.filter(
          (topUp) =>
            `${topUp.currencyFromId}` === currencyFromId &&
            `${topUp.currencyToId}` === currencyToId &&
            topUp.remainingAmount >= Number(transactionAmount),
        ),
      });
    })
    .patch(liquidity.undoTopUp, async (c) => {
      const { reference } = await c.req.json();
      const order = world.money.orders.find((candidate) => candidate.reference === reference);
      if (!order) return refuse(404, 'There is no such order.');
      demandOrderAllows(world, order, 'reset rates');
      if (!order.executedRate) refuse(409, 'This order has not been converted.');
      const usage = liquidityData.usageByOrder.get(reference);
      // An order may have a rate but no recorded usage; then only the rate is cleared. With a
      // usage of 300, a top-up with 200 left goes back to 500. The entry is deleted next, so the
      // same amount can't be returned twice.
      if (usage) usage.topUp.remainingAmount += usage.amount;
      liquidityData.usageByOrder.delete(reference);
      return c.json({ order: Object.assign(order, { executedRate: null, updatedAt: new Date().toISOString() }) });
    })
    .get(liquidity.providerOf, (c) => {
      const topUp = liquidityData.topUps.find(({ reference }) => reference === c.req.param('reference'));
      return c.json({ provider: topUp?.provider ?? null });
    })
    .get(liquidity.topUpsOfPair, (c) => {
      const { from, to } = c.req.param();
      const topUps = liquidityData.topUps.filter(
        (topUp) => `${topUp.currencyFromId}` === from && `${topUp.currencyToId}` === to,
      );
      return c.json({ topUps });
    })
    .patch(liquidity.topUp, async (c) => {
      const topUp = findTopUp(c.req.param('id'));
      const changed = withCurrentRecords({ ...topUp, ...(await c.req.json()) });
      // Work this out before Object.assign overwrites the amounts. With 1000 bought and 400 left,
      // 600 is used: a change to 800 leaves 200, and a change to 500 is refused.
      const usedAmount = topUp.topUpAmount - topUp.remainingAmount;
      if (Number(changed.topUpAmount) < usedAmount)
        refuse(409, `Orders have already used ${usedAmount} of this top-up.`);
      const remainingAmount = Number(changed.topUpAmount) - usedAmount;
      // The id and remainingAmount come last, so values for them in the request have no effect.
      return c.json({ updatedTopup: Object.assign(topUp, changed, { id: topUp.id, remainingAmount }) });
    })
    .delete(liquidity.topUp, (c) => {
      const topUp = findTopUp(c.req.param('id'));
      if (topUp.remainingAmount < topUp.topUpAmount)
        refuse(409, 'Orders have used this top-up, so it can’t be deleted.');
      liquidityData.topUps.splice(liquidityData.topUps.indexOf(topUp), 1);
      return c.json({ success: true });
    })

    .get(liquidity.processors, (c) => c.json({ providers: liquidityData.processors }))
    .get(liquidity.channels, (c) => {
      const { providerId, type } = c.req.query();
      const channels = liquidityData.channels.filter(
        (channel) => `${channel.fxProcessorId}` === providerId && channel.type === type,
      );
      return c.json(paged(c, channels));
    })
    .post(liquidity.newChannel, async (c) => {
      const channel: FxChannelRecord = await c.req.json();
      // A processor can have several channels, but a new one must differ from the others in
      // processor, type or currency.
      const isSame = (other: FxChannelRecord) =>
        other.fxProcessorId === channel.fxProcessorId &&
        other.type === channel.type &&
        other.deliveringCurrency === channel.deliveringCurrency;
      if (!channel.deliveringCurrency) refuse(422, 'Choose a currency.');
      demandAmount(channel.maximumAmount, currencyNamed(world.money, channel.deliveringCurrency));
      if (liquidityData.channels.some(isSame))
        refuse(409, `There is a channel for ${channel.deliveringCurrency} already.`);
      liquidityData.channels.push({ ...channel, id: nextId(liquidityData.channels) });
      return c.json({ success: true }, 201);
    })
    .patch(liquidity.changedChannel, async (c) => {
      const changes = await c.req.json();
      // Checks the channel as it would be after the change, because a request may hold only the
      // amount or only the currency. The stored channel changes only once this passes.
      const { deliveringCurrency, maximumAmount } = { ...findChannel(changes.id), ...changes };
      demandAmount(maximumAmount, currencyNamed(world.money, deliveringCurrency));
      Object.assign(findChannel(changes.id), changes);
      return c.json({ success: true });
    })
    .delete(liquidity.channel, (c) => {
      // findChannel refuses an unknown id first. Otherwise indexOf would give -1 and splice would
      // remove the last channel.
      liquidityData.channels.splice(liquidityData.channels.indexOf(findChannel(c.req.param('id'))), 1);
      return c.json({ success: true });
    });
}

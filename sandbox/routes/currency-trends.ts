/*
 * Serves computed exchange rate histories for currency pairs, and keeps each user's favourite
 * pairs and rate alerts. Pairs are stored as two currency codes, and the currency objects and
 * rates are filled in when an answer is built. Favourites and alerts of all users share one list
 * each, so the users' routes narrow them by ownerId first, while the operators' route looks up a
 * favourite of any owner. New entries are checked before they are put at the front of the list.
 */
import { Hono } from 'hono';

import type { CurrencyAlert } from '../../src/app/domain/currencies/currency.alert.service';
import type { CurrencyTrend } from '../../src/app/domain/currencies/currency.trends.service';
import { agreedEndpoints } from '../../src/app/core/requests/endpoints';
import { agreedOperatorEndpoints } from '../../src/app/core/requests/operator.endpoints';
import type { World } from '../world';
import { type StoredAlert, popularPairs } from '../world/currency-trends';
import { refuse } from '../refuse';
import { type WithCaller } from './caller';
import { byId, paged } from './paged';

/**
 * Number of daily rates in a trend. The last index, 399, stands for the present day.
 */
const DAYS = 400;

/** Exchange rate trends, users' favourite pairs, and their rate alerts. */
export function currencyTrendRoutes(world: World) {
  // These are the world's own arrays. Adding and removing must change them in place, because
  // assigning a new array here would not reach the world.
  const { money, favouritePairs, currencyAlerts } = world;
  // Compares ids as text, so the number 3 from a request body and the string 3 from a path find
  // the same currency. Codes must match exactly, including case.
  const findCurrency = (idOrName: string | number) =>
    money.currencies.find(({ id, currencyName }) => currencyName === idOrName || `${id}` === `${idOrName}`) ??
    refuse(404, 'There is no such currency.');
  const codesOf = (from: number, to: number) => {
    // Also compared as text, so 1 and "1" count as the same currency.
    if (`${from}` === `${to}`) refuse(400, 'Choose two different currencies.');
    return [findCurrency(from).currencyName, findCurrency(to).currencyName] as const;
  };

  /** The daily rates of a pair, the same in every sandbox. */
  const trendOf = (from: string | number, to: string | number): Omit<CurrencyTrend, 'id'> => {
    const [currencyFrom, currencyTo] = [findCurrency(from), findCurrency(to)];
    // Both figures are units per dollar, so the dollar cancels out. With 0.8 for the first
    // currency and 0.9 for the second, the rate is 0.9 / 0.8 = 1.125.
    const rate = world.unitsPerDollar[currencyTo.currencyName] / world.unitsPerDollar[currencyFrom.currencyName];
    // Adds a short swing of about 25 days and up to 0.6%, a long one of about 232 days and up to
    // 2.5%, and a slow rise of about 2.5% over the whole range. The currency ids shift the swings,
    // so pairs differ without any random numbers. Subtracting the last day's wave makes the final
    // factor exactly 1.
    const wave = (day: number) =>
      Math.sin(day / 4 + currencyFrom.id) / 160 + Math.sin(day / 37 + currencyTo.id) / 40 + day / 16_000;
    // The last rate is the live one.
    const data = Array.from({ length: DAYS }, (_, day) =>
      Number((rate * (1 + wave(day) - wave(DAYS - 1))).toPrecision(6)),
    );
    // Taken from the data, not from the unrounded rate, so the headline figure and the end of the
    // series agree to the last of their six digits.
    return { currencyFrom, currencyTo, rate: data.at(-1)!, data, updatedAt: new Date().toISOString() };
  };
  // Leaves the owner out of the answer and replaces the stored codes with full currency objects.
  const publicAlert = ({ ownerId: _, pair: [from, to], ...alert }: StoredAlert): CurrencyAlert => ({
    ...alert,
    currencyFrom: findCurrency(from),
    currencyTo: findCurrency(to),
  });
  // Returns a new array holding the same objects. Removing an entry therefore has to be done on
  // the full list, where indexOf still finds it.
  const ownOf = <T extends { id: number; ownerId: number }>(list: T[], ownerId: number) =>
    list.filter((entry) => entry.ownerId === ownerId);
  // Another user's alert gives the same 404 as one that does not exist.
  const ownAlert = (id: string, ownerId: number) =>
    byId(ownOf(currencyAlerts, ownerId), id) ?? refuse(404, 'There is no such alert.');
  const validated = ({ low, high, frequency }: Pick<CurrencyAlert, 'low' | 'high' | 'frequency'>) => {
    // Written as negations so that text that is not a number is refused too, since NaN fails both
    // comparisons. Equal rates pass: 1.1 and 1.1 are accepted, 1.2 and 1.1 are not.
    if (!(Number(low) > 0) || !(Number(high) >= Number(low)))
      refuse(400, 'The low rate must not be above the high rate.');
    if (!frequency) refuse(400, 'Choose how often we contact you.');
    // Only these three fields are returned, so an id or owner sent in the body does not reach the
    // stored alert.
    return { low: Number(low), high: Number(high), frequency };
  };
  // An empty list gives 101. With ids 101 and 105, the next is 106.
  const nextId = (list: { id: number }[]) => Math.max(100, ...list.map(({ id }) => id)) + 1;

  return new Hono<WithCaller>()
    .get(agreedEndpoints.currencies.trends, (c) => {
      const isPopular = c.req.query('popularOnly') === 'true';
      // Popular pairs have no stored id, so their position gives one, starting at 1.
      const popular = popularPairs.map((pair, index) => ({ id: 1 + index, pair }));
      // The list is cut to a page first, so that 400 rates are worked out only for the pairs
      // shown.
      const { items, metadata } = paged(c, isPopular ? popular : ownOf(favouritePairs, c.get('caller').record.id));
      return c.json({ items: items.map(({ id, pair }) => ({ id, ...trendOf(...pair) })), metadata });
    })
    .post(agreedEndpoints.currencies.trends, async (c) => {
      const { currencyFromId, currencyToId } = await c.req.json();
      const pair = codesOf(currencyFromId, currencyToId);
      const ownerId = c.get('caller').record.id;
      // An array turns into text such as GBP,EUR, so order matters: EUR to GBP may be added next
      // to GBP to EUR.
      if (ownOf(favouritePairs, ownerId).some((favourite) => `${favourite.pair}` === `${pair}`))
        refuse(409, 'This pair is among your favourites already.');
      const added = { id: nextId(favouritePairs), ownerId, pair };
      favouritePairs.unshift(added);
      return c.json({ trend: { id: added.id, ...trendOf(...pair) } }, 201);
    })
    .get(agreedEndpoints.currencies.trendOfPair, (c) =>
      c.json({ trend: trendOf(c.req.param('from'), c.req.param('to')) }),
    )
    .delete(agreedEndpoints.currencies.trend, (c) => {
      const favourite = byId(ownOf(favouritePairs, c.get('caller').record.id), c.req.param('id'));
      if (!favourite) return refuse(404, 'There is no such favourite.');
      favouritePairs.splice(favouritePairs.indexOf(favourite), 1);
      return c.json({ success: true });
    })
    .get(agreedOperatorEndpoints.clients.currencyTrends, (c) => {
      const favourite = byId(favouritePairs, c.req.param('id'));
      // An unknown favourite gives an empty object here, not the 404 that the users' routes give.
      return c.json(favourite ? { id: favourite.id, ...trendOf(...favourite.pair) } : {});
    })

    .get(agreedEndpoints.currencies.alerts, (c) => {
      const { items, metadata } = paged(c, ownOf(currencyAlerts, c.get('caller').record.id));
      return c.json({ items: items.map(publicAlert), metadata });
    })
    .post(agreedEndpoints.currencies.alerts, async (c) => {
      const { currencyFromId, currencyToId, ...alert } = await c.req.json();
      const pair = codesOf(currencyFromId, currencyToId);
      // validated runs while the entry is being built, so bad rates are refused before the list
      // changes.
      const added = { id: nextId(currencyAlerts), ownerId: c.get('caller').record.id, pair, ...validated(alert) };
      currencyAlerts.unshift(added);
      return c.json({ alert: publicAlert(added) }, 201);
    })
    .patch(agreedEndpoints.currencies.alert, async (c) => {
      const stored = ownAlert(c.req.param('id'), c.get('caller').record.id);
      // An edit sends whole currency objects, while a new alert sends ids. They are taken out so
      // that only the rates and frequency go on to validated.
      const { currencyFrom, currencyTo, ...alert }: CurrencyAlert = await c.req.json();
      const pair = codesOf(currencyFrom.id, currencyTo.id);
      // The arguments are evaluated first, so a refused edit leaves the alert untouched. Otherwise
      // the stored object is changed in place and keeps its id, owner and position.
      return c.json(publicAlert(Object.assign(stored, validated(alert), { pair })));
    })
    .delete(agreedEndpoints.currencies.alert, (c) => {
      // ownAlert refuses when nothing is found, so indexOf does not get the chance to return -1,
      // which would make splice remove the last alert.
      currencyAlerts.splice(currencyAlerts.indexOf(ownAlert(c.req.param('id'), c.get('caller').record.id)), 1);
      return c.json({ success: true });
    });
}

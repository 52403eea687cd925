/*
 * Joins the monitoring reports, which are stored by payment reference, with the orders and
 * requests they are about. The join runs anew for each request for the list, so it follows changes
 * to payments and clients.
 */
import { Hono } from 'hono';

import { endpoints } from '../../src/app/core/requests/endpoints';
import { operatorEndpoints as office } from '../../src/app/core/requests/operator.endpoints';
import type { MonitoredTransaction } from '../../src/app/domain/people/operator.records';

import type { World } from '../world';
import type { WithCaller } from './caller';
import { paged } from './paged';

/** The results of transaction monitoring. */
export function monitoringRoutes(world: World) {
  const { money, people } = world;
  // Works on a copy, so the stored payment keeps its own `userRecord`, which is also the fallback
  // if no user of the company is found.
  const withClient = <T extends { companyId?: number; userRecord?: object }>(payment: T): T => ({
    ...payment,
    userRecord: people.find(({ record }) => record.companyId === payment.companyId)?.record ?? payment.userRecord,
  });
  const monitoredTransactions = (): MonitoredTransaction[] =>
    [...world.monitoring].flatMap(([reference, { checkedAt, ...report }]) => {
      // Orders are tried before requests. A report that matches neither becomes an empty array,
      // which `flatMap` drops.
      const order = money.orders.find((candidate) => candidate.reference === reference);
      const request = money.requests.find((candidate) => candidate.reference === reference);
      if (order) return { reference, order: withClient(order), report, checkedAt };
      return request ? { reference, request: withClient(request), report, checkedAt } : [];
    });

  return new Hono<WithCaller>()
    .get(endpoints.orders.monitoring, (c) =>
      c.json({ response: world.monitoring.get(c.req.param('reference')) ?? { state: 'accepted' } }),
    )
    .get(office.monitored, (c) => {
      const all = monitoredTransactions().sort((a, b) => b.checkedAt.localeCompare(a.checkedAt));
      const kind = c.req.query('kind');
      // `kind` is the name of a property: `order` keeps the entries that have an `order`.
      const matching = all.filter((transaction) => !kind || kind in transaction);
      const { items, metadata } = paged(c, matching);
      // Counted before `kind` applies: with three orders among five transactions, `requests` is 2
      // under either filter.
      const orders = all.filter(({ order }) => order).length;
      return c.json({ items, metadata: { ...metadata, orders, requests: all.length - orders } });
    });
}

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
  const clientOf = <T extends { companyId?: number; userRecord?: object }>(one: T): T => ({
    ...one,
    userRecord: people.find(({ record }) => record.companyId === one.companyId)?.record ?? one.userRecord,
  });
  const found = (): MonitoredTransaction[] =>
    [...world.monitoring].flatMap(([reference, { checkedAt, ...report }]) => {
      const order = money.orders.find((one) => one.reference === reference);
      const request = money.requests.find((one) => one.reference === reference);
      if (order) return { reference, order: clientOf(order), report, checkedAt };
      return request ? { reference, request: clientOf(request), report, checkedAt } : [];
    });

  return new Hono<WithCaller>()
    .get(endpoints.orders.monitoring, (c) =>
      c.json({ response: world.monitoring.get(c.req.param('reference')) ?? { state: 'accepted' } }),
    )
    .get(office.monitored, (c) => {
      const all = found().sort((one, other) => other.checkedAt.localeCompare(one.checkedAt));
      const kind = c.req.query('kind');
      const asked = all.filter((one) => !kind || kind in one);
      const { items, metadata } = paged(c, asked);
      const orders = all.filter(({ order }) => order).length;
      return c.json({ items, metadata: { ...metadata, orders, requests: all.length - orders } });
    });
}

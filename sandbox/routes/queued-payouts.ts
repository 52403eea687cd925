/*
 * Lists payouts that are waiting, and lets them be added, approved or rejected by status, and
 * removed. The routes read requests and shape replies, while the changes themselves go through the
 * functions of the world's queue. A listing filters the queue, sorts it, and joins each payout
 * with a user before it cuts out a page.
 */
import { Hono } from 'hono';

import { operatorEndpoints as office } from '../../src/app/core/requests/operator.endpoints';

import type { World } from '../world';
import { type QueuedPayout, queuePayout, removePayout, setPayoutStatus, waitingPayout } from '../world/queued-payouts';
import { type Signed, refuse } from './caller';
import { paged } from './paged';

/** Payouts that wait until an operator or a partner carries them out. */
export function queuedPayoutRoutes(world: World) {
  const { all, automatic, ofReference, one } = office.payments;
  // A queued payout is tied to its order or request by reference alone. The user shown is the
  // first person of that company, or else the one stored on the order or request.
  const asListed = (queued: QueuedPayout) => {
    const isMeant = ({ reference }: { reference: string }) => reference === queued.reference;
    const subject = world.money.orders.find(isMeant) ?? world.money.requests.find(isMeant);
    const client = world.people.find(({ record }) => record.companyId === subject?.companyId);
    return { ...queued, userRecord: client?.record ?? subject?.userRecord };
  };
  return new Hono<Signed>()
    .get(all, (c) => {
      // Query values are text, and both dates are in milliseconds since 1970. The defaults leave
      // that side of the range open.
      const { vendor, filter, dateFrom = 0, dateTo = Infinity } = c.req.query();
      // The vendor parameter is a JSON list, so several vendors can be asked for at once.
      const asked: string[] = vendor ? JSON.parse(vendor) : [];
      const found = world.queuedPayouts
        .filter(
          (queued) =>
            (!vendor || asked.includes(queued.vendor)) &&
            (!filter || queued.status === filter) &&
            Date.parse(queued.createdAt!) >= Number(dateFrom) &&
            Date.parse(queued.createdAt!) <= Number(dateTo),
        )
        .toSorted((first, second) => second.createdAt!.localeCompare(first.createdAt!));
      const { items: approvals, metadata } = paged(c, found.map(asListed));
      return c.json({ approvals, metadata });
    })
    .on('POST', [all, automatic], async (c) => c.json({ record: queuePayout(world, await c.req.json()) }, 201))
    .patch(all, async (c) => {
      const { status } = c.req.query();
      const ids: number[] = await c.req.json();
      if (!ids.length) refuse(422, 'Choose a payout.');
      const name = c.get('caller').record.profile?.fullName ?? 'A colleague';
      // The status comes from the query and applies to each id in the body.
      for (const id of ids) setPayoutStatus(world, id, status, name);
      return c.json({ success: true });
    })
    .get(ofReference, (c) => c.json({ paymentApproval: waitingPayout(world, c.req.param('reference')) }))
    .delete(one, (c) => {
      removePayout(world, Number(c.req.param('id')));
      return c.json({ success: true });
    });
}

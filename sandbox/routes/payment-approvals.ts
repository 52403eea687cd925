import { Hono } from 'hono';

import { operatorEndpoints as office } from '../../src/app/core/requests/operator.endpoints';

import type { World } from '../world';
import { queuePayout, waitingPayout } from '../world/payment-approvals';
import type { Signed } from './caller';

/** Payouts that wait until an operator lets them go. */
export function paymentApprovalRoutes(world: World) {
  return new Hono<Signed>()
    .on('POST', [office.payments.approvals, office.payments.queue], async (c) =>
      c.json({ record: queuePayout(world, await c.req.json()) }, 201),
    )
    .get(office.payments.status, (c) =>
      c.json({ paymentApproval: waitingPayout(world, c.req.param('reference') as string) }),
    );
}

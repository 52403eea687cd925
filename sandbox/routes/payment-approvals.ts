/*
 * Lists payouts for operators, adds new ones to the queue, and releases, calls back or removes
 * them. The handlers read world.paymentApprovals for lists and lookups, and leave the changes to
 * the functions of the world module. A release or call-back demands one permission, while a
 * removal demands a permission that depends on the vendor and may also need an operator code. The
 * removal is also the one action that is written to the audit log here.
 */
import { Hono } from 'hono';

import { operatorEndpoints as office } from '../../src/app/core/requests/operator.endpoints';
import { AuditLogTypeEnum } from '../../src/app/domain/audit/audit';
import type { PaymentApproval, PayoutRequest } from '../../src/app/domain/people/operator.records';

import type { World } from '../world';
import { callPayoutBack, lastPayout, queuePayout, releasePayout, removePayout } from '../world/payment-approvals';
import { refuse } from '../refuse';
import { type WithCaller, demandOperatorCode, demandPermission } from './caller';
import { PLATFORM_ID, addAuditLog } from './client-details';
import { byId, paged } from './paged';

/** Payouts that wait for an operator to release them or for a partner to make them. */
export function paymentApprovalRoutes(world: World) {
  const { approvals, queue, status, one: approval } = office.payments;
  // Finds the client through the order or, failing that, the wallet request with the payout's
  // reference. The result is a copy, so the stored payout doesn't gain a userRecord.
  const asListed = (payout: PaymentApproval): PaymentApproval => {
    const matches = ({ reference }: { reference: string }) => reference === payout.reference;
    const payment = world.money.orders.find(matches) ?? world.money.requests.find(matches);
    const client = world.people.find(({ record }) => record.companyId === payment?.companyId);
    return { ...payout, userRecord: client?.record ?? payment?.userRecord };
  };
  return new Hono<WithCaller>()
    .get(approvals, (c) => {
      // Without dates, the bounds 0 and Infinity leave the period open. Both bounds are in
      // milliseconds and inclusive.
      const { vendor, filter, dateFrom = 0, dateTo = Infinity } = c.req.query();
      // The vendor parameter is a JSON array, such as ["Manual"]. Leaving it out skips the vendor
      // test.
      const vendors: string[] | undefined = vendor && JSON.parse(vendor);
      const payouts = world.paymentApprovals
        .filter(
          (payout) =>
            (!vendors || vendors.includes(payout.vendor!)) &&
            (!filter || payout.status === filter) &&
            Date.parse(payout.createdAt!) >= Number(dateFrom) &&
            Date.parse(payout.createdAt!) <= Number(dateTo),
        )
        .map(asListed);
      const { items, metadata } = paged(c, payouts);
      return c.json({ approvals: items, metadata });
    })
    .on('POST', [approvals, queue], async (c) =>
      c.json({ record: queuePayout(world, await c.req.json<PayoutRequest>()) }, 201),
    )
    .patch(approvals, async (c) => {
      demandPermission(c, 'writeManualPayments');
      const ids: number[] = await c.req.json();
      const newStatus = c.req.query('status');
      // Checked before the loop, so an unsupported status changes no payout.
      if (newStatus !== 'processing' && newStatus !== 'pending')
        refuse(422, 'A payout can only be approved or called back.');
      const operator = c.get('caller').record.profile?.fullName ?? 'A colleague';
      for (const id of ids)
        if (newStatus === 'processing') releasePayout(world, id, operator);
        else callPayoutBack(world, id);
      return c.json({ success: true });
    })
    .get(status, (c) => {
      const paymentApproval = lastPayout(world, c.req.param('reference'));
      return c.json(paymentApproval ? { paymentApproval } : null);
    })
    .delete(approval, (c) => {
      // Looked up before the removal, because the vendor decides which checks apply and the log
      // entry needs the payout's details afterwards.
      const payout = byId(world.paymentApprovals, c.req.param('id'));
      const isManual = payout?.vendor === 'Manual';
      demandPermission(c, isManual ? 'writeManualPayments' : 'writeAutoPayments');
      if (!isManual) demandOperatorCode(c);
      removePayout(world, Number(c.req.param('id')));
      const { amount, currency, reference } = payout!;
      addAuditLog(world, c, PLATFORM_ID, isManual ? 'Payout Denied' : 'Taken Out Of Queue', {
        type: AuditLogTypeEnum.WALLETS,
        reference,
        payload: JSON.stringify({ amount, currency: currency?.currencyName }),
      });
      return c.json({ success: true });
    });
}

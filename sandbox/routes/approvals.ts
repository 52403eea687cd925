/*
 * Lists a company's approval requests and lets a colleague decide on them. One handler serves both
 * decisions: it narrows the requests to the caller's company, checks permission, code and status
 * in turn, and changes the shared world last, so a refusal leaves the request as it was.
 */
import { Hono } from 'hono';

import { EClientRequestStatus, EClientRequestType } from '../../src/app/domain/approvals/client.request';
import type { Decision } from '../../src/app/domain/approvals/team.requests.service';

import { agreedEndpoints } from '../../src/app/core/requests/endpoints';
import type { World } from '../world';
import { approve, canApprove, permissionsToDecide, publicRequest } from '../world/approvals';
import { refuse } from '../refuse';
import { type WithCaller, demandCode } from './caller';
import { byId, paged } from './paged';

const { REJECTED, REQUESTED } = EClientRequestStatus;

/** What team members request, and a colleague approves or rejects. */
export function approvalRoutes(world: World) {
  return new Hono<WithCaller>()
    .get(agreedEndpoints.approvals.all, (c) => {
      const caller = c.get('caller');
      const { id, companyId } = caller.record;
      const status = c.req.query('status');
      // Without the permission to decide, users see only their own requests.
      const seesAll = canApprove(caller, ...permissionsToDecide());
      const visibleRequests = world.approvals.filter(
        ({ requestor }) => requestor?.companyId === companyId && (seesAll || requestor?.id === id),
      );
      return c.json({
        clientRequests: paged(
          c,
          visibleRequests.filter((request) => !status || request.status === status).map(publicRequest),
        ),
      });
    })
    .on('PATCH', [agreedEndpoints.approvals.approve, agreedEndpoints.approvals.reject], async (c) => {
      const caller = c.get('caller');
      // Both routes share this handler, so the path is what tells an approval from a rejection.
      const isApproved = c.req.path.includes('/approve/');
      const { otp, claimResponse }: Decision = await c.req.json();
      // Searching just the caller's company makes another company's request look like one that
      // doesn't exist.
      const companyRequests = world.approvals.filter(
        ({ requestor }) => requestor?.companyId === caller.record.companyId,
      );
      const request = byId(companyRequests, c.req.param('id')) ?? refuse(404, 'There is no such request.');
      if (!canApprove(caller, ...permissionsToDecide(request.action)))
        refuse(418, 'Your role does not let you do this.');
      // Users who may decide can still reject their own request, which withdraws it.
      if (isApproved && request.requestor?.id === caller.record.id)
        refuse(400, 'A colleague has to approve your own request.');
      if (isApproved) demandCode(c, otp);
      // Without this check, a second approval would carry out the same request again.
      if (request.status !== REQUESTED)
        refuse(409, `A colleague has ${request.status.toLowerCase()} this request already.`);
      const usageId = claimResponse?.usageId ?? '';
      if (request.action === EClientRequestType.WALLET_WITHDRAWAL && !world.reservedUsages.has(usageId))
        refuse(400, 'Usage of the plan must be reserved first.');
      if (isApproved) {
        // The reservation is removed along with the approval, so it can't serve for another
        // withdrawal.
        approve(world, request);
        world.reservedUsages.delete(usageId);
      } else request.status = REJECTED;
      return c.json({ clientRequest: publicRequest(request) });
    });
}

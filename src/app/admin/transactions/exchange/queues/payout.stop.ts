/*
 * Derives a live reason why a pending payout is held in its queue. The payout's reference starts a
 * lookup of whether its request or order is disputed, and the result is combined with the client's
 * company in `stopOn`.
 */
import { type Signal, computed, inject, resource } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { findRow } from '@app/core/requests/answers';
import { OrderService } from '@app/domain/orders/order.service';
import { stopOn } from '@app/domain/payments/payment.stops';
import { AdminService } from '@app/domain/people/admin.service';
import type { PaymentApproval } from '@app/domain/people/operator.records';
import { isPayout } from '@app/domain/wallets/request.rules';

/** Why a payout that waits cannot leave its queue, in words. What did not load is told at the press. */
export function payoutStop(payout: () => PaymentApproval): Signal<string | undefined> {
  const [admin, orders] = [inject(AdminService), inject(OrderService)];
  // For any other status this is `undefined`, which keeps the resource idle and the final result
  // empty.
  const waiting = computed(() => (payout().status === 'pending' ? payout().reference : undefined));
  const dispute = resource({
    params: waiting,
    loader: async ({ params: reference }) => {
      const request = await findRow(
        (page) => admin.getTransferRequests({ ...page, listAll: false, searchQuery: reference }),
        (one) => one.reference === reference && isPayout(one),
      );
      // A matching request settles the question, even if it isn't disputed; the order's state is
      // read only without one.
      if (request) return request.state === 'disputed';
      return (await firstValueFrom(orders.getTransactionState(reference)))?.state === 'outward_remittance_disputed';
    },
  });
  return computed(() => {
    // Reading the value of a failed resource throws, hence `hasValue` first. While loading or
    // after a failure, the payout counts as not disputed.
    const isDisputed = dispute.hasValue() && dispute.value();
    return waiting() && stopOn('fromQueue', { company: payout().userRecord?.company, isDisputed });
  });
}

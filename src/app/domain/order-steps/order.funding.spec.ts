/*
 * Checks what `payOrReport` returns when the answer to a payment is lost. The stub for `OnceOnly`
 * goes straight to `resultIfDone`, so no payment is sent and the result depends on the order that
 * is read back.
 */
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';

import { AppDataService } from '@app/core/permissions/app-data.service';
import { OnceOnly } from '@app/core/requests/once.only';
import { ApprovalQueue } from '@app/domain/approvals/approval.queue';
import type { Order } from '@app/domain/orders/order';
import { OrderService } from '@app/domain/orders/order.service';
import { type Funding, orderFunding } from './order.funding';

// A bank transfer is recognised only if the order wasn't started from a wallet, and a wallet
// payment only if it was. A missing flag doesn't rule out a payment from a virtual account.
it.each([
  ['bank_transfer', false, true],
  ['bank_transfer', true, false],
  ['wallet', true, true],
  ['wallet', false, false],
  ['virtual_account', undefined, true],
])(
  'if the response to a payment by %s is lost, an order with `isInitiatedFromWallet` %s counts as paid by it: %s',
  async (paymentMode, isInitiatedFromWallet, isRecognised) => {
    // The status is the same in each row, so only the payment mode and the flag decide the result.
    const order = { id: 3, status: 'deposit_recorded', isInitiatedFromWallet } as Order;
    TestBed.configureTestingModule({
      providers: [
        { provide: OrderService, useValue: { getOrderByID: () => of({ order }) } },
        { provide: AppDataService, useValue: {} },
        { provide: ApprovalQueue, useValue: { paymentOf: async () => undefined } },
        // The response is lost, and a colleague may have paid in the meantime.
        { provide: OnceOnly, useValue: { run: ({ resultIfDone }: { resultIfDone: () => unknown }) => resultIfDone() } },
      ],
    });
    const funding = TestBed.runInInjectionContext(orderFunding);
    const paid = await funding.payOrReport(order, { paymentMode } as Funding, () => undefined);
    expect(!!paid).toBe(isRecognised);
  },
);

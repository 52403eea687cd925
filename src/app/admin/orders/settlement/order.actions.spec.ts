/*
 * Checks which sender details and which currencyCloudWTR setting reach the acknowledgement of a
 * payout, at the desk and away from it. Each case enters the same account and transaction, calls
 * notifyClient on OrderActions with stubbed services, and inspects the payload handed to
 * outwardAcknowledge. An empty expected value therefore means that entered details were left out
 * on purpose.
 */
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';

import type { FormSnapshot } from '@app/core/helpers/one.at.a.time';
import type { MoneyRequest } from '@app/core/requests/money.request';
import { onceOnlyStub } from '@app/core/requests/once.only.testing';
import type { ConfirmationCode } from '@app/core/requests/requests.with.code';
import type { Order, OrderPayout } from '@app/domain/orders/order';
import { OrderService } from '@app/domain/orders/order.service';
import { newPayoutChoice, payerOf } from '@app/domain/payouts/payout.choice';
import { AdminService } from '@app/domain/people/admin.service';
import type { EnteredPayout } from './order-payout.component';
import { OrderActions } from './order.actions';

/**
 * getOrderByID answers with this same object, so the comparison in OrderActions finds the order
 * unchanged.
 */
const order = { id: 1, amountTo: 120, currencyTo: { currencyName: 'EUR' }, status: 'deposit_recorded' } as Order;
/**
 * Without an account, the recipient is not rechecked, so the stub needs no recheck method.
 */
const recipient = { account: () => null } as unknown as Parameters<OrderActions['notifyClient']>[1];

// The expected values are bank name, account number, transaction ID and the enabled flag. At the
// desk, CLR comes from sourceBank; away from it the entered Alder Bank stays, and the flag is
// undefined because the chosen payout fields are not sent.
it.each([
  ['manual', true, ['CLR', '2079', 'T-1', false]],
  ['escrow', true, ['', '', '', true]],
  ['flutterwave', true, ['', '', '', false]],
  ['our account', false, ['Alder Bank', '2079', 'T-1', undefined]],
  ['escrow', false, ['', '', '', undefined]],
])('sends only what a payout by %s needs (at the desk: %s)', async (paymentMode, atDesk, expected) => {
  const outwardAcknowledge = vi.fn((_payload: OrderPayout) => of({}) as unknown as MoneyRequest<unknown>);
  TestBed.configureTestingModule({
    providers: [
      onceOnlyStub,
      { provide: AdminService, useValue: {} },
      { provide: OrderService, useValue: { outwardAcknowledge, getOrderByID: () => of({ order }) } },
    ],
  });
  const actions = TestBed.runInInjectionContext(
    () =>
      new OrderActions(
        () => order,
        () => atDesk,
        async () => null,
        vi.fn(),
      ),
  );
  const payout = {
    choice: { ...newPayoutChoice(), paymentMode, sourceBank: 'CLR', currencyCloudWTR: payerOf({}, []) },
    payFromEscrow: paymentMode === 'escrow',
    accountFrom: { representativeName: '', accountNumber: '2079', bankName: 'Alder Bank' },
    transactionID: 'T-1',
  } satisfies EnteredPayout;
  await actions.notifyClient(payout as FormSnapshot<EnteredPayout>, recipient, '' as ConfirmationCode);
  const { accountFrom, transaction, currencyCloudWTR } = outwardAcknowledge.mock.calls[0][0];
  expect([
    accountFrom.bankName,
    accountFrom.accountNumber,
    transaction.transactionID,
    currencyCloudWTR?.enabled,
  ]).toEqual(expected);
});

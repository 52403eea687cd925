/*
 * Checks how the sender decides what became of a payment when the response alone doesn't tell. The
 * back end services and the approval queue are replaced by stubs, so each outcome follows from the
 * stubbed response, the listed payments and the stubbed order. The first test runs a wallet
 * payment through `MoneyOnce`; the second asks an order's action for its result without sending
 * anything.
 */
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';

import { ApprovalQueue } from '@app/domain/approvals/approval.queue';
import type { Seen } from '@app/core/requests/seen';
import type { Order } from '@app/domain/orders/order';
import { OrderService } from '@app/domain/orders/order.service';
import { TransferRequestService } from '@app/domain/payments/transfer.request.service';
import { MoneyOnce } from '@app/domain/wallets/money.action';
import type { Recipient } from '@app/domain/wallets/recipient';
import type { Wallet } from '@app/domain/wallets/wallet';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { PaymentSender } from './payment.sender';

const paid = { id: 9, type: 'wallet_to_account', reference: 'TO-9', walletId: 1, amount: 20, account: { id: 5 } };
const awaitingApproval = { clientRequest: {} };

// A body without a reference, request, wallet or state is treated like an empty one, so the
// message in the second case doesn't count as an answer.
it.each([
  ['is empty, and no payment is found', {}, [], awaitingApproval],
  ['contains something else', { message: 'Request submitted' }, [], awaitingApproval],
  ['is empty, and a payment is found', {}, [paid], paid],
  ['names the payment', { reference: 'TO-9' }, [], { reference: 'TO-9' }],
])('a payment waits for approval unless it is known to be made: the response %s', async (_, body, listed, result) => {
  // The first search finds nothing and the second finds `listed`, so a payment in it is new since
  // the action was created.
  const lists = [[], listed];
  TestBed.configureTestingModule({
    providers: [
      { provide: WalletService, useValue: { requestRefundUnifiedApi: () => of(body) } },
      { provide: TransferRequestService, useValue: { getRequestsByUser: () => of({ items: lists.shift() }) } },
      { provide: ApprovalQueue, useValue: { since: () => async () => [], placeholder: () => [awaitingApproval] } },
    ],
  });
  const [source, account] = [{ id: 1 } as Wallet, { id: 5 } as Seen<Recipient>];
  const payment = { source, account, amount: 20, purposeId: 27, key: null };
  const action = TestBed.inject(PaymentSender).walletPayment(payment, '246810');
  expect(await TestBed.inject(MoneyOnce).run(action)).toMatchObject(result);
});

it('an order that a colleague has paid counts as paid only if it was paid from a wallet, to the same recipient', async () => {
  const order = { id: 3, status: 'deposit_recorded', amountFrom: 20, depositAccountId: 5 } as Order;
  const approvalQueue = { since: () => async () => [], placeholder: () => [] };
  TestBed.configureTestingModule({
    providers: [
      { provide: OrderService, useValue: { getOrderByID: () => of({ order }) } },
      { provide: ApprovalQueue, useValue: approvalQueue },
    ],
  });
  const paidTo = (id: number) => {
    // Only the account's id matters here, as `resultIfDone` compares it with the order's
    // `depositAccountId`, which is 5.
    const payment = { order, payload: {}, account: { id } } as Parameters<PaymentSender['orderPayment']>[0];
    const action = TestBed.inject(PaymentSender).orderPayment(payment, '246810');
    // Nothing was sent, so there's no placeholder for an accepted payment, and the queue is empty
    // too. The result can only come from reading the order.
    return 'resultIfDone' in action && action.resultIfDone();
  };
  expect([await paidTo(5), await paidTo(6)]).toEqual([{ reference: order.reference }, undefined]);
  // The stub returns this same object, so the next read sees the change. Above, the field was
  // missing and the order still counted as paid from a wallet; an explicit false rules that out.
  order.isInitiatedFromWallet = false;
  expect(await paidTo(5)).toBeUndefined();
});

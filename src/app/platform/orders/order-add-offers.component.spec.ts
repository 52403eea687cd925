/*
 * Tests the component that places bids on other orders, with the services replaced by stubs. The
 * first test checks how it recognises that bids were already placed, the second which orders can
 * be selected.
 */
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';

import { OnceOnly } from '@app/core/requests/once.only';
import type { Order } from '@app/domain/orders/order';
import { OrderService } from '@app/domain/orders/order.service';
import { OrderAddOffersComponent } from './order-add-offers.component';

it('treats bids as placed once each selected order has one, not when others have as many or an earlier one has ended', async () => {
  const currencies = { currencyFrom: { id: 1, currencyName: 'GBP' }, currencyTo: { id: 2, currencyName: 'EUR' } };
  // Order 1 makes the bids. Orders 2 and 3 are the ones selected.
  const [order, ...targets] = [1, 2, 3].map((id) => ({ id, rate: 1, amountFrom: 9, ...currencies }) as Order);
  const getOrderByID = vi.fn();
  const results: boolean[] = [];
  // Stands in for `OnceOnly` and places nothing. It only asks twice whether the work is done, with
  // different bids on the order.
  const run = async ({ resultIfDone }: { resultIfDone: () => Promise<unknown> }) => {
    for (const destinationIds of [
      [2, 4],
      [2, 4, 3],
    ]) {
      // Present in both rounds. In the first, 2 and 4 have bids, as many as were selected, but 3
      // has just this rejected one, so the answer must be false. In the second, 3 has a new bid as
      // well, and the extra one for 4 does no harm.
      const endedBid = { destinationOrderId: 3, state: 'rejected' };
      const offersSourced = [endedBid, ...destinationIds.map((destinationOrderId) => ({ destinationOrderId }))];
      getOrderByID.mockReturnValue(of({ order: { ...order, offersSourced } }));
      results.push(!!(await resultIfDone()));
    }
    // Ends the attempt without a result. `createOffers` has to handle this, or the test would
    // fail.
    throw new Error('Seen enough.');
  };
  TestBed.configureTestingModule({
    providers: [
      { provide: OnceOnly, useValue: { run } },
      { provide: OrderService, useValue: { getOrderByID, getOrdersForCurrency: () => of({ orders: targets }) } },
    ],
  });
  const fixture = TestBed.createComponent(OrderAddOffersComponent);
  fixture.componentRef.setInput('order', order);
  await fixture.whenStable();
  // Bracket notation reaches members that TypeScript doesn't let a test call with a dot.
  for (const target of targets) fixture.componentInstance['selectOrder'](target);
  await fixture.componentInstance['createOffers']();
  expect(results).toEqual([false, true]);
});

it('shows an order in an unknown state, but does not let it be selected', async () => {
  const currencies = { currencyFrom: { id: 1, currencyName: 'GBP' }, currencyTo: { id: 2, currencyName: 'EUR' } };
  const fields = { rate: 1, amountFrom: 9, expiry: '2999-01-01', ...currencies };
  // The two orders differ only in their ID and status, so the status must be what disables the
  // box.
  const orders = ['pending', 'paused'].map((exchangeLaterStatus, id) => ({ id, ...fields, exchangeLaterStatus }));
  const service = { getOrdersForCurrency: () => of({ orders }) };
  TestBed.configureTestingModule({ providers: [{ provide: OrderService, useValue: service }] });
  const fixture = TestBed.createComponent(OrderAddOffersComponent);
  fixture.componentRef.setInput('order', { id: 7, ...fields });
  await fixture.whenStable();
  const boxes: HTMLInputElement[] = [...fixture.nativeElement.querySelectorAll('[type=checkbox]')];
  // Two entries prove that both orders are listed, and the second one can't be ticked.
  expect(boxes.map(({ disabled }) => disabled)).toEqual([false, true]);
});

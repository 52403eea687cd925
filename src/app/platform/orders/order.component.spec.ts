/*
 * Checks what the order page does at the address of a trade that belongs to another company. The
 * order must stay hidden in both cases, while the bid named in the address opens only if the
 * client's company made it. The services are stubs, so the response is the same for both and the
 * bidder's company makes the difference.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { Store } from '@ngrx/store';
import { NgxPermissionsModule } from 'ngx-permissions';
import { of } from 'rxjs';

import { SetProfile } from '@app/core/session/auth.action';
import type { UserRecord } from '@app/core/session/user.record';
import { ApprovalQueue } from '@app/domain/approvals/approval.queue';
import { ExchangeLaterModalService } from '@app/domain/marketplace/exchange.later.modal.service';
import { OrderService } from '@app/domain/orders/order.service';
import { OrderComponent } from './order.component';

// The session belongs to company 501: the first bid is its own, the second was made by company
// 999.
it.each([
  ['opens the client’s own bid', 501, 1],
  ['does not open a third company’s bid', 999, 0],
])('finds no order at the address of another company’s trade, and %s that it names', async (_, companyId, opened) => {
  const bid = { id: 61, destinationOrderId: 41, state: 'offered', userRecord: { companyId } };
  // Company 611 is neither the session's company nor a bidder, so the client doesn't own this
  // trade in either case.
  const order = {
    id: 41,
    reference: 'EL-41',
    companyId: 611,
    status: 'recipient_added',
    transactionState: 'pending',
    exchangeLaterStatus: 'pending',
    expiry: '2999-01-01',
    currencyFrom: { currencyName: 'GBP' },
    currencyTo: { currencyName: 'EUR' },
    deliverToWallet: false,
    depositAccount: { representativeName: 'Oakline' },
    offersDestined: [bid],
  };
  const viewBids = vi.fn();
  TestBed.configureTestingModule({
    imports: [NgxPermissionsModule.forRoot()],
    providers: [
      provideRouter([]),
      { provide: OrderService, useValue: { getOrderByID: () => of({ order }) } },
      { provide: ApprovalQueue, useValue: { paymentOf: async () => undefined } },
      { provide: ExchangeLaterModalService, useValue: { viewBids } },
    ],
  });
  // The session has to be in the store before the order arrives, as the page compares its company
  // with the owner and the bidder.
  TestBed.inject(Store).dispatch(SetProfile({ id: 101, company: { id: 501 } } as UserRecord));
  const fixture = TestBed.createComponent(OrderComponent);
  // Inputs from an address are strings, while the stubbed IDs are numbers, so the IDs must match
  // across both types.
  fixture.componentRef.setInput('id', '41');
  fixture.componentRef.setInput('offerId', '61');
  const page: HTMLElement = fixture.nativeElement;
  // The order passes through promises before the page settles, so the text has to be awaited.
  await vi.waitFor(() => expect(page.textContent).toContain('We found no order here.'));
  // The name is part of the response, which shows that the page received the order and still kept
  // it off the screen.
  expect(page.textContent).not.toContain('Oakline');
  // Compares the first argument of each call: one opening gives a list with the bid, none gives an
  // empty list.
  expect(viewBids.mock.calls.map(([offer]) => offer)).toEqual(Array(opened).fill(bid));
});

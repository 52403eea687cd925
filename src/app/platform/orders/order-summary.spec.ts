/*
 * Checks that the amount row of the summary gets the right label and figure for a trade that is
 * running, expired or completed. Each case overrides a few fields of one posted order of 30,000
 * GBP.
 */
import { TestBed } from '@angular/core/testing';

import { OrderSummaryComponent } from './order-summary.component';

const [later, earlier] = [1, -1].map((hours) => new Date(Date.now() + hours * 3_600_000).toISOString());
/**
 * The figures fit together: 20,000 × 1.172 = 23,440, and the posted 30,000 less these 20,000
 * leaves the 10,000 below.
 */
const bid = { internalOrderForOwnerId: 9, amount: 23_440, amountTo: 20_000, rate: 1.172 };
const rejectedBid = { ...bid, state: 'rejected', amount: 11_720, amountTo: 10_000 };
const remainingAmounts = { pendingExchangeLaterAmountFrom: 10_000, pendingExchangeLaterAmountTo: 11_720 };

// The first two cases differ in their expiry alone. In the third, the rejected bid for 10,000 must
// not count, so 20,000 is sold.
it.each([
  ['Left to sell', '10,000.00 GBP', { exchangeLaterStatus: 'partial', expiry: later, ...remainingAmounts }],
  ['Not sold', '10,000.00 GBP', { exchangeLaterStatus: 'partial', expiry: earlier, ...remainingAmounts }],
  ['You sell', '20,000.00 GBP', { exchangeLaterStatus: 'complete', offersDestined: [bid, rejectedBid] }],
])('labels the amount of a trade by its state: %s %s', async (name, amount, fields) => {
  const fixture = TestBed.createComponent(OrderSummaryComponent);
  fixture.componentRef.setInput('order', {
    reference: 'EL-1',
    status: 'recipient_added',
    transactionState: fields.exchangeLaterStatus,
    isLiveRate: false,
    amountFrom: 30_000,
    amountTo: 35_160,
    rate: 1.172,
    currencyFrom: { currencyName: 'GBP' },
    currencyTo: { currencyName: 'EUR' },
    ...fields,
  });
  await fixture.whenStable();
  // The label and its value are next to each other in the text, without a space.
  expect(fixture.nativeElement.textContent).toContain(`${name}${amount}`);
});

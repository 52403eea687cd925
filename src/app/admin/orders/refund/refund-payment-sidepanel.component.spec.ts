/*
 * Tests which amount and currency the refund panel offers, as read from the label of its submit
 * button. `openPanel` renders the panel with the amounts of the order that the page behind would
 * know, and returns functions that type, select a currency and answer the panel's requests. Until
 * `load` is called those requests stay open, so each test decides when fresher data arrives.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Store } from '@ngrx/store';

import { SetCurrencies } from '@app/domain/currencies/currencies.action';
import type { Currency } from '@app/domain/currencies/currency';
import type { Order } from '@app/domain/orders/order';
import { refundableAmountsOfOrder } from '@app/domain/orders/refund';
import { layerStub } from '@brio/layer.testing';
import { RefundPaymentSidepanelComponent } from './refund-payment-sidepanel.component';

const [CHF, EUR, JPY] = [
  { id: 1, currencyName: 'CHF' },
  { id: 2, currencyName: 'EUR' },
  { id: 3, currencyName: 'JPY', isDecimal: false },
] as Currency[];
const order = { id: 1, amountFrom: 64_000, currencyFrom: CHF, amountTo: 70_000, currencyTo: EUR } as Order;

async function openPanel(shownOrder: Order) {
  TestBed.configureTestingModule({
    providers: [provideHttpClient(), provideHttpClientTesting(), { provide: DialogRef, useValue: layerStub() }],
  });
  TestBed.inject(Store).dispatch(SetCurrencies([CHF, EUR, JPY]));
  const fixture = TestBed.createComponent(RefundPaymentSidepanelComponent);
  const inputs = {
    id: 1,
    reference: 'EN-1',
    money: {},
    currencyAmountPairsRefund: refundableAmountsOfOrder(shownOrder),
  };
  for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
  // Waits in real time, so that promises and the rendering that follows them can finish before the
  // next step.
  const settled = () => new Promise((resolve) => setTimeout(resolve, 50));
  fixture.autoDetectChanges();
  await settled();
  const page: HTMLElement = fixture.nativeElement;
  return {
    typeAmount: async (text: string) => {
      // Assigning the value fires no event, so the input event is dispatched by hand.
      const field = page.querySelector<HTMLInputElement>('br-amount-input input')!;
      field.value = text;
      field.dispatchEvent(new Event('input'));
      await settled();
    },
    // Calls the handler directly, without going through the currency selector.
    choose: async (selected: Currency) => {
      fixture.componentInstance.currencySelected(selected);
      await settled();
    },
    /** Responds to what the panel has requested since it opened. */
    load: async (current: Order) => {
      const backEnd = TestBed.inject(HttpTestingController);
      // `expectOne` fails unless exactly one open request matches, so `load` can be called once
      // per panel. It also proves that the panel asked for both the order and its transactions.
      backEnd.expectOne(({ url }) => url.endsWith('/1')).flush({ order: current });
      backEnd.expectOne(({ url }) => url.endsWith('/transactions')).flush({ transactions: [] });
      await settled();
    },
    button: () => page.querySelector('button[type=submit]')!.textContent.trim(),
  };
}

it('refunds the whole amount in whichever currency is chosen, or else the typed one, even if a colleague refunds a part', async () => {
  const panel = await openPanel(order);
  await panel.choose(EUR);
  expect(panel.button()).toBe('Refund 70,000.00 EUR');
  await panel.choose(CHF);
  // From here on the number belongs to the operator: it isn't converted when the currency changes,
  // nor replaced when less turns out to be refundable.
  await panel.typeAmount('1,000.50');
  await panel.choose(EUR);
  expect(panel.button()).toBe('Refund 1,000.50 EUR');
  await panel.load({ ...order, refunds: [{ amount: 500, currency: EUR }] });
  expect(panel.button()).toBe('Refund 1,000.50 EUR');
});

it('refunds everything in the currency that the money is in now, until another one is chosen', async () => {
  // The cents show that the franc amount comes back intact after yen, a currency without decimals,
  // was shown.
  const yenOrder = { ...order, amountFrom: 64_000.55, amountTo: 9_000_000, currencyTo: JPY };
  const panel = await openPanel(yenOrder);
  // Nothing has been selected or typed yet, so the form may still move to the currency that comes
  // first in the loaded amounts, here yen.
  await panel.load({ ...yenOrder, executedRate: 140.62 });
  expect(panel.button()).toBe('Refund 9,000,000.00 JPY');
  await panel.choose(CHF);
  expect(panel.button()).toBe('Refund 64,000.55 CHF');
  await panel.choose(JPY);
  expect(panel.button()).toBe('Refund 9,000,000.00 JPY');
});

it('still refunds everything in another currency if a part was typed first, and then the full amount again', async () => {
  const panel = await openPanel(order);
  await panel.typeAmount('1,000');
  // Equals the full 64,000 although it's written without a separator, so it counts as the whole
  // amount again. Selecting euros then gives 70,000 and not 64,000.
  await panel.typeAmount('64000');
  expect(panel.button()).toBe('Refund 64,000.00 CHF');
  await panel.choose(EUR);
  expect(panel.button()).toBe('Refund 70,000.00 EUR');
});

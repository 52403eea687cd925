/*
 * Checks two rules of the payment flow on the component class alone: which currency a payment
 * arrives in, and which changes make an entered code void. Each test starts from `open()`, which
 * builds a fresh component with three currencies in the store.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { provideHttpClient } from '@angular/common/http';
import { provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Store } from '@ngrx/store';
import { NgxPermissionsModule } from 'ngx-permissions';

import { SetCurrencies } from '@app/domain/currencies/currencies.action';
import type { Currency } from '@app/domain/currencies/currency';
import { MakePaymentFlowComponent } from './make-payment-flow.component';

const [gbp, eur, usd] = ['GBP', 'EUR', 'USD'].map(
  (currencyName, index) => ({ id: index + 1, currencyName }) as Currency,
);

/**
 * The template is emptied, so no child component exists and tests must stay clear of code that
 * reads the required `purpose()` child. The cast to `any` opens up protected and private members.
 */
function open() {
  TestBed.configureTestingModule({
    imports: [NgxPermissionsModule.forRoot()],
    providers: [provideHttpClient(), provideHttpClientTesting(), { provide: DialogRef, useValue: {} }],
  }).overrideComponent(MakePaymentFlowComponent, { set: { template: '', imports: [] } });
  TestBed.inject(Store).dispatch(SetCurrencies([gbp, eur, usd]));
  return TestBed.createComponent(MakePaymentFlowComponent).componentInstance as any;
}

it("a payment arrives in the wallet's currency until another one is selected, which then stays", () => {
  const panel = open();
  const from = (id: number, currency: Currency) => {
    panel.selectWallet({ id, currencyId: currency.id, currency });
    return panel.destinationCurrency().currencyName;
  };
  expect([from(1, gbp), from(2, usd)]).toEqual(['GBP', 'USD']);
  panel.onCurrencyChange(eur.id);
  // Both wallets are in GBP, yet EUR stays, since selecting a wallet doesn't reset the selected
  // currency.
  expect([from(1, gbp), from(3, gbp)]).toEqual(['EUR', 'EUR']);
});

// Each row changes one of the four values to which the code is bound.
it.each<[string, (panel: any) => void]>([
  ['wallet', (panel) => panel.selectWallet({ id: 2, currencyId: gbp.id, currency: gbp })],
  ['amount', (panel) => panel.amountFrom.set('50000')],
  ['payment type', (panel) => panel.selectPaymentType('anotherLumraCustomer')],
  ['recipient', (panel) => panel.recipient.set({ id: 903 })],
])('a payment needs a new code after a change of the %s', (_what, change) => {
  const panel = open();
  panel.selectWallet({ id: 1, currencyId: gbp.id, currency: gbp });
  panel.amountFrom.set('10');
  panel.selectPaymentType('externalRecipient');
  panel.recipient.set({ id: 902 });
  panel.verifyOTP('246810');
  // The same recipient, as read again before the payment.
  panel.recipient.set({ id: 902, adminVerified: 'approved' });
  // The recipient is a new object with the same id, so the code has to survive.
  expect(panel.isSendOTP()).toBe(false);
  change(panel);
  expect(panel.isSendOTP()).toBe(true);
});

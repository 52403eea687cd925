import { DialogRef } from '@angular/cdk/dialog';
import { provideHttpClient } from '@angular/common/http';
import { provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Store } from '@ngrx/store';

import { SetCurrencies } from '@app/domain/currencies/currencies.action';
import type { Currency } from '@app/domain/currencies/currency';
import { MakePaymentFlowComponent } from './make-payment-flow.component';

it('a payment arrives as it leaves until another currency is chosen, which then stays', () => {
  const [gbp, eur, usd] = ['GBP', 'EUR', 'USD'].map(
    (currencyName, index) => ({ id: index + 1, currencyName }) as Currency,
  );
  TestBed.configureTestingModule({
    providers: [provideHttpClient(), provideHttpClientTesting(), { provide: DialogRef, useValue: {} }],
  }).overrideComponent(MakePaymentFlowComponent, { set: { template: '', imports: [] } });
  TestBed.inject(Store).dispatch(SetCurrencies([gbp, eur, usd]));
  const panel = TestBed.createComponent(MakePaymentFlowComponent).componentInstance as any;
  const from = (id: number, currency: Currency) => {
    panel.selectWallet({ id, currencyId: currency.id, currency });
    return panel.destinationCurrency().currencyName;
  };
  expect([from(1, gbp), from(2, usd)]).toEqual(['GBP', 'USD']);
  panel.onCurrencyChange(eur.id);
  expect([from(1, gbp), from(3, gbp)]).toEqual(['EUR', 'EUR']);
});

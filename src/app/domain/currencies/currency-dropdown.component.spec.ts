/*
 * Checks what the dropdown selects at the start and whether it tells its host.
 */
import { TestBed } from '@angular/core/testing';
import { Store } from '@ngrx/store';

import { SetCurrencies } from './currencies.action';
import { CurrencyDropdownComponent } from './currency-dropdown.component';

const [eur, gbp] = ['EUR', 'GBP'].map((currencyName, index) => ({ id: index + 1, currencyName }));

// Each row gives a description, the inputs, the expected selection and the number of reports. In
// the third row, undefined is still reported once.
it.each([
  ['GBP from the platform’s list', {}, gbp, 1],
  ['the requested currency', { selectedCurrency: { ...eur } }, eur, 1],
  ['nothing', { setDefault: false }, undefined, 1],
  ['the first currency of the host’s own list, without reporting it', { currencies: [eur] }, eur, 0],
])('the currency dropdown starts with %s', async (_, inputs, expected, reportCount) => {
  const fixture = TestBed.createComponent(CurrencyDropdownComponent);
  for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
  const select = vi.fn();
  // Subscribed before the effect runs, as an output doesn't replay earlier values.
  fixture.componentInstance.onCurrencySelect.subscribe(select);
  TestBed.inject(Store).dispatch(SetCurrencies([eur, gbp]));
  await fixture.whenStable();
  // The cast gets past the protected modifier.
  expect((fixture.componentInstance as any).selected()).toEqual(expected);
  expect(select.mock.calls).toEqual(reportCount ? [[expected]] : []);
});

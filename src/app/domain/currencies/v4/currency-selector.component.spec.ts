/*
 * Drives the currency selector through its inputs and its input element, and compares the values
 * it emits, in order, with what the field shows. The `open` helper fills the store, creates the
 * component and returns functions that change inputs, type or select. After a change has settled,
 * the values emitted since the previous check are handed back, so each expectation covers one
 * step.
 */
import { TestBed } from '@angular/core/testing';
import { Store } from '@ngrx/store';

import { SetCurrencies } from '@app/domain/currencies/currencies.action';
import type { Currency } from '@app/domain/currencies/currency';
import { CurrencySelectorComponent } from './currency-selector.component';

const currencies = ['GBP', 'USD', 'EUR'].map((currencyName, index) => ({ id: index + 1, currencyName }) as Currency);

describe('the field for an amount and its currency', () => {
  async function open(inputs: object) {
    TestBed.inject(Store).dispatch(SetCurrencies(currencies));
    const fixture = TestBed.createComponent(CurrencySelectorComponent);
    const emitted: unknown[] = [];
    const { onAmountInput, isInputValid, onCurrencyNameSelected } = fixture.componentInstance;
    // Subscribed before the first inputs are set, because outputs don't replay earlier values. The
    // output for the currency's ID is left out, so a selection is recorded once, as its code.
    for (const output of [onAmountInput, isInputValid, onCurrencyNameSelected])
      output.subscribe((value: unknown) => emitted.push(value));
    const setInputs = async (changes: object) => {
      for (const [name, value] of Object.entries(changes)) fixture.componentRef.setInput(name, value);
      await fixture.whenStable();
      // `splice(0)` empties the array as it returns its content, so `[]` means that nothing was
      // emitted since the last call.
      return emitted.splice(0);
    };
    const first = await setInputs({ label: 'You send', inputId: 'sent', ...inputs });
    const field = (fixture.nativeElement as HTMLElement).querySelector<HTMLInputElement>('#sent')!;
    const type = async (text: string) => {
      field.value = text;
      field.dispatchEvent(new Event('input', { bubbles: true }));
      // No input changes here. The call waits for the component to settle and collects what typing
      // emitted.
      return setInputs({});
    };
    const component = fixture.componentInstance;
    const select = (code: string) =>
      component['selectCurrency'](currencies.find(({ currencyName }) => currencyName === code)!);
    const shownCurrency = () => component['selected']()?.currencyName;
    return { first, field, setInputs, type, select, shownCurrency };
  }

  it('treats values set by the host like user input', async () => {
    const { first, field, setInputs } = await open({ amount: 1234.5, defaultCurrency: 'USD', formattedAmount: true });
    expect([first, field.value]).toEqual([['USD', '1,234.50', true], '1,234.50']);
    // Zero becomes an empty text, and the component's effect skips falsy amounts, so nothing is
    // emitted.
    expect(await setInputs({ amount: 0 })).toEqual([]);
    expect(await setInputs({ defaultCurrency: 'EUR' })).toEqual(['EUR']);
  });

  it('does not report changes that the host handles itself', async () => {
    const handledByHost = { handleAmountChanges: false, handleCurrencyChanges: false };
    const { first, field, setInputs } = await open({ amount: '5', ...handledByHost });
    // GBP is still reported once: the first currency is emitted even if `handleCurrencyChanges` is
    // off.
    expect([first, field.value]).toEqual([['GBP'], '5']);
    expect(await setInputs({ amount: '6', defaultCurrency: 'EUR' })).toEqual([]);
  });

  it('keeps the selected currency if the currencies are reloaded', async () => {
    const { setInputs, select, shownCurrency } = await open({});
    select('USD');
    expect([await setInputs({}), shownCurrency()]).toEqual([['USD'], 'USD']);
    // The copies are new objects with the same IDs. A comparison by reference would reset the
    // selection to GBP here.
    TestBed.inject(Store).dispatch(SetCurrencies(currencies.map((currency) => ({ ...currency }))));
    expect([await setInputs({}), shownCurrency()]).toEqual([[], 'USD']);
  });

  it('marks an invalid amount', async () => {
    const { field, type } = await open({});
    expect([await type('0'), field.getAttribute('aria-invalid')]).toEqual([['0', false], 'true']);
    expect([await type('0.5'), field.getAttribute('aria-invalid')]).toEqual([['0.5', true], null]);
  });
});

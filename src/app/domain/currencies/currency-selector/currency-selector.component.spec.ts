/*
 * Drives the selector through the page as a user would: open it with the button, type, then pick
 * an option. The search field and options are looked up in the whole document, because the list
 * opens in an overlay outside the fixture's element. After each action a test waits for the
 * fixture to settle before it reads the result.
 */
import { ComponentFixture, TestBed } from '@angular/core/testing';

import type { Currency } from '@app/domain/currencies/currency';
import { CurrencySelectorComponent } from './currency-selector.component';

/**
 * PLN has no country, so "zlo" can match only its English name, "Polish Zloty".
 */
const currencies: Currency[] = [
  { id: 1, currencyName: 'GBP', countryName: 'United Kingdom' },
  { id: 2, currencyName: 'USD', countryName: 'United States' },
  { id: 3, currencyName: 'PLN' },
  { id: 4, currencyName: 'AUD', countryName: 'Australia' },
];

describe('the currency selector', () => {
  let fixture: ComponentFixture<CurrencySelectorComponent>;
  const picked = vi.fn();
  const toggle = () => fixture.nativeElement.querySelector('button') as HTMLButtonElement;
  const search = () => document.querySelector<HTMLInputElement>('[aria-label="Search currencies"]');
  const offered = () => [...document.querySelectorAll('[role=option] b')].map((code) => code.textContent);

  beforeEach(async () => {
    // All tests share this spy, so calls left from one would count in the next.
    picked.mockReset();
    fixture = TestBed.createComponent(CurrencySelectorComponent);
    fixture.componentInstance.onClick.subscribe(picked);
    fixture.componentRef.setInput('currencies', currencies);
    fixture.componentRef.setInput('activeCurrency', currencies[0]);
    await fixture.whenStable();
  });

  async function type(text: string): Promise<void> {
    search()!.value = text;
    // Setting the value from code fires no event, so the field learns of the text through this
    // one.
    search()!.dispatchEvent(new Event('input', { bubbles: true }));
    await fixture.whenStable();
  }

  it('searches by code, name or country, ignoring case', async () => {
    toggle().click();
    await fixture.whenStable();
    expect(offered()).toEqual(['GBP', 'USD', 'PLN', 'AUD']);
    // "uS" is in USD and in "Australia"; "d k" spans the two words of "United Kingdom", so a space
    // inside the text counts.
    for (const [text, codes] of [
      ['uS', ['USD', 'AUD']],
      ['d k', ['GBP']],
      ['zlo', ['PLN']],
      ['xyz', []],
    ] as const) {
      await type(text);
      expect(offered()).toEqual(codes);
    }
  });

  it('emits the selected currency, closes, and offers all when it opens again', async () => {
    toggle().click();
    await fixture.whenStable();
    await type('united');
    // "united" leaves GBP and USD, so index 1 is USD.
    document.querySelectorAll<HTMLElement>('[role=option]')[1].click();
    await fixture.whenStable();
    expect(picked.mock.calls).toEqual([[currencies[1]]]);
    // `toEqual` would accept a copy; this requires the very object that was passed in.
    expect(picked.mock.calls[0][0]).toBe(currencies[1]);
    expect(search()).toBeNull();
    toggle().click();
    await fixture.whenStable();
    expect([search()!.value, offered()]).toEqual(['', ['GBP', 'USD', 'PLN', 'AUD']]);
  });

  it('stays closed while it is disabled', async () => {
    fixture.componentRef.setInput('disableCurrencySelectors', true);
    await fixture.whenStable();
    toggle().click();
    await fixture.whenStable();
    expect(search()).toBeNull();
  });
});

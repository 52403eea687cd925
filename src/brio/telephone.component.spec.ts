/*
 * Tests the telephone field from outside: inputs are set as a host would, text arrives through DOM
 * events, and the results are read from `value`, the shown dial code and the field. The helpers
 * wait until the fixture is stable, because the field's text is written by an effect.
 */
import { ComponentFixture, TestBed } from '@angular/core/testing';

import { BrioTelephoneComponent } from './telephone.component';

/**
 * Canada and the United States share `+1`, and Canada comes first, so a lookup by code alone would
 * choose Canada.
 */
const countries = [
  { name: 'Canada', code: '+1' },
  { name: 'France', code: '+33' },
  { name: 'Italy', code: '+39' },
  { name: 'United Kingdom', code: '+44' },
  { name: 'United States', code: '+1' },
];

describe('BrioTelephoneComponent', () => {
  let fixture: ComponentFixture<BrioTelephoneComponent>;
  let field: HTMLInputElement;

  beforeEach(async () => {
    fixture = TestBed.createComponent(BrioTelephoneComponent);
    fixture.componentRef.setInput('label', 'Mobile phone');
    fixture.componentRef.setInput('countries', countries);
    // The component loads this on its own, later.
    await import('./telephone-format');
    await fixture.whenStable();
    field = fixture.nativeElement.querySelector('input[type=tel]');
  });

  async function set(inputs: Record<string, string>): Promise<void> {
    Object.entries(inputs).forEach(([name, value]) => fixture.componentRef.setInput(name, value));
    await fixture.whenStable();
  }

  async function type(text: string): Promise<void> {
    // Like a real edit, the text is in the field before the event, as the handler reads
    // `field.value`.
    field.value = text;
    field.dispatchEvent(new Event('input', { bubbles: true }));
    await fixture.whenStable();
  }

  async function leave(): Promise<void> {
    // Unlike `blur`, `focusout` bubbles, which the listener on the surrounding frame needs.
    field.dispatchEvent(new FocusEvent('focusout', { bubbles: true }));
    await fixture.whenStable();
  }

  const value = () => fixture.componentInstance.value();
  const code = () => fixture.nativeElement.querySelector('.ng-value')?.textContent.trim();

  it('splits a value into dial code and number', async () => {
    await set({ value: '+44-7911123456' });
    expect([code(), field.value]).toEqual(['+44', '7911 123456']);
    // An empty value has no dial code, so the country chosen last stays selected.
    await set({ value: '' });
    expect([code(), field.value]).toEqual(['+44', '']);
  });

  // The leading 0 is dropped for the United Kingdom but belongs to the number in Italy. `12` is
  // too short to be a possible number, so it stays as typed.
  it.each([
    { country: 'United Kingdom', typed: '7911123456', expected: '+44-7911123456' },
    { country: 'United Kingdom', typed: '07911 123456', expected: '+44-7911123456' },
    { country: 'Italy', typed: '0612345678', expected: '+39-0612345678' },
    { country: 'United States', typed: '(212) 343-3355', expected: '+1-2123433355' },
    { country: 'United Kingdom', typed: '12', expected: '+44-12' },
  ])('makes $expected from $typed', async ({ country, typed, expected }) => {
    await set({ country });
    await type(typed);
    await leave();
    expect(value()).toBe(expected);
  });

  it('also removes the 0 after browser autofill, which does not leave the field', async () => {
    await set({ country: 'United Kingdom' });
    await type('02079460958');
    // `change` finishes the number synchronously, so the value can be checked without waiting.
    field.dispatchEvent(new Event('change', { bubbles: true }));
    expect(value()).toBe('+44-2079460958');
  });

  it('follows the country until a number is typed, which keeps its dial code', async () => {
    await set({ country: 'United Kingdom' });
    await set({ country: 'France' });
    expect([value(), code()]).toEqual(['', '+33']);
    await type('612345678');
    // There is a number by now, so the new default country is ignored.
    await set({ country: 'Italy' });
    expect([value(), code()]).toEqual(['+33-612345678', '+33']);
  });

  it('keeps the dial code of a number whose country is not offered, or only set later', async () => {
    // No listed country has `+7`, so none is selected, and the code has to come from the value
    // itself.
    await set({ value: '+7-9001234567' });
    await type('9001234568');
    expect(value()).toBe('+7-9001234568');
    await set({ country: 'France' });
    expect(value()).toBe('+7-9001234568');
  });

  it.each([
    { pasted: '+33 6 12 34 56 78', expected: '+33-612345678' },
    { pasted: '0044 (0)7911 123456', expected: '+44-7911123456' },
  ])('recognises the country of a pasted $pasted', async ({ pasted, expected }) => {
    const event = new Event('paste', { bubbles: true, cancelable: true });
    // A plain event has no clipboard, so one is attached that offers just the method that `paste`
    // calls.
    field.dispatchEvent(Object.assign(event, { clipboardData: { getData: () => pasted } }));
    await fixture.whenStable();
    expect([value(), code()]).toEqual([expected, expected.split('-')[0]]);
  });
});

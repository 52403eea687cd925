/*
 * Checks how the amount field turns typed, pasted and given text into a value, and when it shows
 * an error. The tests drive the real input element with DOM events and compare three things: the
 * value, the text in the field and the shown error. The value can be empty while the field still
 * shows what was typed, so the two are always checked apart.
 */
import { TestBed } from '@angular/core/testing';

import { BrioAmountInputComponent } from './amount-input.component';

describe('BrioAmountInputComponent', () => {
  async function open(inputs: object) {
    const fixture = TestBed.createComponent(BrioAmountInputComponent);
    // The test's own inputs come last and override these defaults.
    for (const [name, value] of Object.entries({ label: 'You send', decimals: 2, ...inputs }))
      fixture.componentRef.setInput(name, value);
    await fixture.whenStable();
    const field: HTMLInputElement = fixture.nativeElement.querySelector('input');
    return { fixture, field, value: fixture.componentInstance.value };
  }

  // `shown` defaults to the value and `reason` to no error; whatever else a row has, such as
  // `decimals`, is passed to the component as an input. In `1 000,50` the comma is the decimal
  // sign, which gives `1,000.50`. `1.234` has three decimals where two are allowed, so the value
  // is empty but the text stays for the user to correct.
  it.each([
    { typed: '1234567.89', value: '1,234,567.89' },
    { typed: '£ 12,500.5', value: '12,500.5' },
    { typed: '1 000,50', value: '1,000.50' },
    { typed: 'all of it', value: '' },
    { typed: '1.234', value: '', shown: '1.234', reason: 'Enter no more than 2 decimals.' },
    { typed: '-12.34', value: '', shown: '-12.34', reason: 'Enter 0 or more.' },
    { typed: '1500.75', decimals: 0, value: '', shown: '1,500.75', reason: 'Enter a whole number.' },
    { typed: '1,1655', decimals: 'any', value: '1.1655', shown: '1,1655' },
  ])('holds "$value" when "$typed" is entered', async ({ typed, value, shown = value, reason = '', ...inputs }) => {
    const { fixture, field, value: actual } = await open(inputs);
    field.value = typed;
    field.dispatchEvent(new Event('input', { bubbles: true }));
    // Leaving the field brings up the error and the final formatting.
    field.dispatchEvent(new Event('blur'));
    await fixture.whenStable();
    expect([actual(), field.value, fixture.componentInstance.shownError()]).toEqual([value, shown, reason]);
  });

  it('asks for an amount once the user leaves the field, but not when they go on to choose the currency', async () => {
    const { fixture, field } = await open({ required: true, error: { required: 'Enter an amount.' } });
    const leaveFor = async (relatedTarget: Element | null) => {
      field.dispatchEvent(new FocusEvent('blur', { relatedTarget }));
      await fixture.whenStable();
      return fixture.componentInstance.shownError();
    };
    // The label lies inside the component and stands in for the currency choice here: focus that
    // moves within the component doesn't count as leaving.
    expect(await leaveFor(fixture.nativeElement.querySelector('label'))).toBe('');
    expect(await leaveFor(null)).toBe('Enter an amount.');
  });

  it('reports a pasted text that is not an amount, until the value changes', async () => {
    const { fixture, field, value } = await open({ value: '750.00' });
    const event = new Event('paste', { bubbles: true, cancelable: true });
    // The clipboard data is attached by hand, with just the `getData` method that the component
    // calls.
    field.dispatchEvent(Object.assign(event, { clipboardData: { getData: () => '1e5' } }));
    await fixture.whenStable();
    const { shownError } = fixture.componentInstance;
    // The component cancels the browser's own paste and empties the field, so the message is the
    // only place where the refused text still appears. The old 750.00 is gone too.
    expect([event.defaultPrevented, value(), field.value, shownError()]).toEqual([
      true,
      '',
      '',
      '“1e5” is not an amount.',
    ]);
    field.value = '100';
    field.dispatchEvent(new Event('input', { bubbles: true }));
    await fixture.whenStable();
    expect([value(), shownError()]).toEqual(['100', '']);

    // Pastes again to bring the message back, then clears it the other way: by a new value from
    // the parent instead of by typing.
    field.dispatchEvent(Object.assign(event, { clipboardData: { getData: () => '1e5' } }));
    fixture.componentRef.setInput('value', '250.00');
    await fixture.whenStable();
    expect([field.value, shownError()]).toEqual(['250.00', '']);
  });

  it('pads the decimals of a given amount, but not of one being typed', async () => {
    const { fixture, field, value } = await open({ value: '1000.5' });
    expect(field.value).toBe('1,000.50');
    field.value = '2000.5';
    field.dispatchEvent(new Event('input', { bubbles: true }));
    // Imitates a parent that writes the typed value straight back. Padding it to `2,000.50` at
    // this point would change the text under the user's cursor.
    fixture.componentRef.setInput('value', '2000.5');
    await fixture.whenStable();
    expect([value(), field.value]).toEqual(['2000.5', '2,000.5']);
  });

  it('rejects an amount with cents while the currency has none', async () => {
    const { fixture, field, value } = await open({ value: '1,000.50' });
    fixture.componentRef.setInput('decimals', 0);
    await fixture.whenStable();
    // The value is emptied but the text is kept, so that switching back to two decimals below can
    // restore the amount without typing it again.
    expect([value(), field.value]).toEqual(['', '1,000.50']);
    fixture.componentRef.setInput('decimals', 2);
    await fixture.whenStable();
    expect([value(), field.value]).toEqual(['1,000.50', '1,000.50']);
  });
});

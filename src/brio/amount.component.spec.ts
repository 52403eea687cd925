/*
 * Renders the amount with several inputs and compares the trimmed text, with its sign and currency
 * code.
 */
import { TestBed } from '@angular/core/testing';

import { BrioAmountComponent } from './amount.component';

describe('BrioAmountComponent', () => {
  // A minus sign already in the text is replaced, not doubled, and a missing amount stays a plain
  // dash even with a direction.
  it.each([
    [{ text: '12,500.00', code: 'GBP' }, '12,500.00 GBP'],
    [{ text: '6,480.50', code: 'EUR', direction: 'out' }, '−6,480.50 EUR'],
    [{ text: '-6,480.50', direction: 'out' }, '−6,480.50'],
    [{ text: '18,250.00', direction: 'in' }, '+18,250.00'],
    [{ text: null, direction: 'in' }, '-'],
  ])('shows %o as "%s"', async (inputs, shown) => {
    const fixture = TestBed.createComponent(BrioAmountComponent);
    Object.entries(inputs).forEach(([name, value]) => fixture.componentRef.setInput(name, value));
    await fixture.whenStable();
    expect(fixture.nativeElement.textContent.trim()).toBe(shown);
  });
});

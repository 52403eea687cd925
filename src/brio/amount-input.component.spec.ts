import { TestBed } from '@angular/core/testing';

import { BrioAmountInputComponent } from './amount-input.component';

describe('BrioAmountInputComponent', () => {
  it.each([
    { typed: '1234567.891', decimals: 2, expected: '1,234,567.89' },
    { typed: '£ 12,500.5', decimals: 2, expected: '12,500.5' },
    { typed: '1500.75', decimals: 0, expected: '1,500' },
    { typed: '-12.3456', decimals: 3, expected: '12.345' },
    { typed: '1 000,50', decimals: 2, expected: '1,000.50' },
    { typed: 'all of it', decimals: 2, expected: '' },
  ])('holds "$expected" when "$typed" is entered with $decimals decimals', async ({ typed, decimals, expected }) => {
    const fixture = TestBed.createComponent(BrioAmountInputComponent);
    fixture.componentRef.setInput('label', 'You send');
    fixture.componentRef.setInput('decimals', decimals);
    await fixture.whenStable();
    const field: HTMLInputElement = fixture.nativeElement.querySelector('input');
    field.value = typed;
    field.dispatchEvent(new Event('input', { bubbles: true }));
    await fixture.whenStable();
    expect([fixture.componentInstance.value(), field.value]).toEqual([expected, expected]);
  });
});

/*
 * Runs the range field through its real calendar with the clock held at 16 June 2026. `show`
 * creates the field and returns helpers that open the dialog and click its buttons, and the tests
 * then compare the model value, the field's text and the dialog's marked buttons. `open` has to
 * come before `clickButton`, which searches the open dialog.
 */
import { TestBed } from '@angular/core/testing';

import { BrioDateRangeComponent } from './date-range.component';

describe('BrioDateRangeComponent', () => {
  // Replaces only `Date`, so real timers still drive `vi.waitFor` and rendering. Months count from
  // 0, so 5 is June. The hour of 10 shows that the presets cut the time off.
  beforeEach(() => vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 5, 16, 10) }));
  afterEach(() => vi.useRealTimers());

  async function show() {
    const fixture = TestBed.createComponent(BrioDateRangeComponent);
    fixture.componentRef.setInput('label', 'Dates');
    await fixture.whenStable();
    const open = async () => {
      fixture.nativeElement.querySelector('button').click();
      // The calendar's code has to load first.
      await vi.waitFor(() => expect(document.querySelector('mat-month-view')).not.toBeNull(), { timeout: 15_000 });
    };
    // Searches the whole document, because the overlay is rendered outside the fixture. The text
    // must match exactly, so "3" doesn't hit "13" or "30".
    const clickButton = async (text: string) => {
      const buttons = [...document.querySelectorAll<HTMLElement>('[role=dialog] button')];
      buttons.find((button) => button.textContent.trim() === text)!.click();
      await fixture.whenStable();
    };
    return {
      fixture,
      range: fixture.componentInstance,
      field: fixture.nativeElement.querySelector('input'),
      open,
      clickButton,
    };
  }

  // Presets count back from today: 16 June less 7 days is 9 June, and less 30 days is 17 May.
  // "Today" starts and ends on one day, which is written once.
  it.each([
    { name: 'Today', text: '16 Jun 2026' },
    { name: 'This Week', text: '09 Jun 2026 to 16 Jun 2026' },
    { name: 'This Month', text: '17 May 2026 to 16 Jun 2026' },
  ])('applies the preset "$name"', async ({ name, text }) => {
    const { range, field, open, clickButton } = await show();
    await open();
    await clickButton(name);
    expect(field.value).toBe(text);
    expect(range.value().to).toEqual(new Date(2026, 5, 16));
    expect(document.querySelector('[role=dialog]')).toBeNull();
  });

  it('highlights the default range while none is selected', async () => {
    const { fixture, open } = await show();
    fixture.componentRef.setInput('defaultRange', { from: new Date(2026, 4, 17), to: new Date(2026, 5, 16) });
    await open();
    const marked = document.querySelectorAll('[role=dialog] [aria-pressed=true]');
    // The preset counts as active because its range formats to the same text as the default range.
    expect([...marked].map(({ textContent }) => textContent!.trim())).toEqual(['This Month', '16']);
  });

  it('accepts two clicked days in either order, and changes nothing before the second', async () => {
    const { range, open, clickButton } = await show();
    await open();
    await clickButton('12');
    // The first click is kept apart from the value, so the model still holds the empty range here.
    expect(range.value()).toEqual({ from: null, to: null });
    await clickButton('3');
    expect(range.value()).toEqual({ from: new Date(2026, 5, 3), to: new Date(2026, 5, 12) });
  });

  it('accepts typed dates', async () => {
    const { fixture, range, field } = await show();
    field.value = '3/6/2026 - 12 October 2026';
    field.dispatchEvent(new Event('input'));
    field.dispatchEvent(new Event('blur'));
    await fixture.whenStable();
    expect(range.value()).toEqual({ from: new Date(2026, 5, 3), to: new Date(2026, 9, 12) });
    expect(field.value).toBe('03 Jun 2026 to 12 Oct 2026');
  });
});

/*
 * Tests the single date field inside a host that binds it with `ngModel`, so that parsing,
 * validation and the form control work together. `type` sends input without leaving the field, and
 * `leave` sends the blur. The tests keep these steps apart because the model follows the typing,
 * while the tidy format and the error are checked after the blur.
 */
import { Component, signal } from '@angular/core';
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { FormsModule, NgModel } from '@angular/forms';
import { DateAdapter, MAT_DATE_FORMATS } from '@angular/material/core';
import { By } from '@angular/platform-browser';

import { BrioDateAdapter } from './date-adapter';
import { BrioDateComponent } from './date.component';

@Component({
  imports: [BrioDateComponent, FormsModule],
  template: `<br-date label="Due date" [min]="min()" [(ngModel)]="due" />`,
})
class HostComponent {
  /**
   * Starts without a limit, so the initial date is valid until a test sets one.
   */
  readonly min = signal<Date | null>(null);
  /**
   * 31 January is the date that unreadable input must leave in place.
   */
  readonly due = signal<Date | null>(new Date(2026, 0, 31));
}

describe('BrioDateComponent', () => {
  const field = (fixture: ComponentFixture<unknown>) =>
    fixture.nativeElement.querySelector('input') as HTMLInputElement;
  const message = (fixture: ComponentFixture<unknown>) =>
    fixture.nativeElement.querySelector('[aria-live]').textContent.trim() as string;

  async function show() {
    const fixture = TestBed.createComponent(HostComponent);
    await fixture.whenStable();
    return fixture;
  }

  // Waits for the fixture to settle, so the model can be checked right after, with the field still
  // being edited.
  async function type(fixture: ComponentFixture<unknown>, text: string): Promise<void> {
    field(fixture).value = text;
    field(fixture).dispatchEvent(new Event('input'));
    await fixture.whenStable();
  }

  async function leave(fixture: ComponentFixture<unknown>): Promise<void> {
    field(fixture).dispatchEvent(new Event('blur'));
    await fixture.whenStable();
  }

  // All five texts mean 5 March. "5/3/2026" is the telling one, since reading the month first
  // would give 3 May.
  it.each(['5/3/2026', '05.03.2026', '5 March 2026', '05-mar-2026', ' 05 Mar 2026 '])(
    'reads "%s" with the day first',
    async (text) => {
      const fixture = await show();
      await type(fixture, text);
      expect(fixture.componentInstance.due()).toEqual(new Date(2026, 2, 5));
      // The text stays as typed until the blur, so that it doesn't change under the user's cursor.
      expect(field(fixture).value).toBe(text);
      await leave(fixture);
      expect(field(fixture).value).toBe('05 Mar 2026');
    },
  );

  // There is no month 13 and no 31 February, a year needs four digits, and words aren't dates.
  // None of them may roll over to a neighbouring date or clear the model.
  it.each(['3/13/2026', '31/2/2026', '5/3/26', 'tomorrow'])(
    'reports "%s" as unreadable, and keeps the previous date',
    async (text) => {
      const fixture = await show();
      await type(fixture, text);
      expect(fixture.componentInstance.due()).toEqual(new Date(2026, 0, 31));
      await leave(fixture);
      expect(fixture.componentInstance.due()).toEqual(new Date(2026, 0, 31));
      // The faulty text remains in the field for correction, although the model still holds 31
      // January.
      expect([field(fixture).value, field(fixture).ariaInvalid]).toEqual([text, 'true']);
      expect(message(fixture)).toContain('Enter a date like');
    },
  );

  it('does not submit the form with the first Enter while its calendar is open', async () => {
    const fixture = await show();
    const pressEnter = () =>
      field(fixture).dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', cancelable: true }));
    field(fixture).click();
    await type(fixture, '5/3/2026');
    // `dispatchEvent` returns false if a listener prevented the default action. The first Enter is
    // therefore swallowed, and the second is left to the browser, which would submit a form.
    expect([pressEnter(), pressEnter()]).toEqual([false, true]);
    await fixture.whenStable();
    expect(field(fixture).value).toBe('05 Mar 2026');
  });

  it('enforces its limits, also after they change', async () => {
    const fixture = await show();
    // `NgModel` sits on the same element as the date field, so its injector provides it. Its
    // control shows what a surrounding form would see.
    const { control } = fixture.debugElement.query(By.directive(BrioDateComponent)).injector.get(NgModel);
    expect(control.valid).toBe(true);
    // The date stays at 31 January, and only the limit moves past it. The control must be
    // validated again without any input.
    fixture.componentInstance.min.set(new Date(2026, 1, 1));
    await fixture.whenStable();
    await leave(fixture);
    expect([control.valid, message(fixture)]).toEqual([false, 'Choose 01 Feb 2026 or later.']);
  });

  it("formats dates with the application's adapter", async () => {
    // Returns a fixed text whatever the date, so it can only appear in the field if the provided
    // adapter did the formatting.
    class SlashAdapter extends BrioDateAdapter {
      override format = () => '31/01/2026';
    }
    // Has to run before `show`, as TestBed accepts no more providers once a component has been
    // created.
    TestBed.configureTestingModule({
      providers: [
        { provide: DateAdapter, useFactory: () => new SlashAdapter() },
        { provide: MAT_DATE_FORMATS, useValue: { parse: {}, display: {} } },
      ],
    });
    expect(field(await show()).value).toBe('31/01/2026');
  });
});

/*
 * Fits the shared date control to a value of one day or null. The base class supplies the adapter
 * and the closing of the calendar, while the methods here translate between the value and a list
 * of days.
 */
import { CdkTrapFocus } from '@angular/cdk/a11y';
import { OverlayModule } from '@angular/cdk/overlay';
import { Component, model } from '@angular/core';

import { BrioButtonDirective } from './button.directive';
import { BrioCalendarComponent } from './calendar.component';
import { BrioDateControl, provideDateControl } from './date-control';
import { BrioFieldComponent } from './field.component';
import { BrioIconComponent } from './icon.component';

/** A field for a date, typed with the day first or picked in a calendar. */
@Component({
  selector: 'br-date',
  imports: [
    BrioButtonDirective,
    BrioCalendarComponent,
    BrioFieldComponent,
    BrioIconComponent,
    CdkTrapFocus,
    OverlayModule,
  ],
  providers: [provideDateControl(() => BrioDateComponent)],
  host: { class: 'block' },
  templateUrl: './date.component.html',
})
export class BrioDateComponent extends BrioDateControl<Date | null> {
  readonly value = model<Date | null>(null);
  protected readonly highlighted = this.value;

  /**
   * An invalid date gives an empty list, just like null.
   */
  protected daysOf(value: Date | null): Date[] {
    return this.dateAdapter.getValidDateOrNull(value) ? [value!] : [];
  }

  /**
   * No days give null, the empty value. Two days, such as 3 and 12 June, give undefined, which
   * marks them as no acceptable value.
   */
  protected valueOfDays(days: Date[]): Date | null | undefined {
    return days.length > 1 ? undefined : (days[0] ?? null);
  }

  /**
   * A null day is ignored, so the value stays and the calendar isn't closed from here.
   */
  protected pick(day: Date | null): void {
    if (day) this.selectAndClose(day);
  }
}

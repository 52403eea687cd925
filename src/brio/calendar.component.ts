import {
  Component,
  ViewEncapsulation,
  afterRenderEffect,
  computed,
  inject,
  input,
  output,
  untracked,
  viewChild,
} from '@angular/core';
import { DateAdapter } from '@angular/material/core';
import {
  DateRange,
  DefaultMatCalendarRangeStrategy,
  MAT_DATE_RANGE_SELECTION_STRATEGY,
  MatCalendar,
} from '@angular/material/datepicker';

import { BrioCalendarHeaderComponent } from './calendar-header.component';
import type { BrioDateRange } from './date-range.component';

/** Highlights the days between the first click and the pointer. Ranges are clicked, not dragged. */
class ClickedRangeStrategy extends DefaultMatCalendarRangeStrategy<Date> {
  override createDrag(): null {
    return null;
  }
}

/** The calendar of the date fields, loaded when the first of them is opened. */
@Component({
  selector: 'br-calendar',
  imports: [MatCalendar],
  providers: [
    { provide: MAT_DATE_RANGE_SELECTION_STRATEGY, useFactory: () => new ClickedRangeStrategy(inject(DateAdapter)) },
  ],
  encapsulation: ViewEncapsulation.None,
  styleUrl: './calendar.component.css',
  host: { class: 'block w-72 p-3' },
  template: `
    <mat-calendar
      [headerComponent]="header"
      [startAt]="startAt()"
      [selected]="selected()"
      [minDate]="min()"
      [maxDate]="max()"
      (selectedChange)="picked.emit($event)"
    />
  `,
})
export class BrioCalendarComponent {
  readonly value = input.required<Date | BrioDateRange | null>();
  readonly min = input<Date | null>(null);
  readonly max = input<Date | null>(null);
  /** Whether the calendar takes the focus, now or later. It mustn't while the user is typing. */
  readonly takesFocus = input.required<boolean>();
  readonly picked = output<Date | null>();

  protected readonly header = BrioCalendarHeaderComponent;
  protected readonly selected = computed(() => {
    const value = this.value();
    return value && 'from' in value ? new DateRange(value.from, value.to) : value;
  });
  protected readonly startAt = computed(() => {
    const value = this.value();
    return value && 'from' in value ? value.to : value;
  });
  private readonly calendar = viewChild.required(MatCalendar);

  constructor() {
    afterRenderEffect(() => {
      const [calendar, takesFocus] = [this.calendar(), this.takesFocus()];
      if (takesFocus) untracked(() => calendar.focusActiveCell());
    });
  }
}

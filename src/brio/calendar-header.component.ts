/*
 * Replaces the template of Material's calendar header but keeps its logic: the labels, the enabled
 * states and the click handlers are inherited. The middle button shows the period as its name and
 * gives its purpose as a description, and its arrow turns around outside the month view.
 */
import { Component } from '@angular/core';
import { MatCalendarHeader } from '@angular/material/datepicker';

import { BrioIconButtonComponent } from './icon-button.component';
import { BrioIconComponent } from './icon.component';

/** The month, with buttons for the previous and the next one. A click on its name leads to the years. */
@Component({
  selector: 'br-calendar-header',
  imports: [BrioIconButtonComponent, BrioIconComponent],
  host: { class: 'mb-1 flex items-center' },
  template: `
    <br-icon-button
      icon="chevron_left"
      size="sm"
      [label]="prevButtonLabel"
      [disabled]="!previousEnabled()"
      (onClick)="previousClicked()"
    />
    <button
      type="button"
      class="mx-auto flex h-control-sm items-center rounded-md pl-2.5 font-bold hover:bg-sunken"
      [attr.aria-description]="periodButtonLabel"
      (click)="currentPeriodClicked()"
    >
      <span aria-live="polite">{{ period() }}</span>
      <br-icon name="arrow_drop_down" class="text-ink-soft" [class.rotate-180]="calendar.currentView !== 'month'" />
    </button>
    <br-icon-button
      icon="chevron_right"
      size="sm"
      [label]="nextButtonLabel"
      [disabled]="!nextEnabled()"
      (onClick)="nextClicked()"
    />
  `,
})
export class BrioCalendarHeaderComponent extends MatCalendarHeader<Date> {
  /**
   * In the month view this gives the month and year in English, such as March 2024, and in the
   * other views the inherited text. It calls a method of the native Date, so the calendar's dates
   * have to be of that type.
   */
  protected period(): string {
    const { activeDate, currentView } = this.calendar;
    return currentView === 'month'
      ? activeDate.toLocaleDateString('en', { month: 'long', year: 'numeric' })
      : this.periodButtonText;
  }
}

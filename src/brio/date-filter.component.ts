/*
 * Reuses the range field with its calendar, presets and template, and changes a single flag and
 * the host's layout class. Values, typing and picking are all inherited, so a change to the parent
 * class reaches this filter too.
 */
import { CdkTrapFocus } from '@angular/cdk/a11y';
import { OverlayModule } from '@angular/cdk/overlay';
import { Component } from '@angular/core';

import { BrioButtonDirective } from './button.directive';
import { BrioCalendarComponent } from './calendar.component';
import { provideDateControl } from './date-control';
import { BrioDateRangeComponent } from './date-range.component';
import { BrioFieldComponent } from './field.component';
import { BrioIconComponent } from './icon.component';

/** Filters a list by a range of days, and turns teal when set. `placeholder` says what applies otherwise. */
@Component({
  selector: 'br-date-filter',
  imports: [
    BrioButtonDirective,
    BrioCalendarComponent,
    BrioFieldComponent,
    BrioIconComponent,
    CdkTrapFocus,
    OverlayModule,
  ],
  providers: [provideDateControl(() => BrioDateFilterComponent)],
  host: { class: 'block shrink-0' },
  templateUrl: './date.component.html',
})
export class BrioDateFilterComponent extends BrioDateRangeComponent {
  /**
   * Read when a preset is clicked: if the field already shows that preset's range, the click
   * selects the empty range instead. Clicking "Today" twice thus leaves `from` and `to` null.
   */
  protected override readonly isFilter = true;
}

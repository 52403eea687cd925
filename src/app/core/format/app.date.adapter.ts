/*
 * Gives date inputs a numeric format and other displays a plain date text, with the adapter and
 * the format table tied together by the marker 'input'.
 */
import type { MatDateFormats } from '@angular/material/core';

import { BrioDateAdapter } from '@brio/date-adapter';

/** Dates in figures, day first, shown and typed alike: "05/03/2024". */
export class AppDateAdapter extends BrioDateAdapter {
  /**
   * If the marker changes only here or only in `dateInput`, inputs fall back to `toDateString`.
   */
  override format(date: Date, displayFormat: object | string): string {
    return displayFormat === 'input' ? super.format(date, 'dd/MM/y') : date.toDateString();
  }
}

export const APP_DATE_FORMATS: MatDateFormats = {
  parse: { dateInput: { month: 'short', year: 'numeric', day: 'numeric' } },
  display: {
    dateInput: 'input',
    monthYearLabel: { year: 'numeric', month: 'numeric' },
    dateA11yLabel: { year: 'numeric', month: 'long', day: 'numeric' },
    monthYearA11yLabel: { year: 'numeric', month: 'long' },
  },
};

import { Pipe, PipeTransform } from '@angular/core';

import { type Amount, digitsOf } from '@app/core/format/amount';

/** The digits and points of an amount, or `undefined` if it's missing. */
@Pipe({ name: 'stripForDecimal' })
export class StripForDecimalPipe implements PipeTransform {
  transform(value: Amount, _fallback?: unknown): string | undefined {
    return value === null || value === undefined ? undefined : digitsOf(value);
  }
}

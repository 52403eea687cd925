/*
 * Lets templates format an amount through `fixed`, with no decimals unless told otherwise.
 */
import { Pipe, PipeTransform } from '@angular/core';

import { type Amount, fixed } from '@app/core/format/amount';

@Pipe({ name: 'fixed' })
export class ToFixedPipe implements PipeTransform {
  transform(value: Amount, decimals = 0): string {
    return fixed(value, decimals);
  }
}

import { Pipe, PipeTransform } from '@angular/core';

import { type Amount, fixed } from '@app/core/format/amount';

/** An amount with two decimals, without code or symbol. */
@Pipe({ name: 'formatAmount' })
export class FormatAmountPipe implements PipeTransform {
  transform(value: Amount, _fallback?: unknown): string {
    return fixed(value);
  }
}

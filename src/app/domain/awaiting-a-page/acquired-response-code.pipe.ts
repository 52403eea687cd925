/*
 * Looks up a card response code in acquiredResponse, giving undefined for a code that the table
 * lacks.
 */
import { Pipe, PipeTransform } from '@angular/core';

import { acquiredResponse } from '@app/domain/cards/acquired.response';

@Pipe({ name: 'acquiredResponseCode' })
export class AcquiredResponseCodePipe implements PipeTransform {
  transform(code: string | null | undefined): string | undefined {
    return acquiredResponse[code ?? ''];
  }
}

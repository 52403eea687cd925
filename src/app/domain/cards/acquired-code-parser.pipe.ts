import { Pipe, PipeTransform } from '@angular/core';

const results: Record<string, string> = {
  M: 'Matched',
  N: 'Not Matched',
  NC: 'Not Checked',
  NP: 'Not Provided',
};

/** Describes the result of the card acquirer's check of a detail. */
@Pipe({ name: 'acquiredCodeParser' })
export class AcquiredCodeParserPipe implements PipeTransform {
  transform(value: string | null | undefined): string {
    return results[value ?? ''] ?? '';
  }
}

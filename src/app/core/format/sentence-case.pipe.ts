/*
 * Raises the first character and lowercases the rest; a blank or missing text becomes empty.
 */
import { Pipe, PipeTransform } from '@angular/core';

@Pipe({ name: 'sentencecase' })
export class SentenceCasePipe implements PipeTransform {
  transform(value: string | null | undefined): string {
    return value?.trim() ? value[0].toUpperCase() + value.slice(1).toLowerCase() : '';
  }
}

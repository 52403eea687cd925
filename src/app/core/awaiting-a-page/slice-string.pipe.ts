/*
 * Shortens 'abcdefgh' to 'abcdef...' by default; texts within the threshold and missing ones stay
 * unchanged.
 */
import { Pipe, PipeTransform } from '@angular/core';

@Pipe({ name: 'sliceString' })
export class SliceStringPipe implements PipeTransform {
  transform<T extends string | null | undefined>(value: T, thresholdLength = 6): T | string {
    return value && value.length > thresholdLength ? `${value.slice(0, thresholdLength)}...` : value;
  }
}

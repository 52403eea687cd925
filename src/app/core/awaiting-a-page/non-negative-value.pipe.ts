/*
 * Replaces numbers below zero with 0; text that isn't numeric stays unchanged.
 */
import { Pipe, PipeTransform } from '@angular/core';

@Pipe({ name: 'nonNegativeValue' })
export class NonNegativeValuePipe implements PipeTransform {
  transform<T>(value: T): T | 0 {
    return Number(value) < 0 ? 0 : value;
  }
}

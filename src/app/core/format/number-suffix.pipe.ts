import { Pipe, PipeTransform } from '@angular/core';

import { fixed, unitOf } from './amount';

/** A short count or sum from a thousand upward, and a smaller one with its decimals. */
@Pipe({ name: 'numberSuffix' })
export class NumberSuffixPipe implements PipeTransform {
  transform<T>(value: T, decimals = 0): T | string {
    if (!/^-?\d+(\.\d+)?$/.test(`${value}`)) return value;
    const number = Number(value);
    const [letter, size] = unitOf(Math.abs(number));
    if (letter) return fixed(number / size, decimals) + letter;
    return decimals && number > 0 ? fixed(number, decimals) : value;
  }
}

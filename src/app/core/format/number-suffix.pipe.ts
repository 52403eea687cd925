import { Pipe, PipeTransform } from '@angular/core';

import { fixed, unitOf } from './amount';

/** Shortens numbers from a thousand upwards. Smaller positive ones get the given number of decimals. */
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

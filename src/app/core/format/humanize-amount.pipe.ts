import { Pipe, PipeTransform } from '@angular/core';

import { type Amount, fixed, readAmount, unitOf } from './amount';

/** A short amount such as "1.23M". The largest unit is trillions. */
@Pipe({ name: 'humanizeAmount' })
export class HumanizeAmountPipe implements PipeTransform {
  transform<T = undefined>(value: Amount, fallback?: T): string | T | undefined {
    const number = readAmount(value);
    if (!Number.isFinite(number)) return fallback;
    const [letter, size] = unitOf(number, 4);
    return `${Number(fixed(number / size))}${letter}`;
  }
}

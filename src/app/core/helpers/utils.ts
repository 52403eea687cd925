/*
 * Gathers stateless helpers for records, lists, dates and masked contact details. Helpers that
 * keep or drop fields differ only in the test they pass to one shared filter, and those that write
 * dates share a guard against invalid ones. Masking phone numbers and downloading files are passed
 * straight on to their own modules.
 */
import { format, getDaysInMonth, isValid } from 'date-fns';

import { maskPhone } from '@app/core/format/mask.phone';
import { downloadFile } from '@app/core/requests/download.file';
import { today } from '@brio/now';

type Plain = Record<string, any>;

/**
 * Zero, false and empty lists count as values.
 */
const isEmpty = (value: unknown) => value === undefined || value === null || value === '';
/** Returns empty text for an invalid date. */
const formatValid = (date: Date, pattern: string) => (isValid(date) ? format(date, pattern) : '');

export class Utils {
  static omit<T extends Plain>(names: string[], record: T): Partial<T> {
    return filterFields(record, (name) => !names.includes(name));
  }

  static pick<T extends Plain, K extends keyof T>(names: readonly K[], record: T): Partial<Pick<T, K>>;
  static pick<T extends Plain>(names: readonly string[], record: T): Partial<T>;
  static pick<T extends Plain>(names: readonly string[], record: T): Partial<T> {
    return filterFields(record, (name) => names.includes(name));
  }

  /** Returns one page of a list. Pages count from 1. */
  static paginate<T>(list: readonly T[], pageNumber: number, pageSize: number): T[] {
    return list.slice((pageNumber - 1) * pageSize, pageNumber * pageSize);
  }

  static deepCopy<T>(value: T): T {
    // Nested values are copied too, but structuredClone throws on functions and drops the
    // prototypes of class instances.
    return structuredClone(value);
  }

  static areObjectsEqual(first: Plain, second: Plain): boolean {
    // Names from both sides are needed, or a field that only the second record has would go
    // unnoticed.
    const names = new Set([...Object.keys(first), ...Object.keys(second)]);
    // Comparing as JSON makes the key order of nested objects matter: { a: 1, b: 2 } and { b: 2,
    // a: 1 } differ inside a field.
    return [...names].every((name) => JSON.stringify(first[name]) === JSON.stringify(second[name]));
  }

  static removeEmptyProps<T extends Plain>(record: T): Partial<T> {
    return filterFields(record, (name) => !isEmpty(record[name]));
  }

  /** Whether every named field has a value. Dotted names refer to nested fields. */
  static isObjectComplete(record: Plain, names: readonly string[]): boolean {
    // A missing parent makes the whole path undefined, so the record counts as incomplete instead
    // of causing an error.
    return names.every((name) => !isEmpty(name.split('.').reduce<any>((value, part) => value?.[part], record)));
  }

  /** Returns the name of a month. Months count from 0. */
  static getMonth(month: number): string {
    return formatValid(new Date(2000, month, 1), 'MMMM');
  }

  static getNumberOfDaysInMonth(): number {
    return getDaysInMonth(today());
  }

  static getOrdinalNumeral(day: number): string {
    // January has 31 days, so any day of a month keeps its number; 32 would roll over to "1st".
    return formatValid(new Date(2000, 0, day), 'do');
  }

  static formatDateToYYYYMMDD(date: Date): string {
    return formatValid(date, 'yyyy-MM-dd');
  }

  static maskEmail(email?: string | null): string {
    // The number of dots is fixed, so it doesn't give away the name's length. A name of one or two
    // letters shows just its first: "ab" becomes "a••••".
    const [name, domain] = (email ?? '').split('@');
    return domain ? `${name.slice(0, 1)}${'•'.repeat(4)}${name.length > 2 ? name.slice(-1) : ''}@${domain}` : '';
  }

  static readonly maskPhone = maskPhone;

  static downloadFile(content: BlobPart | Blob, fileName: string): void {
    downloadFile(content, fileName);
  }
}

function filterFields<T extends Plain>(record: T, keep: (name: string) => boolean): Partial<T> {
  return Object.fromEntries(Object.entries(record).filter(([name]) => keep(name))) as Partial<T>;
}

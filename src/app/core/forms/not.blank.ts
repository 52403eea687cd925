import type { AbstractControl, ValidationErrors } from '@angular/forms';

/** For required fields: spaces alone aren't a value, although Angular's own validator accepts them. */
export function notBlank({ value }: AbstractControl): ValidationErrors | null {
  const { length } = (typeof value === 'string' ? value.trim() : value) ?? '';
  return length === 0 ? { required: true } : null;
}

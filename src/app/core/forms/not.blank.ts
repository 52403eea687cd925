import type { AbstractControl, ValidationErrors } from '@angular/forms';

/** For what has to be there: blanks alone are no name, though Angular's own validator takes them for one. */
export function notBlank({ value }: AbstractControl): ValidationErrors | null {
  const { length } = (typeof value === 'string' ? value.trim() : value) ?? '';
  return length === 0 ? { required: true } : null;
}

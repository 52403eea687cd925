import type { FormGroup } from '@angular/forms';

/** Returns the current values of the fields that the user has edited. */
export function changedFields<F extends FormGroup>(form: F): Partial<F['value']> {
  const changed = Object.entries(form.controls).filter(([, control]) => control.dirty);
  return Object.fromEntries(changed.map(([name, control]) => [name, control.value])) as Partial<F['value']>;
}

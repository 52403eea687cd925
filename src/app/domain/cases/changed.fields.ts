import type { FormGroup } from '@angular/forms';

/** What the user has changed in a form since it was filled, as it stands now. */
export function changedFields<F extends FormGroup>(form: F): Partial<F['value']> {
  const changed = Object.entries(form.controls).filter(([, control]) => control.dirty);
  return Object.fromEntries(changed.map(([name, control]) => [name, control.value])) as Partial<F['value']>;
}

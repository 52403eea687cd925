import { AbstractControl, FormGroup, ValidationErrors, ValidatorFn } from '@angular/forms';
import type { ZodType } from 'zod';

/** What a group tells of a failing path, and the errors that the field there carries. */
interface Finding {
  message: string;
  errors: ValidationErrors;
}

interface Mark {
  control: AbstractControl;
  before: ValidationErrors | null;
  errors: ValidationErrors;
}

/** Judges a group as a whole by a schema and marks the fields that fail. Fields that are switched off don't count. */
export function schemaValidator(
  schema: ZodType,
  find: (path: string, messages: string[], control: AbstractControl | null) => Finding | null,
): ValidatorFn {
  const marks = new WeakMap<AbstractControl, Mark[]>();

  return (group) => {
    if (!(group instanceof FormGroup)) return null;
    // A field's own validators run only when its own value changes, so nobody else would take a mark away.
    for (const { control, before, errors } of marks.get(group) ?? [])
      if (control.errors === errors) control.setErrors(before, { emitEvent: false });
    marks.delete(group);

    const failures = (schema.safeParse(group.getRawValue()).error?.issues ?? [])
      .map(({ path, message }) => ({ path: path.join('.'), message, control: group.get(path as string[]) }))
      .filter(({ control }) => !control?.disabled);
    if (!failures.length) return null;

    const report: Record<string, string> = {};
    const marked: Mark[] = [];
    for (const [path, found] of Map.groupBy(failures, ({ path }) => path)) {
      const [{ control }] = found;
      const messages = found.map(({ message }) => message);
      const finding = find(path, messages, control);
      if (!finding) continue;
      report[path] = finding.message;
      if (!control) continue;
      marked.push({ control, before: control.errors, errors: finding.errors });
      control.setErrors(finding.errors, { emitEvent: false });
    }
    marks.set(group, marked);
    return report;
  };
}

import { AbstractControl, FormGroup, ValidationErrors, ValidatorFn } from '@angular/forms';
import type { ZodType } from 'zod';

/** What a schema finds wrong at one path of a group's value. */
interface Failure {
  path: string;
  messages: string[];
  control: AbstractControl | null;
}

/** What the group tells of a failure, and the errors that the field there carries. */
interface Finding {
  message: string;
  errors: ValidationErrors;
}

interface Mark {
  control: AbstractControl;
  before: ValidationErrors | null;
  errors: ValidationErrors;
}

/** Judges a group as a whole by a schema and marks the fields that fail. */
export function schemaValidator(schema: ZodType, find: (failure: Failure) => Finding | null): ValidatorFn {
  const marks = new WeakMap<AbstractControl, Mark[]>();

  return (group) => {
    if (!(group instanceof FormGroup)) return null;
    marks.get(group)?.forEach(unmark);
    const failures = judge(schema, group);
    const findings = failures.map((failure) => ({ ...failure, ...find(failure) })).filter(({ message }) => message);
    marks.set(
      group,
      // What a field says of a text that it cannot read is more exact.
      findings.flatMap(({ control, errors }) =>
        control && !control.hasError('unreadable') ? [mark(control, errors!)] : [],
      ),
    );
    return failures.length ? Object.fromEntries(findings.map(({ path, message }) => [path, message])) : null;
  };
}

/** Fields that are switched off don't count. */
function judge(schema: ZodType, group: FormGroup): Failure[] {
  const issues = schema.safeParse(group.getRawValue()).error?.issues ?? [];
  const byPath = Map.groupBy(issues, ({ path }) => path.join('.'));
  return [...byPath]
    .map(([path, found]) => ({ path, messages: found.map(({ message }) => message), control: group.get(path) }))
    .filter(({ control }) => !control?.disabled);
}

function mark(control: AbstractControl, errors: ValidationErrors): Mark {
  const before = control.errors;
  control.setErrors(errors, { emitEvent: false });
  return { control, before, errors };
}

/** A field's own validators run only when its own value changes, so nobody else would take a mark away. */
function unmark({ control, before, errors }: Mark): void {
  if (control.errors === errors) control.setErrors(before, { emitEvent: false });
}

import { AbstractControl, FormGroup, ValidationErrors, ValidatorFn } from '@angular/forms';
import type { ZodType } from 'zod';

/** A schema's messages about one path of a group's value. */
interface Failure {
  path: string;
  messages: string[];
  control: AbstractControl | null;
}

/** The message that the group reports for a failure, and the errors set on the field there. */
interface Finding {
  message: string;
  errors: ValidationErrors;
}

interface Mark {
  control: AbstractControl;
  before: ValidationErrors | null;
  errors: ValidationErrors;
}

/** Validates a group as a whole against a schema, and sets errors on the fields that fail. */
export function schemaValidator(schema: ZodType, find: (failure: Failure) => Finding | null): ValidatorFn {
  const marks = new WeakMap<AbstractControl, Mark[]>();

  return (group) => {
    if (!(group instanceof FormGroup)) return null;
    marks.get(group)?.forEach(unmark);
    const failures = judge(schema, group);
    const findings = failures.map((failure) => ({ ...failure, ...find(failure) })).filter(({ message }) => message);
    marks.set(
      group,
      // A field's own message about a text that it can't read is more precise.
      findings.flatMap(({ control, errors }) =>
        control && !control.hasError('unreadable') ? [mark(control, errors!)] : [],
      ),
    );
    return failures.length ? Object.fromEntries(findings.map(({ path, message }) => [path, message])) : null;
  };
}

/** Disabled fields don't count. */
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

/** A field's own validators only run when its value changes, so nothing else would remove this error. */
function unmark({ control, before, errors }: Mark): void {
  if (control.errors === errors) control.setErrors(before, { emitEvent: false });
}

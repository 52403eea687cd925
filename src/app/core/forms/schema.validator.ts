import { AbstractControl, FormGroup, ValidationErrors, ValidatorFn } from '@angular/forms';
import type { ZodType } from 'zod';

/** A schema's messages about one path of a group's value. */
interface FieldFailure {
  path: string;
  messages: string[];
  control: AbstractControl | null;
}

/** The message that the group reports for a failure, and the errors set on the field there. */
interface FieldError {
  message: string;
  errors: ValidationErrors;
}

interface AppliedErrors {
  control: AbstractControl;
  previousErrors: ValidationErrors | null;
  errors: ValidationErrors;
}

/** Validates a group as a whole against a schema, and sets errors on the fields that fail. */
export function schemaValidator(schema: ZodType, errorOf: (failure: FieldFailure) => FieldError | null): ValidatorFn {
  const appliedErrors = new WeakMap<AbstractControl, AppliedErrors[]>();

  return (group) => {
    if (!(group instanceof FormGroup)) return null;
    appliedErrors.get(group)?.forEach(restoreErrors);
    const failures = findFailures(schema, group);
    const fieldErrors = failures
      .map((failure) => ({ ...failure, ...errorOf(failure) }))
      .filter(({ message }) => message);
    appliedErrors.set(
      group,
      // A field's own message about a text that it can't read is more precise.
      fieldErrors.flatMap(({ control, errors }) =>
        control && !control.hasError('unreadable') ? [applyErrors(control, errors!)] : [],
      ),
    );
    return failures.length ? Object.fromEntries(fieldErrors.map(({ path, message }) => [path, message])) : null;
  };
}

/** Disabled fields don't count. */
function findFailures(schema: ZodType, group: FormGroup): FieldFailure[] {
  const issues = schema.safeParse(group.getRawValue()).error?.issues ?? [];
  const byPath = Map.groupBy(issues, ({ path }) => path.join('.'));
  return [...byPath]
    .map(([path, fieldIssues]) => ({
      path,
      messages: fieldIssues.map(({ message }) => message),
      control: group.get(path),
    }))
    .filter(({ control }) => !control?.disabled);
}

function applyErrors(control: AbstractControl, errors: ValidationErrors): AppliedErrors {
  const previousErrors = control.errors;
  control.setErrors(errors, { emitEvent: false });
  return { control, previousErrors, errors };
}

/** A field's own validators only run when its value changes, so nothing else would remove this error. */
function restoreErrors({ control, previousErrors, errors }: AppliedErrors): void {
  if (control.errors === errors) control.setErrors(previousErrors, { emitEvent: false });
}

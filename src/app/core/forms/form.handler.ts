import { FormControl, FormGroup, ValidatorFn } from '@angular/forms';
import type { ZodType } from 'zod';

import { schemaValidator } from './schema.validator';

type Controls<T> = { [K in keyof T]: FormControl<T[K] | null> };

/** Forms that a schema validates as a whole. */
export class FormHandler {
  /** A control for each field that isn't `undefined`. */
  static formControls<T extends object>(values: T): Controls<T> {
    return controlsOf(Object.entries(values).filter(([, value]) => value !== undefined));
  }

  /** A group with a control for each field, `undefined` ones included. */
  static formControlsV2<T extends object>(values: T): FormGroup<Controls<T>> {
    return new FormGroup(controlsOf<T>(Object.entries(values)));
  }

  /** Each failing field gets its first message, as its error `errors`; the group gets all of them by path. */
  static validate(schema: ZodType): ValidatorFn {
    return schemaValidator(
      schema,
      ({ control, messages: [message] }) => control && { message, errors: { errors: message } },
    );
  }
}

function controlsOf<T>(values: [string, unknown][]): Controls<T> {
  return Object.fromEntries(values.map(([name, value]) => [name, new FormControl(value)])) as Controls<T>;
}

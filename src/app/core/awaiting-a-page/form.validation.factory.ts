import type { ValidatorFn } from '@angular/forms';
import type { ZodType } from 'zod';

import { schemaValidator } from '@app/core/forms/schema.validator';

export class FormValidationFactory {
  /** Gives each failing field its last message, as an error under its own path, and the group all of them. */
  static validatorFromSchema(schema: ZodType): ValidatorFn {
    return schemaValidator(schema, ({ path, messages }) => {
      const message = messages.at(-1)!;
      return { message, errors: { [path]: message } };
    });
  }
}

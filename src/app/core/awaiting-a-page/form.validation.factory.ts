import type { ValidatorFn } from '@angular/forms';
import type { ZodType } from 'zod';

import { schemaValidator } from '@app/core/forms/schema.validator';

export class FormValidationFactory {
  /** Each failing field gets its last message, as an error under its own path; the group gets all of them. */
  static validatorFromSchema(schema: ZodType): ValidatorFn {
    return schemaValidator(schema, ({ path, messages }) => {
      const message = messages.at(-1)!;
      return { message, errors: { [path]: message } };
    });
  }
}

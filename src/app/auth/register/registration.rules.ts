import type { ValidatorFn } from '@angular/forms';
import { isValidPhoneNumber } from 'libphonenumber-js/min';
import { type ZodType, string } from 'zod';

import { EMAIL_REGEX } from '@app/core/forms/patterns';

/** Validation rules and messages that the registration forms share. */
export const text = (label: string, minLength = 2) =>
  string().trim().min(1, `${label} is required`).min(minLength, `${label} must be at least ${minLength} characters`);

export const email = (label: string) => text(label, 5).regex(EMAIL_REGEX, 'Please enter a valid email address');

/** Expects the dial code, a hyphen and the national number. */
export const telephone = () => string().refine(isValidPhoneNumber, 'Please enter a valid phone number');

/** Turns a rule into the validator of a single field. */
export function fieldRule(rule: ZodType): ValidatorFn {
  return ({ value }) => {
    const { error } = rule.safeParse(value);
    return error ? { errors: error.issues[0].message } : null;
  };
}

/*
 * Checks one control's value and returns either null or a single error whose value is the message
 * itself. FormUtils shows that text as it is, and finds it by the error's key, so the keys here
 * must match its list.
 */
import type { AbstractControl, ValidationErrors } from '@angular/forms';
import { isValidPhoneNumber } from 'libphonenumber-js/min';

import { EMAIL_REGEX, PASSWORD_CONDITIONS } from './patterns';

/** Validators for single controls, each with its message. */
export class CustomFormValidators {
  static readonly EMAIL_REGEX = EMAIL_REGEX;
  static readonly PASSWORD_CONDITIONS = PASSWORD_CONDITIONS;

  /** Expects the dial code, a hyphen and the national number. */
  static validatePhone({ value }: AbstractControl): ValidationErrors | null {
    // An empty value passes, so a mandatory number needs a required validator as well.
    return !value || isValidPhoneNumber(value) ? null : { invalidPhone: 'Please enter a valid phone number.' };
  }

  static validateEmail({ value }: AbstractControl): ValidationErrors | null {
    // A missing value is tested as an empty text.
    return EMAIL_REGEX.test(value ?? '') ? null : { invalidEmail: 'Please enter a valid email address.' };
  }

  static validatePassword({ value }: AbstractControl): ValidationErrors | null {
    const isMet = Object.values(PASSWORD_CONDITIONS).every(({ regex }) => regex.test(value ?? ''));
    return isMet ? null : { invalidPassword: 'Password does not meet our security standards.' };
  }
}

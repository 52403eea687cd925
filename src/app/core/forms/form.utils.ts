import { AbstractControl, FormGroup } from '@angular/forms';

/** The message for each error. If a control has several errors, the first one in this list is shown. */
const messages: Record<string, (error: any, label?: string) => string> = {
  required: (_, label = 'This') => `${label} is a required field.`,
  minlength: ({ requiredLength = 1 }, label = 'Field') => `${label} must be at least ${requiredLength} characters`,
  maxlength: ({ requiredLength = 255 }, label = 'Field') => `${label} must not exceed ${requiredLength} characters`,
  invalidPhone: (text) => text,
  invalidEmail: (text) => text,
  invalidPassword: (text) => text,
  pattern: () => 'Invalid input format',
};

export class FormUtils {
  static createTypedFormGroup<T extends Record<string, AbstractControl>>(controls: T): FormGroup<T> {
    return new FormGroup(controls);
  }

  /** The single message to show under a field that the user has changed. */
  static getErrorMessage({ dirty, errors }: AbstractControl, label?: string): string {
    const name = dirty && errors && Object.keys(messages).find((error) => error in errors);
    return name ? messages[name](errors![name], label) : '';
  }

  /** Errors are hidden before the first submission, and afterwards under fields that have been corrected. */
  static hideErrorMessage(submitted: boolean, { dirty, valid }: AbstractControl): boolean {
    return !submitted || (dirty && valid);
  }
}

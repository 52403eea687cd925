/*
 * Adds itself to the validators of form controls that carry the `otpValidator` attribute.
 */
import { Directive } from '@angular/core';
import { AbstractControl, NG_VALIDATORS, ValidationErrors, Validator } from '@angular/forms';

/** Requires a code of six characters. */
@Directive({
  selector: '[otpValidator]',
  providers: [{ provide: NG_VALIDATORS, useExisting: OtpValidator, multi: true }],
})
export class OtpValidator implements Validator {
  validate({ value }: AbstractControl): ValidationErrors | null {
    // Any characters count, so 'abc123' passes, while null becomes empty and fails.
    return `${value ?? ''}`.length === 6 ? null : { isOtpValid: false };
  }
}

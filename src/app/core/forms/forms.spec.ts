/*
 * Tests how forms are validated, from whole groups against a schema down to single texts against a
 * pattern. The two schema validators go through the same cases, with only the shape of a field's
 * error passed in. After that come the differences between them, the choice of the message to
 * show, and tables of accepted and refused values. The last test renders a small host component,
 * because its validator is a directive.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormControl, FormGroup, FormsModule, NgModel, Validators } from '@angular/forms';
import { By } from '@angular/platform-browser';
import { email, object, string } from 'zod';

import { OtpValidator } from '@app/core/awaiting-a-page/otp.validator.directive';
import { CustomFormValidators } from './custom.form.validators';
import { FormHandler } from './form.handler';
import { FormUtils } from './form.utils';
import { FormValidationFactory } from '@app/core/awaiting-a-page/form.validation.factory';
import { REGEX_PATTERN } from './patterns';

const schema = object({
  email: email('No address'),
  password: string().min(8, 'Too short'),
  confirmation: string(),
}).refine(({ password, confirmation }) => password === confirmation, { path: ['confirmation'], error: 'Not the same' });

// Each row has a function that builds the error expected on a field: FormHandler uses the fixed
// key `errors`, FormValidationFactory the field's path.
describe.each([
  ['FormHandler', FormHandler.validate, (_path: string, message: string) => ({ errors: message })],
  [
    'FormValidationFactory',
    FormValidationFactory.validatorFromSchema,
    (path: string, message: string) => ({ [path]: message }),
  ],
])('%s', (_name, validate, errorsOf) => {
  // By default every form gets a validator of its own. A test can pass one in to share it between
  // forms.
  const setUp = (validator = validate(schema)) => {
    // The confirmation differs from the password, so a new form starts with exactly one failing
    // field.
    const form = new FormGroup(
      FormHandler.formControls({ email: 'a@b.example', password: 'long enough', confirmation: 'else' }),
      validator,
    );
    return { form, ...form.controls };
  };

  it('clears an error once another field has resolved it', () => {
    const { form, password, confirmation } = setUp();
    expect(confirmation.errors).toEqual(errorsOf('confirmation', 'Not the same'));
    expect(form.errors).toEqual({ confirmation: 'Not the same' });
    // The password is still "long enough" here, so the mismatch remains. It's the next line, a
    // change to the other field, that resolves it.
    confirmation.setValue('long enough!');
    password.setValue('long enough!');
    expect(confirmation.errors).toBeNull();
    expect(form.valid).toBe(true);
  });

  it("restores a field's own errors, and keeps those set elsewhere", () => {
    const { email, password } = setUp();
    email.addValidators(Validators.maxLength(3));
    email.setValue('nobody');
    expect(email.errors).toEqual(errorsOf('email', 'No address'));
    // Set by hand, as after a server's reply. Changing the email validates the group again, which
    // must not wipe this error.
    password.setErrors({ server: 'Known from a leak' });
    email.setValue('a@b.example');
    expect(email.errors).toHaveProperty('maxlength');
    expect(password.errors).toEqual({ server: 'Known from a leak' });
  });

  it("keeps a field's own message about a text that it can't read", () => {
    const { email } = setUp();
    const unreadable = { unreadable: 'Enter 1.166 or 1166: this could mean either.' };
    email.addValidators(() => unreadable);
    // The schema refuses this text too, but the field's own, more precise message has to win.
    email.setValue('1,166');
    expect(email.errors).toEqual(unreadable);
  });

  it('keeps forms apart that share a validator, and ignores disabled fields', () => {
    const shared = validate(schema);
    const [first, second] = [setUp(shared), setUp(shared)];
    // Corrects only the second form. The first one must keep its error although both use the same
    // validator.
    second.confirmation.setValue('long enough');
    expect(first.confirmation.invalid).toBe(true);
    first.confirmation.disable();
    expect(first.form.valid).toBe(true);
  });
});

it('FormHandler reports the first message of each field, FormValidationFactory the last one of each path', () => {
  // "a" breaks both rules for the name, which shows whether the first or the last message is kept.
  // No control exists for `gone`: FormHandler leaves its error out, FormValidationFactory reports
  // it.
  const strict = object({ name: string().min(3, 'Too short').regex(/^\d/, 'No digit'), gone: string('Missing') });
  const form = new FormGroup({ name: new FormControl('a') }, FormHandler.validate(strict));
  expect(form.errors).toEqual({ name: 'Too short' });
  const other = new FormGroup({ name: new FormControl('a') }, FormValidationFactory.validatorFromSchema(strict));
  expect(other.errors).toEqual({ name: 'No digit', gone: 'Missing' });
});

it('creates controls for undefined fields only in a whole group', () => {
  const values = { name: 'Acme', number: null, website: undefined };
  expect(Object.keys(FormHandler.formControls(values))).toEqual(['name', 'number']);
  // The control for the undefined website exists, and Angular turns its value into null.
  expect(FormHandler.formControlsV2(values).value).toEqual({ name: 'Acme', number: null, website: null });
});

// With several errors, the order in FormUtils decides, so required comes before pattern. Missing
// details fall back to defaults, such as 255 characters, and an unknown error gives an empty text.
it.each([
  [{ required: true, pattern: {} }, 'Company name', 'Company name is a required field.'],
  [{ required: true }, undefined, 'This is a required field.'],
  [{ minlength: { requiredLength: 8 } }, 'Password', 'Password must be at least 8 characters'],
  [{ maxlength: {} }, undefined, 'Field must not exceed 255 characters'],
  [{ invalidPhone: 'Please enter a valid phone number.' }, 'Phone', 'Please enter a valid phone number.'],
  [{ pattern: {} }, 'Email', 'Invalid input format'],
  [{ other: true }, 'Email', ''],
])('shows the errors %o of %s as "%s" once the field has changed', (errors, label, message) => {
  const control = new FormControl('');
  control.setErrors(errors);
  expect(FormUtils.getErrorMessage(control, label)).toBe('');
  control.markAsDirty();
  expect(FormUtils.getErrorMessage(control, label)).toBe(message);
  // The control is changed and invalid here, so its error is hidden before the submission and
  // shown after it.
  expect([false, true].map((submitted) => FormUtils.hideErrorMessage(submitted, control))).toEqual([true, false]);
});

const { validateEmail, validatePassword, validatePhone } = CustomFormValidators;
it.each([
  [validatePhone, '', true],
  [validatePhone, '+44-7400123456', true],
  [validatePhone, '+44-74001', false],
  [validatePhone, '7400123456', false],
  [validateEmail, 'a.b+c@d-e.co.uk', true],
  [validateEmail, 'a@lumra.info', true],
  [validateEmail, 'a@lumra.x', false],
  [validateEmail, 'a..b@lumra.com', false],
  [validateEmail, null, false],
  [validatePassword, 'Passw0rd_', false],
  [validatePassword, 'Passw0rd ', true],
  [validatePassword, 'Passwörd1', true],
  [validatePassword, null, false],
])('%o accepts "%s": %s', (validate, value, isValid) =>
  expect(validate(new FormControl(value)) === null).toBe(isValid),
);

// These patterns differ from the validators above: "Passw0rd_" passes here but not there, and
// "Passwörd1" the other way round. EMAIL accepts text before an address, but not after it.
it.each([
  ['OTP', '123456', true],
  ['OTP', '12345a', false],
  ['EMAIL', 'to a.b@lumra.example', true],
  ['EMAIL', 'a@lumra.example or so', false],
  ['PASSWORD', 'Passw0rd_', true],
  ['PASSWORD', 'Passw0rd ', true],
  ['PASSWORD', 'Pass0rd', false],
  ['PASSWORD', 'Password_', false],
  ['PASSWORD', 'Passwörd1', false],
] as const)('the pattern %s matches "%s": %s', (name, value, fits) =>
  expect(REGEX_PATTERN[name].test(value)).toBe(fits),
);

it('checks long texts quickly', () => {
  const start = performance.now();
  // Each text has at least 100,000 characters and fails to match, which is where a pattern that
  // backtracks heavily would take far too long. Both patterns run, since the second is skipped
  // only if the first one matches.
  for (const text of ['a'.repeat(100_000), `a@${'b.c-'.repeat(25_000)}!`, 'a@'.repeat(50_000)])
    expect(CustomFormValidators.EMAIL_REGEX.test(text) || REGEX_PATTERN.EMAIL.test(text)).toBe(false);
  expect(performance.now() - start).toBeLessThan(1000);
});

@Component({ imports: [FormsModule, OtpValidator], template: '<input name="code" otpValidator [(ngModel)]="code" />' })
class Code {
  code = '';
}

// Only the length matters in these cases: "12345a" counts as complete, although the OTP pattern
// refuses it.
it.each([
  ['', false],
  ['12345', false],
  ['12345a', true],
])('accepts "%s" as a complete code: %s', async (code, isComplete) => {
  const fixture = TestBed.createComponent(Code);
  fixture.componentInstance.code = code;
  // ngModel passes its value to the control asynchronously, so the errors can be read only after
  // this.
  await fixture.whenStable();
  const { errors } = fixture.debugElement.query(By.directive(NgModel)).injector.get(NgModel);
  expect(errors).toEqual(isComplete ? null : { isOtpValid: false });
});

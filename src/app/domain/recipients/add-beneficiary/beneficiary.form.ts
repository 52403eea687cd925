/*
 * Builds the form group for a recipient's details, intermediary bank and address. Rules that
 * depend on the payment come in as functions, so a validator reads the current rule when it runs,
 * not when the form is built. Angular doesn't rerun validators when such a rule changes, so the
 * caller has to update the controls' validity then.
 */
import { FormControl, FormGroup, ValidatorFn, Validators } from '@angular/forms';

import { notBlank } from '@app/core/forms/not.blank';
import { EMAIL_REGEX } from '@app/core/forms/patterns';
import { matchesRule } from '@app/domain/recipients/add-recipient-modal/format.by.rule';
import { intermediaryForm } from '@app/domain/recipients/add-recipient-modal/recipient.form';
import { validIban } from '@app/domain/recipients/iban';

const textField = (...validators: ValidatorFn[]) => new FormControl('', { nonNullable: true, validators });

interface FormRules {
  ruleOf: (name: 'accountNumber' | 'nationalId') => unknown;
  needsAddress: () => boolean;
  takesIban: () => boolean;
}

/** The typed fields of a recipient. Holder names and address lines only accept characters that bank networks carry. */
export function beneficiaryForm({ ruleOf, needsAddress, takesIban }: FormRules) {
  /** Accepts the saved value, even after it was edited and changed back. */
  const patternOrSaved = (pattern: RegExp): ValidatorFn => {
    // Validators.pattern accepts an empty value, so a field that must be filled also needs
    // notBlank.
    const matches = Validators.pattern(pattern);
    // Each call of patternOrSaved has its own saved value, so two controls must not share one
    // validator.
    let saved: unknown;
    return (control) => {
      // Angular marks a control dirty before it sets a typed value, so this stops at the last
      // value set by code. A saved "Zoë" stays valid, "Zoës" fails, and "Zoë" typed again passes.
      if (control.pristine) saved = control.value;
      return control.value === saved ? null : matches(control);
    };
  };
  const nameField = () => textField(notBlank, patternOrSaved(/^[a-z ]*$/i));
  // Gives null while no address is needed, so the same controls serve both cases.
  const requiredAddress: ValidatorFn = (control) => (needsAddress() ? notBlank(control) : null);
  const addressLine = () => patternOrSaved(/^[\da-z, ]{0,35}$/i);

  return new FormGroup({
    details: new FormGroup({
      beneficiaryCompanyName: nameField(),
      beneficiaryFirstName: nameField(),
      beneficiaryLastName: nameField(),
      beneficiaryEmail: textField(Validators.pattern(EMAIL_REGEX)),
      accountNumber: textField(
        notBlank,
        matchesRule(() => ruleOf('accountNumber')),
        validIban(takesIban),
      ),
      nationalId: textField(
        notBlank,
        matchesRule(() => ruleOf('nationalId')),
      ),
      bankName: textField(notBlank),
      bankAddress: textField(patternOrSaved(/^[\da-z ]{0,35}$/i)),
      bankCity: textField(notBlank),
      bankPostcode: textField(),
      bankStateOrProvince: textField(),
    }),
    ffc: intermediaryForm(),
    address: new FormGroup({
      beneficiaryAddress: textField(requiredAddress, addressLine()),
      beneficiaryAddressSecondary: textField(addressLine()),
      beneficiaryCity: textField(requiredAddress),
      beneficiaryPostcode: textField(requiredAddress),
      beneficiaryStateOrProvince: textField(requiredAddress),
      beneficiaryCountryCode: textField(requiredAddress),
    }),
  });
}

export type BeneficiaryForm = ReturnType<typeof beneficiaryForm>;

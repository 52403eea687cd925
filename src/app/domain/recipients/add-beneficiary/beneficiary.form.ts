import { FormControl, FormGroup, ValidatorFn, Validators } from '@angular/forms';

import { notBlank } from '@app/core/forms/not.blank';
import { EMAIL_REGEX } from '@app/core/forms/patterns';
import { fits } from '@app/domain/recipients/add-recipient-modal/fitting';
import { intermediaryForm } from '@app/domain/recipients/add-recipient-modal/recipient.form';
import { validIban } from '@app/domain/recipients/iban';

const text = (...validators: ValidatorFn[]) => new FormControl('', { nonNullable: true, validators });

interface FormRules {
  ruleOf: (name: 'accountNumber' | 'nationalId') => unknown;
  needsAddress: () => boolean;
  takesIban: () => boolean;
}

/** The typed fields of a recipient. Holder names and address lines only accept characters that bank networks carry. */
export function beneficiaryForm({ ruleOf, needsAddress, takesIban }: FormRules) {
  /** Accepts the saved value, even after it was edited and changed back. */
  const plain = (pattern: RegExp): ValidatorFn => {
    const matches = Validators.pattern(pattern);
    let saved: unknown;
    return (control) => {
      if (control.pristine) saved = control.value;
      return control.value === saved ? null : matches(control);
    };
  };
  const name = () => text(notBlank, plain(/^[a-z ]*$/i));
  const needed: ValidatorFn = (control) => (needsAddress() ? notBlank(control) : null);
  const line = () => plain(/^[\da-z, ]{0,35}$/i);

  return new FormGroup({
    details: new FormGroup({
      beneficiaryCompanyName: name(),
      beneficiaryFirstName: name(),
      beneficiaryLastName: name(),
      beneficiaryEmail: text(Validators.pattern(EMAIL_REGEX)),
      accountNumber: text(
        notBlank,
        fits(() => ruleOf('accountNumber')),
        validIban(takesIban),
      ),
      nationalId: text(
        notBlank,
        fits(() => ruleOf('nationalId')),
      ),
      bankName: text(notBlank),
      bankAddress: text(plain(/^[\da-z ]{0,35}$/i)),
      bankCity: text(notBlank),
      bankPostcode: text(),
      bankStateOrProvince: text(),
    }),
    ffc: intermediaryForm(),
    address: new FormGroup({
      beneficiaryAddress: text(needed, line()),
      beneficiaryAddressSecondary: text(line()),
      beneficiaryCity: text(needed),
      beneficiaryPostcode: text(needed),
      beneficiaryStateOrProvince: text(needed),
      beneficiaryCountryCode: text(needed),
    }),
  });
}

export type BeneficiaryForm = ReturnType<typeof beneficiaryForm>;

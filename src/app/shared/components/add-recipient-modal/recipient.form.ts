/*
 * Builds the typed form for a recipient's account, with nested groups for the intermediary bank
 * and for platform accounts. The small factories give the controls their defaults and validators,
 * while the caller supplies the rules for the account number and the national ID. A separate
 * helper drops absent values from an object.
 */
import { FormControl, FormGroup, ValidatorFn, Validators } from '@angular/forms';

import { EMAIL_REGEX } from '../../utilities/patterns';
import { fits } from './fitting';

/**
 * `nonNullable` makes a reset return to the empty string instead of null, so the value's type
 * stays `string`.
 */
const text = (...validators: ValidatorFn[]) => new FormControl('', { nonNullable: true, validators });
const amount = () => new FormControl(0, { nonNullable: true, validators: Validators.min(0) });
const { required } = Validators;

/** What is typed about an account. Its holder, currency, country and format are chosen beside it. */
export function recipientForm(ruleOf: (name: 'accountNumber' | 'nationalId') => unknown) {
  // Angular runs validators when a value changes or on `updateValueAndValidity`, not because
  // `ruleOf` would now answer differently. The required `fundType` keeps the whole form invalid
  // while it is empty, unless its control or group is disabled.
  return new FormGroup({
    beneficiaryCompanyName: text(required),
    beneficiaryFirstName: text(required),
    beneficiaryLastName: text(required),
    beneficiaryEmail: text(Validators.pattern(EMAIL_REGEX)),
    accountNumber: text(
      required,
      fits(() => ruleOf('accountNumber')),
    ),
    nationalId: text(
      required,
      fits(() => ruleOf('nationalId')),
    ),
    bankName: text(required),
    beneficiaryAddress: text(),
    beneficiaryCity: text(),
    beneficiaryPostcode: text(),
    beneficiaryStateOrProvince: text(),
    /** The intermediary bank. */
    ffc: new FormGroup({
      ffcBeneficiaryCountryCode: text(),
      ffcRoutingNumber: text(),
      ffcBankName: text(),
      ffcBankAddress: text(),
      ffcAccountNumber: text(),
    }),
    /** How clients use one of the platform's own accounts. */
    platform: new FormGroup({
      fundType: text(required),
      incoming_capability: new FormControl('all', { nonNullable: true }),
      smartWalletEnabled: new FormControl(false, { nonNullable: true }),
      isAccountActive: new FormControl(true, { nonNullable: true }),
      customLabel: text(),
      rangeMinimumAmount: amount(),
      rangeMaximumAmount: amount(),
    }),
  });
}

export type RecipientForm = ReturnType<typeof recipientForm>;

/** The fields that have a value. */
export function known<T extends object>(fields: T): Partial<T> {
  // Only undefined and null are dropped; empty strings, zero and false stay. For example, `{ a:
  // '', b: null, c: 0 }` becomes `{ a: '', c: 0 }`. The result is a new, shallow object.
  return Object.fromEntries(Object.entries(fields).filter(([, value]) => value !== undefined && value !== null)) as T;
}

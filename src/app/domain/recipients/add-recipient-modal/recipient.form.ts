/*
 * Builds the reactive forms for a bank account and its intermediary bank. Their types are derived
 * from the builders, so a new control appears in the types by itself. The main form nests the
 * intermediary bank as `ffc` and the settings of platform accounts as `platform`. Rules for
 * numbers come in as functions, since they depend on choices made outside the form.
 */
import { FormControl, FormGroup, ValidatorFn, Validators } from '@angular/forms';

import { notBlank } from '@app/core/forms/not.blank';
import type { FundType, IncomingCapability, Recipient } from '@app/domain/wallets/recipient';
import { EMAIL_REGEX } from '@app/core/forms/patterns';
import { validIban } from '../iban';
import { matchesRule } from './format.by.rule';

/**
 * With `nonNullable`, a reset returns to the initial value instead of `null`, so the type stays
 * `string`.
 */
const textField = (...validators: ValidatorFn[]) => new FormControl('', { nonNullable: true, validators });
const choiceField = <T>(initial: T) => new FormControl(initial, { nonNullable: true });
/**
 * 0 passes and -1 gives a `min` error. Angular's `min` also accepts an empty field.
 */
const amountField = () => new FormControl(0, { nonNullable: true, validators: Validators.min(0) });

/** The form for the intermediary bank, which passes payments on. */
export const intermediaryForm = () =>
  new FormGroup({
    ffcBeneficiaryCountryCode: textField(),
    ffcRoutingNumber: textField(),
    ffcBankName: textField(),
    ffcBankAddress: textField(),
    ffcAccountNumber: textField(validIban()),
  });
export type IntermediaryForm = ReturnType<typeof intermediaryForm>;

/** Whether payments to an account go through an intermediary bank. */
export const hasIntermediary = (account: Partial<Recipient> = {}) =>
  !!(account.ffcBankName || account.ffcBankAddress || account.ffcAccountNumber || account.ffcRoutingNumber);

/** The typed fields of an account. The type of holder, currency, country and format are selected outside this form. */
export function recipientForm(ruleOf: (name: 'accountNumber' | 'nationalId') => unknown, takesIban: () => boolean) {
  // The two functions are called at each validation of their control. Nothing here starts a
  // validation when only a rule changes, so a new rule takes effect at the next one.
  return new FormGroup({
    beneficiaryCompanyName: textField(notBlank),
    beneficiaryFirstName: textField(notBlank),
    beneficiaryLastName: textField(notBlank),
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
    beneficiaryAddress: textField(),
    beneficiaryCity: textField(),
    beneficiaryPostcode: textField(),
    beneficiaryStateOrProvince: textField(),
    beneficiaryCountryCode: textField(),
    ffc: intermediaryForm(),
    /** How clients use one of the platform's own accounts. */
    platform: new FormGroup({
      fundType: new FormControl<FundType | null>(null, notBlank),
      incoming_capability: choiceField<IncomingCapability>('all'),
      smartWalletEnabled: choiceField(false),
      isAccountActive: choiceField(true),
      customLabel: textField(),
      rangeMinimumAmount: amountField(),
      rangeMaximumAmount: amountField(),
    }),
  });
}

export type RecipientForm = ReturnType<typeof recipientForm>;

/** Drops fields that are `null` or `undefined`. */
export function definedFields<T extends object>(fields: T) {
  // Empty strings, 0 and `false` are kept: `{ a: '', b: null }` becomes `{ a: '' }`.
  const entries = Object.entries(fields).filter(([, value]) => value !== undefined && value !== null);
  return Object.fromEntries(entries) as { [K in keyof T]?: NonNullable<T[K]> };
}

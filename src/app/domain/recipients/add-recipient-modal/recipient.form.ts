import { FormControl, FormGroup, ValidatorFn, Validators } from '@angular/forms';

import type { FundType, IncomingCapability } from '@app/domain/wallets/recipient';
import { EMAIL_REGEX } from '@app/core/forms/patterns';
import { fits } from './fitting';

const text = (...validators: ValidatorFn[]) => new FormControl('', { nonNullable: true, validators });
const choice = <T>(first: T) => new FormControl(first, { nonNullable: true });
const amount = () => new FormControl(0, { nonNullable: true, validators: Validators.min(0) });
const { required } = Validators;

interface FormRules {
  ruleOf: (name: 'accountNumber' | 'nationalId') => unknown;
  /** Names and addresses stand as the banks' networks carry them. */
  isPlain: () => boolean;
  needsAddress: () => boolean;
}

/** What is typed about an account. Its holder, currency, country and format are chosen beside it. */
export function recipientForm({ ruleOf, isPlain, needsAddress }: FormRules) {
  const when = (applies: () => boolean, validator: ValidatorFn): ValidatorFn => {
    return (control) => (applies() ? validator(control) : null);
  };
  /** The saved value stands until somebody changes it. */
  const plain = (pattern: RegExp): ValidatorFn => {
    const matches = when(isPlain, Validators.pattern(pattern));
    return (control) => (control.dirty ? matches(control) : null);
  };
  const name = () => text(required, plain(/^[a-z ]*$/i));
  const needed = when(needsAddress, required);
  const line = plain(/^[\da-z, ]{0,35}$/i);

  return new FormGroup({
    beneficiaryCompanyName: name(),
    beneficiaryFirstName: name(),
    beneficiaryLastName: name(),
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
    beneficiaryAddress: text(plain(/^[\da-z ]{0,35}$/i)),
    beneficiaryCity: text(when(isPlain, required)),
    beneficiaryPostcode: text(),
    beneficiaryStateOrProvince: text(),
    /** The recipient's own address, where the fields above hold the bank's. */
    home: new FormGroup({
      beneficiaryAddress: text(needed, line),
      beneficiaryAddressSecondary: text(line),
      beneficiaryCity: text(needed),
      beneficiaryPostcode: text(needed),
      beneficiaryStateOrProvince: text(needed),
      beneficiaryCountryCode: text(needed),
    }),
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
      fundType: new FormControl<FundType | null>(null, required),
      incoming_capability: choice<IncomingCapability>('all'),
      smartWalletEnabled: choice(false),
      isAccountActive: choice(true),
      customLabel: text(),
      rangeMinimumAmount: amount(),
      rangeMaximumAmount: amount(),
    }),
  });
}

export type RecipientForm = ReturnType<typeof recipientForm>;

/** The fields that have a value. */
export function known<T extends object>(fields: T) {
  const entries = Object.entries(fields).filter(([, value]) => value !== undefined && value !== null);
  return Object.fromEntries(entries) as { [K in keyof T]?: NonNullable<T[K]> };
}

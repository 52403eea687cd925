import { FormControl, FormGroup, ValidatorFn, Validators } from '@angular/forms';

import { notBlank } from '@app/core/forms/not.blank';
import type { FundType, IncomingCapability } from '@app/domain/wallets/recipient';
import { EMAIL_REGEX } from '@app/core/forms/patterns';
import { validIban } from '../iban';
import { fits } from './fitting';

const text = (...validators: ValidatorFn[]) => new FormControl('', { nonNullable: true, validators });
const choice = <T>(first: T) => new FormControl(first, { nonNullable: true });
const amount = () => new FormControl(0, { nonNullable: true, validators: Validators.min(0) });

/** The form for the intermediary bank, which passes payments on. */
export const intermediaryForm = () =>
  new FormGroup({
    ffcBeneficiaryCountryCode: text(),
    ffcRoutingNumber: text(),
    ffcBankName: text(),
    ffcBankAddress: text(),
    ffcAccountNumber: text(validIban()),
  });
export type IntermediaryForm = ReturnType<typeof intermediaryForm>;

/** The typed fields of an account. The type of holder, currency, country and format are selected outside this form. */
export function recipientForm(ruleOf: (name: 'accountNumber' | 'nationalId') => unknown, takesIban: () => boolean) {
  return new FormGroup({
    beneficiaryCompanyName: text(notBlank),
    beneficiaryFirstName: text(notBlank),
    beneficiaryLastName: text(notBlank),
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
    beneficiaryAddress: text(),
    beneficiaryCity: text(),
    beneficiaryPostcode: text(),
    beneficiaryStateOrProvince: text(),
    ffc: intermediaryForm(),
    /** How clients use one of the platform's own accounts. */
    platform: new FormGroup({
      fundType: new FormControl<FundType | null>(null, notBlank),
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

/** Drops fields that are `null` or `undefined`. */
export function known<T extends object>(fields: T) {
  const entries = Object.entries(fields).filter(([, value]) => value !== undefined && value !== null);
  return Object.fromEntries(entries) as { [K in keyof T]?: NonNullable<T[K]> };
}

import type { WritableSignal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import type { FormControl, FormGroup } from '@angular/forms';

import type { Values } from '@app/core/forms/auto.fill';
import { compactIban, isIban } from '@app/domain/recipients/iban';
import type { BankDetails } from '@app/domain/recipients/validator.service';
import type { Recipient } from '@app/domain/wallets/recipient';
import { bankLookUp } from './bank.look.up';
import { type IntermediaryForm, definedFields } from './recipient.form';

interface RecipientBank {
  /** Contains `accountNumber`, `nationalId` and the other typed details of the bank. */
  form: FormGroup;
  intermediary: IntermediaryForm;
  countryCode: WritableSignal<string | undefined>;
  /** The bank code in the format that its rule expects. */
  nationalId(): string;
  /** The record to edit. */
  account(): Recipient | undefined;
  /** The bank details of a saved record, as form values. */
  valuesFromSaved(account: Recipient): Values;
  /** The details of a bank that was found, as form values, or `undefined` if it can't be used. */
  valuesFromBank(bank: BankDetails): Values | undefined;
}

/** Keeps the bank details in sync with the bank code, or with the IBAN, which also determines the country and code. */
export function recipientBank({
  form,
  intermediary,
  countryCode,
  nationalId,
  account,
  valuesFromSaved,
  valuesFromBank,
}: RecipientBank) {
  const [number, code] = ['accountNumber', 'nationalId'].map((name) => form.get(name) as FormControl<string>);
  const formChanges = toSignal(form.valueChanges);
  const iban = () => (isIban(number.value) ? number.value : undefined);

  return bankLookUp({
    // Spaces and hyphens don't make it another bank.
    code: () => {
      formChanges();
      if (iban()) return { countryCode: '', nationalId: '', accountNumber: compactIban(number.value) };
      const [country, nationalId] = [countryCode(), compactIban(code.value)];
      return country && nationalId ? { countryCode: country, nationalId } : undefined;
    },
    query: () =>
      iban() || code.valid
        ? { countryCode: countryCode() ?? '', nationalId: nationalId(), accountNumber: iban() }
        : undefined,
    toValues: (bank) => {
      const values = valuesFromBank(bank);
      return values && definedFields({ ...values, ...bank.ffcDetails, ...(iban() && { nationalId: bank.bic }) });
    },
    saved: () => {
      const saved = account();
      if (!saved) return undefined;
      const { ffcBankName, ffcBankAddress, ffcAccountNumber, ffcRoutingNumber } = saved;
      return definedFields({
        ...valuesFromSaved(saved),
        ffcBankName,
        ffcBankAddress,
        ffcAccountNumber,
        ffcRoutingNumber,
        ...(isIban(saved.accountNumber ?? '') && { nationalId: saved.nationalId }),
      });
    },
    read: () => ({ ...form.getRawValue(), ...intermediary.getRawValue(), bankCountryCode: countryCode() }),
    write: ({ bankCountryCode, ...rest }) => {
      if (bankCountryCode !== undefined) countryCode.set((bankCountryCode as string) || undefined);
      for (const [name, value] of Object.entries(rest)) {
        const control = form.get(name) ?? intermediary.get(name);
        control?.setValue(value);
        // A cleared field shows no error until the user has visited it.
        if (!value) control?.markAsUntouched();
      }
    },
  });
}

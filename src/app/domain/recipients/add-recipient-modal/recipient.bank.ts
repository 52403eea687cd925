import type { WritableSignal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import type { FormControl, FormGroup } from '@angular/forms';

import type { Values } from '@app/core/forms/filled';
import { isIban } from '@app/domain/recipients/iban';
import type { BankDetails } from '@app/domain/recipients/validator.service';
import type { Recipient } from '@app/domain/wallets/recipient';
import { bankLookUp } from './bank.look.up';
import { type IntermediaryForm, known } from './recipient.form';

interface RecipientBank {
  /** With `accountNumber`, `nationalId`, and what else is typed of the bank. */
  form: FormGroup;
  intermediary: IntermediaryForm;
  countryCode: WritableSignal<string | undefined>;
  /** The code as its rule wants it. */
  nationalId(): string;
  /** The record to edit. */
  account(): Recipient | undefined;
  /** What a record says of its bank, in the fields of the form. */
  savedAs(account: Recipient): Values;
  /** What an answer says of a bank; nothing for one that cannot be taken. */
  foundAs(bank: BankDetails): Values | undefined;
}

/** Keeps a recipient's bank in step with its code, or with the IBAN, which names code and country as well. */
export function recipientBank({
  form,
  intermediary,
  countryCode,
  nationalId,
  account,
  savedAs,
  foundAs,
}: RecipientBank) {
  const [number, code] = ['accountNumber', 'nationalId'].map((name) => form.get(name) as FormControl<string>);
  const typed = toSignal(form.valueChanges);
  const iban = () => (isIban(number.value) ? number.value : undefined);

  return bankLookUp({
    code: () => {
      typed();
      if (iban()) return { countryCode: '', nationalId: '', accountNumber: iban() };
      const country = countryCode();
      return country && code.value ? { countryCode: country, nationalId: code.value } : undefined;
    },
    query: () =>
      iban() || code.valid
        ? { countryCode: countryCode() ?? '', nationalId: nationalId(), accountNumber: iban() }
        : undefined,
    take: (bank) => {
      const found = foundAs(bank);
      return found && known({ ...found, ...bank.ffcDetails, ...(iban() && { nationalId: bank.bic }) });
    },
    saved: () => {
      const saved = account();
      if (!saved) return undefined;
      const { ffcBankName, ffcBankAddress, ffcAccountNumber, ffcRoutingNumber } = saved;
      return known({
        ...savedAs(saved),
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
        // One that was emptied is not wrong before the user has been there.
        if (!value) control?.markAsUntouched();
      }
    },
  });
}

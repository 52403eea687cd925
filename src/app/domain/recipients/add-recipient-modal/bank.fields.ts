import { US_STATE_CODES } from '@app/core/countries/us.state.codes';
import type { Recipient } from '@app/domain/wallets/recipient';
import type { BankDetails } from '@app/domain/recipients/validator.service';
import { known } from './recipient.form';

/** The banks' networks carry letters, digits and blanks: accents fall away, other signs too. */
function plain(text?: string): string | undefined {
  return text?.normalize('NFD').replace(/[^\w\s]/g, '');
}

/** A bank that was found, as payments name it. */
export function bankFields(bank: BankDetails, countryCode?: string) {
  const { beneficiaryStateOrProvince: state } = bank;
  const isNamed = ({ name }: { name: string }) => name.toLowerCase() === state?.toLowerCase();
  return {
    bankName: plain(bank.bankName),
    beneficiaryAddress: plain(bank.beneficiaryAddress),
    beneficiaryCity: plain(bank.beneficiaryCity),
    beneficiaryPostcode: bank.beneficiaryPostcode,
    beneficiaryStateOrProvince: (countryCode === 'US' && US_STATE_CODES.find(isNamed)?.value) || state,
  };
}

/** The bank's address in a saved account, in the fields that the form has for it. */
export function bankOf(account: Partial<Recipient>) {
  return known({
    beneficiaryAddress: account.bankAddress,
    beneficiaryCity: account.bankCity,
    beneficiaryPostcode: account.bankPostcode,
    beneficiaryStateOrProvince: account.bankStateOrProvince,
  });
}

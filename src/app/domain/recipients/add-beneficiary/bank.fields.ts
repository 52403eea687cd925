import { US_STATE_CODES } from '@app/core/countries/us.state.codes';
import type { BankDetails } from '@app/domain/recipients/validator.service';

/** Bank networks only carry letters, digits and spaces, so accents and other characters are removed. */
function toPlainText(text?: string): string | undefined {
  return text?.normalize('NFD').replace(/[^\w\s]/g, '');
}

/** The details of a bank that was found, in the form that payments expect. */
export function bankFields(bank: BankDetails, countryCode?: string) {
  const { beneficiaryStateOrProvince: state } = bank;
  const isNamed = ({ name }: { name: string }) => name.toLowerCase() === state?.toLowerCase();
  return {
    bankName: toPlainText(bank.bankName),
    bankAddress: toPlainText(bank.beneficiaryAddress),
    bankCity: toPlainText(bank.beneficiaryCity),
    bankPostcode: bank.beneficiaryPostcode,
    bankStateOrProvince: (countryCode === 'US' && US_STATE_CODES.find(isNamed)?.value) || state,
  };
}

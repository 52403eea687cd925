/*
 * Looks up sample banks, builds IBANs and tells which fields identify an account. findBankOfIban
 * derives a BIC from the table and hands it to findBank, so both answer from the same rows.
 * accountFormats puts a domestic format, where there is one, before an international one and takes
 * the checks from patterns. The functions keep no state and depend only on their arguments and
 * these tables.
 */
import type { AccountFormat } from '../../src/app/domain/wallets/account.format';
import type { BankDetails } from '../../src/app/domain/recipients/validator.service';

/** Country, start of the bank code, name, address, city, postcode. */
const banks: [string, string, string, string, string, string][] = [
  ['GB', '20', 'Pennine Bank', '12 Corn Exchange', 'Manchester', 'M4 3TR'],
  ['GB', '30', 'Severn & Wye Bank', '40 Quay Street', 'Bristol', 'BS1 4TB'],
  ['GB', '60', 'Thistle Bank', '7 George Square', 'Edinburgh', 'EH2 2PA'],
  ['GB', 'PENN', 'Pennine Bank', '12 Corn Exchange', 'Manchester', 'M4 3TR'],
  ['DE', 'RHHA', 'Rheinhafer Bank', 'Hafenstrasse 9', 'Cologne', '50678'],
  ['FR', 'CRLO', 'Crédit de la Loire', '3 Rue du Port', 'Nantes', '44000'],
  ['IE', 'LIFF', 'Liffey Savings Bank', '21 Dame Street', 'Dublin', 'D02 X627'],
  ['SE', 'MALA', 'Mälarbanken', 'Strandvägen 5', 'Stockholm', '114 51'],
  ['PL', 'WISL', 'Bank Wisła', 'ul. Długa 14', 'Kraków', '31-147'],
  ['CH', 'GOTT', 'Gotthardbank', 'Bahnhofplatz 2', 'Zurich', '8001'],
  ['AE', 'GULF', 'Gulf Trade Bank', 'Al Maktoum Road 18', 'Dubai', '00000'],
  ['US', '02', 'Hudson Commerce Bank', '300 Water Street', 'New York', '10038'],
  ['US', 'HUDS', 'Hudson Commerce Bank', '300 Water Street', 'New York', '10038'],
  ['AU', '06', 'Southern Cross Bank', '88 Collins Street', 'Melbourne', '3000'],
  ['IN', 'DECC', 'Deccan Union Bank', '16 MG Road', 'Bengaluru', '560001'],
];

type BankAddress = Omit<BankDetails, 'success'>;

/** The bank with this code. `undefined` if unknown. */
export function findBank(country: string, code = ''): BankAddress | undefined {
  // Separators and case don't matter: 20-45-67 becomes 204567 and matches the GB row that starts
  // with 20. The country is compared as given, so it has to be in capitals.
  const plainCode = code.replace(/[^\dA-Z]/gi, '').toUpperCase();
  const bank = banks.find(([bankCountry, codeStart]) => bankCountry === country && plainCode.startsWith(codeStart));
  // A matching start isn't enough: 2045 is still too short to count as a code. An empty code
  // matches no row.
  if (!bank || plainCode.length < 6) return undefined;
  const [, , bankName, beneficiaryAddress, beneficiaryCity, beneficiaryPostcode] = bank;
  return { bankName, beneficiaryAddress, beneficiaryCity, beneficiaryPostcode };
}

/** The bank of an IBAN, with the BIC and country derived from it. `undefined` if unknown. */
export function findBankOfIban(iban: string): BankAddress | undefined {
  const country = iban.slice(0, 2).toUpperCase();
  // Skips rows with numeric codes, as a BIC starts with letters. Only the country of the IBAN
  // counts, not the bank code inside it: any GB one gives PENN and then PENNGBFF.
  const bank = banks.find(([bankCountry, codeStart]) => bankCountry === country && /^[A-Z]/.test(codeStart));
  // Also catches an empty country, for which Intl.DisplayNames below would throw.
  if (!bank) return undefined;
  const bic = `${bank[1]}${country}FF`;
  return { ...findBank(country, bic), bic, country: new Intl.DisplayNames('en', { type: 'region' }).of(country) };
}

/** The IBAN of a Clearbank account. The fourteen digits are its UK sort code and account number. */
export function clearbankIban(digits: string): string {
  // Letters count as 10 to 35 in the check sum, so CLRB becomes 12212711 and GB becomes 1611.
  const [clearbank, country] = ['CLRB', 'GB'].map((letters) =>
    letters.replace(/./g, (letter) => `${parseInt(letter, 36)}`),
  );
  // The number has 28 digits, too many for exact arithmetic without BigInt. For 12345678901234 the
  // remainder is 61, so the check digits are 37. A space among the digits would make BigInt throw.
  const checkDigits = 98n - (BigInt(`${clearbank}${digits}${country}00`) % 97n);
  return `GB${`${checkDigits}`.padStart(2, '0')}CLRB${digits}`;
}

const patterns = {
  accountNumber: '^[0-9]{6,17}$',
  iban: '^[A-Z]{2}[0-9]{2}[A-Z0-9]{11,30}$',
  sort_code: '^[0-9]{6}$',
  aba: '^[0-9]{9}$',
  bsb_code: '^[0-9]{6}$',
  ifsc: '^[A-Z]{4}0[A-Z0-9]{6}$',
  bicSwift: '^[A-Z]{6}[A-Z0-9]{2}([A-Z0-9]{3})?$',
};
type Field = keyof typeof patterns;

const accountNumberFormat: [Field, Field] = ['accountNumber', 'bicSwift'];
const ibanFormat: [Field, Field] = ['iban', 'bicSwift'];
/** The fields that identify an account in the currency's own country. */
const domesticFormats: Record<string, [Field, Field]> = {
  'GBP GB': ['accountNumber', 'sort_code'],
  'USD US': ['accountNumber', 'aba'],
  'AUD AU': ['accountNumber', 'bsb_code'],
  'INR IN': ['accountNumber', 'ifsc'],
};
/**
 * The position in this list decides the ids in accountFormats. A new domestic format shifts the
 * ids of the two international ones behind it.
 */
const allFormats = [...Object.values(domesticFormats), ibanFormat, accountNumberFormat];
/** `EU` stands for the eurozone. */
const ibanCountries =
  'EU AE AT BE BG CH CY CZ DE DK EE ES FI FR GB GR HR HU IE IS IT LI LT LU LV MC MT NL NO PL PT RO SE SI SK SM'.split(
    ' ',
  );

/** The fields that identify an account in this currency and country. */
export function accountFormats(currencyName: string, country: string): AccountFormat[] {
  const domesticFormat = domesticFormats[`${currencyName} ${country}`];
  const internationalFormat = ibanCountries.includes(country) ? ibanFormat : accountNumberFormat;
  // Each format yields one entry for companies and one for individuals. GBP in GB gives ids 1 and
  // 2 for the domestic format, 9 and 10 for the IBAN. indexOf compares by identity, so the formats
  // must be the very arrays held in allFormats; a copy would give -1.
  return [...(domesticFormat ? [domesticFormat] : []), internationalFormat].flatMap((format) =>
    (['company', 'individual'] as const).map((entityType, index) => ({
      id: 2 * allFormats.indexOf(format) + index + 1,
      entityType,
      rules: { bankNumbers: [rule(format[0])], routingCodes: [rule(format[1])] },
    })),
  );
}

function rule(name: Field) {
  return { name, validation: patterns[name] };
}

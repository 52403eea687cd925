/*
 * Builds a table from currency code to the ways of paying an account in that currency, with the
 * bank countries, number formats and address rules of each. A currency with a local mode lists it
 * first and the international mode second; the others, such as CNH, have just the international
 * one. Euro gets an international mode of its own, limited to countries outside the local euro
 * list. Currencies that occur in several sources collapse into one key with the same value.
 */
import countryCodes from '../../../../public/assets/json/country-iso-codes.json';

/** A way to pay into accounts in a currency, and what the form requires for it. */
export interface PaymentMode {
  /** "LOCAL": the bank is in the currency's home country. "INTERNATIONAL": it is outside. */
  mode: 'LOCAL' | 'INTERNATIONAL';
  /**
   * A local mode built for one country has a single entry in its list of countries, while euro has
   * many.
   */
  bank: {
    countries: 'ALL_COUNTRIES' | Country[];
    /** The country to preselect if there are several. */
    defaultCountry?: string;
    /**
     * A regular expression in string form, anchored at both ends so that it must match the whole
     * input.
     */
    bankCode: { validation?: string };
    /**
     * Left out where no format is defined: the international mode has none, and neither have local
     * IDR, MYR, PHP, THB and UGX.
     */
    accountNumber?: { validation?: string };
  };
  /**
   * Holds either a fixed `required` flag or, for local euro payments, a rule with two lists of
   * countries.
   */
  beneficiary: { address: AddressRule };
}

/** Whether the recipient's address is required, depending on the currency or the country of the bank. */
export interface AddressRule {
  /**
   * Set only for local euro payments, where the country of the bank decides. The other modes leave
   * it out and set `required`.
   */
  requiredRule?: 'currencyRule' | 'bankCountryRule';
  required?: boolean;
  /**
   * For euro this list and the mandatory one split EURO_COUNTRIES without overlap: Austria (AT) is
   * optional, Switzerland (CH) is mandatory.
   */
  addressOptionalCountries?: Country[];
  addressMandatoryCountries?: Country[];
}

/**
 * The code in `value` identifies a country. The name plays no part in comparisons.
 */
export interface Country {
  name: string;
  value: string;
}

/** Countries where euro payments count as local. */
export const EURO_COUNTRIES: Country[] = [
  { name: 'Austria', value: 'AT' },
  { name: 'Andorra', value: 'AD' },
  { name: 'Belgium', value: 'BE' },
  { name: 'Monaco', value: 'MC' },
  { name: 'Bulgaria', value: 'BG' },
  { name: 'San Marino', value: 'SM' },
  { name: 'Croatia', value: 'HR' },
  { name: 'Switzerland', value: 'CH' },
  { name: 'Cyprus', value: 'CY' },
  { name: 'United Kingdom', value: 'GB' },
  { name: 'Czech Republic', value: 'CZ' },
  { name: 'Vatican', value: 'VA' },
  { name: 'Denmark', value: 'DK' },
  { name: 'Estonia', value: 'EE' },
  { name: 'Finland', value: 'FI' },
  { name: 'France', value: 'FR' },
  { name: 'Germany', value: 'DE' },
  { name: 'Greece', value: 'GR' },
  { name: 'Hungary', value: 'HU' },
  { name: 'Iceland', value: 'IS' },
  { name: 'Ireland', value: 'IE' },
  { name: 'Italy', value: 'IT' },
  { name: 'Latvia', value: 'LV' },
  { name: 'Liechtenstein', value: 'LI' },
  { name: 'Lithuania', value: 'LT' },
  { name: 'Luxembourg', value: 'LU' },
  { name: 'Malta', value: 'MT' },
  { name: 'Netherlands', value: 'NL' },
  { name: 'Norway', value: 'NO' },
  { name: 'Poland', value: 'PL' },
  { name: 'Portugal', value: 'PT' },
  { name: 'Romania', value: 'RO' },
  { name: 'Slovakia', value: 'SK' },
  { name: 'Slovenia', value: 'SI' },
  { name: 'Spain', value: 'ES' },
  { name: 'Sweden', value: 'SE' },
];

/**
 * The JSON holds pairs of name and code. Matching by code drops a euro country even if its name is
 * spelled differently there.
 */
export const OUTSIDE_EURO_COUNTRIES: Country[] = countryCodes
  .map(([name, value]) => ({ name, value }))
  .filter(({ value }) => !EURO_COUNTRIES.some((country) => country.value === value));

/**
 * Accepts 8 or 11 characters: six letters, two letters or digits, then optionally three more. A
 * length of 9 or 10 fails.
 */
const BIC = '^[A-Za-z]{6}[0-9A-Za-z]{2}([0-9A-Za-z]{3})?$';
/**
 * Accepts 15 to 34 characters without spaces: two letters, two digits, then 11 to 30 letters or
 * digits. It checks the shape only, not the check digits.
 */
export const IBAN = '^[A-Za-z]{2}[0-9]{2}[0-9A-Za-z]{11,30}$';

/** Payments through the international bank network: any bank with a BIC. */
export const SWIFT_STANDARD: PaymentMode = {
  mode: 'INTERNATIONAL',
  bank: { countries: 'ALL_COUNTRIES', bankCode: { validation: BIC } },
  beneficiary: { address: { required: true } },
};

/**
 * Builds the mode of a currency whose local banks are all in one country. The address is optional
 * unless the last argument is true, as for CAD and USD.
 */
function local(name: string, value: string, bankCode: string, accountNumber?: string, required = false): PaymentMode {
  return {
    mode: 'LOCAL',
    bank: {
      countries: [{ name, value }],
      bankCode: { validation: bankCode },
      accountNumber: accountNumber ? { validation: accountNumber } : undefined,
    },
    beneficiary: { address: { required } },
  };
}

/** Euro payments to banks outside the European Economic Area need the recipient's address. */
const outsideEconomicArea = ['AD', 'MC', 'SM', 'CH', 'GB', 'VA'];

/** Local payments in each currency, with the formats of their bank codes and account numbers. */
const localModes: Readonly<Record<string, PaymentMode>> = {
  EUR: {
    mode: 'LOCAL',
    bank: { countries: EURO_COUNTRIES, bankCode: { validation: BIC }, accountNumber: { validation: IBAN } },
    beneficiary: {
      address: {
        requiredRule: 'bankCountryRule',
        addressOptionalCountries: EURO_COUNTRIES.filter(({ value }) => !outsideEconomicArea.includes(value)),
        addressMandatoryCountries: EURO_COUNTRIES.filter(({ value }) => outsideEconomicArea.includes(value)),
      },
    },
  },
  AED: local('United Arab Emirates', 'AE', BIC, IBAN),
  AUD: local('Australia', 'AU', '^[0-9]{6}$', '^[0-9]{5,9}$'),
  BGN: local('Bulgaria', 'BG', BIC, IBAN),
  BHD: local('Bahrain', 'BH', BIC, IBAN),
  CAD: local('Canada', 'CA', '^0?[0-9]{8}$', '^[0-9]{5,12}$', true),
  CHF: local('Switzerland', 'CH', BIC, IBAN),
  CNY: local('China', 'CN', '^[0-9]{12}$', '^[0-9]{8,22}$'),
  CZK: local('Czech Republic', 'CZ', BIC, IBAN),
  DKK: local('Denmark', 'DK', BIC, IBAN),
  GBP: local('United Kingdom', 'GB', '^[0-9]{6}$', '^[0-9]{8}$'),
  HKD: local('Hong Kong', 'HK', '^[0-9]{3}([0-9]{3})?$', '^[0-9]{6,12}$'),
  HUF: local('Hungary', 'HU', BIC, IBAN),
  IDR: local('Indonesia', 'ID', BIC),
  ILS: local('Israel', 'IL', BIC, IBAN),
  INR: local('India', 'IN', '^[A-Za-z]{4}0[0-9A-Za-z]{6}$', '^[0-9]{9,18}$'),
  JPY: local('Japan', 'JP', '^[0-9]{7}$', '^[0-9]{7}$'),
  KES: local('Kenya', 'KE', '^[0-9]{5}$', '^[0-9]{6,16}$'),
  KWD: local('Kuwait', 'KW', BIC, IBAN),
  MXN: local('Mexico', 'MX', BIC, '^[0-9]{18}$'),
  MYR: local('Malaysia', 'MY', BIC),
  NGN: local('Nigeria', 'NG', '^[0-9]{3}([0-9]{3}){0,2}$', '^[0-9]{10}$'),
  NOK: local('Norway', 'NO', BIC, IBAN),
  NZD: local('New Zealand', 'NZ', '^[0-9]{6}$', '^([0-9]{6})?[0-9]{9,10}$'),
  OMR: local('Oman', 'OM', BIC, IBAN),
  PHP: local('Philippines', 'PH', BIC),
  PLN: local('Poland', 'PL', BIC, IBAN),
  QAR: local('Qatar', 'QA', BIC, IBAN),
  RON: local('Romania', 'RO', BIC, IBAN),
  SAR: local('Saudi Arabia', 'SA', BIC, IBAN),
  SEK: local('Sweden', 'SE', BIC, IBAN),
  SGD: local('Singapore', 'SG', '^[0-9]{4}([0-9]{3})?$', '^[0-9]{6,14}$'),
  THB: local('Thailand', 'TH', BIC),
  TRY: local('Turkey', 'TR', BIC, IBAN),
  UGX: local('Uganda', 'UG', BIC),
  USD: local('United States', 'US', '^[0-9]{9}$', '^[0-9]{4,17}$', true),
  ZAR: local('South Africa', 'ZA', '^[0-9]{6}$', '^[0-9]{7,13}$'),
};

/**
 * Copies the nested bank object too, so that the BIC rule is kept and SWIFT_STANDARD stays
 * unchanged. With these countries, a euro bank falls under either the local or the international
 * mode, never both.
 */
const internationalEuro = { ...SWIFT_STANDARD, bank: { ...SWIFT_STANDARD.bank, countries: OUTSIDE_EURO_COUNTRIES } };

/** The payment modes of every currency. Those without a local mode above can only be paid internationally. */
export const ADD_BENEFICIARY_DATA: Readonly<Record<string, PaymentMode[]>> = Object.fromEntries(
  [...Intl.supportedValuesOf('currency'), ...Object.keys(localModes), 'CNH'].map((currency) => [
    currency,
    [localModes[currency], currency === 'EUR' ? internationalEuro : SWIFT_STANDARD].filter(Boolean),
  ]),
);

/**
 * Shared sample lists of countries, currencies and wallets for select-like controls. Dialling
 * codes aren't unique here, since Canada and the United States both have +1, so a lookup or a
 * track key should use the name.
 */
export const countries = [
  { name: 'British Indian Ocean Territory', code: '+246' },
  { name: 'Canada', code: '+1' },
  { name: 'Caribbean Netherlands', code: '+599' },
  { name: 'France', code: '+33' },
  { name: 'Germany', code: '+49' },
  { name: 'India', code: '+91' },
  { name: 'Ireland', code: '+353' },
  { name: 'Italy', code: '+39' },
  { name: 'Kenya', code: '+254' },
  { name: 'Netherlands', code: '+31' },
  { name: 'Nigeria', code: '+234' },
  { name: 'Poland', code: '+48' },
  { name: 'Ukraine', code: '+380' },
  { name: 'United Arab Emirates', code: '+971' },
  { name: 'United Kingdom', code: '+44', alias: 'UK' },
  { name: 'United States', code: '+1' },
];

/**
 * `name` and `value` are the same code, and `detail` holds the readable name. Symbols run from one
 * to two characters.
 */
export const currencies = [
  { name: 'GBP', value: 'GBP', detail: 'British pound', symbol: '£' },
  { name: 'EUR', value: 'EUR', detail: 'Euro', symbol: '€' },
  { name: 'USD', value: 'USD', detail: 'US dollar', symbol: '$' },
  { name: 'AED', value: 'AED', detail: 'UAE dirham', symbol: 'AE' },
  { name: 'CAD', value: 'CAD', detail: 'Canadian dollar', symbol: 'C$' },
];

/**
 * The last entry is disabled, which gives controls an option that can't be chosen.
 */
export const wallets = [
  { name: 'Main account', value: 1 },
  { name: 'Payroll', value: 2 },
  { name: 'Supplier deposits', value: 3 },
  { name: 'Archived wallet', value: 4, disabled: true },
];

import { getCountries, getCountryCallingCode, isSupportedCountry } from 'libphonenumber-js';
import { writeFileSync } from 'node:fs';
import { format, resolveConfig } from 'prettier';

import { US_STATE_CODES } from '../src/app/core/countries/us.state.codes';

/**
 * Writes the application's country tables from ISO 3166 and the dial codes of the phone library.
 *     npx tsx scripts/countries.ts
 */

/** In ISO 3166, but not in the phone library, as there is hardly anyone to call. */
const uninhabited = ['AQ', 'BV', 'GS', 'HM', 'PN', 'TF', 'UM'];
/** These have dial codes, but aren't countries in ISO 3166. */
const others = ['AC', 'TA', 'XK'];

/** Under sanctions, or rated high-risk by anti-money-laundering watchdogs. */
const outsideAppetite = ['AF', 'BY', 'CF', 'CU', 'IR', 'KP', 'LY', 'MM', 'RU', 'SD', 'SO', 'SS', 'SY', 'YE'];
const watched = ['BF', 'CD', 'HT', 'IQ', 'KE', 'LA', 'LB', 'ML', 'MZ', 'NG', 'NP', 'VE', 'VN'];

/** Common names, where the locale data has others. */
const names: Record<string, string> = {
  CD: 'Democratic Republic of the Congo',
  CG: 'Republic of the Congo',
  HK: 'Hong Kong',
  MM: 'Myanmar',
  MO: 'Macao',
  PS: 'Palestine',
};

const display = new Intl.DisplayNames('en', { type: 'region' });
const countries = [...getCountries(), ...uninhabited]
  .filter((code) => !others.includes(code))
  .map((code) => ({ code, name: (names[code] ?? display.of(code)!).replaceAll('’', "'").replaceAll('&', 'and') }))
  .sort((one, other) => one.name.localeCompare(other.name, 'en'));

const rows = countries.map(({ code, name }) => {
  const dialCode = isSupportedCountry(code) ? `+${getCountryCallingCode(code)}` : '';
  const riskScore = outsideAppetite.includes(code) ? 900 : watched.includes(code) ? 400 : 100;
  return [name, dialCode, riskScore];
});

write('public/assets/json/country-iso-codes.json', JSON.stringify(countries.map(({ code, name }) => [name, code])));
write('public/assets/json/country-codes.json', JSON.stringify(rows.map(([name, dialCode]) => [name, dialCode])));
write(
  'public/assets/json/jurisdiction-codes.json',
  JSON.stringify([
    ...countries.map(({ code, name }) => ({ code: code.toLowerCase(), name })),
    ...US_STATE_CODES.map(({ name, value: code }) => ({ code: `us_${code.toLowerCase()}`, name: `${name} (US)` })),
  ]),
);
write(
  'src/app/shared/data/country.rows.ts',
  `/** Name, dial code and risk score. Made by scripts/countries.ts. */
   export const countryRows: [name: string, dialCode: string, riskScore: number][] = ${JSON.stringify(rows)};`,
);

async function write(path: string, content: string) {
  writeFileSync(path, await format(content, { ...(await resolveConfig(path)), filepath: path }));
}

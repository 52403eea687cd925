import { COUNTRY_DATA } from '@app/core/countries/country.data';

/** For dial codes that several countries share, the one where nearly all payers live. */
const mainCountries: Record<string, string> = {
  '+1': 'United States',
  '+44': 'United Kingdom',
  '+358': 'Finland',
};

const listedCountries = COUNTRY_DATA.filter(({ isHidden }) => !isHidden);

/** The name of the country that a dial code stands for. */
export function countryOfCode(code?: string): string {
  return mainCountries[code ?? ''] ?? listedCountries.find((country) => country.code === code)?.name ?? '';
}

/** The dial code of a country, or an empty text if the country isn't listed. */
export function codeOfCountry(name: string): string {
  return listedCountries.find((country) => country.name === name)?.code ?? '';
}

/** The country in the browser's language setting, if there is one, or else the United Kingdom. */
export function homeCountry(): string {
  const [, region] = /^\w+-([A-Z]{2})\b/.exec(navigator.language) ?? [];
  const name = region && new Intl.DisplayNames('en', { type: 'region' }).of(region);
  return listedCountries.some((country) => country.name === name) ? name! : 'United Kingdom';
}

/*
 * Checks that a country is found by either of its names, whatever the case, and that a missing
 * name finds none.
 */
import { countryNamed, countryOption } from './country.names';

it.each([
  ['Türkiye', 'turkey'],
  ['Turkey', 'Türkiye'],
  ['Czechia', 'Czech Republic'],
  ['Germany', 'GERMANY'],
])('finds a country listed as %s by the name %s', (listed, name) => {
  const countries = [countryOption('Kenya', 'KE'), countryOption(listed, 'here')];
  expect(countryNamed(name, countries)?.value).toBe('here');
  expect(countryNamed(undefined, countries)).toBeUndefined();
});

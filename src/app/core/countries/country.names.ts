/** Countries with two common names. Lists, banks and people each use their own. */
const namePairs = [
  ['Cape Verde', 'Cabo Verde'],
  ["Côte d'Ivoire", 'Ivory Coast'],
  ['Czechia', 'Czech Republic'],
  ['Eswatini', 'Swaziland'],
  ['Hong Kong', 'Hong Kong SAR China'],
  ['Macao', 'Macau'],
  ['Myanmar', 'Burma'],
  ['Netherlands', 'Holland'],
  ['North Macedonia', 'Macedonia'],
  ['Timor-Leste', 'East Timor'],
  ['Türkiye', 'Turkey'],
  ['United Arab Emirates', 'UAE'],
  ['United Kingdom', 'UK'],
  ['United States', 'USA'],
  ['Vatican City', 'Vatican'],
];

const otherNames = new Map(
  namePairs.flatMap(([first, second]) => [[first, second] as const, [second, first] as const]),
);

/** An option for choosing a country. A search also finds it by its other name. */
export function countryOption<T>(name: string, value: T) {
  return { name, value, alias: otherNames.get(name) };
}

/** Finds a country by either name. */
export function countryNamed<T extends { name: string }>(name: string | undefined, countries: readonly T[]) {
  const searchedName = (name ?? '').toLowerCase();
  return countries.find((country) =>
    [country.name, otherNames.get(country.name)].some((candidate) => candidate?.toLowerCase() === searchedName),
  );
}

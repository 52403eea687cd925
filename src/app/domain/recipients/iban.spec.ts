import { ibanProblem, isIban } from './iban';

it.each([
  ['DE89 3704 0044 0532 0130 00', 'is right', 'taken anywhere'],
  ['gb29nwbk60161331926819', 'is right', 'taken anywhere'],
  ['DE89 3704 0044 0532 0130 01', 'is wrong', 'taken nowhere'],
  ['DE8937040044053201300', 'is wrong', 'taken nowhere'],
  // No country that we know.
  ['ZZ89370400440532013000', 'is wrong', 'taken as another number'],
  ['31926819', 'is wrong', 'taken as another number'],
])('%s %s as an IBAN, and %s', (typed, judged, taken) => {
  expect(isIban(typed) ? 'is right' : 'is wrong').toBe(judged);
  const refused = [ibanProblem(typed), ibanProblem(typed, true)].map((problem) => !!problem);
  const places = {
    'false,false': 'taken anywhere',
    'true,true': 'taken nowhere',
    'false,true': 'taken as another number',
  };
  expect(places[`${refused}` as keyof typeof places]).toBe(taken);
});

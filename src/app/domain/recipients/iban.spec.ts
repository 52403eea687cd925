import { isIban } from './iban';

describe('isIban', () => {
  it.each([
    ['DE89 3704 0044 0532 0130 00', true],
    ['gb29nwbk60161331926819', true],
    ['DE89 3704 0044 0532 0130 01', false],
    ['DE8937040044053201300', false],
    ['ZZ89370400440532013000', false],
    ['31926819', false],
  ])('%s: %s', (typed, expected) => expect(isIban(typed)).toBe(expected));
});

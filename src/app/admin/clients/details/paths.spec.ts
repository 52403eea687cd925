import { writeAt } from './paths';

it('writes into lists that are not there yet, and never into the record itself', () => {
  const record: { address?: { country?: string }[] } = {};
  expect(writeAt(record, ['address', 1, 'country'], 'Norway')).toEqual({ address: [{}, { country: 'Norway' }] });
  expect(record).toEqual({});
});

/*
 * Pins how writeAt fills a skipped index, here 0, with an empty object.
 */
import { writeAt } from './paths';

it('creates missing lists, and does not change the record itself', () => {
  const record: { address?: { country?: string }[] } = {};
  expect(writeAt(record, ['address', 1, 'country'], 'Norway')).toEqual({ address: [{}, { country: 'Norway' }] });
  expect(record).toEqual({});
});

/*
 * Checks that withChanges merges an edit into a newer record, and that writeAt copies a record
 * instead of altering it.
 */
import { withChanges, writeAt } from './changes';

describe('changes of a record', () => {
  it('lays only what was changed over what holds by now', () => {
    const before = { id: 1, company: { email: 'a', isKYBDone: false }, names: ['x'] };
    const after = { id: 1, company: { email: 'b', isKYBDone: false }, names: ['x'] };
    const now = { id: 1, company: { email: 'a', isKYBDone: true }, names: ['x', 'y'] };
    expect(withChanges(now, before, after)).toEqual({
      id: 1,
      company: { email: 'b', isKYBDone: true },
      names: ['x', 'y'],
    });
  });

  // Writing to place 1 of a missing list creates two entries, with an empty object filling place
  // 0.
  it('writes into lists that are not there yet, and never into the record itself', () => {
    const record: { address?: { country?: string }[] } = {};
    expect(writeAt(record, ['address', 1, 'country'], 'Norway')).toEqual({ address: [{}, { country: 'Norway' }] });
    expect(record).toEqual({});
  });
});

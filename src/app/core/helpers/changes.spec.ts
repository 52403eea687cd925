/*
 * Checks how edits are found and then merged into a record that may have changed meanwhile. In the
 * merges, `before` and `after` are the two ends of the user's edit, and the first argument is the
 * current record.
 */
import { onlyChanges, mergeChanges } from './changes';

describe('changes to a record', () => {
  it('contain only what was edited', () => {
    const before = { id: 1, name: 'a', note: 'n', limits: { least: 1 } };
    expect(onlyChanges(before, { ...before, name: 'b', limits: { least: 1 } })).toEqual({ name: 'b' });
    // The missing `note` counts as cleared, so it comes out as null.
    expect(onlyChanges<Partial<typeof before>>(before, { id: 1, name: 'a', limits: { least: 1 } })).toEqual({
      note: null,
    });
  });

  it('ignore how a form writes empty fields and numbers', () => {
    const before: Record<string, unknown> = { note: null, margin: '12.50', name: '12', days: 2 };
    // Text is read as a number only if the other side is one: "12.50" equals 12.5, but "12" and
    // "12.0" are both text and differ.
    expect(onlyChanges(before, { note: '', margin: 12.5, name: '12.0', days: '2' })).toEqual({ name: '12.0' });
    expect(onlyChanges(before, { ...before, days: 0 })).toEqual({ days: 0 });
  });

  it('are merged into the current record without touching anything else', () => {
    const before = { id: 1, company: { email: 'a', isKYBDone: false }, names: ['x'] };
    const after = { id: 1, company: { email: 'b', isKYBDone: false }, names: ['x'] };
    const now = { id: 1, company: { email: 'a', isKYBDone: true }, names: ['x', 'y'] };
    expect(mergeChanges(now, before, after)).toEqual({
      id: 1,
      company: { email: 'b', isKYBDone: true },
      names: ['x', 'y'],
    });
  });

  it('keep the rest of a record whose current state is unknown', () => {
    const before = { id: 1, company: { email: 'a', isKYBDone: true } };
    const after = { id: 1, company: { email: 'b', isKYBDone: true } };
    expect(mergeChanges<object | undefined>(undefined, before, after)).toEqual(after);
    expect(mergeChanges<object>({ id: 1 }, before, after)).toEqual(after);
    expect(mergeChanges<string[] | undefined>(undefined, ['a', 'b'], ['a', 'c'])).toEqual(['a', 'c']);
  });

  it('add and remove list items as the user did, and edit addresses in place', () => {
    // "b" goes because the user removed it, "d" stays because it was added elsewhere, and "a"
    // isn't restored, since the user merely left it alone.
    expect(mergeChanges(['b', 'c', 'd'], ['a', 'b', 'c'], ['a', 'c', 'e'])).toEqual(['c', 'd', 'e']);
    expect(mergeChanges(['a', 'b', 'c'], ['a', 'b', 'c'], ['a', 'd', 'c'])).toEqual(['a', 'd', 'c']);
    // Duplicates are counted: going from two to one keeps just the first "a".
    expect(mergeChanges(['a', 'a', 'b'], ['a', 'a'], ['a'])).toEqual(['a', 'b']);
    expect(mergeChanges(['a', 'b'], ['a'], ['a', 'a'])).toEqual(['a', 'b', 'a']);
    const [home, office] = [{ zipcode: '1' }, { zipcode: '2' }];
    // Without an id or name, items are matched by position: the first takes the user's 9, the
    // second keeps the current 3.
    const edited = mergeChanges([home, { zipcode: '3' }], [home, office], [{ zipcode: '9' }, office]);
    expect(edited).toEqual([{ zipcode: '9' }, { zipcode: '3' }]);
    expect(mergeChanges([home, office], [home], [{ zipcode: '9' }])).toEqual([{ zipcode: '9' }, office]);
    // Lists of different lengths can't be matched by position, so the user's list is taken whole.
    expect(mergeChanges([home, office], [home, office], [office])).toEqual([office]);
  });
});

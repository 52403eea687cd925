import { onlyChanges, mergeChanges } from './changes';

describe('changes of a record', () => {
  it('names only what was edited', () => {
    const before = { id: 1, name: 'a', note: 'n', limits: { least: 1 } };
    expect(onlyChanges(before, { ...before, name: 'b', limits: { least: 1 } })).toEqual({ name: 'b' });
    expect(onlyChanges<Partial<typeof before>>(before, { id: 1, name: 'a', limits: { least: 1 } })).toEqual({
      note: null,
    });
  });

  it('takes no form’s way of writing for an edit', () => {
    const before: Record<string, unknown> = { note: null, margin: '12.50', name: '12', days: 2 };
    expect(onlyChanges(before, { note: '', margin: 12.5, name: '12.0', days: '2' })).toEqual({ name: '12.0' });
    expect(onlyChanges(before, { ...before, days: 0 })).toEqual({ days: 0 });
  });

  it('lays only what was edited over what holds by now', () => {
    const before = { id: 1, company: { email: 'a', isKYBDone: false }, names: ['x'] };
    const after = { id: 1, company: { email: 'b', isKYBDone: false }, names: ['x'] };
    const now = { id: 1, company: { email: 'a', isKYBDone: true }, names: ['x', 'y'] };
    expect(mergeChanges(now, before, after)).toEqual({
      id: 1,
      company: { email: 'b', isKYBDone: true },
      names: ['x', 'y'],
    });
  });

  it('keeps the rest of a record of which nothing is known by now', () => {
    const before = { id: 1, company: { email: 'a', isKYBDone: true } };
    const after = { id: 1, company: { email: 'b', isKYBDone: true } };
    expect(mergeChanges<object | undefined>(undefined, before, after)).toEqual(after);
    expect(mergeChanges<object>({ id: 1 }, before, after)).toEqual(after);
    expect(mergeChanges<string[] | undefined>(undefined, ['a', 'b'], ['a', 'c'])).toEqual(['a', 'c']);
  });

  it('puts into lists and takes out what the user did, and changes addresses in their place', () => {
    expect(mergeChanges(['b', 'c', 'd'], ['a', 'b', 'c'], ['a', 'c', 'e'])).toEqual(['c', 'd', 'e']);
    expect(mergeChanges(['a', 'b', 'c'], ['a', 'b', 'c'], ['a', 'd', 'c'])).toEqual(['a', 'd', 'c']);
    expect(mergeChanges(['a', 'a', 'b'], ['a', 'a'], ['a'])).toEqual(['a', 'b']);
    expect(mergeChanges(['a', 'b'], ['a'], ['a', 'a'])).toEqual(['a', 'b', 'a']);
    const [home, office] = [{ zipcode: '1' }, { zipcode: '2' }];
    const edited = mergeChanges([home, { zipcode: '3' }], [home, office], [{ zipcode: '9' }, office]);
    expect(edited).toEqual([{ zipcode: '9' }, { zipcode: '3' }]);
  });
});

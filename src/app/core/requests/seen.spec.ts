/*
 * Checks when an action may go ahead after its record was read again, and what the user gets to
 * see if it may not. The last test covers the duplicate check, whose first failure stops the user
 * and whose second lets them through.
 */
import { HttpErrorResponse } from '@angular/common/http';

import { ensureUnchanged, duplicateCheck } from './seen';

interface Order {
  state?: string;
  archive?: boolean | null;
  note?: string;
}

describe('ensureUnchanged', () => {
  const show = vi.fn();
  const check = (current: Order | 404 | undefined) =>
    ensureUnchanged(7, {
      recordLabel: 'order',
      shown: { state: 'paid', note: 'As it was' } as Order,
      read: async () => {
        if (current === 404) throw new HttpErrorResponse({ status: current });
        return current;
      },
      // `!!archive` makes null and a missing value equal, so the first test's `archive: null`
      // isn't taken for a change.
      dependsOn: ({ state, archive }) => [state, !!archive],
      show,
    });
  beforeEach(() => show.mockReset());

  it('ignores changes that the action does not depend on', async () => {
    await expect(check({ state: 'paid', archive: null, note: 'Rewritten' })).resolves.toBe(7);
    expect(show).not.toHaveBeenCalled();
  });

  it.each<[string, Order | 404 | undefined, Order | undefined]>([
    ['changed', { state: 'refunded' }, { state: 'refunded' }],
    ['missing', undefined, undefined],
    ['empty', {}, undefined],
    ['not found', 404, undefined],
  ])('updates the screen and stops the action if the record is %s', async (_, current, shown) => {
    // A record that still has content is shown with its new state. For the other three rows,
    // `show` gets undefined and the message says that nothing was found.
    const message = shown ? 'You now see its current status.' : 'This order could not be found again';
    await expect(check(current)).rejects.toThrow(message);
    expect(show).toHaveBeenCalledExactlyOnceWith(shown);
  });
});

it('lets the next click continue if nobody can tell whether a colleague has done the same', async () => {
  const check = duplicateCheck();
  const findSimilar = () => Promise.reject(new HttpErrorResponse({ status: 404 }));
  const submit = (id: object) =>
    check(id, { recordLabel: 'account', findSimilar, keyOf: () => 0, dateOf: () => undefined, describe: () => '' });
  await expect(submit({ amount: 25 })).rejects.toThrow('press again');
  // A new object with the same content: warnings are remembered by the JSON of the id,
  // `{"amount":25}`, so this counts as the second click.
  await expect(submit({ amount: 25 })).resolves.toEqual({ amount: 25 });
});

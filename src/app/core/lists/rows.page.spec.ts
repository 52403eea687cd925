/*
 * Checks that a response requested before a local change can't undo it, using promises that the
 * test resolves by hand.
 */
import { RowsPage } from './rows.page';

it('requests the rows again if they were changed while loading', async () => {
  const requests: PromiseWithResolvers<{ items: string[] }>[] = [];
  const rows = new RowsPage(() => {
    requests.push(Promise.withResolvers());
    return requests.at(-1)!.promise;
  });
  const respond = async (...items: string[]) => {
    requests.shift()!.resolve({ items });
    // Lets the awaits inside `load` finish first.
    await new Promise((resolve) => setTimeout(resolve));
  };
  void rows.load();
  await respond('pending');
  void rows.reload();
  // The list is loading here, so this sends a third request, and the second response is dropped as
  // outdated.
  rows.updateRows(() => 'approved');
  await respond('pending');
  expect(rows.rows()).toEqual(['approved']);
  await respond('approved');
  expect([rows.rows(), rows.loading(), requests]).toEqual([['approved'], false, []]);
});

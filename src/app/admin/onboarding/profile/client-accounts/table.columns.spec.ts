/*
 * Checks that columns survive a round trip through localStorage, including those missing from the
 * stored list.
 */
import { loadColumns, optionalColumns, saveColumns } from './table.columns';

it('keeps hidden columns hidden, and shows new ones', () => {
  const [first, second, ...others] = optionalColumns;
  saveColumns([{ ...first, selected: false }, second]);
  expect(loadColumns()).toEqual([{ ...first, selected: false }, second, ...others]);
  localStorage.clear();
});

import { offeredColumns, storeColumns, storedColumns } from './table.columns';

it('hides what was hidden, and shows columns that are new since', () => {
  const [first, second, ...others] = offeredColumns;
  storeColumns([{ ...first, selected: false }, second]);
  expect(storedColumns()).toEqual([{ ...first, selected: false }, second, ...others]);
  localStorage.clear();
});

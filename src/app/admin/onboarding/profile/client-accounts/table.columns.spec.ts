import { offeredColumns, storeColumns, storedColumns } from './table.columns';

it('keeps hidden columns hidden, and shows new ones', () => {
  const [first, second, ...others] = offeredColumns;
  storeColumns([{ ...first, selected: false }, second]);
  expect(storedColumns()).toEqual([{ ...first, selected: false }, second, ...others]);
  localStorage.clear();
});

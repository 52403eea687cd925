/*
 * Compares the offered pages as one string, with each 0 printed as an ellipsis.
 */
import { pagesAround } from './pages-around';

describe('pagesAround', () => {
  // On page 4 of 15, only page 2 lies between 1 and 3, so it is offered instead of a gap.
  it.each([
    { page: 1, count: 1, pages: '1' },
    { page: 1, count: 15, pages: '1 2 3 … 15' },
    { page: 4, count: 15, pages: '1 2 3 4 5 … 15' },
    { page: 7, count: 15, pages: '1 … 6 7 8 … 15' },
    { page: 15, count: 15, pages: '1 … 13 14 15' },
    { page: 3, count: 5, pages: '1 2 3 4 5' },
    { page: 9, count: 4, pages: '1 2 3 4' }, // the list has become shorter
  ])('offers $pages on page $page of $count', ({ page, count, pages }) => {
    const offered = pagesAround(page, count).map((number) => number || '…');
    expect(offered.join(' ')).toBe(pages);
  });
});

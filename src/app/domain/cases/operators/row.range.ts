import type { PagedResponse } from '@app/core/lists/paged.list';
import type { CountedPage, PageQuery } from '@app/core/requests/responses';

/** Returns the range of rows to request for a page. Its `limit` is the end of the page, counted from the first entry. */
export function rowRangeOf({ page, customPageSize: size }: PageQuery): { limit: number; skip: number } {
  return { limit: size * page, skip: size * (page - 1) };
}

/** Returns only the rows of the page, even if the back end took `limit` for the number of entries and sent more. */
export function pageOf<T>({ items, totalCount }: CountedPage<T>, { customPageSize }: PageQuery): PagedResponse<T> {
  return { items: items.slice(0, customPageSize), metadata: { total: totalCount } };
}

import type { PagedAnswer } from '@app/core/lists/paged.list';
import type { Counted } from '@app/core/requests/answers';

interface PageQuery {
  page: number;
  customPageSize: number;
}

/** The window of a page as the lists of cases ask for it: its limit is the end of the page, counted from the first entry. */
export function windowOf({ page, customPageSize: size }: PageQuery): { limit: number; skip: number } {
  return { limit: size * page, skip: size * (page - 1) };
}

/** The page itself, also where the back end took the limit for a number of entries. */
export function pageOf<T>({ items, totalCount }: Counted<T>, { customPageSize }: PageQuery): PagedAnswer<T> {
  return { items: items.slice(0, customPageSize), metadata: { total: totalCount } };
}

import type { PageRows } from '@app/core/requests/responses';

/** The state that a store keeps for one paged list. */
export interface PagedList<T, Query = object> {
  items: PageRows<T>;
  /** The number of entries on the server, across all pages. */
  total: number;
  pageNumber: number;
  pageSize: number;
  /** The query that returned these rows. */
  loadedQuery: Query | null;
  loading: boolean;
  error: string | null;
}

export interface PagedResponse<T> {
  items: PageRows<T>;
  metadata?: { total: number };
}

interface Identified {
  id?: unknown;
}

/** Query fields that identify the client whose rows are requested. */
const clientFields = ['userId', 'userRecordId', 'userReference', 'companyId', 'company'];

/** Query fields that only select a page of the rows. */
const pageFields = ['page', 'customPageSize', 'pageSize', 'limit', 'skip'];

export function emptyList<T, Query = object>(pageSize = 10): PagedList<T, Query> {
  return { items: [], total: 0, pageNumber: 1, pageSize, loadedQuery: null, loading: false, error: null };
}

/** State changes of a paged list, for reducers to call under their own action names. */
export const listChanges = {
  /**
   * A query was sent. Another client or filter clears rows and total immediately, and another client also resets the page. Rows
   * from the same query don't count as loading, unless refreshed. An empty list does, as it may have changed.
   */
  startLoading<T, Query extends object>(list: PagedList<T, Query>, query: Query, refresh = false): PagedList<T, Query> {
    const { page: pageNumber = list.pageNumber } = query as { page?: number };
    const loadingList = {
      ...list,
      pageNumber,
      loading: refresh || !list.items.length || !isSameQuery(query, list.loadedQuery),
      error: null,
    };
    if (!list.loadedQuery || filterOf(query) === filterOf(list.loadedQuery)) return loadingList;
    const isSameClient = clientOf(query) === clientOf(list.loadedQuery);
    return { ...loadingList, items: [], total: 0, pageNumber: isSameClient ? pageNumber : 1, loadedQuery: null };
  },

  set<T, Query>(
    list: PagedList<T, Query>,
    response: PagedResponse<T>,
    query: Query | null = null,
  ): PagedList<T, Query> {
    const { items, metadata } = response;
    return {
      ...list,
      items: [...items],
      total: metadata?.total ?? items.length,
      loadedQuery: query,
      loading: false,
      error: null,
    };
  },

  /** Keeps the rows if they belong to the requested page. */
  fail<T, Query>(list: PagedList<T, Query>, error: string): PagedList<T, Query> {
    const { page = list.pageNumber } = (list.loadedQuery ?? {}) as { page?: number };
    const isSamePage = page === list.pageNumber;
    return { ...list, ...(isSamePage ? {} : { items: [], loadedQuery: null }), loading: false, error };
  },

  add<T, Query>(list: PagedList<T, Query>, item: T): PagedList<T, Query> {
    return { ...list, items: [item, ...list.items].slice(0, list.pageSize), total: list.total + 1 };
  },

  update<T extends Identified, Query>(list: PagedList<T, Query>, item: T): PagedList<T, Query> {
    return { ...list, items: list.items.map((row) => (row.id === item.id ? item : row)) };
  },

  /** The entry may be on another page, so the total decreases in any case. */
  remove<T extends Identified, Query>(list: PagedList<T, Query>, id: T['id']): PagedList<T, Query> {
    return { ...list, items: [...list.items].filter((row) => row.id !== id), total: Math.max(0, list.total - 1) };
  },

  setPage<T, Query>(list: PagedList<T, Query>, pageNumber: number): PagedList<T, Query> {
    return { ...list, pageNumber };
  },

  setPageSize<T, Query>(list: PagedList<T, Query>, pageSize: number): PagedList<T, Query> {
    return { ...list, pageSize, pageNumber: 1 };
  },
};

/**
 * The page to reload: the last one with rows if the current page is empty, or the current one if a row was removed and others can
 * move up.
 */
export function pageToRefill(
  list: Pick<PagedList<unknown>, 'items' | 'total' | 'pageNumber' | 'pageSize'>,
  hasLostRow = false,
): number | undefined {
  const { items, total, pageNumber, pageSize } = list;
  if (!items.length) {
    const lastPage = Math.min(pageNumber, Math.ceil(total / pageSize));
    // Some responses count rows that they don't contain. Requesting those again would never end.
    return lastPage < pageNumber || hasLostRow ? lastPage || undefined : undefined;
  }
  return hasLostRow && (pageNumber - 1) * pageSize + items.length < total ? pageNumber : undefined;
}

/** The given page, or the last one with rows if there are fewer pages by now. */
export function pageWithin(page: number, total: number, pageSize: number): number {
  return Math.max(1, Math.min(page, Math.ceil(total / pageSize)));
}

export function isSameQuery(first: object | null | undefined, second: object | null | undefined): boolean {
  return !!first && !!second && JSON.stringify(first) === JSON.stringify(second);
}

/** Everything that the rows are selected by, except for the page. */
function filterOf(query: object): string {
  return JSON.stringify(Object.entries(query).filter(([name]) => !pageFields.includes(name)));
}

function clientOf(query: object): string {
  const fields = query as Record<string, unknown>;
  return clientFields.map((name) => fields[name] ?? '').join();
}

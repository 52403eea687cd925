import type { PageRows } from '@app/core/requests/answers';

/** What a list store keeps of one paged list. */
export interface PagedList<T, Query = object> {
  items: PageRows<T>;
  /** Entries on the server, across all pages. */
  total: number;
  pageNumber: number;
  pageSize: number;
  /** The query whose answer the rows are. */
  filledBy: Query | null;
  loading: boolean;
  error: string | null;
}

export interface PagedAnswer<T> {
  items: PageRows<T>;
  metadata?: { total: number };
}

interface Identified {
  id?: unknown;
}

/** Fields of a query that say whose rows it asks for. */
const clientFields = ['userId', 'userRecordId', 'userReference', 'companyId', 'company'];

/** Fields of a query that only say which part of the rows it asks for. */
const pageFields = ['page', 'customPageSize', 'pageSize', 'limit', 'skip'];

export function emptyList<T, Query = object>(pageSize = 10): PagedList<T, Query> {
  return { items: [], total: 0, pageNumber: 1, pageSize, filledBy: null, loading: false, error: null };
}

/** The changes of a paged list, for the reducer of its store to call under its own action names. */
export const listChanges = {
  /**
   * A query is on its way. Rows and count of another client or filter go at once, and with another client the page. Rows of
   * the very same query are no wait, unless refreshed; that there are none may have changed.
   */
  ask<T, Query extends object>(list: PagedList<T, Query>, query: Query, refresh = false): PagedList<T, Query> {
    const { page: pageNumber = list.pageNumber } = query as { page?: number };
    const asked = {
      ...list,
      pageNumber,
      loading: refresh || !list.items.length || !isSame(query, list.filledBy),
      error: null,
    };
    if (!list.filledBy || filterOf(query) === filterOf(list.filledBy)) return asked;
    const isOfClient = clientOf(query) === clientOf(list.filledBy);
    return { ...asked, items: [], total: 0, pageNumber: isOfClient ? pageNumber : 1, filledBy: null };
  },

  set<T, Query>(list: PagedList<T, Query>, answer: PagedAnswer<T>, query: Query | null = null): PagedList<T, Query> {
    const { items, metadata } = answer;
    return {
      ...list,
      items: [...items],
      total: metadata?.total ?? items.length,
      filledBy: query,
      loading: false,
      error: null,
    };
  },

  /** Rows stay where they are those of the page that was asked for. */
  fail<T, Query>(list: PagedList<T, Query>, error: string): PagedList<T, Query> {
    const { page = list.pageNumber } = (list.filledBy ?? {}) as { page?: number };
    const isOfPage = page === list.pageNumber;
    return { ...list, ...(isOfPage ? {} : { items: [], filledBy: null }), loading: false, error };
  },

  add<T, Query>(list: PagedList<T, Query>, item: T): PagedList<T, Query> {
    return { ...list, items: [item, ...list.items].slice(0, list.pageSize), total: list.total + 1 };
  },

  update<T extends Identified, Query>(list: PagedList<T, Query>, item: T): PagedList<T, Query> {
    return { ...list, items: list.items.map((one) => (one.id === item.id ? item : one)) };
  },

  /** The entry may stand on another page, so the total falls in any case. */
  remove<T extends Identified, Query>(list: PagedList<T, Query>, id: T['id']): PagedList<T, Query> {
    return { ...list, items: [...list.items].filter((one) => one.id !== id), total: Math.max(0, list.total - 1) };
  },

  setPage<T, Query>(list: PagedList<T, Query>, pageNumber: number): PagedList<T, Query> {
    return { ...list, pageNumber };
  },

  setPageSize<T, Query>(list: PagedList<T, Query>, pageSize: number): PagedList<T, Query> {
    return { ...list, pageSize, pageNumber: 1 };
  },
};

/**
 * The page to read anew: the last one that has rows, where the one on show has none left; the same, where a row has gone
 * and others wait to move up.
 */
export function pageToRefill(list: Omit<PagedList<unknown>, 'filledBy'>, hasLost = false): number | undefined {
  const { items, total, pageNumber, pageSize } = list;
  if (!items.length) {
    const last = Math.min(pageNumber, Math.ceil(total / pageSize));
    // Some answers count rows that they do not give: asking for those again would never end.
    return last < pageNumber || hasLost ? last || undefined : undefined;
  }
  return hasLost && (pageNumber - 1) * pageSize + items.length < total ? pageNumber : undefined;
}

export function isSame(one: object | null | undefined, other: object | null | undefined): boolean {
  return !!one && !!other && JSON.stringify(one) === JSON.stringify(other);
}

/** All that the rows are chosen by, whatever page of them is on show. */
function filterOf(query: object): string {
  return JSON.stringify(Object.entries(query).filter(([name]) => !pageFields.includes(name)));
}

function clientOf(query: object): string {
  const fields = query as Record<string, unknown>;
  return clientFields.map((name) => fields[name] ?? '').join();
}

import { type ObservableInput, firstValueFrom, from as rxFrom } from 'rxjs';

import { readDate } from '@app/core/format/read.date';
import type { PageRows } from '@brio/page.rows';

export type { PageRows };

export interface Page<T> {
  items: PageRows<T>;
  metadata: { total: number; unreadCount?: number };
}

/** A page whose count is named `totalCount`. */
export interface CountedPage<T> {
  items: PageRows<T>;
  totalCount: number;
}

export interface PageQuery {
  page: number;
  customPageSize: number;
}

/** Requests one page, identified by its number or by a range of rows. */
export type PageRequest<T> = (
  page: PageQuery,
  rowRange: { skip: number; limit: number },
) => ObservableInput<{ items?: PageRows<T>; metadata?: { total: number }; totalCount?: number }>;

/** Returns the rows of all pages, however few the back end returns at once. */
export async function fetchAllRows<T>(request: PageRequest<T>): Promise<T[]> {
  const rows: T[] = [];
  for await (const items of pagesOf(request)) rows.push(...items);
  return rows;
}

/** Returns the first matching row, whichever page it's on. */
export async function findRow<T>(request: PageRequest<T>, matches: (row: T) => boolean): Promise<T | undefined> {
  for await (const items of pagesOf(request)) {
    const match = [...items].find(matches);
    if (match) return match;
  }
  return undefined;
}

/**
 * Returns a function that reads what's new in an ever-growing list. Its first call takes the starting time from the newest row,
 * since this machine's clock may be wrong. `requestSince` gets that time as `from`.
 */
export function newRows<T>(
  requestSince: (from?: Date) => PageRequest<T>,
  dateOf = (row: T): string | undefined => (row as { createdAt?: string }).createdAt,
): () => Promise<T[]> {
  let start: { from?: Date } | undefined;
  return async () => {
    if (!start) {
      const { items = [] } = await firstValueFrom(
        rxFrom(requestSince()({ page: 1, customPageSize: 50 }, { skip: 0, limit: 50 })),
      );
      const times = [...items].map((row) => readDate(dateOf(row)).getTime()).filter((time) => !Number.isNaN(time));
      start = times.length ? { from: new Date(Math.max(...times)) } : {};
      if (!items.length) return [];
    }
    return fetchAllRows(requestSince(start.from));
  };
}

/** Returns the first `count` rows as one page. If the back end returns fewer at once, the following pages are added. */
export async function firstRows<T, PageResponse extends { items: PageRows<T>; metadata?: { total: number } }>(
  count: number,
  request: (page: PageQuery) => ObservableInput<PageResponse>,
): Promise<PageResponse> {
  const first = await firstValueFrom(rxFrom(request({ page: 1, customPageSize: count })));
  const rows = [...first.items];
  const [customPageSize, expectedCount] = [rows.length, Math.min(count, first.metadata?.total ?? count)];
  for (let page = 2; customPageSize && rows.length < expectedCount; page++) {
    const { items } = await firstValueFrom(rxFrom(request({ page, customPageSize })));
    if (!items.length) break;
    rows.push(...items);
  }
  // The back end may count more rows than it returns, so the total is corrected.
  const metadata = rows.length < expectedCount ? { ...first.metadata, total: rows.length } : first.metadata;
  return { ...first, items: rows.slice(0, count), metadata };
}

async function* pagesOf<T>(request: PageRequest<T>): AsyncGenerator<PageRows<T>> {
  let previousFirst: string | undefined;
  for (let page = 1, readCount = 0; ; page++) {
    // Some back ends treat `limit` as a count, others as the position of the last row. This value is enough for both.
    const response$ = request({ page, customPageSize: 50 }, { skip: readCount, limit: readCount + 50 });
    const { items = [], metadata, totalCount } = await firstValueFrom(rxFrom(response$));
    const firstRow = JSON.stringify(items.at(0));
    // A back end without paging returns the same rows for every page.
    if (page > 1 && firstRow === previousFirst) return;
    previousFirst = firstRow;
    yield items;
    readCount += items.length;
    if (!items.length || readCount >= (metadata?.total ?? totalCount ?? Infinity)) return;
  }
}

interface Counts {
  metadata: { total?: number };
  metaData: { totalItems?: number };
  totalCount: number;
}

/**
 * Returns the response with its list, found under the given names. A missing list becomes empty, and a list without a count
 * is taken as complete.
 */
export function normaliseList<T>(response: T, name = 'items', ...inner: string[]): T {
  const content = (response as Record<string, unknown[] | undefined> | undefined)?.[name];
  if (inner.length) return { ...response, [name]: normaliseList(content, ...inner) };
  const items = content ?? [];
  const { metadata, metaData, totalCount } = (response ?? {}) as Partial<Counts>;
  const total = metadata?.total ?? metaData?.totalItems ?? totalCount ?? items.length;
  const counts = { metadata: { ...metadata, total }, metaData: { ...metaData, totalItems: total }, totalCount: total };
  return { ...response, ...counts, [name]: items };
}

/** `transactionAmount` and `billingAmount` are left out, as card transactions write them in their own format. */
const numberFields =
  /((?<!transaction|billing)amount|amountFrom|amountTo|balance|fee|percent|price|rate|volume)$|^(month|year)$/i;

/** Ids of our own records. Ids from other systems, such as `quoteId`, stay as they were received. */
const idFields = /^(?!national|tax|quote|vendor|merchantOrder)(ids?|.+(?<![Rr]eference|Transaction|Txn)Ids?)$/;

/** Whether a field holds an id that can become a number without losing digits or leading zeros. */
export const isNumericId = (name: string, text: string) => idFields.test(name) && /^[1-9]\d{0,14}$/.test(text);

const isNumericField = (name: string, text: string) =>
  (numberFields.test(name) && /^-?\d+(\.\d+)?$/.test(text)) || isNumericId(name, text);

/** Converts amounts, rates, ids and the like to numbers, as the back end may send them as text. */
export function withNumbers<T>(response: T, isNumber = isNumericField, listName?: string): T {
  const isList = Array.isArray(response);
  const isData = isList || (!!response && Object.getPrototypeOf(response) === Object.prototype);
  for (const [key, value] of isData ? Object.entries(response as Record<string, unknown>) : []) {
    const name = (isList && listName) || key;
    if (typeof value === 'object') withNumbers(value, isNumber, name);
    else if (typeof value === 'string' && isNumber(name, value))
      (response as Record<string, unknown>)[key] = Number(value);
  }
  return response;
}

/**
 * Sets fields without a value, which the back end may send as `null`, to `undefined`. They aren't deleted, because a response that
 * is merged into a record on screen has to clear the record's old values.
 */
export function withoutNulls<T>(response: T): T {
  if (!response || typeof response !== 'object') return response;
  const fields = response as Record<string, unknown>;
  for (const [name, value] of Object.entries(fields)) {
    // The results of identity checks show `null` in their own way, and a usage count of `null` means that 0 are used.
    if (value !== null && !name.startsWith('shuftiPro')) withoutNulls(value);
    if (value === null && !name.endsWith('Usages') && !Array.isArray(response)) fields[name] = undefined;
  }
  return response;
}

/** Whether a response contains anything. `null`, empty text and an object without fields count as empty. */
export function hasContent(response: unknown): boolean {
  if (response === undefined || response === null || response === '') return false;
  return typeof response !== 'object' || Object.keys(response).length > 0;
}

let emptyCount = 0;

/** Number of changes with an empty response so far. If it grows while a change is sent, the change's result is read back. */
export const emptyResponseCount = () => emptyCount;

/** Returns a response in the form that the application reads: figures as numbers, and `undefined` for fields without a value. */
export const normaliseResponse = <T>(response: T | null): T => withNumbers(withoutNulls(response ?? ({} as T)));

/** Returns the response to a change with its figures as numbers, and counts it if it's empty. */
export function readChangeResponse<T>(response: T | null): T {
  if (!hasContent(response)) emptyCount++;
  return normaliseResponse(response);
}

import { type ObservableInput, firstValueFrom, from as rxFrom } from 'rxjs';

import { readDate } from '@app/core/format/read.date';
import type { PageRows } from '@brio/page.rows';

export type { PageRows };

export interface Page<T> {
  items: PageRows<T>;
  metadata: { total: number; unreadCount?: number };
}

/** A page whose count is named `totalCount`. */
export interface Counted<T> {
  items: PageRows<T>;
  totalCount: number;
}

export interface PageQuery {
  page: number;
  customPageSize: number;
}

/** Requests one page, identified by its number or by a window of rows. */
export type PageRequest<T> = (
  page: PageQuery,
  window: { skip: number; limit: number },
) => ObservableInput<{ items?: PageRows<T>; metadata?: { total: number }; totalCount?: number }>;

/** Returns the rows of all pages, however few the back end returns at once. */
export async function fetchAllRows<T>(ask: PageRequest<T>): Promise<T[]> {
  const rows: T[] = [];
  for await (const items of pagesOf(ask)) rows.push(...items);
  return rows;
}

/** Returns the first matching row, whichever page it's on. */
export async function findRow<T>(ask: PageRequest<T>, isMeant: (row: T) => boolean): Promise<T | undefined> {
  for await (const items of pagesOf(ask)) {
    const found = [...items].find(isMeant);
    if (found) return found;
  }
  return undefined;
}

/**
 * Returns a function that reads what's new in an ever-growing list. Its first call takes the starting time from the newest row,
 * since this machine's clock may be wrong. `ask` gets that time as `from`.
 */
export function newRows<T>(
  ask: (from?: Date) => PageRequest<T>,
  at = (row: T): string | undefined => (row as { createdAt?: string }).createdAt,
): () => Promise<T[]> {
  let since: { from?: Date } | undefined;
  return async () => {
    if (!since) {
      const { items = [] } = await firstValueFrom(
        rxFrom(ask()({ page: 1, customPageSize: 50 }, { skip: 0, limit: 50 })),
      );
      const times = [...items].map((row) => readDate(at(row)).getTime()).filter((time) => !Number.isNaN(time));
      since = times.length ? { from: new Date(Math.max(...times)) } : {};
      if (!items.length) return [];
    }
    return fetchAllRows(ask(since.from));
  };
}

/** Returns the first `count` rows as one page. If the back end returns fewer at once, the following pages are added. */
export async function firstRows<T, Answer extends { items: PageRows<T>; metadata?: { total: number } }>(
  count: number,
  ask: (page: PageQuery) => ObservableInput<Answer>,
): Promise<Answer> {
  const first = await firstValueFrom(rxFrom(ask({ page: 1, customPageSize: count })));
  const rows = [...first.items];
  const [customPageSize, end] = [rows.length, Math.min(count, first.metadata?.total ?? count)];
  for (let page = 2; customPageSize && rows.length < end; page++) {
    const { items } = await firstValueFrom(rxFrom(ask({ page, customPageSize })));
    if (!items.length) break;
    rows.push(...items);
  }
  // The back end may count more rows than it returns, so the total is corrected.
  const metadata = rows.length < end ? { ...first.metadata, total: rows.length } : first.metadata;
  return { ...first, items: rows.slice(0, count), metadata };
}

async function* pagesOf<T>(ask: PageRequest<T>): AsyncGenerator<PageRows<T>> {
  let before: string | undefined;
  for (let page = 1, read = 0; ; page++) {
    // Some back ends treat `limit` as a count, others as the position of the last row. This value is enough for both.
    const answer$ = ask({ page, customPageSize: 50 }, { skip: read, limit: read + 50 });
    const { items = [], metadata, totalCount } = await firstValueFrom(rxFrom(answer$));
    const first = JSON.stringify(items.at(0));
    // A back end without paging returns the same rows for every page.
    if (page > 1 && first === before) return;
    before = first;
    yield items;
    read += items.length;
    if (!items.length || read >= (metadata?.total ?? totalCount ?? Infinity)) return;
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
export function normaliseList<T>(answer: T, name = 'items', ...inner: string[]): T {
  const held = (answer as Record<string, unknown[] | undefined> | undefined)?.[name];
  if (inner.length) return { ...answer, [name]: normaliseList(held, ...inner) };
  const items = held ?? [];
  const { metadata, metaData, totalCount } = (answer ?? {}) as Partial<Counts>;
  const total = metadata?.total ?? metaData?.totalItems ?? totalCount ?? items.length;
  const counts = { metadata: { ...metadata, total }, metaData: { ...metaData, totalItems: total }, totalCount: total };
  return { ...answer, ...counts, [name]: items };
}

/** `transactionAmount` and `billingAmount` are left out, as card transactions write them in their own format. */
const figures =
  /((?<!transaction|billing)amount|amountFrom|amountTo|balance|fee|percent|price|rate|volume)$|^(month|year)$/i;

/** Ids of our own records. Ids from other systems, such as `quoteId`, stay as they were received. */
const ids = /^(?!national|tax|quote|vendor|merchantOrder)(ids?|.+(?<![Rr]eference|Transaction|Txn)Ids?)$/;

/** Whether a field holds an id that can become a number without losing digits or leading zeros. */
export const isNumericId = (name: string, text: string) => ids.test(name) && /^[1-9]\d{0,14}$/.test(text);

const isFigure = (name: string, text: string) =>
  (figures.test(name) && /^-?\d+(\.\d+)?$/.test(text)) || isNumericId(name, text);

/** Converts amounts, rates, ids and the like to numbers, as the back end may send them as text. */
export function withFigures<T>(answer: T, isNumber = isFigure, list?: string): T {
  const isList = Array.isArray(answer);
  const isData = isList || (!!answer && Object.getPrototypeOf(answer) === Object.prototype);
  for (const [key, value] of isData ? Object.entries(answer as Record<string, unknown>) : []) {
    const name = (isList && list) || key;
    if (typeof value === 'object') withFigures(value, isNumber, name);
    else if (typeof value === 'string' && isNumber(name, value))
      (answer as Record<string, unknown>)[key] = Number(value);
  }
  return answer;
}

/**
 * Sets fields without a value, which the back end may send as `null`, to `undefined`. They aren't deleted, because a response that
 * is merged into a record on screen has to clear the record's old values.
 */
export function withoutNulls<T>(answer: T): T {
  if (!answer || typeof answer !== 'object') return answer;
  const fields = answer as Record<string, unknown>;
  for (const [name, value] of Object.entries(fields)) {
    // The results of identity checks show `null` in their own way, and a usage count of `null` means that 0 are used.
    if (value !== null && !name.startsWith('shuftiPro')) withoutNulls(value);
    if (value === null && !name.endsWith('Usages') && !Array.isArray(answer)) fields[name] = undefined;
  }
  return answer;
}

/** Whether a response contains anything. `null`, empty text and an object without fields count as empty. */
export function hasContent(answer: unknown): boolean {
  if (answer === undefined || answer === null || answer === '') return false;
  return typeof answer !== 'object' || Object.keys(answer).length > 0;
}

let empty = 0;

/** Number of changes with an empty response so far. If it grows while a change is sent, the change's result is read back. */
export const emptyAnswers = () => empty;

/** Returns a response in the form that the application reads: figures as numbers, and `undefined` for fields without a value. */
export const normaliseResponse = <T>(answer: T | null): T => withFigures(withoutNulls(answer ?? ({} as T)));

/** Returns the response to a change with its figures as numbers, and counts it if it's empty. */
export function answered<T>(answer: T | null): T {
  if (!hasContent(answer)) empty++;
  return normaliseResponse(answer);
}

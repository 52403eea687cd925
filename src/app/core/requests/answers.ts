import { type ObservableInput, firstValueFrom, from as rxFrom } from 'rxjs';

import { readDate } from '@app/core/format/read.date';
import type { PageRows } from '@brio/page.rows';

export type { PageRows };

export interface Page<T> {
  items: PageRows<T>;
  metadata: { total: number; unreadCount?: number };
}

/** The same page, where its count has another name. */
export interface Counted<T> {
  items: PageRows<T>;
  totalCount: number;
}

export interface PageQuery {
  page: number;
  customPageSize: number;
}

/** Asks for one page: by its number, or by the rows that it reaches from and to. */
export type PageRequest<T> = (
  page: PageQuery,
  window: { skip: number; limit: number },
) => ObservableInput<{ items?: PageRows<T>; metadata?: { total: number }; totalCount?: number }>;

/** The rows of all pages, however few the back end gives at once. */
export async function fetchAllRows<T>(ask: PageRequest<T>): Promise<T[]> {
  const rows: T[] = [];
  for await (const items of pagesOf(ask)) rows.push(...items);
  return rows;
}

/** The first row that is meant, on whichever page. */
export async function findRow<T>(ask: PageRequest<T>, isMeant: (row: T) => boolean): Promise<T | undefined> {
  for await (const items of pagesOf(ask)) {
    const found = [...items].find(isMeant);
    if (found) return found;
  }
  return undefined;
}

/**
 * Reads again and again what is new in a list that grows without end. The time of its newest row tells from when on, since
 * the clock of this machine may be wrong: `ask` gets it, once the first call has found it.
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

/** The first rows of a list as one long page. Where the back end gives fewer at once, the following pages are added. */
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
  // Fewer rows may have come than were counted: then there are no more.
  const metadata = rows.length < end ? { ...first.metadata, total: rows.length } : first.metadata;
  return { ...first, items: rows.slice(0, count), metadata };
}

async function* pagesOf<T>(ask: PageRequest<T>): AsyncGenerator<PageRows<T>> {
  let before: string | undefined;
  for (let page = 1, read = 0; ; page++) {
    // Some back ends take `limit` for a count, others for the last row: this is enough for both.
    const answer$ = ask({ page, customPageSize: 50 }, { skip: read, limit: read + 50 });
    const { items = [], metadata, totalCount } = await firstValueFrom(rxFrom(answer$));
    const first = JSON.stringify(items.at(0));
    // A back end without pages answers each of them with the same rows.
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

/** The answer with its list, which stands under the names given. A list that was left out is empty; one without a count is complete. */
export function normaliseList<T>(answer: T, name = 'items', ...inner: string[]): T {
  const held = (answer as Record<string, unknown[] | undefined> | undefined)?.[name];
  if (inner.length) return { ...answer, [name]: normaliseList(held, ...inner) };
  const items = held ?? [];
  const { metadata, metaData, totalCount } = (answer ?? {}) as Partial<Counts>;
  const total = metadata?.total ?? metaData?.totalItems ?? totalCount ?? items.length;
  return { metadata: { total }, metaData: { totalItems: total }, totalCount: total, ...answer, [name]: items };
}

/** The amounts of card transactions have a notation of their own. */
const figures =
  /((?<!transaction|billing)amount|amountFrom|amountTo|balance|fee|percent|price|rate|volume)$|^(month|year)$/i;

/** Ids of our own records. What other systems name theirs by, such as `quoteId`, keeps the form in which it came. */
const ids = /^(?!national|tax|quote|vendor|merchantOrder)(ids?|.+(?<![Rr]eference|Transaction|Txn)Ids?)$/;

/** An id as text. Longer ones would lose their last figures as numbers, others the zeros at their start. */
export const isNumericId = (name: string, text: string) => ids.test(name) && /^[1-9]\d{0,14}$/.test(text);

const isFigure = (name: string, text: string) =>
  (figures.test(name) && /^-?\d+(\.\d+)?$/.test(text)) || isNumericId(name, text);

/** Amounts, rates, ids and the like come as numbers or as text: from here on they are numbers. */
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

/** Whether anything came with an answer: `null`, no text and a record without fields are nothing. */
export function holdsSomething(answer: unknown): boolean {
  if (answer === undefined || answer === null || answer === '') return false;
  return typeof answer !== 'object' || Object.keys(answer).length > 0;
}

let empty = 0;

/** How many changes have been answered with nothing so far. When it grows while one is sent, that one told nothing of its result. */
export const emptyAnswers = () => empty;

/** The answer to something that was sent. */
export function answered<T>(answer: T | null): T {
  if (!holdsSomething(answer)) empty++;
  return withFigures(answer ?? ({} as T));
}

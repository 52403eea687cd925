import { type ObservableInput, firstValueFrom, from } from 'rxjs';

type Seeking = 'find' | 'findIndex' | 'findLast' | 'findLastIndex' | 'some' | 'every' | 'filter';

/** Rows of one page: to show, not to seek in. What is not among them may stand on another page: see `everyRow`. */
export type PageRows<T> = Omit<readonly T[], Seeking | 'includes' | 'indexOf' | 'lastIndexOf' | number>;

export interface Page<T> {
  items: T[];
  metadata: { total: number; unreadCount?: number };
}

export interface PageQuery {
  page: number;
  customPageSize: number;
}

/** The rows of all pages, however few the back end gives at once. What grows without end is asked for by words or time. */
export async function everyRow<T>(
  ask: (page: PageQuery) => ObservableInput<{ items: PageRows<T>; metadata?: { total: number } }>,
): Promise<T[]> {
  const rows: T[] = [];
  for (let page = 1; ; page++) {
    const { items, metadata } = await firstValueFrom(from(ask({ page, customPageSize: 50 })));
    rows.push(...items);
    if (!items.length || rows.length >= (metadata?.total ?? Infinity)) return rows;
  }
}

/** The answer with its list, which stands under the names given: left out it holds nothing, uncounted it is all there is. */
export function listIn<T>(answer: T, name = 'items', ...inner: string[]): T {
  const held = (answer as Record<string, unknown[] | undefined> | undefined)?.[name];
  if (inner.length) return { ...answer, [name]: listIn(held, ...inner) };
  const items = held ?? [];
  const total = items.length;
  return { metadata: { total }, metaData: { totalItems: total }, totalCount: total, ...answer, [name]: items };
}

/** The amounts of card transactions have a notation of their own. */
const figures =
  /((?<!transaction|billing)amount|amountFrom|amountTo|balance|fee|percent|price|rate|volume)$|^(month|year)$/i;

/** Not what other systems name their records by: such references keep the form in which they came. */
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

/** How often what was sent has been answered with nothing so far: whoever sends learns of it, whatever was made of it. */
export const emptyAnswers = () => empty;

/** The answer to something that was sent. */
export function answered<T>(answer: T | null): T {
  if (!holdsSomething(answer)) empty++;
  return withFigures(answer ?? ({} as T));
}

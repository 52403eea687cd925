import type { Context } from 'hono';

const squeezed = (text: string) => text.replace(/[\s-]/g, '');

/** Whether the text stands in a record. Numbers of accounts are found as they are stored, and as they are shown. */
export function holds(record: unknown, sought: string): boolean {
  const withoutNames = (JSON.stringify(record) ?? '').replace(/"[^"\\]*":/g, '');
  const [written, text] = [withoutNames.toLowerCase(), sought.toLowerCase().trim()];
  return written.includes(text) || (/\d/.test(text) && squeezed(written).includes(squeezed(text)));
}

/**
 * The page that a request asks for, of the entries that hold its search text, themselves or in what is known `besides`.
 * Callers that have searched already leave `sought` empty.
 */
export function paged<T extends object>(c: Context, entries: T[], sought?: string, besides?: (entry: T) => unknown) {
  const { currentPage = '1', page = currentPage, customPageSize = '10', listAll, ...sent } = c.req.query();
  const { searchQuery, query, search } = sent;
  const text = (sought ?? searchQuery ?? query ?? search ?? '').toLowerCase();
  // Amounts are kept without the commas that people read and type.
  const texts = /^\d[\d,.]*$/.test(text) ? [text, text.replaceAll(',', '')] : [text];
  const found = text ? entries.filter((entry) => texts.some((one) => holds([entry, besides?.(entry)], one))) : entries;
  const size = listAll === 'true' ? found.length : Number(customPageSize);
  const from = (Number(page) - 1) * size;
  return { items: found.slice(from, from + size), metadata: { total: found.length } };
}

/** The same of a very long list: what is not on the page is only counted. */
export function pageOf<T extends object>(c: Context, entries: readonly T[], isWanted: (entry: T) => boolean) {
  const { page = '1', customPageSize = '10', listAll } = c.req.query();
  const [from, to] =
    listAll === 'true' ? [0, Infinity] : [Number(page) - 1, Number(page)].map((one) => one * Number(customPageSize));
  const items: T[] = [];
  let total = 0;
  for (const entry of entries) {
    if (!isWanted(entry)) continue;
    if (total >= from && total < to) items.push(entry);
    total++;
  }
  return { items, metadata: { total } };
}

/** The entry with this id, which comes as text. */
export function byId<T extends { id?: number | string }>(entries: T[], id: string | number | undefined): T | undefined {
  return entries.find((entry) => `${entry.id}` === `${id}`);
}

import type { Context } from 'hono';
import { routePath } from 'hono/route';

import { agreedEndpoints, endpoints } from '../../src/app/core/requests/endpoints';
import { operatorEndpoints as office } from '../../src/app/core/requests/operator.endpoints';

/** The maximum page size, however many rows are requested. */
export const MAX_PAGE_SIZE = 50;

const { wallets, marketplace, users } = endpoints;
/** Lists that are returned whole if `listAll` is set. */
const unpagedLists = [
  ...[wallets.search, wallets.ofUser, marketplace.bids, users.operators, agreedEndpoints.notifications.filtered],
  ...[office.clients.all, office.accounts.all, office.ledger.bankAccounts, office.ledger.liquidityAccounts],
];

const withoutSeparators = (text: string) => text.replace(/[\s-]/g, '');

/** Whether a record contains a text. Account numbers are found with and without spaces and hyphens. */
export function containsText(record: unknown, searchText: string): boolean {
  const withoutNames = (JSON.stringify(record) ?? '').replace(/"[^"\\]*":/g, '');
  const [content, text] = [withoutNames.toLowerCase(), searchText.toLowerCase().trim()];
  return content.includes(text) || (/\d/.test(text) && withoutSeparators(content).includes(withoutSeparators(text)));
}

/**
 * The requested page of the entries that contain the search text, either themselves or in what `alsoSearchIn` returns.
 * Callers that have already searched pass an empty `searchText`.
 */
export function paged<T extends object>(
  c: Context,
  entries: T[],
  searchText?: string,
  alsoSearchIn?: (entry: T) => unknown,
) {
  const { currentPage = '1', page = currentPage, customPageSize = '10', listAll, ...parameters } = c.req.query();
  const { searchQuery, query, search } = parameters;
  const text = (searchText ?? searchQuery ?? query ?? search ?? '').toLowerCase();
  // Amounts are stored without the thousands separators that people type.
  const texts = /^\d[\d,.]*$/.test(text) ? [text, text.replaceAll(',', '')] : [text];
  const matching = text
    ? entries.filter((entry) => texts.some((variant) => containsText([entry, alsoSearchIn?.(entry)], variant)))
    : entries;
  const isWhole = listAll === 'true' && unpagedLists.some((path) => routePath(c).endsWith(path));
  const size = isWhole ? matching.length : Math.min(Number(customPageSize), MAX_PAGE_SIZE);
  const from = (Number(page) - 1) * size;
  return { items: matching.slice(from, from + size), metadata: { total: matching.length } };
}

/** Returns a page of a very long list. Entries outside the page are only counted. */
export function pageOf<T extends object>(c: Context, entries: readonly T[], matches: (entry: T) => boolean) {
  const { page = '1', customPageSize = '10' } = c.req.query();
  const size = Math.min(Number(customPageSize), MAX_PAGE_SIZE);
  const [from, to] = [(Number(page) - 1) * size, Number(page) * size];
  const items: T[] = [];
  let total = 0;
  for (const entry of entries) {
    if (!matches(entry)) continue;
    if (total >= from && total < to) items.push(entry);
    total++;
  }
  return { items, metadata: { total } };
}

/** For requests that count in entries instead of pages. */
export function windowOf<T>(entries: readonly T[], skip: number | string, limit: number | string): T[] {
  return entries.slice(Number(skip), Number(skip) + Math.min(Number(limit), MAX_PAGE_SIZE));
}

/** The entry with this id, which may be text or a number. */
export function byId<T extends { id?: number | string }>(entries: T[], id: string | number | undefined): T | undefined {
  return entries.find((entry) => `${entry.id}` === `${id}`);
}

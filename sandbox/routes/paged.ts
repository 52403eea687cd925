import type { Context } from 'hono';
import { routePath } from 'hono/route';

import { agreed, endpoints } from '../../src/app/core/requests/endpoints';
import { operatorEndpoints as office } from '../../src/app/core/requests/operator.endpoints';

/** The maximum page size, however many rows are requested. */
export const MOST = 50;

const { wallets, marketplace, users } = endpoints;
/** Lists that are returned whole if `listAll` is set. */
const whole = [
  ...[wallets.search, wallets.ofUser, marketplace.bids, users.operators, agreed.notifications.filtered],
  ...[office.clients.all, office.accounts.all, office.ledger.bankAccounts, office.ledger.liquidityAccounts],
];

const squeezed = (text: string) => text.replace(/[\s-]/g, '');

/** Whether a record contains a text. Account numbers are found with and without spaces and hyphens. */
export function holds(record: unknown, sought: string): boolean {
  const withoutNames = (JSON.stringify(record) ?? '').replace(/"[^"\\]*":/g, '');
  const [written, text] = [withoutNames.toLowerCase(), sought.toLowerCase().trim()];
  return written.includes(text) || (/\d/.test(text) && squeezed(written).includes(squeezed(text)));
}

/**
 * The requested page of the entries that contain the search text, either themselves or in what `besides` returns.
 * Callers that have already searched pass an empty `sought`.
 */
export function paged<T extends object>(c: Context, entries: T[], sought?: string, besides?: (entry: T) => unknown) {
  const { currentPage = '1', page = currentPage, customPageSize = '10', listAll, ...sent } = c.req.query();
  const { searchQuery, query, search } = sent;
  const text = (sought ?? searchQuery ?? query ?? search ?? '').toLowerCase();
  // Amounts are stored without the thousands separators that people type.
  const texts = /^\d[\d,.]*$/.test(text) ? [text, text.replaceAll(',', '')] : [text];
  const found = text ? entries.filter((entry) => texts.some((one) => holds([entry, besides?.(entry)], one))) : entries;
  const isWhole = listAll === 'true' && whole.some((path) => routePath(c).endsWith(path));
  const size = isWhole ? found.length : Math.min(Number(customPageSize), MOST);
  const from = (Number(page) - 1) * size;
  return { items: found.slice(from, from + size), metadata: { total: found.length } };
}

/** Returns a page of a very long list. Entries outside the page are only counted. */
export function pageOf<T extends object>(c: Context, entries: readonly T[], isWanted: (entry: T) => boolean) {
  const { page = '1', customPageSize = '10' } = c.req.query();
  const size = Math.min(Number(customPageSize), MOST);
  const [from, to] = [(Number(page) - 1) * size, Number(page) * size];
  const items: T[] = [];
  let total = 0;
  for (const entry of entries) {
    if (!isWanted(entry)) continue;
    if (total >= from && total < to) items.push(entry);
    total++;
  }
  return { items, metadata: { total } };
}

/** For requests that count in entries instead of pages. */
export function windowOf<T>(entries: readonly T[], skip: number | string, limit: number | string): T[] {
  return entries.slice(Number(skip), Number(skip) + Math.min(Number(limit), MOST));
}

/** The entry with this id, which may be text or a number. */
export function byId<T extends { id?: number | string }>(entries: T[], id: string | number | undefined): T | undefined {
  return entries.find((entry) => `${entry.id}` === `${id}`);
}

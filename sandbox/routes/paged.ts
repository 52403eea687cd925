import type { Context } from 'hono';
import { routePath } from 'hono/route';

import { agreed, endpoints } from '../../src/app/core/requests/endpoints';
import { operatorEndpoints as office } from '../../src/app/core/requests/operator.endpoints';

/** However many are asked for. */
export const MOST = 50;

const { wallets, marketplace, users } = endpoints;
/** What comes whole, where all are asked for. */
const whole = [
  ...[wallets.search, wallets.ofUser, marketplace.bids, users.operators, agreed.notifications.filtered],
  ...[office.clients.all, office.accounts.all, office.ledger.bankAccounts, office.ledger.liquidityAccounts],
];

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
  const isWhole = listAll === 'true' && whole.some((path) => routePath(c).endsWith(path));
  const size = isWhole ? found.length : Math.min(Number(customPageSize), MOST);
  const from = (Number(page) - 1) * size;
  return { items: found.slice(from, from + size), metadata: { total: found.length } };
}

/** The same of a very long list: what is not on the page is only counted. */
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

/** The same, for those who count in entries. */
export function windowOf<T>(entries: readonly T[], skip: number | string, limit: number | string): T[] {
  return entries.slice(Number(skip), Number(skip) + Math.min(Number(limit), MOST));
}

/** The entry with this id, which comes as text. */
export function byId<T extends { id?: number | string }>(entries: T[], id: string | number | undefined): T | undefined {
  return entries.find((entry) => `${entry.id}` === `${id}`);
}

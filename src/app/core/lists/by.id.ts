import { type PageRequest, type PageRows, findRow } from '@app/core/requests/responses';

interface Identified {
  id?: unknown;
}

/** Ids may be numbers or the same numbers as text. */
export function isSameId(first: unknown, second: unknown): boolean {
  return `${first}` === `${second}`;
}

/** The row with this id, if it's on the current page. */
export function findOnPage<T extends Identified>(page: PageRows<T>, id: unknown): T | undefined {
  return [...page].find((row) => isSameId(row.id, id));
}

/** Replaces the row that has the record's id. */
export function replaceById<T extends Identified>(list: PageRows<T>, record: T): T[] {
  return [...list].map((row) => (isSameId(row.id, record.id) ? record : row));
}

/** Adds a record at the end, or replaces it if a reload has already listed it. */
export function addById<T extends Identified>(list: PageRows<T>, record: T): T[] {
  return [...list].some(({ id }) => isSameId(id, record.id)) ? replaceById(list, record) : [...list, record];
}

export function removeById<T extends Identified>(list: PageRows<T>, id: unknown): T[] {
  return [...list].filter((row) => !isSameId(row.id, id));
}

/** Finds a record in a list that is searched by words. If a colleague has renamed it since, the whole list is searched. */
export async function searchById<T extends Identified>(
  id: T['id'],
  searchText: string | undefined,
  search: (text: string) => PageRequest<T>,
): Promise<T | undefined> {
  const find = (text: string) => findRow(search(text), (row) => isSameId(row.id, id));
  return (searchText && (await find(searchText))) || find('');
}

import { type PageRequest, type PageRows, findRow } from '@app/core/requests/answers';

interface Identified {
  id?: unknown;
}

/** Ids come as numbers or as their text. */
export function isSameId(one: unknown, other: unknown): boolean {
  return `${one}` === `${other}`;
}

/** The row of that id, where it is on show. */
export function shownWithId<T extends Identified>(page: PageRows<T>, id: unknown): T | undefined {
  return [...page].find((one) => isSameId(one.id, id));
}

/** The list with the record in place of the one that has its id. */
export function replaceById<T extends Identified>(list: PageRows<T>, record: T): T[] {
  return [...list].map((one) => (isSameId(one.id, record.id) ? record : one));
}

export function removeById<T extends Identified>(list: PageRows<T>, id: unknown): T[] {
  return [...list].filter((one) => !isSameId(one.id, id));
}

/** From a list that is searched by words. What a colleague has renamed since is found among all. */
export async function searchById<T extends Identified>(
  id: T['id'],
  words: string | undefined,
  search: (words: string) => PageRequest<T>,
): Promise<T | undefined> {
  const find = (text: string) => findRow(search(text), (one) => isSameId(one.id, id));
  return (words && (await find(words))) || find('');
}

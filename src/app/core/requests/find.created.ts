import { readAmount } from '@app/core/format/amount';
import { UserRecord } from '@app/core/session/user.record';

export interface Listed {
  reference?: string;
  id?: number | string;
}

interface Sought<T> {
  existing: () => Promise<readonly (T & Listed)[]>;
  sent: object;
  by?: 'id';
}

/** With `isDone` it is known that there is a result, and the only new record of this user is taken for it. */
export type Find<T> = (isDone?: boolean) => Promise<T | undefined>;

/** Where records say who has added them. */
const makers = ['authorUserRecordId', 'createdBy', 'operatorUserId', 'requestor'];
/** The same where a client has done so. What operators add for a client names that client. */
const clients = ['userRecordId', 'userRecord'];

/**
 * Reading back after a lost answer: notes what the list holds before the request is sent, and finds afterwards the one
 * record that is new, was added by this user, and says what was sent.
 *
 *     const find = await findCreated({ existing: () => payments.list(), sent: { amount: 25 } }, user);
 *     // The request is sent here, and its answer gets lost.
 *     const payment = await find();
 *
 * It fails where colleagues have added records like it, so that nobody can tell which one it is. There is nothing to find
 * with where the records have neither reference nor id.
 */
export async function findCreated<T>(
  { existing, sent, by }: Sought<T>,
  user: UserRecord | null,
): Promise<Find<T> | undefined> {
  const keyOf = ({ reference, id }: Listed) => `${(by ? id : (reference ?? id)) ?? ''}`;
  const before = new Set((await existing()).map(keyOf));
  if (before.has('')) return undefined;
  return async (isDone) => {
    const added = (await existing()).filter((one) => !before.has(keyOf(one)));
    const mine = added.filter((one) => isBy(one, user));
    const meant = mine.filter((one) => says(one, sent));
    // The back end may have written down in other words what it was sent.
    const own = isDone && !meant.length ? mine : meant;
    if (added.length && own.length !== 1) throw new Error('Others have added some like it.');
    return own[0];
  };
}

function isBy(record: object, user: UserRecord | null): boolean {
  const names = UserRecord.isLumraAdmin(user?.accessType) ? makers : [...makers, ...clients];
  const [maker] = names.map((name) => idOf(Reflect.get(record, name))).filter((id) => id || id === 0);
  return maker === undefined || [user?.id, user?.profile?.id].some((id) => isAlike(maker, id));
}

/**
 * Whether a record holds what was sent, in all fields that both have. A field that was sent empty may have been filled by
 * the back end. A record without any of the fields could be anybody's, and is none.
 */
export function says(record: object, sent: object): boolean {
  // As JSON, in which a date is a text.
  const said = Object.entries(JSON.parse(JSON.stringify(sent)) as object).filter(([, value]) => !isEmpty(value));
  const shared = said.filter(([name]) => Reflect.get(record, name) !== undefined);
  return (
    !said.length || (!!shared.length && shared.every(([name, value]) => isAlike(Reflect.get(record, name), value)))
  );
}

/** Ids and amounts come as numbers or as text, and a record stands for its id. */
function isAlike(held: unknown, sent: unknown): boolean {
  if (isRecord(held) && isRecord(sent)) return says(held, sent);
  const [one, other] = [plain(held), plain(sent)];
  if (typeof one === 'number' || typeof other === 'number') return readAmount(one) === readAmount(other);
  return one === other;
}

function plain(value: unknown): string | number {
  const text = `${idOf(value) || ''}`.trim().toLowerCase();
  if (/^\d{4}-\d\d-\d\d/.test(text)) return Date.parse(text);
  return text.length < 16 && !Number.isNaN(Number(text)) ? Number(text) || '' : text;
}

const isRecord = (value: unknown): value is object => typeof value === 'object' && value !== null;
const isEmpty = (value: unknown) => value === null || value === '' || (isRecord(value) && !Object.keys(value).length);
const idOf = (value: unknown) => (isRecord(value) ? Reflect.get(value, 'id') : value);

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

/** With `isDone`, a result is known to exist: this user's only new record is returned even if it doesn't match what was sent. */
export type Find<T> = (isDone?: boolean) => Promise<T | undefined>;

/** Fields that name the user who added a record. */
const makers = ['authorUserRecordId', 'createdBy', 'operatorUserId', 'requestor'];
/** Fields that do the same for clients. If an operator adds a record for a client, these name that client. */
const clients = ['userRecordId', 'userRecord'];

/**
 * Finds out what became of a request whose response was lost. Notes the existing records before the request is sent, and
 * afterwards finds the one that is new, was added by this user and matches what was sent.
 *
 *     const find = await findCreated({ existing: () => payments.list(), sent: { amount: 25 } }, user);
 *     // The request is sent here, and its response gets lost.
 *     const payment = await find();
 *
 * `find` fails if there are new records but not exactly one that matches, as nobody can tell which is ours. Returns
 * `undefined` if the existing records have neither reference nor id.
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
    const meant = mine.filter((one) => hasValuesOf(one, sent));
    // The back end may have stored what was sent in a different form.
    const own = isDone && !meant.length ? mine : meant;
    if (added.length && own.length !== 1) throw new Error('Can’t tell which new record this request has created.');
    return own[0];
  };
}

function isBy(record: object, user: UserRecord | null): boolean {
  const names = UserRecord.isLumraAdmin(user?.accessType) ? makers : [...makers, ...clients];
  const [maker] = names.map((name) => idOf(Reflect.get(record, name))).filter((id) => id || id === 0);
  return maker === undefined || [user?.id, user?.profile?.id].some((id) => isAlike(maker, id));
}

/**
 * Whether a record matches what was sent, in all fields that both have. Fields that were sent empty don't count, as the back
 * end may have filled them. A record without any of the fields could be anybody's, so it doesn't match.
 */
export function hasValuesOf(record: object, sent: object): boolean {
  // As JSON, which turns dates into text.
  const said = Object.entries(JSON.parse(JSON.stringify(sent)) as object).filter(([, value]) => !isEmpty(value));
  const shared = said.filter(([name]) => Reflect.get(record, name) !== undefined);
  return (
    !said.length || (!!shared.length && shared.every(([name, value]) => isAlike(Reflect.get(record, name), value)))
  );
}

/** Ids and amounts may be numbers or text, and an object may stand for its id. */
function isAlike(held: unknown, sent: unknown): boolean {
  if (isRecord(held) && isRecord(sent)) return hasValuesOf(held, sent);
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

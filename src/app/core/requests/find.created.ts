import { readAmount } from '@app/core/format/amount';
import { UserRecord } from '@app/core/session/user.record';

export interface ListedRecord {
  reference?: string;
  id?: number | string;
}

interface SearchOptions<T> {
  existing: () => Promise<readonly (T & ListedRecord)[]>;
  sent: object;
  identifyBy?: 'id';
}

/** With `isDone`, a result is known to exist: this user's only new record is returned even if it doesn't match what was sent. */
export type ResultFinder<T> = (isDone?: boolean) => Promise<T | undefined>;

/** Fields that name the user who added a record. */
const authorFields = ['authorUserRecordId', 'createdBy', 'operatorUserId', 'requestor'];
/** Fields that do the same for clients. If an operator adds a record for a client, these name that client. */
const clientFields = ['userRecordId', 'userRecord'];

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
  { existing, sent, identifyBy }: SearchOptions<T>,
  user: UserRecord | null,
): Promise<ResultFinder<T> | undefined> {
  const keyOf = ({ reference, id }: ListedRecord) => `${(identifyBy ? id : (reference ?? id)) ?? ''}`;
  const existingKeys = new Set((await existing()).map(keyOf));
  if (existingKeys.has('')) return undefined;
  return async (isDone) => {
    const added = (await existing()).filter((record) => !existingKeys.has(keyOf(record)));
    const ownRecords = added.filter((record) => isAddedBy(record, user));
    const matches = ownRecords.filter((record) => matchesSent(record, sent));
    // The back end may have stored what was sent in a different form.
    const candidates = isDone && !matches.length ? ownRecords : matches;
    if (added.length && candidates.length !== 1)
      throw new Error('Can’t tell which new record this request has created.');
    return candidates[0];
  };
}

function isAddedBy(record: object, user: UserRecord | null): boolean {
  const fields = UserRecord.isLumraAdmin(user?.accessType) ? authorFields : [...authorFields, ...clientFields];
  const [author] = fields.map((name) => idOf(Reflect.get(record, name))).filter((id) => id || id === 0);
  return author === undefined || [user?.id, user?.profile?.id].some((id) => isAlike(author, id));
}

/**
 * Whether a record matches what was sent, in all fields that both have. Fields that were sent empty don't count, as the back
 * end may have filled them. A record without any of the fields could be anybody's, so it doesn't match.
 */
export function matchesSent(record: object, sent: object): boolean {
  // As JSON, which turns dates into text.
  const sentFields = Object.entries(JSON.parse(JSON.stringify(sent)) as object).filter(([, value]) => !isEmpty(value));
  const commonFields = sentFields.filter(([name]) => Reflect.get(record, name) !== undefined);
  return (
    !sentFields.length ||
    (!!commonFields.length && commonFields.every(([name, value]) => isAlike(Reflect.get(record, name), value)))
  );
}

/** Ids and amounts may be numbers or text, and an object may stand for its id. */
function isAlike(stored: unknown, sent: unknown): boolean {
  if (isRecord(stored) && isRecord(sent)) return matchesSent(stored, sent);
  const [storedValue, sentValue] = [comparable(stored), comparable(sent)];
  if (typeof storedValue === 'number' || typeof sentValue === 'number')
    return readAmount(storedValue) === readAmount(sentValue);
  return storedValue === sentValue;
}

function comparable(value: unknown): string | number {
  const text = `${idOf(value) || ''}`.trim().toLowerCase();
  if (/^\d{4}-\d\d-\d\d/.test(text)) return Date.parse(text);
  return text.length < 16 && !Number.isNaN(Number(text)) ? Number(text) || '' : text;
}

const isRecord = (value: unknown): value is object => typeof value === 'object' && value !== null;
const isEmpty = (value: unknown) => value === null || value === '' || (isRecord(value) && !Object.keys(value).length);
const idOf = (value: unknown) => (isRecord(value) ? Reflect.get(value, 'id') : value);

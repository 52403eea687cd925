import type { AuthState } from '@app/core/session/auth.state';
import { UserRecord } from '@app/core/session/user.record';
import type { ConversationEntry, PersonStamp } from './case';

/** The signature on a client's changes. The client's name is filled in where the case is shown. */
export function clientStamp(record: UserRecord | null): PersonStamp {
  return {
    clientReference: record?.profile?.reference,
    firstName: 'Client',
    lastName: '',
    type: 'user',
    email: '',
    lumraId: record?.profile?.id,
    team: 'Normal User',
  };
}

/** The signature of the signed-in user. */
export function authorStamp({ profile: record, roleName }: AuthState): PersonStamp {
  const { reference, firstName, lastName, email, id } = record?.profile ?? {};
  return {
    clientReference: reference,
    firstName,
    lastName,
    type: UserRecord.isLumraAdmin(record?.accessType) ? 'admin' : 'user',
    email,
    lumraId: id,
    team: roleName ?? undefined,
  };
}

/** The writer of a message, as shown to the signed-in client. Clients' signatures may lack a name. */
export function writerOf({ author }: ConversationEntry, reader: UserRecord | null): PersonStamp {
  const { reference, firstName, lastName, email } = reader?.profile ?? {};
  if (author.type !== 'user') return author;
  if (author.clientReference === reference) return { ...author, firstName, lastName, email };
  const isNamed = !!author.firstName && author.firstName.toLowerCase() !== 'client';
  return isNamed ? author : { ...author, firstName: 'A colleague', lastName: '' };
}

/** The writer of a message, as shown to operators. `client` is the client behind the case. */
export function writerForOperators({ author }: ConversationEntry, client: UserRecord | undefined): PersonStamp {
  if (author.type !== 'user') return author;
  const writer = withClientName(author, client);
  return { ...writer, team: writer.lastName ? 'Client' : '' };
}

/** Adds the name to a client's signature if it's the client behind the case. */
export function withClientName(person: PersonStamp, client: UserRecord | undefined): PersonStamp {
  const { reference, firstName, lastName, email } = client?.profile ?? {};
  if (client && person.clientReference === reference) return { ...person, firstName, lastName, email };
  return person.lastName ? person : { ...person, firstName: 'Client', lastName: '', email: 'client' };
}

/** The name to show to operators. Clients' signatures may lack one. */
export function nameForOperators(person: PersonStamp): string {
  return person.type === 'user' && !person.lastName ? 'The client' : nameOf(person);
}

export function nameOf({ firstName, lastName, clientReference }: PersonStamp): string {
  return [firstName, lastName].filter(Boolean).join(' ') || clientReference || 'Lumra';
}

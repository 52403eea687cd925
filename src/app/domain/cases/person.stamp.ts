import type { AuthState } from '@app/core/session/auth.state';
import { UserRecord } from '@app/core/session/user.record';
import type { ConversationEntry, PersonStamp } from './case';

/** How a client signs what it changes. Its name is filled in where the case is shown. */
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

/** How the signed-in person signs a change to a case's fields or access. */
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

/** Who has written a message, as the signed-in client reads it. Clients sign without their names. */
export function writerOf({ author }: ConversationEntry, reader: UserRecord | null): PersonStamp {
  const { reference, firstName, lastName, email } = reader?.profile ?? {};
  if (author.type !== 'user') return author;
  if (author.clientReference === reference) return { ...author, firstName, lastName, email };
  const isNamed = !!author.firstName && author.firstName.toLowerCase() !== 'client';
  return isNamed ? author : { ...author, firstName: 'A colleague', lastName: '' };
}

/** Who has written a message, as operators read it: `client` is the one behind the case. */
export function writerForOperators({ author }: ConversationEntry, client: UserRecord | undefined): PersonStamp {
  if (author.type !== 'user') return author;
  const writer = namedClient(author, client);
  return { ...writer, team: writer.lastName ? 'Client' : '' };
}

/** A client's stamp with its name, where it is the one behind the case. */
export function namedClient(person: PersonStamp, client: UserRecord | undefined): PersonStamp {
  const { reference, firstName, lastName, email } = client?.profile ?? {};
  if (client && person.clientReference === reference) return { ...person, firstName, lastName, email };
  return person.lastName ? person : { ...person, firstName: 'Client', lastName: '', email: 'client' };
}

/** The same for operators: clients sign without their names. */
export function nameForOperators(person: PersonStamp): string {
  return person.type === 'user' && !person.lastName ? 'The client' : nameOf(person);
}

export function nameOf({ firstName, lastName, clientReference }: PersonStamp): string {
  return [firstName, lastName].filter(Boolean).join(' ') || clientReference || 'Lumra';
}

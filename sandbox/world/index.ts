import type { PendingRegistration } from '@app/shared/models/session';
import type { IReminder } from '@app/shared/models/reminder';

import { createPeople } from './people';

/** Something a test wants to go wrong, for the requests it names. */
export interface Fault {
  method?: string;
  /** Part of the address. */
  path: string | RegExp;
  /** Milliseconds to wait first. */
  delay?: number;
  /** Refuse with this status … */
  status?: number;
  message?: string;
  headers?: Record<string, string>;
  /** … or do what is asked and lose the answer on its way. */
  loseAnswer?: boolean;
  /** How often; for ever when left out. */
  times?: number;
}

export interface ApiClient {
  id: number;
  userRecordId: number;
  apiKey: string;
  isActive: boolean;
}

/** Everything the stand-in back end knows. Each sandbox has a world of its own, made anew at its start. */
export function createWorld() {
  return {
    people: createPeople(),
    /** Record ids by session token. */
    sessions: new Map<string, number>(),
    /** Open event sockets by session token. */
    sockets: new Map<string, (event: { type: string; payload?: unknown }) => void>(),
    registrations: [] as PendingRegistration[],
    apiClients: [] as ApiClient[],
    reminders: [] as IReminder[],
    version: { version: 'v4.2023.12.01', downtime: false },
    faults: [] as Fault[],
  };
}

export type World = ReturnType<typeof createWorld>;

/** Pushes an event to all open pages of a user. */
export function push(world: World, recordId: number, type: string, payload?: unknown): void {
  for (const [token, id] of world.sessions) if (id === recordId) world.sockets.get(token)?.({ type, payload });
}

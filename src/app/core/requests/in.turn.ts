import { Service, inject } from '@angular/core';

import { EndedSessions } from '@app/core/session/ended.sessions';
import { whileSessionLasts } from './once.only';

/** Which record is changed, named as in `onceOnly`: `['client', client.id]`. */
type RecordKey = readonly (string | number | null | undefined)[];

/**
 * Sends changes to the same record one after the other. Many of them read the record first or send a whole part of it back, and
 * would undo what was saved in between:
 *
 *     private readonly inTurn = inTurn();
 *
 *     await this.inTurn(['client', id], async () => this.clients.save(merge(await this.clients.read(id))));
 *
 * A change mustn't wait for another one to the same record from inside its own turn. `onceOnly` has a queue for each record too:
 * call it inside the turn, as two changes could otherwise wait for each other. Once the session is over, the promise never
 * settles, and changes that haven't begun are never sent.
 */
export function inTurn(): <T>(record: RecordKey, change: () => Promise<T>) => Promise<T> {
  const turns = inject(RecordTurns);
  return (record, change) => turns.take(record, change);
}

@Service()
class RecordTurns {
  /** The last change to each record that is still running or waiting. */
  private readonly lastChanges = new Map<string, Promise<unknown>>();
  private readonly sessions = inject(EndedSessions);

  take<T>(record: RecordKey, change: () => Promise<T>): Promise<T> {
    const key = JSON.stringify([this.sessions.count, record.map(String)]);
    const previous = this.lastChanges.get(key);
    const send = () => change();
    const outcome = whileSessionLasts(this.sessions.watch(), previous ? previous.then(send, send) : send());
    this.lastChanges.set(key, outcome);
    const remove = () => this.lastChanges.get(key) === outcome && this.lastChanges.delete(key);
    outcome.then(remove, remove);
    return outcome;
  }
}

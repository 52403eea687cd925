import { Service, inject } from '@angular/core';
import { EMPTY, distinctUntilChanged, map, switchMap, timer } from 'rxjs';

import { EndedSessions } from '@app/core/session/ended.sessions';
import { ResultSearches, whileSessionLasts } from './once.only';

/** Which record is changed, named as in `onceOnly`: `['client', client.id]`. */
type RecordKey = readonly (string | number | null | undefined)[];

/** How long a change can hold up the next one during a search for the result of a lost response, in milliseconds. */
const LONGEST_WAIT = 10_000;

/**
 * Sends changes to the same record one after the other. Many of them read the record first or send a whole part of it back, and
 * would undo what was saved in between:
 *
 *     private readonly inTurn = inTurn();
 *
 *     await this.inTurn(['client', id], async () => this.clients.save(merge(await this.clients.read(id))));
 *
 * A slow request keeps its turn however long it takes: if it arrived after the next one, it could undo it. Only a search by
 * `onceOnly` for the result of a lost response, which may take a minute, ends it after 10 seconds, whichever record it's for.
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
  /** For each record, the end of the last turn: then the next change can be sent. */
  private readonly lastTurns = new Map<string, Promise<void>>();
  private readonly sessions = inject(EndedSessions);
  private readonly searches = inject(ResultSearches);

  take<T>(record: RecordKey, change: () => Promise<T>): Promise<T> {
    const key = JSON.stringify([this.sessions.count, record.map(String)]);
    const previous = this.lastTurns.get(key);
    const isSessionActive = this.sessions.watch();
    const { promise: turn, resolve: endTurn } = Promise.withResolvers<void>();
    const send = () => {
      const longSearch = this.searches.count
        .pipe(
          map(Boolean),
          distinctUntilChanged(),
          switchMap((isSearching) => (isSearching ? timer(LONGEST_WAIT) : EMPTY)),
        )
        .subscribe(() => isSessionActive() && endTurn());
      return change().finally(() => longSearch.unsubscribe());
    };
    const outcome = whileSessionLasts(isSessionActive, previous ? previous.then(send) : send());
    this.lastTurns.set(key, turn);
    void outcome.catch(() => undefined).then(() => endTurn());
    void turn.then(() => this.lastTurns.get(key) === turn && this.lastTurns.delete(key));
    return outcome;
  }
}

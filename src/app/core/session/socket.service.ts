import { InjectionToken, Service, inject } from '@angular/core';
import { Action, Store } from '@ngrx/store';

import { environment } from '@env';
import { normaliseResponse } from '@app/core/requests/responses';

/** The store action for each event that the back end pushes, or `undefined` if the event lacks required data. */
export type PushedEvents = Record<string, (payload: any) => Action | undefined>;

/** Provided at the root, since `core` doesn't know the areas whose data the events change. */
export const PUSHED_EVENTS = new InjectionToken<PushedEvents>('pushed events');

/** Turns events that the back end pushes to the signed-in user into store actions. */
@Service()
export class SocketService {
  private readonly store = inject(Store);
  private readonly events = inject(PUSHED_EVENTS);
  private connection?: WebSocket;

  setup(token: string): void {
    if (!environment.production) return;
    this.close();
    const connection = new WebSocket(environment.WEB_SOCKET_URL);
    connection.onopen = () => connection.send(JSON.stringify({ action: 'REGISTER', token }));
    connection.onmessage = ({ data }) => this.receive(data);
    this.connection = connection;
  }

  /** Whether events still arrive. A broken connection stays closed until the next sign-in or renewed token. */
  isOpen(): boolean {
    return this.connection?.readyState === WebSocket.OPEN;
  }

  close(): void {
    if (!this.connection) return;
    // A closing connection may still deliver messages for the previous user.
    this.connection.onmessage = null;
    this.connection.onopen = null;
    this.connection.close();
    this.connection = undefined;
  }

  private receive(text: string): void {
    const action = this.read(text);
    if (action) this.store.dispatch(action);
  }

  private read(text: string): Action | undefined {
    try {
      const { type, payload } = normaliseResponse<any>(JSON.parse(text));
      return Object.hasOwn(this.events, type) ? this.events[type](payload) : undefined;
    } catch {
      return undefined;
    }
  }
}

import { Service, inject } from '@angular/core';
import { Action, Store } from '@ngrx/store';

import { UpdateOffer } from '@app/domain/people/admin.action';
import { BlockCardTopUp } from './auth.action';
import { PushNotification } from '@app/domain/messages/notifications.action';
import { activeThreadAddReply } from '@app/domain/notes/notes.action';
import { addSavedCard } from '@app/domain/cards/saved.cards.action';
import { environment } from '@env';

/** What each pushed event changes; nothing where the event lacks what it needs. */
const events: Record<string, (payload: any) => Action | undefined> = {
  notification: (payload) => (payload?.id ? PushNotification(payload) : undefined),
  update_offer: (payload) => UpdateOffer(payload),
  notes_reply: (note) => activeThreadAddReply({ note }),
  saved_card: (card) => (card?.id ? addSavedCard({ card }) : undefined),
  blockCardTopUp: () => BlockCardTopUp(),
};

/** Turns the events that the back end pushes to the signed-in user into store actions. */
@Service()
export class SocketService {
  private readonly store = inject(Store);
  private connection?: WebSocket;

  setup(token: string): void {
    if (!environment.production) return;
    this.close();
    const connection = new WebSocket(environment.WEB_SOCKET_URL);
    connection.onopen = () => connection.send(JSON.stringify({ action: 'REGISTER', token }));
    connection.onmessage = ({ data }) => this.receive(data);
    this.connection = connection;
  }

  close(): void {
    if (!this.connection) return;
    // A closing connection may still hand over messages, meant for the user who has left.
    this.connection.onmessage = null;
    this.connection.onopen = null;
    this.connection.close();
    this.connection = undefined;
  }

  private receive(text: string): void {
    const action = read(text);
    if (action) this.store.dispatch(action);
  }
}

function read(text: string): Action | undefined {
  try {
    const { type, payload } = JSON.parse(text) ?? {};
    return Object.hasOwn(events, type) ? events[type](payload) : undefined;
  } catch {
    return undefined;
  }
}

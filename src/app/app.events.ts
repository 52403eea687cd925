import { BlockCardTopUp } from './core/session/auth.action';
import type { PushedEvents } from './core/session/socket.service';
import { addSavedCard } from './domain/cards/saved.cards.action';
import { PushNotification } from './domain/messages/notifications.action';
import { activeThreadAddReply } from './domain/notes/notes.action';
import { UpdateOffer } from './domain/people/admin.action';

export const pushedEvents: PushedEvents = {
  notification: (payload) => (payload?.id ? PushNotification(payload) : undefined),
  update_offer: (payload) => UpdateOffer(payload),
  notes_reply: (note) => activeThreadAddReply({ note }),
  saved_card: (card) => (card?.id ? addSavedCard({ card }) : undefined),
  blockCardTopUp: () => BlockCardTopUp(),
};

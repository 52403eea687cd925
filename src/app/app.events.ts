/*
 * Maps the types of pushed events to functions that turn a payload into a store action. A result
 * of undefined means that there is nothing to dispatch, so the caller has to check for it.
 */
import { BlockCardTopUp } from './core/session/auth.action';
import type { PushedEvents } from './core/session/socket.service';
import { addSavedCard } from './domain/cards/saved.cards.action';
import type { Notification } from './domain/messages/notification';
import { PushNotification } from './domain/messages/notifications.action';
import { type AdminNote, activeThreadAddReply } from './domain/notes/notes.action';
import type { MarketplaceOffer } from './domain/orders/offer';
import { UpdateOffer } from './domain/people/admin.action';
import type { SavedCard } from './domain/wallets/saved.card.record';

export const pushedEvents: PushedEvents = {
  // An id of 0 counts as missing, like a null payload or one without an id.
  notification: (payload?: Notification | null) => (payload?.id ? PushNotification(payload) : undefined),
  update_offer: (payload: MarketplaceOffer) => UpdateOffer(payload),
  notes_reply: (note: AdminNote) => activeThreadAddReply({ note }),
  saved_card: (card?: SavedCard | null) => (card?.id ? addSavedCard({ card }) : undefined),
  blockCardTopUp: () => BlockCardTopUp(),
};

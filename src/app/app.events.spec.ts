/*
 * Turns each pushed event into an action, dispatches it and reads the part of the state that it
 * should change. The cases share one starting state, in which a thread is active, an offer is
 * selected and card top-ups are allowed.
 */
import { TestBed } from '@angular/core/testing';
import { Store } from '@ngrx/store';

import { pushedEvents } from './app.events';
import type { AppState } from './app.store';
import { SetProfile } from './core/session/auth.action';
import { getSavedCards } from './domain/cards/saved.cards.feature';
import { activeThread } from './domain/notes/notes.action';
import { AdminNotesService } from './admin/notes/admin-notes.service';
import { getActiveThreadReplies } from './admin/notes/notes.feature';
import { ToggleSelectedOffer } from './domain/people/admin.action';

describe('events pushed by the back end', () => {
  // `parentNoteId` is the id of the note that the test makes active, so the reply belongs to the
  // open thread.
  const reply = { id: 9, parentNoteId: 7 };
  const offer = { id: 1, state: 'offered', amount: 100, rate: 1.16, destinationOrderId: 5 } as const;

  it.each<[string, unknown, (state: AppState) => unknown, unknown]>([
    ['notification', { id: 4 }, ({ common }) => common.notifications, [{ id: 4 }]],
    ['update_offer', { ...offer, state: 'accepted' }, ({ admin }) => admin.selectedOffers, []],
    ['notes_reply', reply, getActiveThreadReplies, [reply]],
    ['saved_card', { id: 3 }, getSavedCards, [{ id: 3 }]],
    ['blockCardTopUp', undefined, ({ auth }) => auth.profile?.companySettings?.allowTopupViaCard, false],
  ])('%s', (type, payload, read, expected) => {
    const store = TestBed.inject<Store<AppState>>(Store);
    // This service registers the store slice for notes.
    TestBed.inject(AdminNotesService);
    store.dispatch(SetProfile({ id: 1, companySettings: { allowTopupViaCard: true } } as any));
    store.dispatch(activeThread({ note: { id: 7 } }));
    // Selects the offer first, so that the empty list expected after `accepted` shows a removal.
    store.dispatch(ToggleSelectedOffer(offer, true));
    // The `!` is needed because a handler may return undefined; the payloads in the table that
    // need an id have one.
    store.dispatch(pushedEvents[type](payload)!);
    expect(store.selectSignal(read)()).toEqual(expected);
  });

  it('have no effect if a notification or card has no id', () => {
    expect([pushedEvents['notification']({}), pushedEvents['saved_card'](null)]).toEqual([undefined, undefined]);
  });
});

import { TestBed } from '@angular/core/testing';
import { Store } from '@ngrx/store';
import { vi } from 'vitest';

import { SetProfile } from '@app/core/session/auth.action';
import { SetChatOffers } from '@app/domain/marketplace/chat.action';
import { OfferService } from '@app/domain/marketplace/offers.service';
import { ChatSidebarComponent } from './chat-sidebar.component';

it('sends a message again only to those whom it did not reach', async () => {
  const postMessage = vi.fn((offer: number) => (offer === 2 ? Promise.reject({ status: 500 }) : Promise.resolve()));
  const service = { postMessage, getMessages: () => Promise.resolve({ messages: [] }) };
  TestBed.configureTestingModule({ providers: [{ provide: OfferService, useValue: service }] });
  const store = TestBed.inject(Store);
  store.dispatch(SetProfile({ id: 7 } as never));
  store.dispatch(SetChatOffers([{ id: 1 }, { id: 2 }] as never));
  const fixture = TestBed.createComponent(ChatSidebarComponent);
  await fixture.whenStable();

  const box = fixture.nativeElement.querySelector('textarea');
  box.value = 'Can you do 1.17?';
  box.dispatchEvent(new Event('input', { bubbles: true }));
  await fixture.whenStable();
  for (let press = 0; press < 2; press++) {
    fixture.nativeElement.querySelector('form').dispatchEvent(new Event('submit', { cancelable: true }));
    await fixture.whenStable();
  }
  expect(postMessage.mock.calls.map(([offer]) => offer)).toEqual([1, 2, 2]);
});

/*
 * Runs the chat sidebar in the DOM against the real store, with the offer service replaced by
 * stubs. Each test fills the store with an order and its offers, creates the component, and then
 * checks the stub's calls or the rendered text. The cases cover a retry after a partly failed
 * message, a new rate that must reach the right bids once, and the names above messages.
 */
import { TestBed } from '@angular/core/testing';
import { Store } from '@ngrx/store';
import { of } from 'rxjs';
import { vi } from 'vitest';

import { ConfirmationModalService } from '@app/core/panels/confirmation.modal.service';
import { onceOnlyStub } from '@app/core/requests/once.only.testing';
import { SetProfile } from '@app/core/session/auth.action';
import { SetChatOffers, SetChatOrder } from '@app/domain/marketplace/chat.action';
import { OfferService } from '@app/domain/marketplace/offer.service';
import { ChatSidebarComponent } from './chat-sidebar.component';

it('resends a message only to the bidders whom it did not reach', async () => {
  // Offer 2 fails at each attempt, so the second submit still has a bidder left to reach.
  const postMessage = vi.fn((offerId: number) => (offerId === 2 ? Promise.reject({ status: 500 }) : Promise.resolve()));
  const service = { postMessage, getMessages: () => Promise.resolve({ messages: [] }) };
  TestBed.configureTestingModule({ providers: [{ provide: OfferService, useValue: service }] });
  const store = TestBed.inject(Store);
  store.dispatch(SetProfile({ id: 7 } as never));
  store.dispatch(SetChatOrder({ id: 7 } as never));
  // `destinationOrderId` has to match the order's id, or the component would leave the offers out
  // of its bids.
  store.dispatch(SetChatOffers([1, 2].map((id) => ({ id, destinationOrderId: 7 })) as never));
  const fixture = TestBed.createComponent(ChatSidebarComponent);
  await fixture.whenStable();

  const field = fixture.nativeElement.querySelector('textarea');
  field.value = 'Can you do 1.17?';
  field.dispatchEvent(new Event('input', { bubbles: true }));
  await fixture.whenStable();
  // The first round posts to 1 and 2, and only 1 succeeds. The second round has the same text, so
  // it skips 1, which gives the calls 1, 2, 2.
  for (let attempt = 0; attempt < 2; attempt++) {
    fixture.nativeElement.querySelector('form').dispatchEvent(new Event('submit', { cancelable: true }));
    // `run` ignores a submit while another is in progress, so the next round has to wait.
    await fixture.whenStable();
  }
  expect(postMessage.mock.calls.map(([offerId]) => offerId)).toEqual([1, 2, 2]);
});

it('sends a rate once, and only to the bids on its order that await the owner', async () => {
  const [GBP, EUR] = ['GBP', 'EUR'].map((currencyName) => ({ currencyName }));
  const order = { id: 7, currencyFrom: GBP, currencyTo: EUR, rate: 1.17, pendingExchangeLaterAmountFrom: 30_000 };
  const ownersTurn = { ownerCanNegotiate: true, bidderCanNegotiate: false };
  // The terms agree with each other: 23,290 EUR at 1.1645 is 20,000 GBP.
  const bidOf = (id: number, companyName: string) => ({
    id,
    state: 'offered',
    amount: 23_290,
    amountTo: 20_000,
    rate: 1.1645,
    destinationOrderId: 7,
    userRecord: { company: { companyName } },
    ...ownersTurn,
  });
  const bids = [
    bidOf(1, 'Brightwater'),
    { ...bidOf(2, 'Kestrel'), ownerCanNegotiate: false, bidderCanNegotiate: true },
    // The owner can accept it, but not counter it.
    { ...bidOf(4, 'Heron'), ownerCanNegotiate: false, ownerCanAccept: true },
    // Made by this order on another one.
    { ...bidOf(3, 'Northgate'), destinationOrderId: 8 },
  ];
  // The answer takes the turn away from the owner, as an accepted update would. The first bid then
  // shows the waiting text and can't be countered again.
  const updateOffer = vi.fn((_: number, terms: object) =>
    of({ offer: { ...bids[0], ...terms, ownerCanNegotiate: false } }),
  );
  const service = {
    updateOffer,
    ensureOfferUnchanged: ({ id }: { id: number }) => Promise.resolve(id),
    getMessages: () => Promise.resolve({ messages: [] }),
  };
  const confirmation = { codeFor: async () => '246810' };
  TestBed.configureTestingModule({
    providers: [
      { provide: OfferService, useValue: service },
      { provide: ConfirmationModalService, useValue: confirmation },
      onceOnlyStub,
    ],
  });
  const store = TestBed.inject(Store);
  store.dispatch(SetChatOrder(order as never));
  store.dispatch(SetChatOffers(bids as never));
  const fixture = TestBed.createComponent(ChatSidebarComponent);
  await fixture.whenStable();

  const page: HTMLElement = fixture.nativeElement;
  const lines = () => [...page.querySelectorAll('li')].map((item) => item.textContent!.replace(/\s+/g, ' ').trim());
  const waiting = 'It has your terms, and has to answer first.';
  // Only Brightwater can be countered, so only its line uses the order's rate: 23,290 / 1.17 =
  // 19,905.98. Kestrel and Heron keep their 20,000.00, and Northgate is missing because its bid is
  // on order 8.
  expect(lines()).toEqual([
    'Brightwater pays 23,290.00 EUR and gets 19,905.98 GBP.',
    `Kestrel pays 23,290.00 EUR and gets 20,000.00 GBP. ${waiting}`,
    'Heron pays 23,290.00 EUR and gets 20,000.00 GBP.',
  ]);
  const sendButton = [...page.querySelectorAll('button')].find((button) => button.textContent?.includes('Send rate'))!;
  sendButton.click();
  await vi.waitFor(() => expect(lines()[0]).toContain(waiting));
  // No bid is left that the owner can counter, so this click must not cause a second update.
  sendButton.click();
  await fixture.whenStable();
  expect(updateOffer.mock.calls).toEqual([[1, { rate: 1.17, amount: 23_290, amountTo: 19_905.98 }, '246810']]);
});

it('shows which business wrote a message', async () => {
  const messageFrom = (senderUserRecordId: number, companyName: string) => ({
    senderUserRecordId,
    senderUserRecord: { id: senderUserRecordId, company: { companyName } },
    message: 'Can you do 1.17?',
  });
  // This sender has a company id but no name, so the name has to come from the bidder with company
  // 611.
  const fromCompanyId = { ...messageFrom(104, ''), senderUserRecord: { companyId: 611 } };
  // The position in the outer array is the offer id that `getMessages` receives.
  const messages = [[fromCompanyId], [messageFrom(105, 'Kestrel'), messageFrom(7, 'Lumra')]];
  const service = { getMessages: (offerId: number) => Promise.resolve({ messages: messages[offerId] }) };
  TestBed.configureTestingModule({ providers: [{ provide: OfferService, useValue: service }] });
  const store = TestBed.inject(Store);
  store.dispatch(SetProfile({ id: 7 } as never));
  store.dispatch(SetChatOrder({ id: 7 } as never));
  const bidder = { userRecord: { companyId: 611, company: { companyName: 'Brightwater' } } };
  // `id` is the index, so the offers are 0 and 1, matching the two lists of messages.
  store.dispatch(SetChatOffers([bidder, {}].map((offer, id) => ({ ...offer, id, destinationOrderId: 7 })) as never));
  const fixture = TestBed.createComponent(ChatSidebarComponent);
  const page: HTMLElement = fixture.nativeElement;
  const texts = () =>
    [...page.querySelectorAll('[aria-label=Messages] > div')].map((element) => element.textContent.trim());
  // The messages have no times and therefore sort as equal, which keeps them in the order of the
  // offers. The last one is the user's own and shows no name, although its record has one.
  await vi.waitFor(() =>
    expect(texts()).toEqual([
      expect.stringMatching(/^Brightwater\s*Can you/),
      expect.stringMatching(/^Kestrel\s*Can you/),
      expect.stringMatching(/^Can you/),
    ]),
  );
});

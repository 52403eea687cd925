/*
 * Runs the trade and bid panels against a simulated back end and checks what they show and what
 * they send. `open` renders a panel as a given company and returns helpers that click, type and
 * read the page; each action then calls `settle`, which answers the waiting requests. Tests steer
 * the replies through shared variables: the wallet balance, the list of bids, an error for writes,
 * and a path whose requests are held back. `sent` collects the writes, and a hook restores this
 * state before each test.
 */
import type { Type } from '@angular/core';
import { DialogRef } from '@angular/cdk/dialog';
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { provideEffects } from '@ngrx/effects';
import { Store } from '@ngrx/store';

import { layerStub } from '@brio/layer.testing';
import { ConfirmationModalService } from '@app/core/panels/confirmation.modal.service';
import { SharedPanels } from '@app/core/panels/shared.panels';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { onceOnlyStub } from '@app/core/requests/once.only.testing';
import { SetProfile } from '@app/core/session/auth.action';
import { offersMoveMoney$ } from '@app/domain/marketplace/offer.effects';
import { OfferDetailComponent } from '@app/domain/offers/offer-detail.component';
import { PushNotification } from '@app/domain/messages/notifications.action';
import { UpdateOffer } from '@app/domain/people/admin.action';
import { moneyMoved } from '@app/domain/wallets/money.moved';
import { SetCurrencies } from '@app/domain/currencies/currencies.action';
import { BiddingListComponent } from '@app/platform/bidding/bidding-list.component';
import { PlaceBidComponent } from '../classic/place-bid.component';
import { MyBidsDetailsComponent } from './my-bids-details.component';
import { MyOrderDetailsComponent } from './my-order-details.component';
import { OrderDetailsComponent } from './order-details.component';

/**
 * The ids matter to the simulated wallets: id 1 has a balance of its own, while the others share
 * the one that tests can set.
 */
const [gbp, eur, usd] = [
  { id: 3, currencyName: 'GBP', isDecimal: true },
  { id: 2, currencyName: 'EUR', isDecimal: true },
  { id: 1, currencyName: 'USD', isDecimal: true },
];
/**
 * Company 611 sells 10,000 GBP at 1.2, so it asks for 12,000 EUR. The expiry is an hour after
 * loading, which keeps the trade open throughout the run.
 */
const order = {
  id: 41,
  reference: 'EL-41',
  exchangeLaterStatus: 'pending',
  currencyFrom: gbp,
  currencyFromId: 3,
  currencyTo: eur,
  currencyToId: 2,
  rate: 1.2,
  pendingExchangeLaterAmountFrom: 10_000,
  pendingExchangeLaterAmountTo: 12_000,
  expiry: new Date(Date.now() + 3_600_000).toISOString(),
  userRecord: { companyId: 611 },
};
/** Delivered to a bank account instead of a wallet, with a fee for exceeding the plan. */
const orderToBank = { ...order, id: 42, deliverToWallet: false, overageFee: 50 };
/**
 * Company 501 offers 1,000 EUR at 1.18 instead of 1.2 and would get 1,000 / 1.18 = 847.46 GBP.
 * Both sides may answer, so that a test only has to switch off what it wants to rule out.
 */
const bid = {
  id: 61,
  reference: 'B-61',
  state: 'offered',
  amount: 1000,
  amountTo: 847.46,
  rate: 1.18,
  originalRate: 1.2,
  destinationOrderId: 41,
  destinationOrder: order,
  userRecord: { companyId: 501 },
  bidderCanAccept: true,
  bidderCanNegotiate: true,
  ownerCanAccept: true,
  ownerCanNegotiate: true,
};

describe('a trade or bid panel', () => {
  // Amounts are strings, as in the replies. A balance of 1,000 covers the 2% to be locked on
  // 12,000 EUR, which is 240, but not the whole amount.
  const wallet = { balance: '1000', locked: '0' };
  // Holds writes only, including refused ones, because a request is recorded before it is
  // answered.
  const sent: { url: string; body: any }[] = [];
  // What the back end lists. Tests change this array in place, and each reply gets a copy, so a
  // panel can't see a new bid before it loads again.
  const bids = [bid];
  let errorMessage = '';
  /** Requests to paths with this text aren't answered yet. */
  let heldBack = '';

  // An answer often triggers further requests, so it takes several rounds to reach a stable page.
  // The number is fixed because a request that is held back would otherwise keep the loop going
  // forever.
  async function settle(backEnd: HttpTestingController) {
    for (let round = 0; round < 12; round++) {
      // `match` takes the requests it returns out of the queue. Those held back stay in it and are
      // answered by a later call once `heldBack` is cleared.
      for (const pending of backEnd.match(({ url }) => !heldBack || !url.includes(heldBack))) {
        const { url, body, method } = pending.request;
        // The host and any prefix are cut off: a POST to the offers path is recorded as `POST
        // /orders/offers`.
        if (method !== 'GET') sent.push({ url: `${method} ${url.slice(url.indexOf('/orders'))}`, body });
        // The first fitting branch wins, so specific paths come before general ones: the dollar
        // wallet before the other wallets, and single orders before the catch-all. An error
        // message applies to writes only, so that a panel can still load its data.
        if (errorMessage && method !== 'GET')
          pending.flush({ message: errorMessage }, { status: 400, statusText: 'Refused' });
        else if (url.includes('/lock-percent/')) pending.flush({ response: { offerLockedPercent: 2 } });
        else if (url.includes('/locked-logs/')) pending.flush({ lockedBalance: { amount: '20' } });
        else if (url.endsWith('/locked-balance')) pending.flush({ lockedBalance: [{ amount: wallet.locked }] });
        else if (url.endsWith('/wallets/currencies/1')) pending.flush({ wallet: { id: 8, balance: '12000' } });
        else if (url.includes('/wallets/currencies/')) pending.flush({ wallet: { id: 7, balance: wallet.balance } });
        else if (url.endsWith('/bids')) pending.flush({ items: [...bids], metadata: { total: bids.length } });
        else if (url.endsWith('/orders/42')) pending.flush({ order: orderToBank });
        else if (url.endsWith('/orders/43')) pending.flush({}, { status: 500, statusText: 'Failed' });
        else if (url.endsWith('/accept')) pending.flush({ offers: [{ ...bid, state: body[0].state }] });
        else pending.flush({ offer: bid, order, offers: [], messages: [], items: [], success: true });
      }
      // Gives promises and effects a turn to run, so that requests they start are there in the
      // next round.
      await new Promise((resolve) => setTimeout(resolve));
    }
  }

  // Signs in as the bidder, company 501, by default. Tests from the trade owner's side pass 611.
  async function open<T>(panel: Type<T>, inputs: Record<string, unknown>, companyId = 501) {
    TestBed.configureTestingModule({
      providers: [
        ...[provideHttpClient(), provideHttpClientTesting(), onceOnlyStub, provideEffects({ offersMoveMoney$ })],
        provideRouter([]),
        { provide: DialogRef, useValue: layerStub() },
        { provide: AppDataService, useValue: { checkIfPermissionExist: () => true } },
      ],
    });
    const backEnd = TestBed.inject(HttpTestingController);
    const store = TestBed.inject(Store);
    // Currencies and profile are in the store before the component exists, so its first render
    // already knows who is looking.
    store.dispatch(SetCurrencies([gbp, eur, usd] as never));
    store.dispatch(SetProfile({ id: 101, company: { id: companyId, isKYBDone: true } } as never));
    const fixture = TestBed.createComponent(panel);
    // Required inputs have to be set before the first change detection reads them.
    for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
    // The helpers search the whole document, because a confirmation may be rendered outside the
    // panel's own element.
    document.body.append(fixture.nativeElement);
    fixture.detectChanges();
    await settle(backEnd);
    const buttons = () => [...document.querySelectorAll('button')].map((button) => button.textContent!.trim());
    return {
      buttons,
      // Line breaks and indentation from the templates become single spaces, so that expectations
      // can be written as plain sentences.
      text: () => document.body.textContent!.replace(/\s+/g, ' '),
      async click(name: string) {
        // Takes the last button with this exact text in document order. If there is none, the call
        // throws, so a missing button fails the test here.
        [...document.querySelectorAll('button')].findLast((button) => button.textContent!.trim() === name)!.click();
        await settle(backEnd);
      },
      async enter(label: string, value: string) {
        // Finds the field through its label, as a user would, and again prefers the last match.
        const { id } = [...document.querySelectorAll('label')].findLast(
          (element) => element.textContent!.trim() === label,
        )!.control!;
        const field = document.getElementById(id) as HTMLInputElement;
        field.value = value;
        // Assigning the value fires no event by itself, so the form would not notice the new text
        // without this one.
        field.dispatchEvent(new Event('input', { bubbles: true }));
        await settle(backEnd);
      },
      panel: fixture.componentInstance,
      /** Adds a new bid at the top of the list. */
      async addBid(offer: typeof bid) {
        // The list has to contain the bid before the action goes out, as the action can make a
        // panel load the list again.
        bids.unshift(offer);
        store.dispatch(UpdateOffer(offer as never));
        await settle(backEnd);
      },
    };
  }

  beforeEach(() => {
    sent.length = 0;
    // Refilled in place because `settle` reads this same array. The wallet below is reset in the
    // same way.
    bids.splice(0, bids.length, bid);
    errorMessage = heldBack = '';
    Object.assign(wallet, { balance: '1000', locked: '0' });
  });
  // Anything left in the body would be found by the next test's document-wide searches.
  afterEach(() => document.body.replaceChildren());

  // The balance is exactly the 12,000 EUR to pay, so the immediate transfer is promised. An
  // untouched trade has to go out with equal current and original values and with direct
  // acceptance.
  it('accepts a trade as it was posted', async () => {
    wallet.balance = '12000';
    const { click, text, panel } = await open(OrderDetailsComponent, { order });
    const onAttempt = vi.fn();
    panel.loadOrdersEvent.subscribe(onAttempt);
    await click('Accept trade');
    expect(text()).toContain('Your funds will be transferred and the balance will be topped up immediately.');
    await click('Confirm');
    const terms = { amount: 12_000, originalAmount: 12_000, amountTo: 10_000, rate: 1.2, originalRate: 1.2, fee: 120 };
    const body = { ...terms, destinationOrderId: 41, shouldAcceptDirectly: true };
    expect(sent.filter(({ url }) => url === 'POST /orders/offers')).toEqual([{ url: 'POST /orders/offers', body }]);
    expect(onAttempt).toHaveBeenCalledExactlyOnceWith(true);
  });

  // The panel opens with a trade in USD, but the back end returns it in GBP. Confirming must send
  // nothing and show the current trade, so the client can decide again.
  it('shows a trade that now sells another currency instead of taking it', async () => {
    wallet.balance = '12000';
    const { click, text } = await open(OrderDetailsComponent, { order: { ...order, currencyFrom: usd } });
    expect(text()).toContain('10,000.00 USD');
    await click('Accept trade');
    await click('Confirm');
    expect(sent).toEqual([]);
    expect(text()).toContain('10,000.00 GBP');
  });

  // The dollar wallet holds 12,000 and covers the trade as opened. After the first confirmation
  // the trade turns out to buy EUR, where only 1,000 is available, so the second attempt must not
  // reuse the dollar balance.
  it('checks another wallet once the trade buys another currency', async () => {
    const dollarTrade = { ...order, currencyTo: usd, currencyToId: 1 };
    const { click, text } = await open(OrderDetailsComponent, { order: dollarTrade });
    await click('Accept trade');
    expect(text()).toContain('Your funds will be transferred and the balance will be topped up immediately.');
    await click('Confirm');
    await click('Accept trade');
    expect(text()).toContain('12,000.00 EUR is still to be sent');
  });

  // 1,000 is enough for the locked 240 but not for 12,000. The text names the full amount, not the
  // missing 11,000.
  it('shows how much is still to be sent if the wallet covers only the locked share', async () => {
    const { click, text } = await open(OrderDetailsComponent, { order });
    await click('Accept trade');
    expect(text()).toContain('12,000.00 EUR is still to be sent');
  });

  // Each row holds back one path that the answer depends on. The first click must not lead to a
  // confirmation, and the same click works once the reply has arrived.
  it.each([
    ['a trade', '/wallets/currencies/', OrderDetailsComponent, { order }, 501],
    ['a bid', '/wallets/currencies/', MyOrderDetailsComponent, { selectedOrder: order }, 611],
    ['new terms', '/wallets/currencies/', MyBidsDetailsComponent, { offer: bid, selectedOrder: order }, 501],
    ['new terms', '/locked-logs/', MyBidsDetailsComponent, { offer: bid, selectedOrder: order }, 501],
  ])('can accept %s only once the balance has loaded from %s', async (_, path, panel, inputs, companyId) => {
    wallet.balance = '12000';
    heldBack = path;
    const { buttons, click, text } = await open<unknown>(panel, inputs, companyId);
    // Matches both `Accept trade` and `Accept bid`, so one test serves all the panels.
    const accept = buttons().find((name) => name.startsWith('Accept'))!;
    await click(accept);
    expect(buttons()).not.toContain('Confirm');
    heldBack = '';
    await settle(TestBed.inject(HttpTestingController));
    await click(accept);
    expect(buttons()).toContain('Confirm');
    expect(text()).not.toContain('is still to be sent');
  });

  // A movement of money makes the loaded balance outdated. If the new one can't be read, the
  // client may still accept, but is told so instead of seeing a statement based on the old amount.
  it.each([
    ['a trade', OrderDetailsComponent, { order }, 501],
    ['a bid', MyOrderDetailsComponent, { selectedOrder: order }, 611],
  ])('can accept %s although the new balance can’t be read, and ignores the old one', async (_, panel, inputs, id) => {
    const { buttons, click, text } = await open<unknown>(panel, inputs, id);
    const backEnd = TestBed.inject(HttpTestingController);
    // Keeps `settle` from answering the new balance request, so that it can be failed by hand
    // below.
    heldBack = '/wallets/currencies/';
    TestBed.inject(Store).dispatch(moneyMoved());
    await settle(backEnd);
    for (const request of backEnd.match(() => true)) request.flush({}, { status: 500, statusText: 'Failed' });
    await settle(backEnd);
    await click(buttons().find((name) => name.startsWith('Accept'))!);
    expect(text()).toContain('We could not read your balance.');
  });

  // The notification refers to offers in general and doesn't carry the bid, so 250.00 EUR can only
  // come from loading the list again. The check is repeated because that may not happen at once.
  it('shows a new bid that only a notification has announced', async () => {
    const { text } = await open(MyOrderDetailsComponent, { selectedOrder: order }, 611);
    bids.unshift({ ...bid, id: 63, amount: 250 });
    TestBed.inject(Store).dispatch(PushNotification({ id: 9, referenceToEntity: 'offers' } as never));
    await vi.waitFor(async () => {
      await settle(TestBed.inject(HttpTestingController));
      expect(text()).toContain('250.00 EUR');
    });
  });

  // The link leads to the trade itself, id 41. In the second row `address && 9` gives undefined,
  // so the bid has no internal order, and the missing link also reads as undefined.
  it.each([
    ['accepted', '/platform/orders/41'],
    ['offered', undefined],
  ])('links to the payment once a trade is sold by its own bid on another one: %s', async (state, address) => {
    const sold = { ...order, offersSourced: [{ ...bid, state, internalOrderForBidderId: address && 9 }] };
    await open(MyOrderDetailsComponent, { selectedOrder: sold }, 611);
    expect(document.querySelector('a')?.getAttribute('href')).toBe(address);
  });

  // Rejecting doesn't depend on whose turn it is. The owner's rejection uses a path of its own
  // with just the bid's id, unlike the bidder's, which goes through the accept path.
  it('lets the owner reject an open bid even when the other side has to answer', async () => {
    bids.splice(0, bids.length, { ...bid, ownerCanAccept: false, ownerCanNegotiate: false });
    const { buttons, click, text } = await open(MyOrderDetailsComponent, { selectedOrder: order }, 611);
    expect(buttons()).not.toContain('Accept bid');
    await click('Reject bid');
    expect(text()).toContain('It is for 1,000.00 EUR, at a rate of 1.1800.');
    await click('Confirm');
    expect(sent).toEqual([{ url: 'PUT /orders/offers/reject', body: { offerId: 61 } }]);
  });

  // Bid 62 arrives at the top of the list while the question about bid 61 is open. Confirming must
  // still accept 61, so the action can't depend on a position in the list.
  it('accepts only the bid that was asked about, on the terms shown', async () => {
    const { click, text, addBid } = await open(MyOrderDetailsComponent, { selectedOrder: order }, 611);
    await click('Accept bid');
    expect(text()).toContain('You pay 847.46 GBP and get 1,000.00 EUR.');
    await addBid({ ...bid, id: 62, amount: 10 });
    await click('Confirm');
    expect(sent.at(-1)!.body).toEqual([{ id: 61, state: 'accepted' }]);
  });

  // Both have an open amount of 0, so the panel has to use the posted amounts. In the first row
  // the status is still `pending`, and only the `marketplace-history` origin marks the trade as
  // past.
  it.each([
    ['past', { fromComponent: 'marketplace-history' }, 'pending'],
    ['sold', {}, 'complete'],
  ])('shows a %s trade as it was posted, although nothing of it is left', async (_, inputs, exchangeLaterStatus) => {
    const soldOut = { exchangeLaterStatus, pendingExchangeLaterAmountFrom: 0 };
    const past = { ...order, amountFrom: 10_000, amountTo: 12_000, ...soldOut };
    const { text } = await open(OrderDetailsComponent, { order: past, ...inputs });
    expect(text()).toContain('10,000.00 GBP');
    expect(text()).not.toContain('Time left');
  });

  // The refusal closes the confirmation but must leave 11,000 in the form. Two equal bodies show
  // that the second attempt needed no retyping, since the refused request is recorded as well.
  it('keeps new terms after a refusal, so that they can be sent again', async () => {
    const { click, enter, text, buttons } = await open(OrderDetailsComponent, { order });
    await click('Negotiate');
    await enter('You pay', '11000');
    errorMessage = 'This trade has changed.';
    await click('Send offer');
    expect(text()).toContain('Are you sure you want to continue with the negotiation?');
    await click('Confirm');
    expect(buttons()).not.toContain('Confirm');
    errorMessage = '';
    await click('Send offer');
    await click('Confirm');
    const bids = sent.filter(({ url }) => url === 'POST /orders/offers').map(({ body }) => body);
    expect(bids).toEqual(Array(2).fill(expect.objectContaining({ amount: 11_000, shouldAcceptDirectly: false })));
  });

  // In the first row the company id is the text `501`, while the profile has the number, so ids
  // must be compared regardless of type. An unknown status counts as not open.
  it.each([
    ['of the client’s own company', { ...order, userRecord: { companyId: '501' } }],
    ['that has expired', { ...order, expiry: new Date(Date.now() - 1000).toISOString() }],
    ['in an unknown state', { ...order, exchangeLaterStatus: 'suspended' }],
  ])('allows no bid on a trade %s', async (_, trade) => {
    const { buttons } = await open(OrderDetailsComponent, { order: trade, expiredIn: 0 });
    // Buttons without text are dropped; of the others only `Close` may remain.
    expect(buttons().filter(Boolean)).toEqual(['Close']);
  });

  // The status is neither an end nor an open state, so the classic panel shows its neutral notice
  // instead of the form.
  it('allows no bid on a trade in an unknown state in the classic interface', async () => {
    const { buttons, text } = await open(PlaceBidComponent, { order: { ...order, exchangeLaterStatus: 'suspended' } });
    expect(buttons()).not.toContain('Place bid');
    expect(text()).toContain('We can’t tell yet whether it still takes bids.');
  });

  // Typing 11,000 and then 12,000 again restores the posted terms. The form must compare values
  // rather than remember that it was touched, or this would go out as a negotiation.
  it('takes a trade as posted if the terms were changed and changed back', async () => {
    const { click, enter, text } = await open(PlaceBidComponent, { order });
    await enter('You pay', '11000');
    await enter('You pay', '12000');
    expect(text()).toContain('As posted, your bid settles');
    // Answers the confirmation at once, so that the test covers only what is sent.
    vi.spyOn(TestBed.inject(ConfirmationModalService), 'confirm').mockImplementation(({ callback }) => void callback());
    await click('Place bid');
    expect(sent.at(-1)!.body).toMatchObject({ amount: 12_000, rate: 1.2, shouldAcceptDirectly: true });
  });

  // The share to lock is 2% of 12,000, which is 240, so a balance of 239.99 falls short by a
  // single cent.
  it('asks for no confirmation if the wallet cannot cover the locked share', async () => {
    wallet.balance = '239.99';
    const { click, text, buttons } = await open(OrderDetailsComponent, { order });
    await click('Accept trade');
    expect(text()).toContain('There is not enough available in your EUR wallet.');
    expect(buttons()).not.toContain('Confirm');
  });

  // At 2%, a bid of 1,500 locks 30. Since 20 is locked already, another 10 must be available:
  // exactly 10 is enough, 9.99 isn't.
  it.each([
    ['10', true],
    ['9.99', false],
  ])('can raise a bid of 1,000 with 20 locked to 1,500, with %s available: %s', async (balance, isPossible) => {
    wallet.balance = balance;
    const { click, enter, buttons } = await open(MyBidsDetailsComponent, { offer: bid, selectedOrder: order });
    await click('Negotiate');
    await enter('You pay', '1500');
    await click('Send offer');
    expect(buttons().includes('Confirm')).toBe(isPossible);
  });

  // Going back with `Keep these terms` discards the 1,100 typed before. The single request to the
  // accept path shows that no new terms were sent along the way.
  it('accepts the terms of the bid, whatever was typed before', async () => {
    const { click, enter, text } = await open(MyBidsDetailsComponent, { offer: bid, selectedOrder: order });
    await click('Negotiate');
    await enter('You pay', '1100');
    await click('Keep these terms');
    await click('Accept bid');
    await click('Confirm');
    expect(sent.map(({ url }) => url).filter((url) => /offers/.test(url))).toEqual(['POST /orders/offers/accept']);
    expect(text()).toContain('Accepted');
  });

  // Order 42 delivers to a bank and has a fee of 50, so the bid costs 1,000 + 50 = 1,050 EUR. The
  // wallet's 1,000 would cover the bid alone but not the total.
  it('includes the fee of the source trade in what a bid costs', async () => {
    const offer = { ...bid, sourceOrderId: 42 };
    const { click, text } = await open(MyBidsDetailsComponent, { offer, selectedOrder: order });
    expect(text()).toContain('You pay 1,050.00 EUR and get');
    expect(text()).toContain('settle as soon as you have sent the money');
    await click('Accept bid');
    expect(text()).toContain('1,050.00 EUR is still to be sent');
  });

  // Order 43 is answered with an error, so the fee is unknown. The panel still lets the client
  // accept, but must not present the amount as final.
  it('warns that a fee may be added if the source trade did not load', async () => {
    const { click, text } = await open(MyBidsDetailsComponent, {
      offer: { ...bid, sourceOrderId: 43 },
      selectedOrder: order,
    });
    await click('Accept bid');
    expect(text()).toContain('A fee above your plan may be added.');
  });

  // A bidder's rejection goes to the accept path with the state `rejected`. The simulated reply
  // repeats that state, which is how the panel comes to show it.
  it('rejects the terms of the other side', async () => {
    const { click, text } = await open(MyBidsDetailsComponent, { offer: bid, selectedOrder: order });
    await click('Reject bid');
    await click('Confirm');
    expect(sent.at(-1)).toEqual({ url: 'POST /orders/offers/accept', body: [{ id: 61, state: 'rejected' }] });
    expect(text()).toContain('Rejected');
  });

  // The same bid is clicked by its bidder, by the trade's owner and by company 612, which is
  // neither. Only the last one gets the form to place a bid of its own.
  it.each([
    ['the company’s own bid', 501, 'ViewBidsComponent'],
    ['a bid on its own trade', 611, 'ViewBidsComponent'],
    ['the form for a new bid if another company’s was clicked', 612, 'PlaceBidComponent'],
  ])('opens %s', async (_, companyId, expected) => {
    await open(BiddingListComponent, { biddings: [bid] }, companyId);
    // Replaced before the click, so that no real panel opens and only the requested name is
    // checked.
    const openPanel = vi.spyOn(TestBed.inject(SharedPanels), 'open').mockReturnValue({} as never);
    document.querySelector<HTMLElement>('tbody tr')!.click();
    expect(openPanel).toHaveBeenCalledExactlyOnceWith(expected, expect.anything());
  });

  // The signed-in company is 1, but the texts must follow the `companyId` input, the bidder.
  // Paying 1,180 EUR at the bid's rate of 1.18 gives 1,000 GBP.
  it('says what a bidder pays and gets when an operator negotiates for it', async () => {
    const inputs = { forOperator: true, companyId: 501, offer: bid, order };
    const { click, enter, text } = await open(OfferDetailComponent, inputs, 1);
    await click('Negotiate');
    await enter('You pay', '1180');
    expect(text()).toContain('You get 1,000.00 GBP.');
  });

  // 99,000 is far above the 12,000 EUR the trade asks for. That error belongs to the abandoned
  // counter-offer and must not block accepting the bid afterwards, which is reported to the parent
  // exactly once.
  it('accepts a bid after a counter-offer that was too high', async () => {
    const { click, enter, text, panel } = await open(MyOrderDetailsComponent, { selectedOrder: order }, 611);
    const changed = vi.fn();
    panel.changeOrderEvent.subscribe(changed);
    await click('Negotiate');
    await enter('You get', '99000');
    expect(text()).toContain('You cannot place a bid more than actual trade amount.');
    await click('Back to the bids');
    await click('Accept bid');
    await click('Confirm');
    expect(sent.at(-1)).toEqual({ url: 'POST /orders/offers/accept', body: [{ id: 61, state: 'accepted' }] });
    expect(changed).toHaveBeenCalledExactlyOnceWith(true);
  });
});

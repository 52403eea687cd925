/*
 * Tests the panels that add money to a wallet, from placing a request to the outcome of a card
 * payment. `openWithForm` sets up a scripted back end, a signed-in user and one wallet in the
 * store, then creates the panel; `open` does the same but first empties the template of
 * `AddMoneyComponent`, for tests that drive signals and methods directly. The back end is steered
 * through variables shared by the `describe` block and reset on each opening, so a test changes
 * them only after the panel is open. The last two tests check the card components on their own.
 */
import { DialogRef } from '@angular/cdk/dialog';
import {
  HttpErrorResponse,
  HttpInterceptorFn,
  HttpResponse,
  provideHttpClient,
  withInterceptors,
} from '@angular/common/http';
import { Component, Type, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideEffects } from '@ngrx/effects';
import { Store, provideState } from '@ngrx/store';
import { of, throwError } from 'rxjs';

import { ToasterService } from '@app/core/notices/toaster.service';
import { BlockCardTopUp, SetProfile } from '@app/core/session/auth.action';
import { EAcquiredSubscriptionType } from '@app/domain/cards/saved.card';
import { setSavedCards } from '@app/domain/cards/saved.cards.action';
import { TopupViaCardComponent as CardChoiceComponent } from '@app/domain/cards/topup-via-card.component';
import { WalletFunding } from '@app/domain/payments/wallet.funding';
import { eWalletFeature } from '@app/domain/wallets/e-wallet.feature';
import * as effects from '@app/domain/wallets/user.wallets.effects';
import { setUserWallets } from '@app/domain/wallets/user.wallets.actions';
import { WalletModalService } from '@app/domain/wallets/wallet.modal.service';
import { AddFundsToWalletComponent } from '@app/platform/e-wallets/v4/add-funds/add-funds-to-wallet.component';
import { layerStub } from '@brio/layer.testing';
import { AddMoneyComponent } from './add-money.component';
import { TopupViaCardComponent } from './topup-via-card.component';

const gbp = { id: 1, currencyName: 'GBP' };
const wallet = { id: 11, currencyId: 1, currency: gbp, balance: '5.00' };
const page = (...items: object[]) => ({ items, metadata: { total: items.length } }) as never;
const dialog = { provide: DialogRef, useValue: layerStub() };

/** A panel that is showing the acquirer's payment page. */
@Component({ template: '' })
class ChargingComponent extends AddMoneyComponent {
  /**
   * Must stay above `card`, whose initializer reads this field. The other way round the stub would
   * hold undefined instead of the signal.
   */
  readonly isPaying = signal(true);
  protected override readonly card = signal({
    isPaying: this.isPaying,
    selectCard: () => this.isPaying.set(false),
  } as never);
}

describe('adding money', () => {
  let isReadable: boolean;
  let placedCount: number;
  let state: string;
  let storedWallets: object[] | undefined;
  // Answers from memory and never calls the next handler, so no request leaves the test. The first
  // matching check wins. The shared variables are read at the time of each request, so a test can
  // turn a failing back end into a working one halfway.
  const backEnd: HttpInterceptorFn = ({ url, method }) => {
    const respond = (body: object) => of(new HttpResponse({ status: 200, body }));
    // The counter is raised before it's added, so the first request gets ID 71 and a second one
    // would get 72.
    if (method === 'POST' && url.endsWith('/add-funds')) return respond({ request: { id: 70 + ++placedCount } });
    if (url.includes('/transfer-requests/'))
      return isReadable
        ? respond({ request: { id: 71, reference: 'TR-71', type: 'account_to_wallet', state } })
        : throwError(() => new HttpErrorResponse({ status: 500 }));
    if (url.includes('/users/'))
      return storedWallets
        ? respond(page(...structuredClone(storedWallets)))
        : throwError(() => new HttpErrorResponse({ status: 500 }));
    return respond({ items: [], currencies: [], metadata: { total: 0 }, paymentLink: 'https://cards.example/pay' });
  };

  // For tests that need no markup. The override has to come before the component is created.
  // Children such as the purpose form then don't exist, so a test has to supply what the panel
  // asks of them.
  async function open(inputs: object, type: Type<WalletFunding> = AddMoneyComponent, currentWallets?: object[]) {
    TestBed.overrideComponent(AddMoneyComponent, { set: { template: '', imports: [] } });
    return openWithForm(inputs, type, currentWallets);
  }

  async function openWithForm(inputs: object, type: Type<WalletFunding>, currentWallets?: object[]) {
    // The variables outlive a single test, so each opening starts from the same state: requests
    // can't be read back and none was placed.
    [isReadable, placedCount, state, storedWallets] = [false, 0, 'requested', currentWallets];
    TestBed.configureTestingModule({
      providers: [
        ...[provideHttpClient(withInterceptors([backEnd])), provideState(eWalletFeature), provideEffects(effects)],
        dialog,
      ],
    });
    const store = TestBed.inject(Store);
    const user = { id: 1, companySettings: { allowTopupViaCard: true }, company: { id: 501, isKYBDone: true } };
    store.dispatch(SetProfile(user as never));
    // The store starts with wallet 11 only, whatever `currentWallets` holds. That list is what the
    // back end returns, so the two can differ on purpose.
    store.dispatch(setUserWallets({ payload: page(wallet) }));
    const fixture = TestBed.createComponent(type);
    for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
    await fixture.whenStable();
    return { panel: fixture.componentInstance as any, store, fixture };
  }

  // Several tests use a request with ID 71. An `openCharge-71` entry left by one of them could
  // make the next panel open at `outcome` instead of `card`.
  afterEach(() => localStorage.clear());

  it('places no second request if the first one was placed but could not be read back', async () => {
    const { panel } = await open({ activeWallet: wallet });
    panel.purpose = () => ({ paymentPurpose: () => 27, documentKey: async () => null });
    panel.amount.set('250');
    await panel.addFunds();
    expect([placedCount, panel.view()]).toEqual([1, 'form']);
    isReadable = true;
    await panel.addFunds();
    // The second attempt reads request 71 back instead of placing 72, so the count stays at 1.
    expect([placedCount, panel.view(), panel.request().reference]).toEqual([1, 'transfer', 'TR-71']);
  });

  it.each([AddMoneyComponent, AddFundsToWalletComponent])(
    'keeps purpose and document while the accounts of the wallet are shown (%o)',
    async (type) => {
      const { panel, fixture } = await openWithForm({ activeWallet: { ...wallet, smartWalletRef: 'N-1' } }, type);
      panel.showLinkedAccounts.set(false);
      await fixture.whenStable();
      panel.purpose().paymentPurpose.set(27);
      panel.showLinkedAccounts.set(true);
      await fixture.whenStable();
      // The form has to be hidden, not removed: without the element `querySelector` gives null and
      // this line throws. A form that is created anew would lose the 27 set above.
      expect(fixture.nativeElement.querySelector('form').hidden).toBe(true);
      panel.showLinkedAccounts.set(false);
      await fixture.whenStable();
      expect(panel.purpose().paymentPurpose()).toBe(27);
    },
  );

  it.each([AddMoneyComponent, AddFundsToWalletComponent])(
    'keeps the selected card, with the address typed for it, after a refused payment (%o)',
    async (type) => {
      const previousRequest = { id: 71, type: 'card_to_wallet', state: 'requested', amount: 250, currency: gbp };
      const { store, fixture } = await openWithForm({ activeWallet: wallet, previousRequest }, type);
      const address = {
        billingStreet: '1 Mill Lane',
        billingCity: 'York',
        billingZipCode: 'YO1 7HU',
        billingCountryCodeIso2: 'GB',
        billingPhone: '447700900318',
        billingEmail: 'mara@northgate.example',
      };
      store.dispatch(setSavedCards({ cards: [1, 2].map((id) => ({ id, currencyId: 1, ...address })) }));
      await fixture.whenStable();
      const panel: HTMLElement = fixture.nativeElement;
      const street = () => panel.querySelector<HTMLInputElement>('#fund-card input')!;
      const submit = async () => {
        panel.querySelector<HTMLFormElement>('#fund-card')!.requestSubmit();
        await fixture.whenStable();
      };
      panel.querySelectorAll<HTMLElement>('[aria-label="Change billing address"]')[1].click();
      await fixture.whenStable();
      street().value = '7 Quay Street';
      street().dispatchEvent(new Event('input'));
      await submit();
      // In `AddMoneyComponent` the first submit only stores the address and returns to the card
      // choice. It takes a second one to continue to the payment.
      if (type === AddMoneyComponent) await submit();
      const frame = await vi.waitFor(() => panel.querySelector('iframe')!.contentWindow);
      window.dispatchEvent(new MessageEvent('message', { data: { response: { code: '05' } }, source: frame }));
      await vi.waitFor(() => panel.querySelector<HTMLElement>('br-banner button')!.click());
      await fixture.whenStable();
      const [, secondCard] = panel.querySelectorAll<HTMLInputElement>('input[name=saved-card]');
      expect([secondCard.checked, street().value]).toEqual([true, '7 Quay Street']);
      // A hidden input would still have its value, so the check above alone doesn't prove that the
      // client sees it.
      expect(street().closest('[hidden]')).toBeNull();
    },
  );

  it('adds a card payment to the balance once, also for the next payment', async () => {
    const previousRequest = { id: 71, type: 'card_to_wallet', state: 'requested', amount: 250, currency: gbp };
    const { panel } = await openWithForm({ activeWallet: wallet, previousRequest }, AddFundsToWalletComponent);
    panel.onSuccessfulTransaction({});
    panel.onSuccessfulTransaction({});
    // The balance is 5.00 and the payment 250, so one addition gives 255.00. Counting the repeated
    // report too would give 505.00.
    expect(panel.balanceAfterTopup()).toBe('255.00');
    const addMoney = vi.spyOn(TestBed.inject(WalletModalService), 'addMoney').mockReturnValue();
    panel.navigateNextTo('add-funds');
    expect(addMoney.mock.lastCall).toMatchObject([{ activeWallet: { id: 11, balance: 255 } }]);
  });

  it('offers a wallet that was opened after the others were loaded', async () => {
    const { panel } = await open({}, AddMoneyComponent, [wallet, { ...wallet, id: 12 }]);
    await vi.waitFor(() => expect(panel.offeredWallets().map(({ id }: { id: number }) => id)).toEqual([11, 12]));
  });

  it("offers an operator no wallets but the client's", async () => {
    // The store holds wallet 11 of the signed-in user, and the request for the client's wallets
    // fails because no list was given. The panel has to report that failure instead of falling
    // back to wallet 11.
    const { panel } = await open({ isAdmin: true, overrideUser: { id: 7 } });
    expect([panel.offeredWallets(), !!panel.failure()]).toEqual([[], true]);
  });

  it('reports a card payment that completes after the panel was closed', async () => {
    const previousRequest = { id: 71, type: 'card_to_wallet', state: 'requested', amount: 250, currency: gbp };
    const { fixture } = await open({ activeWallet: wallet, previousRequest }, ChargingComponent);
    const success = vi.spyOn(TestBed.inject(ToasterService), 'success');
    // The clock is replaced before the panel is destroyed, so that timers started on closing are
    // under the test's control.
    vi.useFakeTimers();
    fixture.destroy();
    await vi.advanceTimersByTimeAsync(4000);
    expect(success).not.toHaveBeenCalled();
    [isReadable, state] = [true, 'completed'];
    await vi.advanceTimersByTimeAsync(60_000);
    vi.useRealTimers();
    expect(success.mock.calls).toEqual([['250.00 GBP is in your wallet.']]);
  });

  it.each([
    ['may have been charged', 'onFailedTransaction', { transactionResponse: { code: '09' }, mayBeCharged: true }],
    ['was charged, but the back end has not heard of it yet', 'onSuccessfulTransaction', { code: '1' }],
  ])('does not ask for another payment if the request is reopened while the card %s', async (_, report, outcome) => {
    const previousRequest = { id: 71, type: 'card_to_wallet', state: 'requested', amount: 250, currency: gbp };
    const { panel } = await open({ activeWallet: wallet, previousRequest });
    expect(panel.view()).toBe('card');
    panel[report](outcome);
    // A second panel in the same TestBed shares the store, services and `localStorage` with the
    // first, but none of its signals. What it knows about the charge must have been kept outside
    // the first panel.
    const reopened = TestBed.createComponent(AddMoneyComponent);
    reopened.componentRef.setInput('previousRequest', previousRequest);
    await reopened.whenStable();
    expect([reopened.componentInstance['view'](), reopened.componentInstance['mayBeCharged']()]).toEqual([
      'outcome',
      true,
    ]);
  });

  it('hides the card page if another tab may have charged a card since the panel was opened', async () => {
    const previousRequest = { id: 71, type: 'card_to_wallet', state: 'requested', amount: 250, currency: gbp };
    const { panel, fixture } = await open({ activeWallet: wallet, previousRequest }, ChargingComponent);
    panel.isPaying.set(false);
    await fixture.whenStable();
    expect(panel.view()).toBe('card');
    // Plays the part of the other tab. A write fires no `storage` event in its own window, so the
    // panel has to look at the entry when `isPaying` turns true.
    localStorage.setItem('openCharge-71', `${Date.now() + 3000}`);
    panel.isPaying.set(true);
    await fixture.whenStable();
    expect([panel.view(), panel.mayBeCharged()]).toEqual(['outcome', true]);
  });

  it('falls back to bank transfer when card payments are blocked while the panel is open', async () => {
    const { panel, store } = await open({ activeWallet: wallet });
    panel.paymentType.set('card');
    store.dispatch(BlockCardTopUp());
    // There's no wait after the dispatch, so both values have to follow the store at once.
    expect([panel.showCardTopUpOptn(), panel.paymentType()]).toEqual([false, 'account']);
  });
});

it('sends an address that was entered for a card only with that card, until a payment is refused', () => {
  TestBed.overrideComponent(TopupViaCardComponent, { set: { template: '', imports: [] } });
  const topup = TestBed.createComponent(TopupViaCardComponent).componentInstance as any;
  const [first, second] = [{ id: 1 }, { id: 2 }];
  const address = { billing_city: 'Leeds' };
  const { REUSE, UPDATE_BILLING } = EAcquiredSubscriptionType;
  // A choice with billing details only files the address under card 1 and returns, so there's
  // nothing to charge yet.
  topup.selectCard({ selectedSavedCard: first, billingDetails: address, subscriptionType: UPDATE_BILLING });
  expect(topup.cardToCharge()).toBeUndefined();
  // Nothing is filed under card 2, and the address of card 1 must not go along.
  topup.selectCard({ selectedSavedCard: second, billingDetails: null, subscriptionType: REUSE });
  expect(topup.cardToCharge().billingDetails).toBeUndefined();
  topup.selectCard({ selectedSavedCard: first, billingDetails: null, subscriptionType: REUSE });
  expect(topup.cardToCharge()).toMatchObject({ billingDetails: address, subscriptionType: REUSE });
  // An outcome with a `transactionResponse` clears the filed addresses, so choosing card 1 again
  // sends none.
  topup.showFailure({ transactionResponse: { code: '05' } });
  topup.selectCard({ selectedSavedCard: first, billingDetails: null, subscriptionType: REUSE });
  expect(topup.cardToCharge().billingDetails).toBeUndefined();
});

it('ends the change of an address when the client chooses a new card', () => {
  TestBed.overrideComponent(CardChoiceComponent, { set: { template: '', imports: [] } });
  const fixture = TestBed.createComponent(CardChoiceComponent);
  fixture.componentRef.setInput('wallet', wallet);
  const card = { id: 1, currencyId: 1 };
  TestBed.inject(Store).dispatch(setSavedCards({ cards: [card as never] }));
  const choice = fixture.componentInstance as any;
  choice.selectCard(card, true);
  expect(choice.isCardEdit()).toBe(true);
  // While `isCardEdit` is true, the surrounding panel labels its button 'Save address'. If it
  // stayed true here, a client entering a new card would see that label.
  choice.changeCardType('new');
  expect(choice.isCardEdit()).toBe(false);
});

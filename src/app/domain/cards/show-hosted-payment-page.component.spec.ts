/*
 * Tests the framed card page against a fake link request and messages dispatched on the window.
 * `open` configures the component, subscribes spies to its outputs and waits until the link has
 * been handled; tests of a payment result then send a message in the frame's name. Failure results
 * are awaited by polling, because the component first asks `isPaid`, which is asynchronous.
 */
import { TestBed } from '@angular/core/testing';
import { provideStore } from '@ngrx/store';

import { EAcquiredSubscriptionType } from './saved.card';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { FailedPayment, ShowHostedPaymentPageComponent } from './show-hosted-payment-page.component';

describe('the card payment page', () => {
  const cardPage = async () => ({ paymentLink: 'https://cards.example/pay' });
  async function open(generateHppLink: () => Promise<{ paymentLink: string }>, isPaid = false) {
    TestBed.configureTestingModule({
      providers: [provideStore(), { provide: WalletService, useValue: { generateHppLink } }],
    });
    const fixture = TestBed.createComponent(ShowHostedPaymentPageComponent);
    const { componentRef, componentInstance } = fixture;
    componentRef.setInput('request', { reference: 'TR-1', currencyId: 1 });
    componentRef.setInput('totalAmount', 102.5);
    // Reusing a saved card lets the component take the billing details from that card. Without
    // any, it would show a notice and request no link.
    componentRef.setInput('subscriptionType', EAcquiredSubscriptionType.REUSE);
    componentRef.setInput('savedCard', { id: 1 });
    componentRef.setInput('isPaid', async () => isPaid);
    const [paid, failed] = [vi.fn(), vi.fn<(outcome: FailedPayment) => void>()];
    // Subscribed before waiting, as a link that fails to load is reported during the wait and
    // outputs don't repeat past values.
    componentInstance.onSuccessfulTransaction.subscribe(paid);
    componentInstance.onFailedTransaction.subscribe(failed);
    await fixture.whenStable();
    const frame = () => (fixture.nativeElement as HTMLElement).querySelector('iframe')?.contentWindow;
    return { paid, failed, frame };
  }

  it('only accepts messages from its own frame, and only the first one', async () => {
    const { paid, frame } = await open(cardPage);
    const data = { response: { code: '1' } };
    const postMessage = (source: Window | null | undefined) =>
      window.dispatchEvent(new MessageEvent('message', { data, source, origin: 'https://cards.example' }));
    postMessage(window);
    postMessage(null);
    // Needs no waiting: code '1' counts as charged, which is reported synchronously, so a wrongly
    // accepted message would already have called the spy.
    expect(paid).not.toHaveBeenCalled();
    postMessage(frame());
    postMessage(frame());
    await vi.waitFor(() => expect(paid).toHaveBeenCalledOnce());
  });

  it.each([false, true])('reports a failure only if the request is not paid (paid: %s)', async (isPaid) => {
    const { paid, failed, frame } = await open(cardPage, isPaid);
    const data = { response: { code: '5' } };
    window.dispatchEvent(new MessageEvent('message', { data, source: frame(), origin: 'https://cards.example' }));
    // The unary plus turns the flag into call counts: paid gives [1, 0], not paid gives [0, 1].
    await vi.waitFor(() => expect([paid, failed].map(({ mock }) => mock.calls.length)).toEqual([+isPaid, +!isPaid]));
  });

  // The last column is the expected `mayBeCharged`, which is left out for a refusal. Null data
  // carries no code, so it can't count as one.
  it.each([
    ['declined', { response: { code: '05' } }, undefined],
    ['approved only by the bank', { response: { code: '00' } }, true],
    ['in progress', { response: { code: '09' } }, true],
    ['an unreadable response', null, true],
  ])('reports a possible charge unless the card was clearly refused: %s', async (_, data, mayBeCharged) => {
    const { failed, frame } = await open(cardPage);
    window.dispatchEvent(new MessageEvent('message', { data, source: frame(), origin: 'https://cards.example' }));
    await vi.waitFor(() => expect(failed).toHaveBeenCalledOnce());
    expect(failed.mock.calls[0][0].mayBeCharged).toBe(mayBeCharged);
  });

  // The first link request rejects with a message that is shown as it is. The second succeeds, but
  // its link isn't a web address, so the general text appears.
  it.each([
    [() => Promise.reject({ error: { message: 'Cards are off today.' } }), 'Cards are off today.'],
    [async () => ({ paymentLink: 'javascript:alert(1)' }), 'Failed to load payment page. Please try again.'],
  ])('says why it did not open', async (link, errorMsg) => {
    const { failed } = await open(link);
    expect(failed).toHaveBeenCalledExactlyOnceWith({ errorMsg });
  });
});

import { TestBed } from '@angular/core/testing';
import { provideStore } from '@ngrx/store';

import { EAcquiredSubscriptionType } from './saved.card';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { FailedPayment, ShowHostedPaymentPageComponent } from './show-hosted-payment-page.component';

describe('the card payment page', () => {
  async function open(generateHppLink: () => Promise<{ paymentLink: string }>) {
    TestBed.configureTestingModule({
      providers: [provideStore(), { provide: WalletService, useValue: { generateHppLink } }],
    });
    const fixture = TestBed.createComponent(ShowHostedPaymentPageComponent);
    const { componentRef, componentInstance } = fixture;
    componentRef.setInput('request', { reference: 'TR-1', currencyId: 1 });
    componentRef.setInput('totalAmount', 102.5);
    componentRef.setInput('subscriptionType', EAcquiredSubscriptionType.REUSE);
    componentRef.setInput('savedCard', { id: 1 });
    const [paid, failed] = [vi.fn(), vi.fn<(outcome: FailedPayment) => void>()];
    componentInstance.onSuccessfulTransaction.subscribe(paid);
    componentInstance.onFailedTransaction.subscribe(failed);
    await fixture.whenStable();
    const frame = () => (fixture.nativeElement as HTMLElement).querySelector('iframe')?.contentWindow;
    return { paid, failed, frame };
  }

  it('is believed only when it speaks for itself, and only once', async () => {
    const { paid, frame } = await open(async () => ({ paymentLink: 'https://cards.example/pay' }));
    const data = { response: { code: '1' } };
    const say = (source: Window | null | undefined) =>
      window.dispatchEvent(new MessageEvent('message', { data, source, origin: 'https://cards.example' }));
    say(window);
    say(null);
    expect(paid).not.toHaveBeenCalled();
    say(frame());
    say(frame());
    expect(paid).toHaveBeenCalledOnce();
  });

  it.each([
    [() => Promise.reject({ error: { message: 'Cards are off today.' } }), 'Cards are off today.'],
    [async () => ({ paymentLink: 'javascript:alert(1)' }), 'Failed to load payment page. Please try again.'],
  ])('tells why it did not open', async (link, errorMsg) => {
    const { failed } = await open(link);
    expect(failed).toHaveBeenCalledExactlyOnceWith({ errorMsg });
  });
});

import {
  Component,
  DestroyRef,
  ElementRef,
  effect,
  inject,
  input,
  output,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { DomSanitizer, SafeResourceUrl } from '@angular/platform-browser';

import { outcomeOf } from './acquired.response';
import { EAcquiredSubscriptionType } from './saved.card';
import { LoaderService } from '@app/core/notices/loader.service';
import { SentryService } from '@app/core/analytics/sentry.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { WalletService } from '@app/domain/wallets/wallet.service';
import type { CardBillingDetails, CardPageRequest, SavedCard } from '@app/domain/wallets/saved.card.record';
import type { TransferRequest } from '@app/domain/wallets/transfer.request';
import { billingOf } from './saved.cards.feature';
import { BrioSkeletonComponent } from '@brio/skeleton.component';

/** What the acquirer says of a payment; what its code means, `outcomeOf` knows. */
export interface AcquirerResponse {
  code?: string;
  bin?: string;
  cardnumber?: string;
}

export interface FailedPayment {
  /** Without one, the card page did not open, and nobody was charged. */
  transactionResponse?: AcquirerResponse;
  errorMsg?: string;
  /** The answer is no refusal: no other charge is offered before it is known that nothing was paid. */
  mayBeCharged?: boolean;
}

/** The card acquirer's own page in a frame. Only what it says itself counts. */
@Component({
  selector: 'v-show-hosted-payment-page',
  imports: [BrioSkeletonComponent],
  host: { class: 'block', '(window:message)': 'onMessage($event)' },
  template: `
    @if (paymentLink(); as link) {
      <iframe
        #frame
        id="hpp-iframe"
        allow="payment"
        class="h-[80vh] min-h-130 w-full rounded-md border border-line bg-raised"
        title="Card payment"
        [src]="link"
      ></iframe>
    } @else {
      <br-skeleton rows="4" />
    }
  `,
})
export class ShowHostedPaymentPageComponent {
  readonly request = input.required<Partial<TransferRequest>>();
  /** The card fee included. */
  readonly totalAmount = input.required<number>();
  readonly type = input('card');
  readonly subscriptionType = input<EAcquiredSubscriptionType>();
  readonly savedCard = input<SavedCard>();
  readonly billingDetail = input<CardBillingDetails | null>();
  /** Asked before a refusal is told: the bank may have paid all the same. */
  readonly isPaid = input(async () => false);
  readonly onSuccessfulTransaction = output<AcquirerResponse>();
  readonly onFailedTransaction = output<FailedPayment>();
  readonly onProceedCallback = output<Partial<TransferRequest>>();

  private readonly wallets = inject(WalletService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private readonly sanitizer = inject(DomSanitizer);
  private readonly frame = viewChild<ElementRef<HTMLIFrameElement>>('frame');
  private isWaiting = false;
  private latest = 0;

  protected readonly paymentLink = signal<SafeResourceUrl | undefined>(undefined);

  constructor() {
    effect(() => {
      const payment = this.payment();
      untracked(() => void this.getPaymentLink(payment));
    });
    inject(DestroyRef).onDestroy(() => this.latest++);
  }

  protected async onMessage({ data, source }: MessageEvent): Promise<void> {
    if (!this.isWaiting || !source || source !== this.frame()?.nativeElement.contentWindow) return;
    const isReadable = data !== null && data !== undefined;
    const response: AcquirerResponse | undefined = isReadable ? data.response : {};
    if (!response) return;
    // The first report counts; the acquirer may repeat it.
    this.isWaiting = false;
    const number = this.latest;
    const outcome = outcomeOf(response.code);
    const isPaid = outcome !== 'charged' && (await this.isPaid()());
    if (number !== this.latest) return;
    if (isPaid) this.onSuccessfulTransaction.emit({});
    else if (outcome === 'charged') this.onSuccessfulTransaction.emit(response);
    else {
      this.onFailedTransaction.emit({
        transactionResponse: response,
        ...(!isReadable && { errorMsg: 'Some error occurred. Please contact Admin' }),
        ...(outcome === 'unknown' && { mayBeCharged: true }),
      });
      SentryService.captureException(new Error(JSON.stringify({ 'Acquired failed transaction response': response })));
    }
    this.onProceedCallback.emit(this.request());
  }

  private payment(): CardPageRequest {
    const [request, type, card] = [this.request(), this.subscriptionType(), this.savedCard()];
    const isSaved = type === EAcquiredSubscriptionType.REUSE || type === EAcquiredSubscriptionType.UPDATE_BILLING;
    return {
      amount: `${this.totalAmount()}`,
      reference: request.reference,
      currencyId: request.currencyId,
      subscriptionType: type,
      billing: this.billingDetail() ?? (isSaved && card ? billingOf(card) : undefined),
      type: this.type(),
      ...(isSaved && { originalTransactionId: card?.cardTransactionId }),
    };
  }

  private async getPaymentLink(payment: CardPageRequest): Promise<void> {
    const number = ++this.latest;
    this.paymentLink.set(undefined);
    if (!payment.billing) return this.toaster.error('Card billing details missing!');
    this.loader.setBusy();
    try {
      const { paymentLink } = await this.wallets.generateHppLink(payment);
      if (number !== this.latest) return;
      this.paymentLink.set(this.sanitizer.bypassSecurityTrustResourceUrl(webAddress(paymentLink)));
      this.isWaiting = true;
    } catch (failure) {
      if (number === this.latest) this.onFailedTransaction.emit({ errorMsg: reason(failure) });
    } finally {
      this.loader.unsetBusy();
    }
  }
}

/** A frame must never run a script from an answer. */
function webAddress(link?: string): string {
  // Without one, the frame would show this very page.
  if (!link) throw new Error('No card page');
  const { protocol, href } = new URL(link, location.href);
  if (!/^https?:$/.test(protocol)) throw new Error('Failed to load payment page. Please try again.');
  return href;
}

function reason(failure: unknown): string {
  const { error } = failure as { error?: { message?: string; error?: string } | string };
  const text = typeof error === 'string' ? error : (error?.message ?? error?.error);
  return !text || text.includes('html') ? 'Failed to load payment page. Please try again.' : text;
}

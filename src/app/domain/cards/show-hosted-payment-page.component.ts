/*
 * Requests a payment link for the current inputs, shows it in a frame and turns the frame's
 * message into a success or failure output. An effect starts a new request when an input used for
 * the payment changes. `latestRequest` numbers the requests, so that work finishing after such a
 * change, or after the component is destroyed, is recognised as outdated and dropped.
 * `isAwaitingResult` admits a single report once a link has been set.
 */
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

/** The acquirer's report on a payment. `outcomeOf` interprets its code. */
export interface AcquirerResponse {
  code?: string;
  bin?: string;
  cardnumber?: string;
}

export interface FailedPayment {
  /** Missing if the card page didn't open, in which case nobody was charged. */
  transactionResponse?: AcquirerResponse;
  errorMsg?: string;
  /** Set if the response isn't a clear refusal. No other charge is offered before it's known that nothing was paid. */
  mayBeCharged?: boolean;
}

/** The card acquirer's own page in a frame. Messages from other sources are ignored. */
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
  /** What the card is charged, including any fee. */
  readonly totalAmount = input.required<number>();
  readonly type = input('card');
  readonly subscriptionType = input<EAcquiredSubscriptionType>();
  readonly savedCard = input<SavedCard>();
  readonly billingDetail = input<CardBillingDetails | null>();
  /** Checked before a refusal is reported, as the bank may have paid anyway. */
  readonly isPaid = input(async () => false);
  readonly onSuccessfulTransaction = output<AcquirerResponse>();
  readonly onFailedTransaction = output<FailedPayment>();
  readonly onProceedCallback = output<Partial<TransferRequest>>();

  private readonly wallets = inject(WalletService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private readonly sanitizer = inject(DomSanitizer);
  private readonly frame = viewChild<ElementRef<HTMLIFrameElement>>('frame');
  private isAwaitingResult = false;
  private latestRequest = 0;

  protected readonly paymentLink = signal<SafeResourceUrl | undefined>(undefined);

  constructor() {
    effect(() => {
      // Read outside `untracked`, so the inputs used in `payment` become the effect's
      // dependencies. The request itself runs inside it, as signals read before its first `await`
      // would otherwise restart the payment too.
      const payment = this.payment();
      untracked(() => void this.getPaymentLink(payment));
    });
    // Outdates pending work, so that nothing is emitted from a destroyed component, which Angular
    // would answer with an error.
    inject(DestroyRef).onDestroy(() => this.latestRequest++);
  }

  protected async onMessage({ data, source }: MessageEvent): Promise<void> {
    // A null source is ruled out separately, because the frame's `contentWindow` can be null as
    // well and the two would match.
    if (!this.isAwaitingResult || !source || source !== this.frame()?.nativeElement.contentWindow) return;
    const isReadable = data !== null && data !== undefined;
    // Null data from the frame is treated as an empty report without a code. Data that lacks a
    // `response` is some other message: it's ignored and the wait goes on.
    const response: AcquirerResponse | undefined = isReadable ? data.response : {};
    if (!response) return;
    // Only the first report counts, as the acquirer may repeat it.
    this.isAwaitingResult = false;
    // Taken before the wait for `isPaid`, during which the inputs may change or the component may
    // be destroyed.
    const requestNumber = this.latestRequest;
    const outcome = outcomeOf(response.code);
    const isPaid = outcome !== 'charged' && (await this.isPaid()());
    if (requestNumber !== this.latestRequest) return;
    // The paid check outranks the report: code '05' with `isPaid` answering true emits a success
    // with an empty response, so the refusal isn't passed on.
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

  /**
   * Billing details entered for this payment win over those of the saved card, which count only
   * for reuse or an address update. If neither exists, `billing` is undefined and `getPaymentLink`
   * stops.
   */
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
    // Numbered, and the link cleared, before the billing check, so that missing details also
    // discard an earlier page and any answer still on its way.
    const requestNumber = ++this.latestRequest;
    this.paymentLink.set(undefined);
    if (!payment.billing) return this.toaster.error('Card billing details missing!');
    this.loader.setBusy();
    try {
      const { paymentLink } = await this.wallets.generateHppLink(payment);
      if (requestNumber !== this.latestRequest) return;
      // Angular's own check of frame addresses is bypassed here, so `webAddress` has to check the
      // link first.
      this.paymentLink.set(this.sanitizer.bypassSecurityTrustResourceUrl(webAddress(paymentLink)));
      this.isAwaitingResult = true;
    } catch (failure) {
      if (requestNumber === this.latestRequest) this.onFailedTransaction.emit({ errorMsg: failureText(failure) });
    } finally {
      // Runs for outdated requests too, so each `setBusy` is matched by one `unsetBusy`.
      this.loader.unsetBusy();
    }
  }
}

/** The frame must never run a script from a response. */
function webAddress(link?: string): string {
  // Without a link, the frame would show this very page.
  if (!link) throw new Error('The response contains no payment page.');
  // A relative link such as '/pay' takes the protocol and host of the current page. One that can't
  // be parsed throws, which the caller reports as a failure to open.
  const { protocol, href } = new URL(link, location.href);
  if (!/^https?:$/.test(protocol)) throw new Error('Failed to load payment page. Please try again.');
  return href;
}

/**
 * Picks the text to show: a string body as it is, else `message` before `error`. A missing text,
 * or one that contains 'html' like a whole error page, is replaced by the general one. Errors
 * thrown by `webAddress` have no `error` field, so they give the general text too.
 */
function failureText(failure: unknown): string {
  const { error } = failure as { error?: { message?: string; error?: string } | string };
  const text = typeof error === 'string' ? error : (error?.message ?? error?.error);
  return !text || text.includes('html') ? 'Failed to load payment page. Please try again.' : text;
}

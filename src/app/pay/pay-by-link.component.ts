/*
 * Shows a payment link with its payment steps, and replaces both by a final screen once the
 * outcome is known or has to be awaited. The route's id either loads a link or, for 'preview',
 * builds one from the query. Outcomes can come from the card page's events, from polling and from
 * reloads, and the attempt counter keeps them in order: load(), pollLink() and onPaymentFailed()
 * remember it before waiting and give up if it has changed. finish() raises it, so the first
 * outcome wins. An uncertain charge is shown as unknown while polling goes on.
 */
import { Component, DestroyRef, Injector, computed, effect, inject, signal, untracked } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { Title } from '@angular/platform-browser';
import { ActivatedRoute } from '@angular/router';
import { firstValueFrom } from 'rxjs';

import { NewTab } from '@app/core/pages/new.tab';
import { openCharge } from '@app/domain/cards/open.charge';
import type { AcquirerResponse, FailedPayment } from '@app/domain/cards/show-hosted-payment-page.component';
import { PayByLinkV4Service } from '@app/domain/payment-links/pay-by-link.v4.service';
import { EPaymentLinkStatus, type PayerContact, type PaymentLinkDetails } from '@app/domain/payment-links/payment.link';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { messageOf } from '@app/core/requests/failure';
import { lazy } from '@brio/lazy';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { LinkStatusForDisplay as Status, companyNameOf, statusOf } from './link.outcome';
import { previewOf } from './link.preview';
import { PaymentLinkLeftBlockComponent } from './payment-link-left-block.component';
import { PaymentLinkRightBlockComponent } from './payment-link-right-block.component';
import { PaymentResultComponent } from './payment-result.component';

/** How often to check whether the open card page has charged the card without reporting it, in milliseconds. */
const POLL_INTERVAL = 4000;

/** Lets someone without an account pay a payment link by card. Clients can preview it. */
@Component({
  selector: 'v-pay-by-link',
  imports: [
    BrioBannerComponent,
    BrioSkeletonComponent,
    PaymentLinkLeftBlockComponent,
    PaymentLinkRightBlockComponent,
    PaymentResultComponent,
  ],
  host: { class: 'flex flex-1 flex-col md:relative md:flex-row' },
  template: `
    @if (isPreview()) {
      <br-banner
        kind="warning"
        class="rounded-none! md:absolute md:inset-x-0 md:top-0"
        text="This is a preview, and anyone could have written its text. Nobody is being asked to pay."
      />
    }
    @if (!showFinalScreen()) {
      <aside aria-label="What you pay" class="bg-surface px-gutter pt-5 pb-4 md:order-last md:flex md:w-1/2 md:py-8">
        @if (paymentLinkDetails(); as link) {
          <v-payment-link-right-block
            class="mx-auto w-full md:max-w-sm md:pt-24"
            [paymentLinkDetails]="link"
            [otpDetails]="otpDetails()"
            [downloading]="download.busy()"
            (downloadInvoiceEmitter)="downloadInvoice()"
          />
        } @else {
          <br-skeleton class="mx-auto w-full md:max-w-sm md:pt-24" />
        }
      </aside>
      <div class="flex flex-1 flex-col bg-raised px-gutter pt-3 md:w-1/2 md:flex-none md:py-8">
        @if (paymentLinkDetails(); as link) {
          <v-payment-link-left-block
            class="mx-auto w-full md:max-w-sm md:pt-24"
            [paymentLinkDetails]="link"
            [isPreview]="isPreview()"
            [isRetry]="isRetry()"
            (otpVerificationResult)="otpDetails.set($event)"
            (cardPageOpened)="isCardPageOpen.set(true); pollLink()"
            (paymentSucceeded)="onPaymentSucceeded($event.event)"
            (paymentFailed)="onPaymentFailed($event.event)"
          />
        } @else {
          <br-skeleton rows="4" class="mx-auto w-full md:max-w-sm md:pt-24" />
        }
      </div>
    }
    @defer (when showFinalScreen(); prefetch when isCardPageOpen()) {
      @if (showFinalScreen()) {
        <v-payment-result
          [paymentLinkDetails]="paymentLinkDetails()"
          [linkStatus]="linkStatus()"
          [errorMsg]="errorMsg()"
          [transactionResponse]="transactionResponse()"
          [downloading]="download.busy()"
          (downloadInvoiceEmitter)="downloadInvoice()"
          (downloadReceiptEmitter)="downloadReceipt()"
          (retryEmitter)="retry()"
          (reload)="load()"
        />
      }
    } @error {
      <p role="status" class="p-8">
        {{ fallbackTexts[linkStatus() ?? ''] ?? 'Please reload this page.' }}
      </p>
    }
  `,
})
export class PayByLinkComponent {
  private readonly links = inject(PayByLinkV4Service);
  private readonly tabs = inject(NewTab);
  private readonly injector = inject(Injector);
  private readonly title = inject(Title);
  private readonly route = inject(ActivatedRoute);
  private readonly params = toSignal(this.route.paramMap);
  private readonly query = toSignal(this.route.queryParamMap);

  private readonly id = computed(() => this.params()?.get('id') ?? '');
  protected readonly isPreview = computed(() => this.id() === 'preview');
  protected readonly paymentLinkDetails = signal<PaymentLinkDetails | undefined>(undefined);
  protected readonly linkStatus = signal<string | undefined>(undefined);
  protected readonly showFinalScreen = signal(false);
  protected readonly isRetry = signal(false);
  protected readonly isCardPageOpen = signal(false);
  protected readonly otpDetails = signal<PayerContact | undefined>(undefined);
  protected readonly transactionResponse = signal<AcquirerResponse | undefined>(undefined);
  protected readonly errorMsg = signal('');
  protected readonly download = oneAtATime();
  /** Shown if the final screen didn't load and nobody should pay again. */
  protected readonly fallbackTexts: Partial<Record<string, string>> = {
    [Status.PAID]: 'The payment has arrived.',
    [Status.UNKNOWN]: 'We do not know yet whether you have paid. Please do not pay again.',
  };
  /** Identifies the current link and attempt, so that stale responses are ignored. */
  private attempt = 0;

  constructor() {
    effect(() => {
      // Read for its own sake: isPreview() stays false when one link's id gives way to another's,
      // so without this line the effect wouldn't run again and the old link would remain.
      this.id();
      if (!this.isPreview()) return untracked(() => void this.load());
      const preview = previewOf(this.query()!);
      untracked(() => {
        this.clear();
        this.show(preview, Status.ACTIVE);
      });
    });
    // Ends a running poll and makes a pending load ignore its response after the component is
    // gone.
    inject(DestroyRef).onDestroy(() => this.attempt++);
  }

  protected async load(): Promise<void> {
    // clear() raises the counter, so it has to run before the counter is read; otherwise load()
    // would take its own response for a stale one.
    this.clear();
    const { attempt } = this;
    try {
      const { result } = await this.links.getPaymentLinkDetails(this.id());
      if (attempt !== this.attempt) return;
      // The card page's response was lost with the previous page, but it wasn't a refusal.
      if (openCharge.remainingTime(this.id()) > 0 && result?.status === EPaymentLinkStatus.ACTIVE)
        this.awaitOutcome(result, {});
      else this.show(result, result && statusOf(result));
    } catch (failure) {
      // Any other failure leaves the status undefined, and so does a response without a result.
      // show() then opens the final screen without a link, and its reload event leads back here.
      const isMissing = (failure as { status?: number }).status === 404;
      if (attempt === this.attempt) this.show(undefined, isMissing ? Status.DOES_NOT_EXIST : undefined);
    }
  }

  /**
   * The card page may not report a charge, so the link itself is polled too. Once no charge can be under way any more, a link
   * that isn't paid means that no money has arrived.
   */
  protected async pollLink(deadline = Infinity, response?: AcquirerResponse): Promise<void> {
    // An infinite deadline means that the card page is open and no charge is being awaited yet, so
    // openCharge is consulted in each round. With a finite one, awaitOutcome() has already run,
    // and calling it again would restart the wait every time.
    const { attempt } = this;
    for (;;) {
      // Another tab may have charged a card since this one was opened.
      if (deadline === Infinity && openCharge.remainingTime(this.id()) > 0)
        return this.awaitOutcome(this.paymentLinkDetails(), {});
      await new Promise((resolve) => setTimeout(resolve, POLL_INTERVAL));
      if (attempt !== this.attempt) return;
      const link = await this.reloadLink();
      if (attempt !== this.attempt) return;
      if (link?.status === EPaymentLinkStatus.PAID) return this.finish(link, link.status, response);
      // A failed reload proves nothing, so it is repeated even after the deadline. Before the
      // deadline, no status but paid ends the wait. If 60000 ms remain when the clock shows 10000,
      // the deadline is 70000, and the first reload that succeeds from then on decides.
      if (!link || performance.now() < deadline) continue;
      return this.finish(link, link.status === EPaymentLinkStatus.ACTIVE ? Status.FAILED : statusOf(link), response);
    }
  }

  protected onPaymentSucceeded(response: AcquirerResponse): void {
    // The back end may not have heard of the payment yet.
    openCharge.begin(this.id());
    // Raises the attempt counter, so the poll that started with the card page stops and can't
    // replace this result.
    this.finish(this.paymentLinkDetails(), Status.PAID, response);
  }

  /** The link may have been paid anyway, on another page or by a charge whose response was lost, or been cancelled. */
  protected async onPaymentFailed({ transactionResponse, errorMsg, mayBeCharged }: FailedPayment): Promise<void> {
    const { attempt } = this;
    // The link's own status outranks the card page's report, so it is fetched before a failure is
    // shown. If that fetch fails, the report decides.
    const link = await this.reloadLink();
    if (attempt !== this.attempt) return;
    if (link && link.status !== EPaymentLinkStatus.ACTIVE) this.finish(link, statusOf(link), transactionResponse);
    else if (mayBeCharged) {
      // Has to come before awaitOutcome(), which takes its deadline from the time that remains for
      // this charge.
      openCharge.begin(this.id());
      this.awaitOutcome(this.paymentLinkDetails(), transactionResponse, errorMsg);
    } else this.finish(this.paymentLinkDetails(), Status.FAILED, transactionResponse, errorMsg);
  }

  /** Waits to find out whether the card was charged before anyone is asked to pay again. */
  private awaitOutcome(link?: PaymentLinkDetails, response?: AcquirerResponse, errorMsg?: string): void {
    this.finish(link, Status.UNKNOWN, response, errorMsg);
    // Follows finish(), which raises the counter: a poll started earlier would remember the old
    // number and stop at its first check. The remaining time is added to performance.now() because
    // pollLink() expects a point in time, not a duration.
    void this.pollLink(performance.now() + openCharge.remainingTime(this.id()), response);
  }

  protected retry(): void {
    // After a reload, the payer's phone number has to be verified again.
    this.isRetry.set(!!this.otpDetails());
    // The link and the contact stay, so the steps come back for the same payment; clear() would
    // forget both.
    this.showFinalScreen.set(false);
  }

  protected downloadInvoice(): Promise<void> {
    const key = this.paymentLinkDetails()?.invoiceDocumentLink;
    return this.openDownload(async () => {
      if (!this.isPreview()) return this.links.generateInvoiceDownloadLink(key!);
      // In a preview, the invoice doesn't belong to a payment link yet.
      const { DocumentService } = await lazy(import('@app/domain/documents/document.service'));
      return firstValueFrom(this.injector.get(DocumentService).download(null, null, key, 'payByLinkInvoice'));
    });
  }

  protected downloadReceipt(): Promise<void> {
    return this.openDownload(async () => {
      // Only the back end knows which request transferred the money.
      const id = this.paymentLinkDetails()?.transferRequestId ?? (await this.reloadLink())?.transferRequestId;
      return id ? this.links.downloadReceipt(id) : { link: null };
    });
  }

  private clear(): void {
    this.attempt++;
    this.paymentLinkDetails.set(undefined);
    this.linkStatus.set(undefined);
    this.otpDetails.set(undefined);
    this.transactionResponse.set(undefined);
    this.errorMsg.set('');
    this.isRetry.set(false);
    this.showFinalScreen.set(false);
    // Held by the service and not by this component, so it has to be dropped separately; otherwise
    // the details entered for one link could turn up for the next.
    this.links.billingDetails = undefined;
  }

  private show(link?: PaymentLinkDetails, status?: string): void {
    this.paymentLinkDetails.set(link);
    this.linkStatus.set(status);
    if (companyNameOf(link)) this.title.setTitle(`Pay ${companyNameOf(link)}`);
    // An active link is the one case that keeps the payment steps on screen. For the rest,
    // including no link at all, the final screen opens and a retry under way ends.
    if (link && status === Status.ACTIVE) return;
    this.showFinalScreen.set(true);
    this.isRetry.set(false);
  }

  private finish(link?: PaymentLinkDetails, status?: string, response?: AcquirerResponse, errorMsg = ''): void {
    // Settles the attempt: loads, polls and reloads that are still waiting find another number and
    // give up. A poll that remembered 3, for example, stops once this makes it 4.
    this.attempt++;
    this.transactionResponse.set(response);
    this.errorMsg.set(errorMsg);
    this.show(link, status);
  }

  private async reloadLink(): Promise<PaymentLinkDetails | undefined> {
    // A failure becomes undefined, the same as a response without a result, and callers take it as
    // 'not known' rather than as a status.
    return (await this.links.getPaymentLinkDetails(this.id()).catch(() => undefined))?.result;
  }

  private openDownload(getLink: () => Promise<{ link: string | null }>): Promise<void> {
    // The link is fetched inside run(), so the busy state covers that request too. Invoice and
    // receipt share this one runner.
    return this.download.run(() =>
      this.tabs.openFile(async () => (await getLink()).link, {
        missing: 'No Receipt Found',
        failed: (failure) => messageOf(failure, 'Some error occurred. Please try again after some time.'),
      }),
    );
  }
}

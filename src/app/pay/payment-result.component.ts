/*
 * Works out one screen from a link's status, its details and the acquirer's last response. The
 * computed status comes first, and both the template's buttons and resultMessage branch on it, so
 * the text and the offered action agree. The response then refines the wording, because a link's
 * status alone doesn't tell what happened to the card just now. The component keeps no state and
 * loads nothing: retrying, reloading and downloading are left to the parent through outputs.
 */
import { Component, computed, inject, input, output } from '@angular/core';
import { Router } from '@angular/router';

import { outcomeOf } from '@app/domain/cards/acquired.response';
import type { AcquirerResponse } from '@app/domain/cards/show-hosted-payment-page.component';
import type { PaymentLinkDetails } from '@app/domain/payment-links/payment.link';
import { BrioButtonComponent } from '@brio/button.component';
import type { IconName } from '@brio/icon-names';
import { BrioIconComponent } from '@brio/icon.component';
import { LinkStatusForDisplay as Status, companyNameOf, priceOf } from './link.outcome';
import { PaymentLinkFooterComponent } from './payment-link-footer.component';
import { PaymentRegulationsComponent } from './payment-regulations.component';
import { failureText, isApproved, shownStatus } from './payment.outcome';

/**
 * What changes with the outcome in the upper part of the screen. The tone is a CSS class for the
 * icon, not a word shown to the payer.
 */
interface ResultMessage {
  icon: IconName;
  tone: string;
  heading: string;
  text: string;
}

/** The final screen: the payment's outcome, or why the link can't be paid. */
@Component({
  selector: 'v-payment-result',
  imports: [BrioButtonComponent, BrioIconComponent, PaymentLinkFooterComponent, PaymentRegulationsComponent],
  host: { class: 'mx-auto flex w-full max-w-sm flex-1 flex-col px-gutter py-8 md:px-0 md:pt-32' },
  template: `
    <div role="status">
      <br-icon class="size-10!" [class]="resultMessage().tone" [name]="resultMessage().icon" />
      <h1 class="mt-4 text-2xl font-black text-balance">{{ resultMessage().heading }}</h1>
      <p class="mt-2 text-ink-soft">{{ resultMessage().text }}</p>
    </div>
    <div class="mt-6 flex flex-col gap-3">
      @switch (status()) {
        @case ('paid') {
          <br-button
            size="lg"
            icon="download"
            label="Download receipt"
            [busy]="downloading()"
            (onClick)="downloadReceiptEmitter.emit()"
          />
        }
        @case ('failed') {
          <br-button size="lg" label="Try again" (onClick)="retryEmitter.emit()" />
        }
        @case (undefined) {
          <br-button size="lg" icon="refresh" label="Try again" (onClick)="reload.emit()" />
        }
      }
      @if (hasInvoice()) {
        <br-button
          variant="secondary"
          size="lg"
          icon="description"
          label="Download invoice"
          [busy]="downloading()"
          (onClick)="downloadInvoiceEmitter.emit()"
        />
      }
    </div>
    @if (status() === 'paid' || status() === 'marked as paid') {
      <p class="mt-8 text-ink-soft">
        Does your business collect payments too?
        <button type="button" class="br-link" (click)="redirectToSignup()">Open a Lumra account</button>
      </p>
    }
    <div class="mt-auto flex flex-col gap-3 pt-8">
      @if (company()) {
        <v-payment-regulations [company]="company()" />
      }
      <v-payment-link-footer />
    </div>
  `,
})
export class PaymentResultComponent {
  /**
   * May be undefined, as when the link didn't load, so whatever reads it has to cope without a
   * company, price or invoice.
   */
  readonly paymentLinkDetails = input<PaymentLinkDetails>();
  readonly linkStatus = input<string>();
  readonly errorMsg = input('');
  readonly transactionResponse = input<AcquirerResponse>();
  /**
   * Shared by the receipt and invoice buttons: while either document is downloading, both are
   * busy.
   */
  readonly downloading = input(false);
  readonly downloadInvoiceEmitter = output<void>();
  readonly downloadReceiptEmitter = output<void>();
  readonly retryEmitter = output<void>();
  /** Emitted to load the link again. */
  readonly reload = output<void>();

  private readonly router = inject(Router);
  /**
   * Undefined for ACTIVE and for text that isn't a known status, as well as for a missing status.
   * The template then offers a reload, and resultMessage falls to its default case.
   */
  protected readonly status = computed(() =>
    shownStatus(this.linkStatus(), this.paymentLinkDetails(), this.transactionResponse()),
  );
  protected readonly company = computed(() => companyNameOf(this.paymentLinkDetails()));
  /**
   * An invoice is offered only on a settled link that has a document. A missing status becomes an
   * empty string, which isn't in the list.
   */
  protected readonly hasInvoice = computed(
    () => ['paid', 'marked as paid'].includes(this.status() ?? '') && !!this.paymentLinkDetails()?.invoiceDocumentLink,
  );

  protected readonly resultMessage = computed((): ResultMessage => {
    // Worded to fit inside a sentence, as in “ask the business that sent it for a new one”.
    const company = this.company() || 'the business that sent it';
    const price = priceOf(this.paymentLinkDetails());
    const errorStyle = { icon: 'error', tone: 'text-error' } as const;
    const infoStyle = { icon: 'info', tone: 'text-ink-faint' } as const;
    const response = this.transactionResponse();
    // A paid link may be opened by someone other than the payer.
    const whose = isApproved(response) ? 'Your' : 'The';
    // Text for the response's code wins over errorMsg; with neither, this is empty.
    const reason = failureText(response, this.errorMsg());
    // Drops one final full stop before adding its own, so “Card expired” and “Card expired.” both
    // give “Card expired. ”. An empty reason stays empty and adds no stray punctuation.
    const reasonSentence = reason && `${reason.replace(/\.$/, '')}. `;
    // Undefined without a response, so that none of the sentences about a charge appear when no
    // payment was tried here.
    const outcome = response && outcomeOf(response.code);
    // An earlier attempt may have been charged.
    const notChargedText = outcome === 'refused' ? ' Nothing was charged just now.' : '';
    // Quoted as the bank's words only if the response has a code. An errorMsg that came without
    // one isn't attributed to the bank.
    const bankReason = response?.code && reason ? `Your bank says “${reason}”. ` : '';
    // For links that can't be paid: an unknown outcome gives a warning, a refusal gives
    // reassurance, and anything else gives nothing. The leading space belongs to the sentence, so
    // an empty text leaves no gap at the end.
    const chargeText =
      outcome === 'unknown' ? ' Your card may have been charged just now: check its statement first.' : notChargedText;
    switch (this.status()) {
      case Status.PAID:
        return {
          icon: 'check_circle-fill',
          tone: 'text-success',
          heading: `${whose} payment has arrived`,
          text: `${price} went to ${company}. There is nothing left to do.${notChargedText}`,
        };
      case Status.MARKED_AS_PAID:
        return {
          icon: 'check_circle-fill',
          tone: 'text-success',
          heading: 'This is settled',
          text: `${company} has marked it as paid. There is nothing left to pay.${notChargedText}`,
        };
      // With an unknown outcome the text mustn't say that the card was not charged, since trying
      // again could then make the payer pay twice.
      case Status.FAILED: {
        const text =
          outcome === 'unknown'
            ? `${company} has not been paid. Check whether your card was charged before you try again.`
            : `${reasonSentence}Your card was not charged. Try again, or use another card.`;
        return { ...errorStyle, heading: 'Your payment did not go through', text };
      }
      // The template has no case for this status, so there is no button that could start a second
      // payment.
      case Status.UNKNOWN:
        return {
          icon: 'schedule',
          tone: 'text-ink-faint',
          heading: 'We do not know yet whether you have paid',
          text: `${bankReason}Please do not pay again while we check. We’ll tell you here.`,
        };
      case Status.CANCELLED:
        return {
          ...infoStyle,
          heading: 'This payment link was cancelled',
          text: `If you still want to pay, ask ${company} for a new one.${chargeText}`,
        };
      case Status.EXPIRED:
        return {
          ...infoStyle,
          heading: 'This payment link has expired',
          text: `Ask ${company} for a new one.${chargeText}`,
        };
      // Names no company and says nothing about a charge, unlike the other cases for links that
      // can't be paid.
      case Status.DOES_NOT_EXIST:
        return {
          ...infoStyle,
          heading: 'There is no such payment link',
          text: 'Check the address in the message that brought you here, or ask whoever sent it for a new one.',
        };
      case Status.UNPAYABLE:
        return {
          ...infoStyle,
          heading: 'This payment link can’t be paid now',
          text: `Please contact ${company}.${chargeText}`,
        };
      // Reached when the status is undefined, and goes with the template's reload button.
      default:
        return {
          ...errorStyle,
          heading: 'This payment link did not load',
          text: 'Some error occurred. Please try again after some time.',
        };
    }
  });

  protected redirectToSignup(): void {
    void this.router.navigateByUrl('/auth/register');
  }
}

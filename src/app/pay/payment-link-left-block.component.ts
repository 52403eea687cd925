/*
 * Leads the payer through contact, code, billing and card, with `step` deciding which of them is
 * shown. What a form emits is kept in signals here, from which the later steps are filled. The
 * device check starts with the component and runs beside the first steps; `openCardPage` waits for
 * it, but only for a limited time. The outcome on the card page isn't handled here: it is passed
 * on through `paymentSucceeded` or `paymentFailed`, together with the matching status.
 */
import { Component, DestroyRef, OnInit, computed, inject, input, output, signal } from '@angular/core';

import {
  type AcquirerResponse,
  type FailedPayment,
  ShowHostedPaymentPageComponent,
} from '@app/domain/cards/show-hosted-payment-page.component';
import type { CardBillingDetails } from '@app/domain/wallets/saved.card.record';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { PayByLinkV4Service } from '@app/domain/payment-links/pay-by-link.v4.service';
import type { PayerBillingDetails, PayerContact, PaymentLinkDetails } from '@app/domain/payment-links/payment.link';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioIconComponent } from '@brio/icon.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { type BrioStep, BrioStepperComponent } from '@brio/stepper.component';
import { readAmount } from '@app/core/format/amount';
import { BillingDetailsFormComponent } from './billing-details-form.component';
import { DeviceCheck } from './device.check';
import { LinkStatusForDisplay, companyNameOf } from './link.outcome';
import { OtpDetailsFormComponent } from './otp-details-form.component';
import { OtpVerificationFormComponent } from './otp-verification-form.component';
import { PaymentLinkFooterComponent } from './payment-link-footer.component';

/** How long the card page waits for the device check, in milliseconds. */
const MAX_DEVICE_CHECK_WAIT = 5000;

/**
 * Typing the status as a single enum member ties it to the event, so code that gets either event
 * can tell them apart by `linkStatus`.
 */
export interface PaidEvent {
  event: AcquirerResponse;
  linkStatus: LinkStatusForDisplay.PAID;
}

export interface FailedEvent {
  event: FailedPayment;
  linkStatus: LinkStatusForDisplay.FAILED;
}

/** The payer's steps from the phone number to the card. The device is checked in the meantime. */
@Component({
  selector: 'v-payment-link-left-block',
  imports: [
    BillingDetailsFormComponent,
    BrioBannerComponent,
    BrioIconComponent,
    BrioSkeletonComponent,
    BrioStepperComponent,
    OtpDetailsFormComponent,
    OtpVerificationFormComponent,
    PaymentLinkFooterComponent,
    ShowHostedPaymentPageComponent,
  ],
  host: { class: 'flex flex-1 flex-col' },
  template: `
    <br-stepper class="mb-4 md:mb-8" [steps]="steps()" />
    <div class="flex flex-1 flex-col gap-5">
      @switch (step()) {
        @case (0) {
          <v-otp-details-form
            [reference]="paymentLinkDetails().reference"
            [isPreview]="isPreview()"
            [previousContact]="otpDetails()"
            [isBlocked]="blockUser()"
            (contact)="otpDetails.set($event); step.set(1)"
          />
        }
        @case (1) {
          <v-otp-verification-form
            [reference]="paymentLinkDetails().reference"
            [contact]="otpDetails()!"
            [isBlocked]="blockUser()"
            (verified)="onVerified($event)"
            (changeNumber)="step.set(0)"
          />
        }
      }
      @defer (when step() > 1; prefetch when step() > 0) {
        @if (step() === 2) {
          <v-billing-details-form
            [otpDetails]="otpDetails()"
            [email]="paymentLinkDetails().customerEmail"
            [billingDetailsInput]="billingDetails()"
            [busy]="opening.busy()"
            [isBlocked]="blockUser()"
            (billingDetailsEmitter)="openCardPage($event)"
          />
        }
        @if (step() === 3) {
          <div>
            <h1 class="text-2xl font-black">Your card</h1>
            <p class="mt-1 text-ink-soft">You pay on our card processor’s page, below.</p>
          </div>
          <v-show-hosted-payment-page
            type="payByLink"
            [request]="request()"
            [totalAmount]="amount()"
            [billingDetail]="acquiredBillingDetails()"
            (onSuccessfulTransaction)="paymentSucceeded.emit({ event: $event, linkStatus: paid })"
            (onFailedTransaction)="paymentFailed.emit({ event: $event, linkStatus: failed })"
          />
        }
      } @loading (after 200ms) {
        <br-skeleton rows="5" />
      } @error {
        <br-banner kind="error" text="This step did not load. Please reload the page: nothing has been paid yet." />
      }
      <p class="flex items-start gap-3 text-sm text-ink-soft">
        <br-icon name="lock" />
        <span>{{ privacyText() }} {{ company() || 'The business that requested the payment' }} never sees it.</span>
      </p>
      <v-payment-link-footer class="mt-auto pt-3 pb-5 md:pb-0" />
    </div>
  `,
})
export class PaymentLinkLeftBlockComponent implements OnInit {
  readonly paymentLinkDetails = input.required<PaymentLinkDetails>();
  /**
   * A preview skips the device check in `ngOnInit`.
   */
  readonly isPreview = input(false);
  /** Whether this is another attempt after a failed payment, by a payer who's already verified. */
  readonly isRetry = input(false);
  readonly otpVerificationResult = output<PayerContact>();
  /**
   * Emitted once the card step is set, so from then on a payment may be under way.
   */
  readonly cardPageOpened = output<void>();
  readonly paymentSucceeded = output<PaidEvent>();
  readonly paymentFailed = output<FailedEvent>();

  private readonly links = inject(PayByLinkV4Service);
  private readonly device = inject(DeviceCheck);
  private readonly destroyRef = inject(DestroyRef);
  /**
   * Runs `openCardPage`, and its `busy` state shows in the billing form during the wait.
   */
  protected readonly opening = oneAtATime();
  /**
   * From 0, contact, to 3, card. The numbers are also the positions of the titles in `steps` and
   * the cases in the template, so a new step means changing all of them together.
   */
  protected readonly step = signal(0);
  protected readonly otpDetails = signal<PayerContact | undefined>(undefined);
  protected readonly billingDetails = signal<PayerBillingDetails | undefined>(undefined);
  /**
   * Passed to the three forms before the card page; `openCardPage` also stops while it is true.
   */
  protected readonly blockUser = signal(false);
  /**
   * Already resolved at the start, so in a preview, where no check begins, `openCardPage` has
   * nothing to wait for.
   */
  private deviceCheck = Promise.resolve();

  /**
   * Templates see only members of the component, so the enum values need fields. `as const` keeps
   * the type of the single member, which the event types require.
   */
  protected readonly paid = LinkStatusForDisplay.PAID as const;
  protected readonly failed = LinkStatusForDisplay.FAILED as const;
  protected readonly company = computed(() => companyNameOf(this.paymentLinkDetails()));
  protected readonly amount = computed(() => readAmount(this.paymentLinkDetails().amount));
  /**
   * At step 2, for example, Contact and Code are completed, Billing is active and Card is neither.
   */
  protected readonly steps = computed((): BrioStep[] =>
    ['Contact', 'Code', 'Billing', 'Card'].map((title, index) => ({
      id: index,
      title,
      active: index === this.step(),
      completed: index < this.step(),
    })),
  );
  /**
   * The card step is the next one only from billing, step 2; from steps 0 and 1 it is called the
   * last.
   */
  protected readonly privacyText = computed(() => {
    if (this.step() === 3) return 'Your card stays between you and our card processor.';
    return `You’ll enter your card in the ${this.step() === 2 ? 'next' : 'last'} step, with our card processor.`;
  });
  protected readonly request = computed(() => {
    const { reference, wallet } = this.paymentLinkDetails();
    // Falls back to the id of the nested currency if the wallet has no `currencyId` of its own.
    return { reference, currencyId: wallet.currencyId ?? wallet.currency.id };
  });
  /**
   * Translates the form's names into those that the card page takes. It is null until there are
   * billing details.
   */
  protected readonly acquiredBillingDetails = computed((): CardBillingDetails | null => {
    const details = this.billingDetails();
    return details
      ? {
          billing_street: details.billingStreet,
          billing_city: details.billingCity,
          billing_zipcode: details.billingZipCode,
          billing_country_code_iso2: details.billingCountry,
          billing_phone: details.billingPhone,
          billing_email: details.billingEmail,
        }
      : null;
  });

  ngOnInit(): void {
    if (this.isPreview()) return;
    if (this.isRetry()) {
      // The signals of a new instance start empty, so the details come from the service, to which
      // `openCardPage` hands them. `otpDetails` stays undefined on this path, because the contact
      // and code steps are skipped.
      this.billingDetails.set(this.links.billingDetails);
      this.step.set(2);
    }
    // Not awaited, so the payer can start at once. The stored promise includes the `then` step, so
    // `blockUser` is already set when a wait for this promise ends.
    this.deviceCheck = this.device
      .isBlocked(this.paymentLinkDetails().amount)
      // Once the card page is open, a payment may be under way there.
      .then((isBlocked) => this.blockUser.set(isBlocked && this.step() < 3));
  }

  protected onVerified(isVerified: boolean): void {
    if (!isVerified) return;
    // The contact is there, because step 1 is reached only after the first form has set it.
    this.otpVerificationResult.emit(this.otpDetails()!);
    this.step.set(2);
  }

  protected openCardPage(details: PayerBillingDetails): Promise<void> {
    return this.opening.run(async () => {
      // Kept before the wait, so the details aren't lost if the card page doesn't open.
      this.billingDetails.set(details);
      this.links.storeBillingDetails(details);
      // Whichever comes first: a check that takes 2 seconds in all delays the payer by 2 seconds
      // at most, and one that takes 8 lets the payer go on 5 seconds after submitting. A result
      // that arrives after that no longer blocks, as the step is then 3.
      await Promise.race([this.deviceCheck, new Promise((resolve) => setTimeout(resolve, MAX_DEVICE_CHECK_WAIT))]);
      // The component may have been removed during the wait, and emitting from an output of a
      // destroyed component throws.
      if (this.blockUser() || this.destroyRef.destroyed) return;
      this.step.set(3);
      this.cardPageOpened.emit();
    });
  }
}

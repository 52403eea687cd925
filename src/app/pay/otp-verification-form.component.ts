/*
 * Lets the payer enter the texted code, has it checked and tells the parent when it is right. A
 * completed code and the form's button both lead to verify(), while asking for a new code runs
 * separately and reports success through the hint. Both put their failures in the same problem
 * text, which is cleared when the payer edits the code.
 */
import {
  Component,
  DestroyRef,
  afterNextRender,
  computed,
  inject,
  input,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { FormsModule } from '@angular/forms';

import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { maskPhone } from '@app/core/format/mask.phone';
import { reasonOf } from '@app/core/requests/failure';
import { PayByLinkV4Service } from '@app/domain/payment-links/pay-by-link.v4.service';
import type { PayerContact } from '@app/domain/payment-links/payment.link';
import { BrioOtpInputComponent } from '@brio/otp-input.component';
import { PayerButtonComponent } from './payer-button.component';

/** Checks the code that was texted to the payer. */
@Component({
  selector: 'v-otp-verification-form',
  imports: [BrioOtpInputComponent, FormsModule, PayerButtonComponent],
  host: { class: 'contents' },
  template: `
    <div>
      <h1 class="text-2xl font-black">Enter your code</h1>
      <p class="mt-1 text-ink-soft">We have texted it to {{ maskedPhone() }}.</p>
    </div>
    <form class="contents" (ngSubmit)="verify()">
      <br-otp-input
        name="code"
        label="SMS code"
        [hint]="hint()"
        [error]="problem()"
        [(ngModel)]="code"
        (ngModelChange)="problem.set('')"
        (onComplete)="verify()"
      />
      <v-payer-button label="Continue" [blocked]="isBlocked()" [busy]="checking.busy()" />
    </form>
    <div class="flex flex-wrap justify-between gap-3">
      <button type="button" class="br-link" (click)="sendAgain()">
        {{ sending.busy() ? 'Sending a new code' : 'Send a new code' }}
      </button>
      <button type="button" class="br-link" [disabled]="checking.busy()" (click)="changeNumber.emit()">
        Change number
      </button>
    </div>
  `,
})
export class OtpVerificationFormComponent {
  /** The reference of the payment link. */
  readonly reference = input.required<string>();
  readonly contact = input.required<PayerContact>();
  readonly isBlocked = input(false);
  /** Emits `true` once the code has been verified. */
  readonly verified = output<boolean>();
  readonly changeNumber = output<void>();

  private readonly links = inject(PayByLinkV4Service);
  private readonly destroyRef = inject(DestroyRef);
  protected readonly checking = oneAtATime();
  /**
   * Separate from checking, so that each has its own busy state: waiting for a new text doesn't
   * make the Continue button busy.
   */
  protected readonly sending = oneAtATime();
  protected readonly code = signal('');
  protected readonly problem = signal('');
  protected readonly hint = signal('');
  protected readonly maskedPhone = computed(() => {
    const { countryCode, telephone } = this.contact();
    return maskPhone(`${countryCode}-${telephone}`);
  });
  private readonly field = viewChild.required(BrioOtpInputComponent);

  /**
   * The code field is a required view child and doesn't exist until the first render, so reading
   * it in the constructor itself would throw.
   */
  constructor() {
    // After the stepper, which moves the focus to the heading.
    afterNextRender(() => setTimeout(() => this.field().focus()));
  }

  protected verify(): Promise<void> {
    return this.checking.run(async () => {
      // The form can be submitted with an incomplete code, such as '1234', which is turned down
      // here without a request.
      if (this.code().length < 6) return this.showError('Enter all six digits.');
      try {
        await this.links.verifyPayerCode(this.reference(), this.contact(), this.code());
        if (!this.destroyRef.destroyed) this.verified.emit(true);
      } catch (failure) {
        // After any failure the code is emptied before the message is shown, so the focus returns
        // to a field where the payer can start over.
        this.code.set('');
        this.showError(reasonOf(failure));
      }
    });
  }

  protected sendAgain(): Promise<void> {
    return this.sending.run(async () => {
      // Removes a complaint about the old code before the request, so that it isn't taken for the
      // result of this one.
      this.problem.set('');
      try {
        await this.links.sendPayerCode(this.reference(), this.contact());
        this.hint.set('A new code is on its way.');
      } catch (failure) {
        this.showError(reasonOf(failure));
      }
    });
  }

  private showError(reason: string): void {
    this.problem.set(reason);
    this.field().focus();
  }
}

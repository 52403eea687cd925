/*
 * Takes a mobile number from the payer, has a code sent to it and passes the contact on to the
 * parent. The field holds dial code and number in one string, which submit() splits, checks and
 * strips of a trunk zero before the request. The contact is emitted only after the sending has
 * succeeded; a failure is shown at the field, where the next edit clears it.
 */
import { Component, DestroyRef, inject, input, linkedSignal, output, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';

import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { reasonOf } from '@app/core/requests/failure';
import { PayByLinkV4Service } from '@app/domain/payment-links/pay-by-link.v4.service';
import type { PayerContact } from '@app/domain/payment-links/payment.link';
import { lazy } from '@brio/lazy';
import { PayerButtonComponent } from './payer-button.component';
import { PayerPhoneComponent } from './payer-phone.component';

/** Asks for the payer's phone number, and sends a code to it. */
@Component({
  selector: 'v-otp-details-form',
  imports: [FormsModule, PayerButtonComponent, PayerPhoneComponent],
  host: { class: 'contents' },
  template: `
    <div>
      <h1 class="text-2xl font-black">Your phone number</h1>
      <p class="mt-1 text-ink-soft">We’ll text you a code, so that nobody else can pay in your name.</p>
    </div>
    <form class="contents" (ngSubmit)="submit()">
      <v-payer-phone
        name="phone"
        label="Mobile phone"
        [error]="problem()"
        [disabled]="isPreview()"
        [(ngModel)]="phone"
        (ngModelChange)="problem.set('')"
      />
      <v-payer-button label="Send code" [blocked]="isBlocked()" [busy]="busy()" [disabled]="isPreview()" />
    </form>
  `,
})
export class OtpDetailsFormComponent {
  /** The reference of the payment link. */
  readonly reference = input.required<string>();
  readonly isPreview = input(false);
  /** The phone number entered before, which the payer wants to change. */
  readonly previousContact = input<PayerContact>();
  readonly isBlocked = input(false);
  readonly contact = output<PayerContact>();

  private readonly links = inject(PayByLinkV4Service);
  private readonly destroyRef = inject(DestroyRef);
  private readonly action = oneAtATime();
  protected readonly busy = this.action.busy;
  /**
   * Starts from the previous contact and can still be typed over. A new previousContact resets it,
   * and without a telephone it is empty rather than 'undefined-undefined'.
   */
  protected readonly phone = linkedSignal(() => {
    const { countryCode, telephone } = this.previousContact() ?? {};
    return telephone ? `${countryCode}-${telephone}` : '';
  });
  protected readonly problem = signal('');

  protected async submit(): Promise<void> {
    // '44-07700900123' gives '44' and '07700900123'. An empty field has no second part, so the
    // default keeps the length check below from failing on undefined.
    const [countryCode, number = ''] = this.phone().split('-');
    if (this.isPreview() || this.isBlocked()) return;
    if (number.length < 6) return this.problem.set('Enter your phone number.');
    await this.action.run(async () => {
      const contact = { countryCode, telephone: await withoutTrunk(countryCode, number) };
      try {
        await this.links.sendPayerCode(this.reference(), contact);
        // The payer may have left this step during the request, and emitting from a destroyed
        // component throws.
        if (!this.destroyRef.destroyed) this.contact.emit(contact);
      } catch (failure) {
        this.problem.set(reasonOf(failure));
      }
    });
  }
}

/** Removes the zero that's only dialled within the country. The code for this is large, and first needed here. */
async function withoutTrunk(code: string, number: string): Promise<string> {
  // If the chunk can't be loaded, the number is sent as typed, zero included, instead of stopping
  // the payer.
  const format = await lazy(import('@brio/telephone-format')).catch(() => undefined);
  return format?.withoutTrunk(code, number) ?? number;
}

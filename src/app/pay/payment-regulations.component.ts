import { Component, input } from '@angular/core';

/** Tells payers whom to ask about the invoice and about the payment. */
@Component({
  selector: 'v-payment-regulations',
  host: { class: 'block text-sm text-ink-soft' },
  template: `
    Lumra collects this payment for {{ company() || 'the business that requested it' }}. Ask them about the invoice, and
    us about the payment.
  `,
})
export class PaymentRegulationsComponent {
  readonly company = input('');
}

import { Component } from '@angular/core';

import { LogoComponent } from '@app/core/pages/logo.component';

/** Names Lumra as the payment provider. It comes last, as payers know the business but not us. */
@Component({
  selector: 'v-payment-link-footer',
  imports: [LogoComponent],
  host: { class: 'flex items-center gap-1 text-sm text-ink-soft' },
  template: `Payments by
    <span class="inline-flex items-center gap-1 font-black"><app-logo class="size-5" />Lumra</span>`,
})
export class PaymentLinkFooterComponent {}

/*
 * Shows the list of payment links and forwards its events to `PaymentLinkPanels`: a selected link
 * opens its details, while create and duplicate open the form. The page keeps no state of its own;
 * its constructor just sets the titles.
 */
import { Component, inject } from '@angular/core';

import { TitleService } from '@app/core/pages/title.service';
import { PaymentLinkListComponent } from '@app/platform/payment-links/payment-link-list.component';
import { PaymentLinkPanels } from './payment.link.panels';

/** The client's payment links. */
@Component({
  selector: 'v-payment-link',
  imports: [PaymentLinkListComponent],
  host: { class: 'flex flex-1 flex-col md:min-h-0' },
  template: `
    <app-payment-link-list
      tabs
      (selectedPaymentLink)="panels.show($event)"
      (create)="panels.create()"
      (duplicate)="panels.duplicate($event)"
    />
  `,
})
export class PaymentLinkComponent {
  protected readonly panels = inject(PaymentLinkPanels);

  constructor() {
    const titles = inject(TitleService);
    titles.set('Request To Pay');
    titles.setDashboardHeader('Request To Pay');
  }
}

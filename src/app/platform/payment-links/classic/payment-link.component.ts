/*
 * Connects the list of payment links to the service that opens their panels. The list's events go
 * straight to that service, so the page keeps no state of its own.
 */
import { Component, inject } from '@angular/core';

import { TitleService } from '@app/core/pages/title.service';
import { PaymentLinkListComponent } from '@app/platform/payment-links/payment-link-list.component';
import { PayByLinkModalService } from './pay-by-link-modal.service';

/** The client's payment links. Selecting one opens its options. */
@Component({
  selector: 'app-payment-link',
  imports: [PaymentLinkListComponent],
  host: { class: 'flex flex-1 flex-col md:min-h-0' },
  template: `
    <app-payment-link-list
      (selectedPaymentLink)="panels.openPaymentLinkOptions($event)"
      (create)="panels.generateLink()"
      (duplicate)="panels.duplicateLink($event)"
    />
  `,
})
export class PaymentLinkComponent {
  protected readonly panels = inject(PayByLinkModalService);

  /**
   * Runs each time the page is created, setting the title and the dashboard header to the same
   * text.
   */
  constructor() {
    const titles = inject(TitleService);
    titles.set('Request To Pay');
    titles.setDashboardHeader('Request To Pay');
  }
}

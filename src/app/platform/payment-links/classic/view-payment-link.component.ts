/*
 * Shows one payment link in a panel: a heading first, then a details tab and a timeline tab. It
 * loads and changes nothing itself. The one input is handed to the heading and to the content of
 * both tabs, so all three redraw from the same object when the parent passes a new one.
 */
import { Component, input } from '@angular/core';

import type { PaymentLinkDetails } from '@app/domain/payment-links/payment.link';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioTabDirective } from '@brio/tab.directive';
import { BrioTabsComponent } from '@brio/tabs.component';
import { DetailsPaymentLinkComponent } from '@app/platform/payment-links/details-payment-link.component';
import { LinkHeadingComponent } from '@app/platform/payment-links/link-heading.component';
import { TimelinePaymentLinkComponent } from '@app/platform/payment-links/timeline-payment-link.component';

/** All details of one payment link. */
@Component({
  selector: 'app-view-payment-link',
  imports: [
    BrioPanelComponent,
    BrioTabDirective,
    BrioTabsComponent,
    DetailsPaymentLinkComponent,
    LinkHeadingComponent,
    TimelinePaymentLinkComponent,
  ],
  template: `
    <br-panel heading="Payment link">
      <app-link-heading [paymentLink]="paymentLinkDetails()" />
      <br-tabs label="Payment link">
        <br-tab id="details" heading="Details">
          <ng-template><app-details-payment-link [paymentLinkDetails]="paymentLinkDetails()" /></ng-template>
        </br-tab>
        <br-tab id="timeline" heading="Timeline">
          <ng-template><app-timeline-payment-link isClassic [paymentLinkDetails]="paymentLinkDetails()" /></ng-template>
        </br-tab>
      </br-tabs>
    </br-panel>
  `,
})
export class ViewPaymentLinkComponent {
  /**
   * Required, so reading it before the parent has bound it throws. The template reads it directly,
   * without a fallback for a missing link.
   */
  readonly paymentLinkDetails = input.required<PaymentLinkDetails>();
}

/*
 * Converts the stages of a payment link into steps for a vertical stepper, again whenever the link
 * or the interface changes.
 */
import { Component, booleanAttribute, computed, input } from '@angular/core';

import { FormatTimePipe } from '@app/core/format/format-time.pipe';
import type { PaymentLinkDetails } from '@app/domain/payment-links/payment.link';
import { type BrioStep, BrioStepperComponent } from '@brio/stepper.component';
import { stagesOf } from './link.timeline';

/** The progress of a payment link. */
@Component({
  selector: 'app-timeline-payment-link',
  imports: [BrioStepperComponent],
  template: '<br-stepper vertical [steps]="stages()" />',
})
export class TimelinePaymentLinkComponent {
  readonly paymentLinkDetails = input.required<PaymentLinkDetails>();
  readonly isClassic = input(false, { transform: booleanAttribute });

  protected readonly stages = computed((): BrioStep[] => {
    const stages = stagesOf(this.paymentLinkDetails(), this.isClassic());
    // The first pending stage is the current one. If there is none, as for a cancelled link, the
    // index is -1 and no step is active.
    const currentIndex = stages.findIndex(({ state }) => state === 'pending');
    // Labels serve as ids, which works because they differ within one history. An active link
    // shows a date at "Payment pending", but just the names of the stages after it.
    return stages.map(({ label, date, description, state }, index) => ({
      id: label,
      title: label,
      // Later steps show only their name.
      detail: [date && new FormatTimePipe().transform(date, 'day'), (date || index === currentIndex) && description]
        .filter(Boolean)
        .join('. '),
      active: index === currentIndex,
      completed: state === 'complete',
      failed: state === 'cancelled',
    }));
  });
}

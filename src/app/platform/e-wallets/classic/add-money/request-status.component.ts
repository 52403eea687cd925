import { Component, booleanAttribute, computed, input } from '@angular/core';

import { progress, statusNumber } from '@app/domain/payments/fund.request';
import type { TransferRequest } from '@app/domain/wallets/transfer.request';
import { type BrioStep, BrioStepperComponent } from '@brio/stepper.component';

/** Step titles by kind of request. The first is the form, the others follow `statusNumber`. */
const titles = {
  account: ['Amount', 'Bank transfer', 'On its way', 'Received'],
  card: ['Amount', 'Card payment', 'Received'],
  other: ['Amount', 'Requested', 'Completed'],
};

/** Shows the progress of a request. The first step is active until the request is placed. */
@Component({
  selector: 'app-request-status',
  imports: [BrioStepperComponent],
  host: { class: 'block' },
  template: '<br-stepper [steps]="steps()" />',
})
export class RequestStatusComponent {
  readonly request = input<TransferRequest>();
  /** Whether the request is, or will be, paid by card. */
  readonly isCard = input(false, { transform: booleanAttribute });
  /** Whether it's still unknown if the card was charged. */
  readonly mayBeCharged = input(false);

  protected readonly steps = computed((): BrioStep[] => {
    const request = this.request();
    const kind = this.isCard() ? 'card' : !request || request.type === 'account_to_wallet' ? 'account' : 'other';
    const stepTitles = titles[kind];
    // `statusNumber` goes from 1 straight to 3 for card payments, which have one step fewer.
    const active = request ? Math.min(statusNumber(request), stepTitles.length - 1) : 0;
    const isCompleted = request?.state === 'completed' && progress(request) === 100;
    return stepTitles.map((title, index) => ({
      id: index,
      title,
      active: index === active,
      completed: index < active || isCompleted,
      failed: index === active && request?.state === 'disputed' && !this.mayBeCharged(),
    }));
  });
}

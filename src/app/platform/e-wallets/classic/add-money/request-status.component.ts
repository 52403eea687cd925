import { Component, booleanAttribute, computed, input } from '@angular/core';

import { progress, statusNumber } from '@app/domain/payments/fund.request';
import type { TransferRequest } from '@app/domain/wallets/transfer.request';
import { type BrioStep, BrioStepperComponent } from '@brio/stepper.component';

/** What the client does for a request, and waits for, by the steps that the request itself knows. */
const titles = {
  account: ['Amount', 'Bank transfer', 'On its way', 'Received'],
  card: ['Amount', 'Card payment', 'Received'],
  other: ['Amount', 'Requested', 'Completed'],
};

/** How far a request has come; before there is one, its amount is asked for. */
@Component({
  selector: 'app-request-status',
  imports: [BrioStepperComponent],
  host: { class: 'block' },
  template: '<br-stepper [steps]="steps()" />',
})
export class RequestStatusComponent {
  readonly request = input<TransferRequest>();
  /** How it is going to be paid. */
  readonly isCard = input(false, { transform: booleanAttribute });
  /** Nobody knows yet whether the card was charged. */
  readonly isAwaited = input(false);

  protected readonly steps = computed((): BrioStep[] => {
    const request = this.request();
    const kind = this.isCard() ? 'card' : !request || request.type === 'account_to_wallet' ? 'account' : 'other';
    const all = titles[kind];
    // A card payment goes from its first step straight to the last.
    const active = request ? Math.min(statusNumber(request), all.length - 1) : 0;
    const isOver = request?.state === 'completed' && progress(request) === 100;
    return all.map((title, index) => ({
      id: index,
      title,
      active: index === active,
      completed: index < active || isOver,
      failed: index === active && request?.state === 'disputed' && !this.isAwaited(),
    }));
  });
}

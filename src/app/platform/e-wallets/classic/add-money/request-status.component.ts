import { Component, computed, input } from '@angular/core';

import { progress, statusNumber } from '@app/domain/payments/fund.request';
import type { TransferRequest } from '@app/domain/wallets/transfer.request';
import { type BrioStep, BrioStepperComponent } from '@brio/stepper.component';

const titles: Partial<Record<TransferRequest['type'], string[]>> = {
  account_to_wallet: ['Request placed', 'Money sent', 'Received'],
  card_to_wallet: ['Card payment', 'Received'],
};

/** How far a request has come. */
@Component({
  selector: 'app-request-status',
  imports: [BrioStepperComponent],
  host: { class: 'block' },
  template: '<br-stepper [steps]="steps()" />',
})
export class RequestStatusComponent {
  readonly request = input.required<TransferRequest>();

  protected readonly steps = computed((): BrioStep[] => {
    const request = this.request();
    const all = titles[request.type] ?? ['Requested', 'Completed'];
    const isOver = request.state === 'completed';
    // A card payment goes from its first step straight to the last.
    const active = Math.min(statusNumber(request), all.length) - 1;
    return all.map((title, index) => ({
      id: index,
      title,
      active: index === active,
      completed: index < active || (isOver && progress(request) === 100),
      failed: index === active && request.state === 'disputed',
    }));
  });
}

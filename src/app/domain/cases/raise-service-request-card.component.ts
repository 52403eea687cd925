/*
 * Offers a button for raising a case about one record, and shows nothing if `CaseRaising` reports
 * that the user can't raise one. The wording depends on whether the user is an operator.
 */
import { Component, inject, input } from '@angular/core';

import { BrioButtonComponent } from '@brio/button.component';
import { CaseRaising } from './case.raising';

/** A card for raising a case about the current record. */
@Component({
  selector: 'app-raise-service-request-card, v-raise-service-request-card',
  imports: [BrioButtonComponent],
  template: `
    @if (cases.canRaise()) {
      <div class="flex items-center gap-4 rounded-lg border border-line p-4">
        <div class="mr-auto">
          <p class="font-bold">Something wrong?</p>
          <p class="text-sm text-ink-soft">
            {{ cases.isOperator() ? 'Raise a case for your colleagues.' : 'Tell us, and we’ll look into it.' }}
          </p>
        </div>
        <br-button variant="secondary" label="Raise a case" (onClick)="cases.raise(againstReference())" />
      </div>
    }
  `,
})
export class RaiseServiceRequestCardComponent {
  /**
   * Read at the moment of the click, so a card that is reused for another record passes the new
   * reference.
   */
  readonly againstReference = input.required<string>();
  protected readonly cases = inject(CaseRaising);
}

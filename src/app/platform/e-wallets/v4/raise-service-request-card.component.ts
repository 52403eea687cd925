import { Component, inject, input } from '@angular/core';

import { SharedPanels } from '@app/core/panels/shared.panels';
import { BrioButtonComponent } from '@brio/button.component';

/** Lets the client ask for help with the record on show. */
@Component({
  selector: 'v-raise-service-request-card',
  imports: [BrioButtonComponent],
  host: { class: 'flex items-center gap-4 rounded-lg border border-line p-4' },
  template: `
    <div class="mr-auto">
      <p class="font-bold">Something wrong?</p>
      <p class="text-sm text-ink-soft">Tell us, and we look into it.</p>
    </div>
    <br-button variant="secondary" label="Raise a case" (onClick)="raiseTicket()" />
  `,
})
export class RaiseServiceRequestCardComponent {
  readonly againstReference = input.required<string>();
  private readonly panels = inject(SharedPanels);

  protected raiseTicket(): void {
    this.panels.open('RaiseTicketComponent', { inputs: { againstReference: this.againstReference() } });
  }
}

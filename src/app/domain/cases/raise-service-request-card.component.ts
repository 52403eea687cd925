import { Component, inject, input } from '@angular/core';
import { Store } from '@ngrx/store';

import { SharedPanels } from '@app/core/panels/shared.panels';
import { getUIVersion } from '@app/core/state/interface.selector';
import { BrioButtonComponent } from '@brio/button.component';

/** Lets a client ask for help with the record on show, in the interface of the page. */
@Component({
  selector: 'app-raise-service-request-card, v-raise-service-request-card',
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
  private readonly showNewUI = inject(Store).selectSignal(getUIVersion);

  protected raiseTicket(): void {
    const panel = this.showNewUI() ? 'RaiseTicketComponent' : 'ClassicRaiseTicketComponent';
    this.panels.open(panel, { inputs: { againstReference: this.againstReference() } });
  }
}

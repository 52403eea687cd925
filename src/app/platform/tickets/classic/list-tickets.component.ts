/*
 * Lists the cases it is given and opens the one selected in a large panel. It holds no copy of
 * them: changes made in the panel are sent on, and the parent must put them into the items.
 */
import { Component, inject, input, output } from '@angular/core';

import type { SupportCase } from '@app/domain/cases/case';
import type { ChangedCase } from '@app/domain/cases/feedback/case.feedback';
import { CaseRowsComponent } from '@app/platform/tickets/case-rows.component';
import { lazy } from '@brio/lazy';
import { PanelService } from '@brio/panel.service';

/** A list of cases, each of which opens in a side panel. */
@Component({
  selector: 'app-list-tickets',
  imports: [CaseRowsComponent],
  host: { class: 'block' },
  template: '<app-case-rows [items]="items()" (selected)="viewCase($event)" />',
})
export class ListTicketsComponent {
  readonly items = input.required<readonly SupportCase[]>();
  readonly changed = output<ChangedCase>();
  private readonly panels = inject(PanelService);

  protected viewCase(ticket: SupportCase): void {
    // The import runs only when the panel is opened, which keeps the case view out of the initial
    // load.
    const load = () => lazy(import('./client-view-ticket.component')).then((m) => m.ClientViewTicketComponent);
    this.panels.open(load, {
      inputs: { ticket },
      outputs: { changed: (changed) => this.changed.emit(changed) },
      size: 'lg',
    });
  }
}

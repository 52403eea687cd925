/*
 * Shows a single case in a panel, with a ClientCase made just for it. The ticket input is read
 * once, at the start, and from then on the template follows the active case. Changes travel the
 * other way, from that case through its records to the output.
 */
import { Component, DestroyRef, OnInit, inject, input, output } from '@angular/core';

import type { SupportCase } from '@app/domain/cases/case';
import { TicketFeedbackComponent } from '@app/domain/cases/classic/ticket-feedback.component';
import type { ChangedCase } from '@app/domain/cases/feedback/case.feedback';
import { ClientCase } from '@app/platform/tickets/client.case';
import { ActiveCaseComponent } from '@app/platform/tickets/active-case.component';
import { BrioButtonComponent } from '@brio/button.component';
import { lazy } from '@brio/lazy';
import { BrioPanelComponent } from '@brio/panel.component';
import { PanelService } from '@brio/panel.service';

/** One of the client's cases, in a side panel. */
@Component({
  selector: 'app-client-view-ticket',
  imports: [ActiveCaseComponent, BrioButtonComponent, BrioPanelComponent, TicketFeedbackComponent],
  template: `
    <br-panel flush editableWhileBusy heading="Support case" [busy]="active.addingConversation()">
      <br-button panelTools variant="quiet" icon="edit" label="Edit case" (onClick)="edit()" />
      @if (active.ticket(); as ticket) {
        <app-active-case [case]="active">
          <app-ticket-feedback caseFeedback [case]="active" [ticket]="ticket" />
        </app-active-case>
      }
    </br-panel>
  `,
})
export class ClientViewTicketComponent implements OnInit {
  readonly ticket = input.required<SupportCase>();
  readonly changed = output<ChangedCase>();

  private readonly panels = inject(PanelService);
  private readonly destroyRef = inject(DestroyRef);
  protected readonly active = new ClientCase({
    // There is no list beside this panel in which another copy could be found.
    find: () => undefined,
    // A change can arrive after the panel has closed, and emitting from a destroyed output throws.
    change: (changed) => this.destroyRef.destroyed || this.changed.emit(changed),
  });

  ngOnInit(): void {
    // Inputs are not set yet while fields are initialised, so this can't move to the constructor.
    void this.active.setActiveTicket(this.ticket());
  }

  protected edit(): void {
    const load = () => lazy(import('@app/domain/cases/edit-ticket.component')).then((m) => m.EditTicketComponent);
    // The editor gets the ticket as it is at the click, with earlier changes included.
    this.panels.open(load, {
      inputs: { ticket: this.active.ticket()! },
      outputs: { changed: (changed) => this.active.change(changed) },
    });
  }
}

/*
 * Shows a case in a panel, where operators can edit its fields and reword messages in place. The
 * component owns a `ViewedCase`, whose state the panel, the case view and the form share. The
 * inputs are handed to it once, on init, so later changes to them don't open another case. Changes
 * travel back to the opener through `changed`. The message template is passed down to the case
 * view, and shows a text area in place of the message whose id is being edited.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, DestroyRef, OnInit, inject, input, output } from '@angular/core';

import type { UserRecord } from '@app/core/session/user.record';
import type { SupportCase } from '@app/domain/cases/case';
import type { ChangedCase } from '@app/domain/cases/feedback/case.feedback';
import { OperatorCaseComponent } from '@app/domain/cases/operators/operator-case.component';
import type { Order } from '@app/domain/orders/order';
import type { TransferRequest } from '@app/domain/wallets/transfer.request';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioTextareaComponent } from '@brio/textarea.component';
import { CaseFormComponent } from './case-form.component';
import { ViewedCase } from './viewed.case';

/** One case, in a panel beside the page that opened it. */
@Component({
  selector: 'app-view-ticket',
  imports: [
    BrioButtonComponent,
    BrioPanelComponent,
    BrioTextareaComponent,
    CaseFormComponent,
    NgTemplateOutlet,
    OperatorCaseComponent,
  ],
  template: `
    <br-panel flush editableWhileBusy [heading]="'Case ' + ticket().ticketId" [busy]="active.addingConversation()">
      <br-button panelTools variant="quiet" icon="refresh" label="Refresh" (onClick)="active.refresh()" />
      @if (active.ticket()) {
        <app-operator-case plain [case]="active" [messageTemplate]="messageTemplate">
          <app-case-form caseForm class="border-b border-line pb-4" [case]="active" />
        </app-operator-case>
      }
    </br-panel>
    <ng-template #messageTemplate let-entry let-text="text">
      @if (active.conversationEditId() === entry.id && entry.id) {
        <br-textarea class="mt-1" label="Change this message" [(value)]="active.editedText" />
        <div class="mt-2 flex justify-end gap-2">
          <br-button size="sm" variant="secondary" label="Keep as it was" (onClick)="active.cancelEdit()" />
          <br-button
            size="sm"
            label="Save message"
            [busy]="active.savingConversation()"
            (onClick)="active.editSaveConversation()"
          />
        </div>
      } @else {
        <ng-container [ngTemplateOutlet]="text" />
        <!-- Clients' messages can't be edited. -->
        @if (entry.id && entry.author.type !== 'user') {
          <br-button
            class="-ml-3"
            size="sm"
            variant="quiet"
            icon="edit"
            label="Edit"
            (onClick)="active.editConversation(entry)"
          />
        }
      }
    </ng-template>
  `,
})
export class ViewTicketComponent implements OnInit {
  /**
   * The heading reads this input directly, so it doesn't depend on `active` having a case yet.
   */
  readonly ticket = input.required<SupportCase>();
  readonly order = input<Order>();
  readonly request = input<TransferRequest>();
  readonly user = input<UserRecord>();
  /** Changes for the opener's own copy of the case. */
  readonly changed = output<ChangedCase>();

  private readonly destroyRef = inject(DestroyRef);
  /**
   * Created with the component, so each panel has its own edits and messages.
   */
  protected readonly active = new ViewedCase({
    // The panel has no list of cases to look in, so there's never one to find.
    find: () => undefined,
    // A request may finish after the panel has closed, and emitting from a destroyed component's
    // output throws. Such a late change is dropped.
    change: (changed) => this.destroyRef.destroyed || this.changed.emit(changed),
  });

  /**
   * Inputs aren't set yet while the fields are initialised, and reading the required `ticket`
   * there would throw, so the case is opened here.
   */
  ngOnInit(): void {
    this.active.open(this.ticket(), { order: this.order(), request: this.request(), user: this.user() });
  }
}

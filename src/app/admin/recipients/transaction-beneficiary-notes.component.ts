/*
 * Shows the notes on a payment's recipient, with a form for quick notes above the list, once
 * recipientOf() yields an account id; an empty id leads to a short text instead. Notes are
 * addressed by that id and not by the payment. The component provides its own NotesBesideService
 * under the AdminNotesService token, so children that inject the token share this instance instead
 * of one from further up.
 */
import { Component, computed, input } from '@angular/core';

import type { Order } from '@app/domain/orders/order';
import type { TransferRequest } from '@app/domain/wallets/transfer.request';
import { BrioAccordionItemComponent } from '@brio/accordion-item.component';
import { BrioAccordionComponent } from '@brio/accordion.component';
import { AdminNotesComponent } from '../notes/admin-notes.component';
import { AdminNotesService, NotesBesideService } from '../notes/admin-notes.service';
import { QuickNotesComponent } from '../notes/quick-notes.component';
import { recipientOf } from './transaction.recipient';

/** Operators' notes about the recipient of a payment, whichever payment they were written for. */
@Component({
  selector: 'app-transaction-beneficiary-notes',
  imports: [AdminNotesComponent, BrioAccordionComponent, BrioAccordionItemComponent, QuickNotesComponent],
  providers: [{ provide: AdminNotesService, useClass: NotesBesideService }],
  host: { class: 'block' },
  template: `
    @if (recipient.accountId(); as id) {
      <br-accordion>
        <br-accordion-item [open]="true" [heading]="heading()">
          <app-quick-notes entity="beneficiary" [entityId]="id" [entityReference]="recipient.reference()" />
          <app-admin-notes class="mt-4 block" entity="beneficiary" [entityId]="id" />
        </br-accordion-item>
      </br-accordion>
    } @else {
      <p class="text-ink-soft">There is no recipient to add notes to.</p>
    }
  `,
})
export class TransactionBeneficiaryNotesComponent {
  readonly order = input<Order | null>();
  readonly request = input<TransferRequest | null>();

  protected readonly recipient = recipientOf(this.order, this.request);
  /**
   * Name and reference are empty until the account has loaded, and the heading is general until
   * then. Later `"A B"` and `(R7)` give: Notes on "A B" (R7).
   */
  protected readonly heading = computed(() => {
    const name = [this.recipient.beneficiaryName(), this.recipient.beneficiaryId()].filter(Boolean).join(' ');
    return name ? `Notes on ${name}` : 'Notes on the recipient';
  });
}

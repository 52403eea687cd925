/*
 * Passes a client's ID and an optional currency to the shared recipient form, and reports added
 * accounts to the parent.
 */
import { Component, input, output } from '@angular/core';

import type { Currency } from '@app/domain/currencies/currency';
import { AddRecipientModalComponent } from '@app/domain/recipients/add-recipient-modal/add-recipient-modal.component';

/** An operator adds a bank account for a client. */
@Component({
  selector: 'app-add-user-account',
  imports: [AddRecipientModalComponent],
  template: `
    <app-add-recipient-modal
      [owner]="{ client: userId() }"
      [currency]="currency()"
      (added)="emitRefreshEvent.emit(true)"
    />
  `,
})
export class AddUserAccountComponent {
  /** ID of the client. */
  readonly userId = input.required<string>();
  readonly currency = input<Currency>();
  /**
   * Emits true for each added account and never false, so the event itself is the signal to
   * refresh.
   */
  readonly emitRefreshEvent = output<boolean>();
}

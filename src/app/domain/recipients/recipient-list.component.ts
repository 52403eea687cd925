import { Component, booleanAttribute, inject, input, linkedSignal, output } from '@angular/core';

import type { Recipient } from '@app/domain/wallets/recipient';
import { ToasterService } from '@app/core/notices/toaster.service';
import { AccountRowComponent } from './account-row.component';
import { awaitsReview, isStored } from './recipient.changes';

/** Accounts to choose from. Those that operators have not approved yet are refused. */
@Component({
  selector: 'app-recipient-list',
  imports: [AccountRowComponent],
  host: { role: 'radiogroup', '[attr.aria-label]': 'label()', class: 'flex flex-col gap-1' },
  template: `
    @for (account of accounts(); track account.id) {
      <app-account-row
        [account]="account"
        [active]="account.id === chosenAccount()"
        [note]="isApproved(account) ? '' : 'Not approved yet'"
        [showCountry]="showCountry()"
        [showEdit]="allowEdit() && isStored(account)"
        (chosen)="onAccountSelected(account)"
        (edited)="onEdit.emit(account)"
      />
    }
  `,
})
export class RecipientListComponent {
  readonly label = input('Recipients');
  readonly accounts = input<readonly Recipient[]>([]);
  /** The id of the chosen account. */
  readonly activeAccount = input<Recipient['id'] | null>();
  readonly showCountry = input(true, { transform: booleanAttribute });
  readonly allowEdit = input(false, { transform: booleanAttribute });
  readonly onAccountSelectedCallback = output<Recipient>();
  readonly onEdit = output<Recipient>();

  protected readonly chosenAccount = linkedSignal(() => this.activeAccount());
  private readonly toaster = inject(ToasterService);
  protected readonly isStored = isStored;

  onAccountSelected(account: Recipient): void {
    if (!this.isApproved(account))
      return this.toaster.warning('Account is not approved yet. Please select other account or connect with LumraFX.');
    this.chosenAccount.set(account.id);
    this.onAccountSelectedCallback.emit(account);
  }

  protected isApproved(account: Recipient): boolean {
    return !awaitsReview(account);
  }
}

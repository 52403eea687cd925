/*
 * Shows accounts as a group of rows and emits the one that the user chooses. A click on an
 * available account selects it at once. A click on an unavailable one first reads the account
 * again and updates the store, then either selects it or shows a warning with the reason.
 * `lastClicked` ties a slow check to its click, so an outdated answer can't change the selection.
 */
import { Component, DestroyRef, booleanAttribute, inject, input, linkedSignal, output } from '@angular/core';
import { Store } from '@ngrx/store';

import type { AccountOwner, Recipient } from '@app/domain/wallets/recipient';
import { UpdateRecipient } from '@app/domain/wallets/recipients.action';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import type { CompanySettings } from '@app/core/session/user.record';
import { AccountRowComponent } from './account-row.component';
import { isStored, unavailableReason } from './recipient.changes';

/** Accounts to choose from. Those that operators haven't approved yet are refused. */
@Component({
  selector: 'app-recipient-list',
  imports: [AccountRowComponent],
  host: { role: 'radiogroup', '[attr.aria-label]': 'label()', class: 'flex flex-col gap-1' },
  template: `
    @for (account of accounts(); track account.id) {
      <app-account-row
        [account]="account"
        [active]="account.id === selectedId()"
        [note]="unavailableReason(account, settings())?.note ?? ''"
        [showCountry]="showCountry()"
        [showEdit]="allowEdit() && isStored(account)"
        (selected)="onAccountSelected(account)"
        (edited)="onEdit.emit(account)"
      />
    }
  `,
})
export class RecipientListComponent {
  readonly label = input('Recipients');
  readonly accounts = input<readonly Recipient[]>([]);
  readonly owner = input<AccountOwner>('own');
  /** What operators have switched off for the company that pays. */
  readonly settings = input<CompanySettings>();
  /** The id of the chosen account. */
  readonly activeAccount = input<Recipient['id'] | null>();
  readonly showCountry = input(true, { transform: booleanAttribute });
  readonly allowEdit = input(false, { transform: booleanAttribute });
  readonly onAccountSelectedCallback = output<Recipient>();
  readonly onEdit = output<Recipient>();

  /**
   * Follows `activeAccount`, but a click can overwrite it. The clicked id then holds until the
   * input changes.
   */
  protected readonly selectedId = linkedSignal(() => this.activeAccount());
  private readonly wallets = inject(WalletService);
  private readonly store = inject(Store);
  private readonly toaster = inject(ToasterService);
  private readonly destroyRef = inject(DestroyRef);
  protected readonly isStored = isStored;
  protected readonly unavailableReason = unavailableReason;
  /** The last account clicked. It wins, however long a check takes. */
  private lastClicked?: Recipient['id'];

  async onAccountSelected(shown: Recipient): Promise<void> {
    this.lastClicked = shown.id;
    // Only an unavailable account costs a request. For others nothing is awaited, so the selection
    // and the output happen within the click itself.
    const account = unavailableReason(shown, this.settings()) ? await this.recheck(shown) : shown;
    // During the check, the user may have clicked another row or left the page. Emitting from a
    // destroyed component would throw.
    if (this.lastClicked !== shown.id || this.destroyRef.destroyed) return;
    // Judged again on the fresh account, since the answer before the check may no longer hold.
    const reason = unavailableReason(account, this.settings());
    if (reason) return this.toaster.warning(reason.text);
    this.selectedId.set(account.id);
    this.onAccountSelectedCallback.emit(account);
  }

  /** Operators may have approved the account since the list was loaded. */
  private async recheck(shown: Recipient): Promise<Recipient> {
    // If the account can't be read, the shown one is used, so it is refused for the reason already
    // known.
    const current = await this.wallets.getAccount(shown.id, this.owner()).catch(() => undefined);
    if (current) this.store.dispatch(UpdateRecipient(current));
    return current ?? shown;
  }
}

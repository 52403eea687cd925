/*
 * Lets the payer search, page through and add bank accounts in one currency, and emits the one
 * that is picked. The list state lives in the RecipientActions object, which the template reads
 * directly; the constructor feeds it the search text, the entity type and the currency. A pick
 * goes through setRecipientAccount, which first reserves usage of the plan unless
 * hasManageTeamAccess is set, and emits only if that worked. The latest reservation is remembered,
 * so that the next one can name it as the usage to replace.
 */
import { Component, effect, inject, input, output, signal, untracked } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { Store } from '@ngrx/store';

import { RecipientActions } from '@app/shared/components/recipients/recipient.actions';
import { RecipientListComponent } from '@app/shared/components/recipients/recipient-list.component';
import type { IBankAccount } from '@app/shared/models/bank.account';
import type { Currency } from '@app/shared/models/currency';
import type { UsageClaim } from '@app/shared/models/wallet';
import { LoaderService } from '@app/shared/services/loader.service';
import { RecipientModalService } from '@app/shared/services/recipient.modal.service';
import { ToasterService } from '@app/shared/services/toaster.service';
import { WalletService } from '@app/shared/services/wallet.service';
import { messageOf } from '@app/shared/utilities/failure';
import { oneAtATime } from '@app/shared/utilities/one.at.a.time';
import { onSearch } from '@app/shared/utilities/paged.list';
import { getCompanyId } from '@app/store/index.selector';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPaginationComponent } from '@brio/pagination.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';

/** An account with the usage of the plan that is reserved for a payment to it. */
export interface ClaimedAccount extends IBankAccount {
  claimResponse?: UsageClaim;
}

/** Chooses a bank account in a currency: a recipient's, or one of the company's own. */
@Component({
  selector: 'v-to-external-account',
  imports: [
    BrioButtonComponent,
    BrioInputComponent,
    BrioPaginationComponent,
    BrioSkeletonComponent,
    BrioStateComponent,
    RecipientListComponent,
  ],
  host: { class: 'flex flex-col gap-4' },
  template: `
    <div class="flex gap-2">
      <br-input
        class="flex-1"
        hideLabel
        label="Search accounts"
        type="search"
        placeholder="Name or account number"
        [(value)]="searchQuery"
      />
      <br-button variant="secondary" icon="add" label="Add" (onClick)="add()" />
    </div>
    @if (actions.failed()) {
      <br-state
        heading="The accounts did not load"
        text="Check your connection, then try again."
        action="Try again"
        (onAction)="refresh()"
      />
    } @else if (actions.loading() && !recipients().length) {
      <br-skeleton class="h-14" />
      <br-skeleton class="h-14" />
    } @else if (recipients().length) {
      <app-recipient-list
        [accounts]="recipients()"
        [activeAccount]="recipientId()"
        (onAccountSelectedCallback)="setRecipientAccount($event)"
      />
      @if (actions.total! > actions.pageSize) {
        <br-pagination
          label="Pages of accounts"
          [page]="actions.page"
          [pageSize]="actions.pageSize"
          [total]="actions.total!"
          (pageChange)="actions.setPage($event)"
        />
      }
    } @else {
      <br-state
        heading="No account in {{ currency()?.currencyName }}"
        text="Add the bank account that the money goes to."
      />
    }
  `,
})
export class ToExternalAccountComponent {
  /** "account" for the company's own accounts; everything else lists recipients. */
  readonly entityType = input<string>();
  readonly currency = input<Currency>();
  /** With it, payments are approved by colleagues and need no reserved usage. */
  readonly hasManageTeamAccess = input(false);
  readonly onRecipientSelected = output<ClaimedAccount>();

  private readonly wallets = inject(WalletService);
  private readonly toaster = inject(ToasterService);
  private readonly companyId = inject(Store).selectSignal(getCompanyId);
  /**
   * Keeps reservations from running side by side, because each one has to name the one before it.
   */
  private readonly reservation = oneAtATime();

  protected readonly actions = new RecipientActions(this.wallets, inject(LoaderService), inject(RecipientModalService));
  /**
   * With requireSync, toSignal throws unless the stream emits on subscription. In return the
   * signal never starts as undefined, and the template can read its length at once.
   */
  protected readonly recipients = toSignal(this.actions.recipientsOutputStream, { requireSync: true });
  protected readonly recipientId = signal<IBankAccount['id'] | null>(null);
  protected readonly searchQuery = signal('');
  /**
   * Outlives a change of currency or entity type: the effect clears recipientId but not this, so
   * the next reservation still replaces the last one.
   */
  private claimResponse?: UsageClaim;

  constructor() {
    onSearch(this.searchQuery, (text) => this.actions.setSearchQuery(text));
    // Runs once after the inputs are set, and again when the entity type or the currency changes.
    // Both filters are set before the restart, so that the list starts over with the new values.
    effect(() => {
      this.actions.setEntityType(this.entityType());
      this.actions.setCurrencyTo(this.currency()?.id ?? null);
      // Signals that are read in here must not become dependencies of the effect, or a change in
      // the list's own state could clear the choice and restart the list.
      untracked(() => {
        this.recipientId.set(null);
        this.actions.restart();
      });
    });
  }

  refresh(): void {
    this.actions.refresh();
  }

  /** Hands the account over once everything that a payment to it needs is there. */
  protected async setRecipientAccount(account: IBankAccount): Promise<void> {
    // With team access the account is passed on as it is, without a claimResponse. Otherwise
    // undefined means that no usage was reserved.
    const claimed = this.hasManageTeamAccess() ? account : await this.reserveClaimForWalletOut(account);
    // A failed reservation also removes the highlight: after a good pick of account 1, a failing
    // pick of account 2 leaves recipientId at null and emits nothing.
    this.recipientId.set(claimed ? account.id : null);
    if (claimed) this.onRecipientSelected.emit(claimed);
  }

  /** Reserves usage of the plan in place of what was reserved before; gives nothing when it fails. */
  async reserveClaimForWalletOut(account: IBankAccount): Promise<ClaimedAccount | undefined> {
    let claimed: ClaimedAccount | undefined;
    await this.reservation.run(async () => {
      try {
        // The first request sends undefined as the existing id. If a request fails, the assignment
        // is skipped and the older reservation stays, so the next attempt names that one again.
        this.claimResponse = await this.wallets.reserveClaimForWalletOut({
          companyId: this.companyId()!,
          currency: account.currency!.currencyName!,
          destinationCountry: account.country!,
          existingUsage: { id: this.claimResponse?.usage?.insertedUsage?.id },
        });
        // Copies the account, so that the object in the list doesn't get the claim attached.
        claimed = { ...account, claimResponse: this.claimResponse };
      } catch (failure) {
        // The failure ends here as a message. Callers don't need a catch, only a check for
        // undefined.
        this.toaster.error(messageOf(failure, 'Failed to reserve claim. Please try again.'));
      }
    });
    return claimed;
  }

  protected add(): void {
    // The callback reloads the list after the account has been added, since the list is not
    // changed here directly.
    this.actions.addRecipient({ currency: this.currency(), callback: () => this.actions.refresh() });
  }
}

/*
 * Shows the accounts from its host ten at a time, narrowed by the search text. A change to the
 * accounts or the text gives a new list of matches, which puts the page back to 1, and the visible
 * rows are cut from both. When nothing matches, the template tells apart a failed load, a load
 * still under way and an empty result. A choice is only emitted, so the host has to pass it back
 * as activeAccount, while editing opens a panel through RecipientModalService.
 */
import { Component, booleanAttribute, computed, inject, input, linkedSignal, output, signal } from '@angular/core';

import { BrioButtonComponent } from '@brio/button.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPaginationComponent } from '@brio/pagination.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import type { AccountOwner, Recipient } from '@app/domain/wallets/recipient';
import { unavailableReason } from './recipient.changes';
import { RecipientModalService } from './recipient.modal.service';
import { AccountUtils } from './account.utils';
import { AccountRowComponent } from './account-row.component';

/** Lets the user choose one of the bank accounts that the host component provides. The host also adds new ones. */
@Component({
  selector: 'app-accounts-list',
  imports: [
    AccountRowComponent,
    BrioButtonComponent,
    BrioInputComponent,
    BrioPaginationComponent,
    BrioSkeletonComponent,
    BrioStateComponent,
  ],
  host: { class: 'flex flex-col gap-4' },
  template: `
    <div class="flex flex-wrap items-center justify-end gap-3">
      @if (showSearchBar()) {
        <br-input
          hideLabel
          type="search"
          class="min-w-40 flex-1"
          placeholder="Search"
          [label]="'Search ' + accountLabel() + 's'"
          [(value)]="searchText"
        />
      }
      <br-button
        variant="secondary"
        icon="add"
        [label]="'Add ' + accountLabel()"
        (onClick)="onAddAccountCallback.emit()"
      />
    </div>
    @if (matchingAccounts().length) {
      <div role="radiogroup" class="flex flex-col gap-1" [attr.aria-label]="accountLabel()">
        @for (account of rows(); track account.id) {
          <app-account-row
            [account]="account"
            [active]="account.id === activeAccount()"
            [note]="(isAdmin() && unavailableReason(account)?.note) || ''"
            [showCountry]="showCountry()"
            [showEdit]="showEditButton()"
            (selected)="onAccountSelected(account.id)"
            (edited)="showEditModal(account)"
          />
        }
      </div>
      <br-pagination
        [label]="'Pages of ' + accountLabel() + 's'"
        [page]="page()"
        [total]="matchingAccounts().length"
        (pageChange)="onPageChange({ page: $event })"
      />
    } @else if (failed(); as reason) {
      <br-state kind="failed" [heading]="title() + ' did not load'" [text]="reason" (action)="retry.emit()" />
    } @else if (!accounts()) {
      <br-skeleton rows="3" />
    } @else {
      <br-state
        [heading]="emptyHeading()"
        [filtered]="!!searchText()"
        [text]="'Add one' + (currency() ? ' in ' + currency() : '') + ' to choose it here.'"
        (action)="searchText.set('')"
      />
    }
  `,
})
export class AccountsListComponent {
  /** `undefined` until the first response. */
  readonly accounts = input<readonly Recipient[]>();
  /** Why the accounts didn't load. */
  readonly failed = input('');
  /** The currency code, if only accounts in one currency are listed. */
  readonly currency = input<string>();
  /**
   * Goes unchanged to the edit panel; the list itself doesn't filter by it.
   */
  readonly owner = input.required<AccountOwner>();
  /** The id of the chosen account. */
  readonly activeAccount = input<Recipient['id'] | null>();
  /** What an account is called on screen, in the singular. */
  readonly accountTerminology = input<string>();
  readonly showSearchBar = input(false, { transform: booleanAttribute });
  readonly showCountry = input(true, { transform: booleanAttribute });
  readonly showEditButton = input(false, { transform: booleanAttribute });
  /** Operators also see which accounts aren't approved. */
  readonly isAdmin = input(false, { transform: booleanAttribute });
  readonly onAccountSelectedCallback = output<{ id: Recipient['id'] }>();
  readonly onAddAccountCallback = output<void>();
  /**
   * Emitted when the user turns a page, not when a new search or list puts the page back to 1.
   */
  readonly emitPageChangeEvent = output<{ page: number }>();
  readonly retry = output<void>();

  protected readonly accountLabel = computed(() => this.accountTerminology()?.toLowerCase() || 'account');
  /**
   * 'recipient' becomes 'Recipients'. The plural is a plain s, so a term has to form its plural
   * that way.
   */
  protected readonly title = computed(
    () => `${this.accountLabel().charAt(0).toUpperCase()}${this.accountLabel().slice(1)}s`,
  );
  /**
   * The currency is named only while there's no search text: with EUR, 'No accounts in EUR',
   * otherwise 'No accounts yet'.
   */
  protected readonly emptyHeading = computed(() => {
    const isOfCurrency = this.currency() && !this.searchText();
    return `No ${this.accountLabel()}s${isOfCurrency ? ` in ${this.currency()}` : ' yet'}`;
  });
  protected readonly searchText = signal('');
  /**
   * A template can reach only members of its class, so the imported function needs a field here.
   */
  protected readonly unavailableReason = unavailableReason;
  /**
   * Empty search text is contained in every string, so all accounts match. Accounts that are still
   * undefined count as none here; the template checks for that case itself.
   */
  protected readonly matchingAccounts = computed(() => {
    const text = this.searchText().trim().toLowerCase();
    return (this.accounts() ?? []).filter((account) =>
      `${AccountUtils.getTitle(account)} ${account.accountNumber}`.toLowerCase().includes(text),
    );
  });
  /**
   * The filter returns a new array on each run, so this goes back to 1 even if the same accounts
   * match. Otherwise a search from page 2 with one match would show no rows.
   */
  protected readonly page = linkedSignal({ source: this.matchingAccounts, computation: () => 1 });
  /**
   * With 12 matches, page 2 takes slice(10, 20) and shows two rows. The pagination gets the total
   * but not this page size.
   */
  protected readonly rows = computed(() => this.matchingAccounts().slice((this.page() - 1) * 10, this.page() * 10));

  private readonly panels = inject(RecipientModalService);

  onAccountSelected(id: Recipient['id']): void {
    this.onAccountSelectedCallback.emit({ id });
  }

  showEditModal(account: Recipient): void {
    // The kind comes from the record and not from the list's own wording, so one list can hold
    // both kinds.
    this.panels.show({
      inEditMode: true,
      owner: this.owner(),
      account,
      entityName: account.isSelfAccount ? 'account' : 'recipient',
      hideMyAccountSetting: true,
    });
  }

  protected onPageChange(event: { page: number }): void {
    this.page.set(event.page);
    this.emitPageChangeEvent.emit(event);
  }
}

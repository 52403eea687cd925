/*
 * Shows the bank accounts it is given as a table and builds the menu of each row. Rows, loading
 * state and errors come in through inputs, while retrying and clearing filters go back out as
 * events, so the loading itself is left to the parent. Opening a row or choosing most menu entries
 * leads through this component's own BeneficiaryFilters object to a panel. The owner and the edit
 * and admin flags come from the parent too; the flags feed the rules for the menu entries. Paying
 * from a wallet has to wait for a lookup, so it handles errors and a closed page itself.
 */
import type { AccountOwner } from '@app/domain/wallets/recipient';
import { Component, DestroyRef, booleanAttribute, inject, input, output } from '@angular/core';
import { Router } from '@angular/router';
import { Store } from '@ngrx/store';

import { accountNumberText } from '@app/core/format/bank.text';
import { approvalOf, nameOf } from '@app/platform/beneficiaries/v4/account.approval';
import { fromWalletIn, paymentOptions } from '@app/domain/payments/payment.options';
import { GA_CATEGORY, GA_EVENTS, GA_LABEL } from '@app/core/analytics/ga.tracker';
import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import { RegistrationService } from '@app/domain/people/registration.service';
import { getCountries } from '@app/core/state/interface.selector';
import { BrioButtonDirective } from '@brio/button.directive';
import { BrioColumnDirective, BrioRowMenuDirective } from '@brio/column.directive';
import { BrioIconComponent } from '@brio/icon.component';
import { BrioMenuComponent, BrioMenuEntry } from '@brio/menu.component';
import { BrioStateComponent } from '@brio/state.component';
import { BrioTableComponent } from '@brio/table.component';
import { BrioTooltipDirective } from '@brio/tooltip.directive';
import { AccountEntry, BeneficiaryAccount, accountRules, allowedEntries, walletFirst } from './account.rules';
import { BeneficiaryFilters } from './beneficiary.filters';

/** A list of bank accounts, each with a menu of its actions. */
@Component({
  selector: 'app-recipient-accounts-list',
  imports: [
    BrioButtonDirective,
    BrioColumnDirective,
    BrioIconComponent,
    BrioMenuComponent,
    BrioRowMenuDirective,
    BrioStateComponent,
    BrioTableComponent,
    BrioTooltipDirective,
  ],
  host: { class: 'flex flex-1 flex-col md:min-h-0' },
  template: `
    <br-table
      flush
      class="flex-1"
      [label]="label()"
      [rows]="beneficiaryAccounts()"
      [loading]="loading()"
      [failed]="failed()"
      [filtered]="filtered()"
      (retry)="retry.emit()"
      (clearFilters)="clearFilters.emit()"
      (opened)="selectBeneficiary($event)"
    >
      <ng-template brColumn="Name" phone="title" [of]="beneficiaryAccounts()" let-row>
        <span class="block truncate font-bold">{{ nameOf(row) }}</span>
        <span class="block truncate text-sm text-ink-soft max-md:hidden">{{ row.bankName }}</span>
      </ng-template>
      <ng-template brColumn="Account" phone="note" [of]="beneficiaryAccounts()" let-row>
        {{ accountNumberText(row.accountNumber) }}
      </ng-template>
      <ng-template brColumn="Country" phone="hidden" [of]="beneficiaryAccounts()" let-row>
        {{ getCountryFromCode(row.beneficiaryCountryCode) || '-' }}
      </ng-template>
      <ng-template brColumn="Status" phone="note" [of]="beneficiaryAccounts()" let-row>
        @let approval = approvalOf(row);
        <span class="br-badge" [class]="[approval.badge, approval.notice ? '' : 'max-md:hidden']">{{
          approval.text
        }}</span>
      </ng-template>
      <ng-template brColumn="Currency" phone="end" [of]="beneficiaryAccounts()" let-row>
        <span class="font-bold">{{ row.currency?.currencyName }}</span>
      </ng-template>
      <ng-template brRowMenu [of]="beneficiaryAccounts()" let-row>
        <button
          type="button"
          brButton
          variant="icon"
          size="sm"
          [brTooltip]="'More for ' + nameOf(row)"
          [brMenu]="menuOf(row)"
        >
          <br-icon name="more_vert" />
        </button>
      </ng-template>
      <br-state
        whenEmpty
        icon="account_balance"
        [heading]="'No ' + label().toLowerCase() + ' yet'"
        text="Bank accounts that you add appear here, ready for your next payment."
      />
    </br-table>
  `,
})
export class RecipientAccountsListComponent {
  protected readonly accountNumberText = accountNumberText;
  readonly beneficiaryAccounts = input<BeneficiaryAccount[]>([]);
  /**
   * Required, so reading it before the parent has bound it throws. It is therefore read inside
   * handlers and not in field initializers.
   */
  readonly owner = input.required<AccountOwner>();
  /**
   * Editing is allowed unless the parent turns it off. With booleanAttribute, the bare attribute
   * counts as true and the text "false" as false.
   */
  readonly allowEdit = input(true, { transform: booleanAttribute });
  readonly isAdmin = input(false, { transform: booleanAttribute });
  /** What the listed accounts are called, in the plural. */
  readonly label = input('Accounts');
  readonly loading = input(false);
  readonly failed = input<string | null>(null);
  readonly filtered = input(false);
  readonly retry = output<void>();
  readonly clearFilters = output<void>();

  /**
   * Templates reach only members of the class, so the imported functions are repeated as fields.
   */
  protected readonly approvalOf = approvalOf;
  protected readonly nameOf = nameOf;
  private readonly router = inject(Router);
  private readonly analytics = inject(GoogleAnalytics);
  private readonly countries = inject(Store).selectSignal(getCountries);
  /**
   * Serves only the panels and the wallet lookup here. setEntityType isn't called on this
   * instance, so it stays on the recipients list with no client and no search. Paging, loading or
   * exporting through it would ignore what the parent shows.
   */
  private readonly beneficiaryActions = new BeneficiaryFilters();
  /**
   * One guard for the whole component, so payments started from different rows go through the same
   * one.
   */
  private readonly payment = oneAtATime();
  private readonly toaster = inject(ToasterService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly sortOptions = walletFirst();
  /**
   * The flags are read inside the callback because inputs aren't bound yet when fields are
   * initialized. Reading them directly here would fix them at their defaults, true and false.
   */
  private readonly obstacleOf = accountRules(() => ({ allowEdit: this.allowEdit(), isAdmin: this.isAdmin() }));

  constructor() {
    // Requests the country codes that getCountryFromCode looks up. Until they are in the store,
    // the Country column shows a dash.
    inject(RegistrationService).getCountryISOCodes();
  }

  protected getCountryFromCode(code?: string | null): string {
    // Each entry holds the name first and the code second. A missing or unknown code gives an
    // empty string, which the template turns into "-".
    return this.countries().find(([, countryCode]) => countryCode === code)?.[0] ?? '';
  }

  protected selectBeneficiary(account: BeneficiaryAccount): void {
    this.analytics.trackEvent(GA_CATEGORY.BENEFICIARY_OPTIONS_SIDE_PANEL, GA_EVENTS.OPEN, GA_LABEL.BENEFICIARY);
    // Passes the current values of the inputs, so the panel gets the flags as they were when the
    // row was opened.
    this.beneficiaryActions.setSelectedBeneficiary(account, this.owner(), this.allowEdit(), this.isAdmin());
  }

  /**
   * Builds the entries anew from the account on each call. The two payment entries are ordered by
   * sortOptions and come first, then the fixed entries follow, and allowedEntries applies the
   * account's rules to the whole list.
   */
  protected menuOf(account: BeneficiaryAccount): BrioMenuEntry[] {
    const { beneficiaryActions: panels } = this;
    // The fields after the spread win over fields of the same name in the shared option, so its
    // title and looks can be reused with an action for this row.
    const fromWallet: AccountEntry = {
      ...fromWalletIn(account.currency.currencyName),
      actionName: 'withdrawMoneyWallet',
      // The promise can be dropped with void because payFromWallet catches its own failures.
      action: () => void this.payFromWallet(account),
    };
    const atLumraRate: AccountEntry = {
      ...paymentOptions.atLumraRate,
      actionName: 'sendMoney',
      action: () => panels.sendMoney(account),
    };
    const entries: AccountEntry[] = [
      ...this.sortOptions(account, fromWallet, atLumraRate),
      { title: 'View details', icon: 'visibility', action: () => panels.viewDetails(account) },
      {
        title: 'Post a trade',
        icon: 'handshake',
        actionName: 'exchangeAndSendMoney',
        action: () => panels.exchangeAndSendMoney(account),
      },
      {
        title: 'View transactions',
        icon: 'receipt_long',
        actionName: 'viewTransactions',
        action: () => this.viewTransactions(),
      },
      {
        title: 'Edit',
        icon: 'edit',
        actionName: 'editAccount',
        // The owner is read when the entry is chosen, not when the menu is built.
        action: () => panels.editAccount(account, this.owner()),
      },
      {
        title: 'Delete',
        icon: 'delete',
        danger: true,
        actionName: 'deleteAccount',
        action: () => panels.deleteAccount(account, this.owner()),
      },
    ];
    // The rules see an entry only by its actionName, so that name must be one that accountRules
    // knows. "View details" carries none.
    return allowedEntries(entries, (action) => this.obstacleOf(action, account));
  }

  private async payFromWallet(account: BeneficiaryAccount): Promise<void> {
    await this.payment.run(async () => {
      try {
        // Resolves to a function that opens the payment, or to nothing if there is no wallet in
        // this currency. In that case the error message has already been shown.
        const open = await this.beneficiaryActions.payFromWallet(account);
        // The user may have left the page during the lookup. Without the check, a payment panel
        // would open over an unrelated page.
        if (open && !this.destroyRef.destroyed) open();
      } catch (failure) {
        this.toaster.error(messageOf(failure));
      }
    });
  }

  private viewTransactions(): void {
    void this.router.navigate(['/platform/transactions'], { queryParams: { tab: 'bank-accounts' } });
  }
}

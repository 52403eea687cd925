/*
 * Lists recipients' bank accounts by review state, currency and search text, and opens the panels
 * for reviewing them. The filters are signals that the loader of `list` reads when it is called,
 * so each handler first sets its signal and then restarts the list. Typed text is kept apart from
 * the search in use: searchIt() decides whether the one becomes the other. Closing the review
 * panel through its `onClosed` output loads the list again, as the account may have moved to
 * another filter.
 */
import { Component, DestroyRef, computed, inject, signal } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { OnboardingModalService } from '@app/admin/clients/onboarding.modal.service';
import { bankText } from '@app/core/format/bank.text';
import { ListPagesComponent } from '@app/core/lists/list-pages.component';
import { onSearch } from '@app/core/lists/on.search';
import { RowsPage } from '@app/core/lists/rows.page';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { TitleService } from '@app/core/pages/title.service';
import { messageOf } from '@app/core/requests/failure';
import { Company } from '@app/core/session/company';
import { getCurrencyData } from '@app/domain/currencies/currencies.selector';
import { currencyOption } from '@app/domain/currencies/currency.option';
import { AdminService } from '@app/domain/people/admin.service';
import { AccountUtils } from '@app/domain/recipients/account.utils';
import type { Recipient } from '@app/domain/wallets/recipient';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { BrioColumnDirective, BrioRowMenuDirective } from '@brio/column.directive';
import { BrioFilterComponent } from '@brio/filter.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioInputComponent } from '@brio/input.component';
import { lazy } from '@brio/lazy';
import { PanelService } from '@brio/panel.service';
import { BrioPillsComponent } from '@brio/pills.component';
import { BrioStateComponent } from '@brio/state.component';
import { BrioTableComponent } from '@brio/table.component';
import { reviewBadge, reviewName } from './review.status';

/**
 * Counted without the spaces around the text.
 */
const MIN_SEARCH_LENGTH = 3;

/** The bank accounts that clients pay to, for operators to review. */
@Component({
  selector: 'app-admin-beneficiaries',
  imports: [
    BrioColumnDirective,
    BrioFilterComponent,
    BrioIconButtonComponent,
    BrioInputComponent,
    BrioPillsComponent,
    BrioRowMenuDirective,
    BrioStateComponent,
    BrioTableComponent,
    ListPagesComponent,
  ],
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  templateUrl: './beneficiaries-admin.component.html',
})
export class BeneficiariesAdminComponent {
  private readonly admin = inject(AdminService);
  private readonly clients = inject(OnboardingModalService);
  private readonly loader = inject(LoaderService);
  private readonly panels = inject(PanelService);
  private readonly toaster = inject(ToasterService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly currencies = inject(Store).selectSignal(getCurrencyData);

  protected readonly filters = [
    { name: 'Pending', value: 'pending' },
    { name: 'Approved', value: 'approved' },
    { name: 'Rejected', value: 'rejected' },
    { name: 'All', value: 'all' },
  ];
  /**
   * Operators start with the accounts that still need a decision.
   */
  protected readonly activeFilter = signal('pending');
  protected readonly selectedCurrency = signal<number | string | null>(null);
  protected readonly text = signal('');
  /** The current search; the text in the box may be newer. */
  protected readonly searchQuery = signal('');
  /**
   * The list knows only the count for its own filter, so the other pills get no badge.
   */
  protected readonly pills = computed(() =>
    this.filters.map((filter) => ({
      ...filter,
      badge: filter.value === this.activeFilter() ? this.list.count() : undefined,
    })),
  );
  protected readonly currencyOptions = computed(() => this.currencies().map(currencyOption));
  /**
   * Passed on as a bare function, so `this` inside it is not AccountUtils when the template calls
   * it.
   */
  protected readonly setAccountName = AccountUtils.getTitle;
  protected readonly bankText = bankText;
  protected readonly reviewBadge = reviewBadge;
  protected readonly reviewName = reviewName;

  protected readonly list = new RowsPage<Recipient>((page) => {
    // Read at each load and not stored, so later pages use the current filters as well. Without a
    // currency the field is left out of the query altogether, instead of being sent as null.
    const currency = this.selectedCurrency();
    const query = { ...page, listAll: false, filter: this.activeFilter(), searchQuery: this.searchQuery() };
    return firstValueFrom(this.admin.listBeneficiary(currency ? { ...query, currency } : query));
  });

  constructor() {
    const titles = inject(TitleService);
    titles.set('Admin Beneficiaries');
    titles.setDashboardHeader('Beneficiaries');
    void inject(WalletService).getCurrencies();
    // The signals already hold their initial values here, so the first load asks for pending
    // accounts with no currency or search text.
    void this.list.load();
    onSearch(this.text, () => this.searchIt());
  }

  protected onFiltersChange(filter: string): void {
    // Has to come before restart(), whose query reads it.
    this.activeFilter.set(filter);
    void this.list.restart();
  }

  protected onChangeCurrency(id: number | string | null): void {
    this.selectedCurrency.set(id);
    void this.list.restart();
  }

  /** Text of one or two characters doesn't change the search. */
  protected searchIt(): void {
    const length = this.text().trim().length;
    // "ab" has length 2 and leaves the current search in place. An emptied box has length 0,
    // passes this check and removes the search. Text equal to the current search doesn't load
    // anything.
    if (this.text() === this.searchQuery() || (length && length < MIN_SEARCH_LENGTH)) return;
    // A box with nothing but spaces counts as empty. Otherwise the text is sent as typed,
    // including spaces at its ends.
    this.searchQuery.set(length ? this.text() : '');
    void this.list.restart();
  }

  protected clear(): void {
    this.text.set('');
    // Set together with the text, so that a searchIt() call that follows finds both equal and
    // doesn't load a second time. The one restart comes from onChangeCurrency(); the review filter
    // stays as it was.
    this.searchQuery.set('');
    this.onChangeCurrency(null);
  }

  protected selectBeneficiary(account: Recipient): void {
    this.panels.open(() => lazy(import('./options.component')).then((m) => m.OptionsComponent), {
      inputs: { account },
      outputs: { onClosed: () => void this.list.load() },
    });
  }

  protected hasClient({ userRecord }: Recipient): boolean {
    // An account without a client record, or with a client whose company was deleted, has no
    // client to go to.
    return !!userRecord?.id && !Company.isDeleted(userRecord.company?.status);
  }

  protected routeUser({ userRecord }: Recipient): void {
    // Needs a `userRecord`, so call it only for accounts that pass hasClient().
    void this.clients.showSingleClient(`${userRecord!.id}`, true);
  }

  protected async sameReferenceAccounts(account: Recipient): Promise<void> {
    this.loader.setBusy();
    try {
      // The account must have a reference, as the `!` only silences the type check.
      const { accounts } = await firstValueFrom(this.admin.getSameBeneficiary(account.reference!));
      // The operator may have left the page during the request, and the panel should not open over
      // another one. The `finally` block still ends the busy state.
      if (this.destroyRef.destroyed) return;
      const load = () => lazy(import('./same-beneficiary.component')).then((m) => m.SameBeneficiaryComponent);
      this.panels.open(load, { inputs: { account, accounts } });
    } catch (failure) {
      this.toaster.error(messageOf(failure));
    } finally {
      this.loader.unsetBusy();
    }
  }
}

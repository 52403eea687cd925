import { Component, OnInit, computed, inject, input, signal, viewChild } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { Actions, ofType } from '@ngrx/effects';
import { Store } from '@ngrx/store';

import { CorePermission } from '@app/core/permissions/core.permissions';
import { GA_CATEGORY, GA_EVENTS, GA_LABEL } from '@app/core/analytics/ga.tracker';
import { Page, UserJourney, UserSubJourney } from '@app/core/analytics/mparticle.events';
import type { UserRecord } from '@app/core/session/user.record';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { TitleService } from '@app/core/pages/title.service';
import { UserAccountsService } from '@app/domain/wallets/user.accounts.service';
import { Mparticle } from '@app/core/analytics/mparticle';
import {
  addEWallet,
  loadEWalletAccountModes,
  refreshEWalletAccountModes,
  reloadEWalletsCurrencyList,
  reloadMultiWallets,
} from '@app/domain/wallets/e-wallet.actions';
import {
  getCurrencySearch,
  getEWalletAccountModes,
  getEWalletItems,
  getTotalWallets,
} from '@app/domain/wallets/e-wallet.feature';
import { addingWallets } from '@app/domain/wallets/adding.wallets';
import { getUserProfileData } from '@app/core/session/session.selector';
import { ReportService } from '@app/domain/history/report.service';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioPill, BrioPillsComponent } from '@brio/pills.component';
import { PendingRequestComponent } from '@app/platform/e-wallets/pending-request.component';
import { WalletDetailsComponent } from './wallet-details.component';

const ACTIVE = 'account';
const PENDING = 'pending-requests';

/** A client's wallets by currency, and the pending requests. */
@Component({
  selector: 'v-user-accounts',
  imports: [
    BrioButtonComponent,
    BrioIconButtonComponent,
    BrioPillsComponent,
    PendingRequestComponent,
    WalletDetailsComponent,
  ],
  host: { class: 'flex flex-1 flex-col md:min-h-0' },
  template: `
    <div class="flex items-center gap-3 border-b border-line px-gutter py-4 max-md:py-2">
      <br-pills class="mr-auto -ml-3" label="Accounts" [options]="modeOptions()" [(value)]="selectedMode" />
      <br-icon-button label="Refresh" icon="refresh" (onClick)="refresh()" />
      @if (selectedMode() !== pending) {
        <br-icon-button label="Export" icon="download" (onClick)="export()" />
      }
      @if (canAddWallets) {
        <br-button
          class="max-md:hidden"
          variant="secondary"
          icon="add"
          label="Add wallet"
          [busy]="adding.busy()"
          (onClick)="addWallet()"
        />
      }
    </div>
    @if (selectedMode() === pending) {
      <v-pending-request />
    } @else {
      <v-wallet-details
        [mode]="selectedMode()"
        [isAdmin]="isAdmin()"
        [canEdit]="allowEdit()"
        [canAddWallets]="canAddWallets"
        (addWallet)="addWallet()"
      />
    }
  `,
})
export class UserAccountsComponent implements OnInit {
  readonly isAdmin = input(false);
  /** The client whose wallets an operator views. */
  readonly overrideUser = input<UserRecord>();
  /** Whether an operator may edit the wallets. For clients, their permission decides. */
  readonly allowEdit = input(false);

  private readonly store = inject(Store);
  private readonly accounts = inject(UserAccountsService);
  private readonly analytics = inject(GoogleAnalytics);
  private readonly reports = inject(ReportService);
  private readonly titles = inject(TitleService);
  private readonly user = this.store.selectSignal(getUserProfileData);
  protected readonly adding = addingWallets((wallets, ownerId) => this.accounts.addWallet(wallets, `${ownerId}`));
  private readonly modes = this.store.selectSignal(getEWalletAccountModes);
  private readonly searchQuery = this.store.selectSignal(getCurrencySearch);
  private readonly currencies = this.store.selectSignal(getEWalletItems);
  private readonly currencyTotal = this.store.selectSignal(getTotalWallets);

  protected readonly pending = PENDING;
  protected readonly canAddWallets = inject(AppDataService).checkIfPermissionExist(CorePermission.addWallets);
  protected readonly selectedMode = signal(inject(Router).url.includes(PENDING) ? PENDING : ACTIVE);
  private readonly requests = viewChild(PendingRequestComponent);
  protected readonly modeOptions = computed((): BrioPill<string>[] => {
    const isMissing = (name: string) => !this.modes().some(({ mode }) => mode === name);
    return [
      { name: 'All active', value: ACTIVE },
      { name: 'Local', value: 'LOCAL', disabled: isMissing('LOCAL') },
      { name: 'Global', value: 'GLOBAL', disabled: isMissing('GLOBAL') },
      { name: 'Archived', value: 'archive', disabled: isMissing('ARCHIVED') },
      { name: 'Pending requests', value: PENDING },
    ];
  });

  constructor() {
    this.store.dispatch(loadEWalletAccountModes());
    // Shows the active wallets, where the new one appears.
    inject(Actions)
      .pipe(ofType(addEWallet), takeUntilDestroyed())
      .subscribe(() => this.selectedMode.set(ACTIVE));
  }

  ngOnInit(): void {
    if (this.isAdmin()) return;
    this.titles.set('Accounts & Wallets');
    this.titles.setDashboardHeader('Accounts & Wallets');
  }

  protected refresh(): void {
    this.trackGA(GA_CATEGORY.REFRESH_WALLET);
    this.store.dispatch(refreshEWalletAccountModes());
    if (this.selectedMode() === PENDING) return void this.requests()?.load();
    this.store.dispatch(reloadEWalletsCurrencyList({ mode: this.selectedMode() }));
    this.store.dispatch(reloadMultiWallets());
  }

  protected export(): void {
    const clientId = this.isAdmin() ? this.overrideUser()?.id : null;
    // The back end only searches by one currency code. Without one, the report covers all wallets, and its panel says so.
    const [match] = this.searchQuery() && this.currencyTotal() === 1 ? this.currencies() : [];
    const search = match?.currency.currencyName ?? '';
    this.reports.request('Wallet Report', clientId, { whereQueryFilters: { search } });
  }

  protected addWallet(): void {
    this.trackGA(GA_CATEGORY.ADD_WALLET);
    void Mparticle.track(
      UserJourney.ADD_WALLET_AND_FUNDS,
      UserSubJourney.ADDING_WALLETS,
      Page.COLLECT_AND_HOLD,
      'INITIATED_ADD_WALLETS',
    );
    const owner = (this.isAdmin() && this.overrideUser()) || this.user();
    if (owner) void this.adding.addFor(owner.id);
  }

  private trackGA(category: string): void {
    this.analytics.trackEvent(category, GA_EVENTS.CLICK, GA_LABEL.E_WALLETS);
  }
}

import { DialogRef } from '@angular/cdk/dialog';
import { Component, computed, effect, inject, input, viewChild } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Store } from '@ngrx/store';
import { filter } from 'rxjs';

import { CorePermission } from '@app/core/permissions/core.permissions';
import { GA_CATEGORY, GA_EVENTS, GA_LABEL } from '@app/core/analytics/ga.tracker';
import { AvailablePartComponent } from '@app/domain/wallets/available-part.component';
import { type Wallet, WalletType } from '@app/domain/wallets/wallet';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { ToasterService } from '@app/core/notices/toaster.service';
import { UserAccountsService } from '@app/domain/wallets/user.accounts.service';
import { WalletModalService } from '@app/domain/wallets/wallet.modal.service';
import type { WorkflowName } from '@app/domain/wallets/send.workflow';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { moneyText } from '@app/core/format/amount';
import { GENERIC_ERROR, messageOf } from '@app/core/requests/failure';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { proofOfAccount } from '@app/domain/wallets/proof.of.account';
import { reloadMultiWallets, selectedWalletId } from '@app/domain/wallets/e-wallet.actions';
import {
  getSelectedWallet,
  getTotalBalanceForSelectedCurrency,
  getShownWalletsLabel,
} from '@app/domain/wallets/e-wallet.feature';
import { removeById } from '@app/core/lists/by.id';
import { BrioAmountComponent } from '@brio/amount.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioButtonDirective } from '@brio/button.directive';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioIconComponent } from '@brio/icon.component';
import { lazy } from '@brio/lazy';
import { BrioMenuComponent, BrioMenuEntry } from '@brio/menu.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { PanelService } from '@brio/panel.service';
import { BrioSplitButtonComponent } from '@brio/split-button.component';
import { BrioStateComponent } from '@brio/state.component';
import { BrioTooltipDirective } from '@brio/tooltip.directive';
import { paymentEntries } from './payment.entries';
import { WalletAccountDetailsComponent } from './wallet-account-details.component';
import { WalletTagsComponent } from '@app/domain/wallets/wallet-tags.component';
import { WeekBalanceComponent } from '@app/domain/history/week-balance.component';
import { WalletTransactionHistoryComponent } from '@app/domain/history/wallet-transaction-history.component';

/** The details of a wallet: balance, accounts, transactions and actions. */
@Component({
  selector: 'v-transaction-details',
  imports: [
    AvailablePartComponent,
    BrioAmountComponent,
    BrioButtonComponent,
    BrioButtonDirective,
    BrioIconButtonComponent,
    BrioIconComponent,
    BrioMenuComponent,
    BrioPanelComponent,
    BrioSplitButtonComponent,
    BrioStateComponent,
    BrioTooltipDirective,
    WalletAccountDetailsComponent,
    WalletTagsComponent,
    WalletTransactionHistoryComponent,
    WeekBalanceComponent,
  ],
  templateUrl: './transaction-details.component.html',
})
export class TransactionDetailsComponent {
  readonly selectedWalletId = input<Wallet['id']>();
  /** The filter of the wallet list, such as "archive". */
  readonly mode = input('account');
  readonly allowEdit = input(false);

  private readonly panel = inject(DialogRef);
  private readonly store = inject(Store);
  private readonly accounts = inject(UserAccountsService);
  private readonly panels = inject(WalletModalService);
  private readonly panelService = inject(PanelService);
  private readonly wallets = inject(WalletService);
  private readonly analytics = inject(GoogleAnalytics);
  private readonly toaster = inject(ToasterService);
  private readonly action = oneAtATime();
  private readonly showProof = proofOfAccount();

  protected readonly wallet = this.store.selectSignal(getSelectedWallet);
  protected readonly shownWalletsLabel = this.store.selectSignal(getShownWalletsLabel);
  protected readonly totalBalance = this.store.selectSignal(getTotalBalanceForSelectedCurrency);
  protected readonly canAddFunds = inject(AppDataService).checkIfPermissionExist(CorePermission.addFunds);
  protected readonly heading = computed(() =>
    this.wallet()?.walletAccounts?.length ? 'Account details' : 'Wallet details',
  );
  protected readonly moneyText = moneyText;
  protected readonly payments = paymentEntries((name, field) => this.open(name, field));
  private readonly chart = viewChild(WeekBalanceComponent);
  private readonly statement = viewChild(WalletTransactionHistoryComponent);

  protected readonly actions = computed((): BrioMenuEntry[] => {
    const wallet = this.wallet();
    if (!wallet) return [];
    const isLinked = !!wallet.walletAccounts?.length;
    const canChange = this.allowEdit() && this.mode() !== 'archive';
    return [
      { title: 'Locked amounts', icon: 'lock', action: () => this.showLocked(wallet.id) },
      ...(isLinked
        ? [{ title: 'Proof of account', icon: 'description' as const, action: () => void this.showProof(wallet.id) }]
        : []),
      ...(canChange && this.isIdMatch()
        ? [
            {
              title: 'Request account',
              icon: 'account_balance' as const,
              action: () => void this.requestAccount(wallet),
            },
          ]
        : []),
      ...(canChange
        ? [
            { title: 'Rename', icon: 'edit' as const, action: () => this.editLabel(wallet) },
            {
              title: 'Archive wallet',
              icon: 'archive' as const,
              danger: true,
              action: () => this.deleteWallet(wallet),
            },
          ]
        : []),
    ];
  });

  constructor() {
    effect(() => {
      const id = this.selectedWalletId();
      if (id) this.store.dispatch(selectedWalletId({ selectedWalletId: id }));
    });
    this.panels.closeParentModal.pipe(filter(Boolean), takeUntilDestroyed()).subscribe(() => this.panel.close());
  }

  protected refresh(): void {
    this.store.dispatch(reloadMultiWallets());
    void this.chart()?.load();
    this.statement()?.load();
  }

  protected isFxBalance(): boolean {
    return this.wallet()?.type === WalletType.FX_BALANCE;
  }

  protected openAddFundsModal(): void {
    this.accounts.addMoney({ activeWallet: this.wallet() });
  }

  protected showLocked(walletId: number): void {
    const load = () =>
      lazy(import('@app/domain/accounts/operators/locked-statement.component')).then((m) => m.LockedStatementComponent);
    this.panelService.open(load, { inputs: { walletId }, size: 'md' });
  }

  private isIdMatch(): boolean {
    return this.accounts.ibanWallet.some(({ id }) => id === this.wallet()?.id);
  }

  private open(name: WorkflowName, field: 'currency' | 'currencyFrom'): void {
    const wallet = this.wallet()!;
    this.panels.sendMoneyV4({ name, [field]: wallet.currency.currencyName, fromWallet: true, wallet });
  }

  private requestAccount(wallet: Wallet): Promise<void> {
    this.trackGA(GA_CATEGORY.GET_VIRTUAL_ACCOUNT);
    return this.action.run(async () => {
      try {
        await this.wallets.requestToLinkAccount([wallet.id]);
        this.accounts.ibanWallet = removeById(this.accounts.ibanWallet, wallet.id);
        this.toaster.success('Your requested accounts will be created soon.');
        this.panel.close();
      } catch (failure) {
        this.toaster.error(messageOf(failure, GENERIC_ERROR));
      }
    });
  }

  private editLabel(wallet: Wallet): void {
    this.trackGA(GA_CATEGORY.ADD_WALLET);
    this.accounts.editLabel(wallet, this.allowEdit());
  }

  private deleteWallet(wallet: Wallet): void {
    this.trackGA(GA_CATEGORY.ADD_WALLET);
    this.accounts.deleteWallet(wallet, this.allowEdit());
    this.panel.close();
  }

  private trackGA(category: string): void {
    this.analytics.trackEvent(category, GA_EVENTS.CLICK, GA_LABEL.E_WALLETS);
  }
}

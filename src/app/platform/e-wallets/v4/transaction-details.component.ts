import { DialogRef } from '@angular/cdk/dialog';
import { Component, computed, effect, inject, input, signal, untracked, viewChild } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Store } from '@ngrx/store';
import { millisecondsInDay } from 'date-fns/constants';
import { filter, firstValueFrom } from 'rxjs';

import { CorePermission } from '@app/core/permissions/core.permissions';
import { GA_CATEGORY, GA_EVENTS, GA_LABEL } from '@app/core/analytics/ga.tracker';
import { type Wallet, WalletType } from '@app/domain/wallets/wallet';
import { FormatDatePipe } from '@app/core/format/format-date.pipe';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { TransactionHistoryService } from '@app/domain/history/transaction-history.service';
import { UserAccountsService } from '@app/domain/wallets/user.accounts.service';
import { WalletModalService } from '@app/domain/wallets/wallet.modal.service';
import type { WorkflowName } from '@app/domain/wallets/send.workflow';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { moneyText, readAmount } from '@app/core/format/amount';
import { SORRY, messageOf } from '@app/core/requests/failure';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { reloadMultiWallets, selectedWalletId } from '@app/domain/wallets/e-wallet.actions';
import { onMoneyMoved } from '@app/domain/wallets/money.moved';
import { getSelectedWallet, getTotalBalanceForSelectedCurrency } from '@app/domain/wallets/e-wallet.feature';
import { BrioAmountComponent } from '@brio/amount.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioButtonDirective } from '@brio/button.directive';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioIconComponent } from '@brio/icon.component';
import { BrioLineChartComponent } from '@brio/line-chart.component';
import { BrioMenuComponent, BrioMenuEntry } from '@brio/menu.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioSplitButtonComponent } from '@brio/split-button.component';
import { BrioStateComponent } from '@brio/state.component';
import { BrioTooltipDirective } from '@brio/tooltip.directive';
import { paymentEntries } from './payment.entries';
import { WalletAccountDetailsComponent } from './wallet-account-details.component';
import { WalletTagsComponent } from './wallet-tags.component';
import { WalletTransactionHistoryComponent } from './wallet-transaction-history.component';

interface BalancePoint {
  date: Date;
  balance: number;
}

/** One wallet: what it holds, where it takes payments, what has moved, and what can be done with it. */
@Component({
  selector: 'v-transaction-details',
  imports: [
    BrioAmountComponent,
    BrioButtonComponent,
    BrioButtonDirective,
    BrioIconButtonComponent,
    BrioIconComponent,
    BrioLineChartComponent,
    BrioMenuComponent,
    BrioPanelComponent,
    BrioSplitButtonComponent,
    BrioStateComponent,
    BrioTooltipDirective,
    WalletAccountDetailsComponent,
    WalletTagsComponent,
    WalletTransactionHistoryComponent,
  ],
  templateUrl: './transaction-details.component.html',
})
export class TransactionDetailsComponent {
  readonly selectedWalletId = input<Wallet['id']>();
  /** The kind of wallets that the list shows. */
  readonly mode = input('account');
  readonly allowEdit = input(false);

  private readonly panel = inject(DialogRef);
  private readonly store = inject(Store);
  private readonly accounts = inject(UserAccountsService);
  private readonly panels = inject(WalletModalService);
  private readonly wallets = inject(WalletService);
  private readonly history = inject(TransactionHistoryService);
  private readonly analytics = inject(GoogleAnalytics);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private readonly action = oneAtATime();

  protected readonly wallet = this.store.selectSignal(getSelectedWallet);
  protected readonly totalBalance = this.store.selectSignal(getTotalBalanceForSelectedCurrency);
  protected readonly mayAddFunds = inject(AppDataService).checkIfPermissionExist(CorePermission.addFunds);
  protected readonly heading = computed(() =>
    this.wallet()?.walletAccounts?.length ? 'Account details' : 'Wallet details',
  );
  protected readonly balances = signal<BalancePoint[]>([]);
  protected readonly chart = computed(() => ({
    labels: this.balances().map(({ date }) => new FormatDatePipe().transform(date)),
    series: [{ name: 'Updated balance', values: this.balances().map(({ balance }) => balance) }],
  }));
  protected readonly money = (value: number) => moneyText('', value);
  protected readonly moneyText = moneyText;
  protected readonly payments = paymentEntries((name, field) => this.open(name, field));
  private readonly statement = viewChild(WalletTransactionHistoryComponent);
  private latest = 0;

  protected readonly actions = computed((): BrioMenuEntry[] => {
    const wallet = this.wallet();
    if (!wallet) return [];
    const isLinked = !!wallet.walletAccounts?.length;
    const mayChange = this.allowEdit() && this.mode() !== 'archive';
    return [
      ...(isLinked
        ? [{ title: 'Proof of account', icon: 'description' as const, action: () => void this.getProofOfAccount() }]
        : []),
      ...(mayChange && !isLinked && this.isIdMatch()
        ? [
            {
              title: 'Request account',
              icon: 'account_balance' as const,
              action: () => void this.requestAccount(wallet),
            },
          ]
        : []),
      ...(mayChange
        ? [
            { title: 'Rename', icon: 'edit' as const, action: () => this.editLabel(wallet) },
            { title: 'Archive wallet', icon: 'delete' as const, danger: true, action: () => this.deleteWallet(wallet) },
          ]
        : []),
    ];
  });

  constructor() {
    effect(() => {
      const id = this.selectedWalletId();
      if (id) this.store.dispatch(selectedWalletId({ selectedWalletId: id }));
    });
    const shown = computed(() => this.wallet()?.id);
    effect(() => {
      shown();
      untracked(() => void this.loadBalancesForPastWeek());
    });
    onMoneyMoved(() => void this.loadBalancesForPastWeek());
    this.panels.closeParentModal.pipe(filter(Boolean), takeUntilDestroyed()).subscribe(() => this.panel.close());
  }

  protected refresh(): void {
    this.store.dispatch(reloadMultiWallets());
    void this.loadBalancesForPastWeek();
    this.statement()?.load();
  }

  protected isFxBalance(): boolean {
    return this.wallet()?.type === WalletType.FX_BALANCE;
  }

  protected openAddFundsModal(): void {
    this.accounts.addMoney({ activeWallet: this.wallet() });
  }

  /** The seven days until now. Without one of them, the others would mislead. */
  private async loadBalancesForPastWeek(): Promise<void> {
    const wallet = this.wallet();
    if (!wallet) return;
    const number = ++this.latest;
    const { id, companyId } = wallet;
    const now = Date.now();
    const points = Array.from({ length: 7 }, (_, index) => ({
      date: new Date(now - (6 - index) * millisecondsInDay),
      balance: 0,
    }));
    this.loader.setBusy();
    try {
      const answers = await Promise.all(
        points.map(({ date }) =>
          firstValueFrom(this.history.getWalletBalancesByDate(id, { companyId, asOf: `${date}` })),
        ),
      );
      points.forEach((point, index) => (point.balance = readAmount(answers[index].balance) || 0));
    } catch (failure) {
      this.toaster.error(messageOf(failure, 'Some error occured. Please try again.'));
    } finally {
      this.loader.unsetBusy();
    }
    if (number === this.latest) this.balances.set(points);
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
        this.toaster.success('Your requested accounts will be created soon.');
        this.panel.close();
      } catch (failure) {
        this.toaster.error(messageOf(failure, SORRY));
      }
    });
  }

  private getProofOfAccount(): Promise<void> {
    return this.action.run(async () => {
      try {
        const { response } = await this.wallets.getProofOfAccount(this.wallet()!.id);
        window.open(response.link, '_blank', 'noopener');
      } catch (failure) {
        const text = 'Some error occurred while downloading proof of accounts. Please try again.';
        this.toaster.error(messageOf(failure, text));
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

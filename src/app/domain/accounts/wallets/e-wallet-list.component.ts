import { Component, booleanAttribute, inject, input, output, signal } from '@angular/core';

import { GA_CATEGORY, GA_EVENTS, GA_LABEL } from '@app/core/analytics/ga.tracker';
import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { moneyText } from '@app/core/format/amount';
import { ToasterService } from '@app/core/notices/toaster.service';
import { GENERIC_ERROR, messageOf } from '@app/core/requests/failure';
import { TransactionHistoryService } from '@app/domain/history/transaction-history.service';
import { paymentOptions } from '@app/domain/payments/payment.options';
import { onMoneyMoved } from '@app/domain/wallets/money.moved';
import { type Wallet, WalletType } from '@app/domain/wallets/wallet';
import { accountOfWallet, nameOfWallet } from '@app/domain/wallets/wallet-dropdown-label.component';
import { WalletTagsComponent } from '@app/domain/wallets/wallet-tags.component';
import { BrioAmountComponent } from '@brio/amount.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioButtonDirective } from '@brio/button.directive';
import { BrioColumnDirective, BrioRowMenuDirective } from '@brio/column.directive';
import { BrioIconComponent } from '@brio/icon.component';
import { BrioMenuComponent, BrioMenuEntry } from '@brio/menu.component';
import { BrioTableComponent } from '@brio/table.component';
import { BrioTooltipDirective } from '@brio/tooltip.directive';
import type { EWalletFilters } from './e-wallet.filters';
import { walletPermissions } from './wallet.rules';

/** Wallets with their balances and a menu of actions. */
@Component({
  selector: 'app-e-wallet-list',
  imports: [
    BrioAmountComponent,
    BrioButtonComponent,
    BrioButtonDirective,
    BrioColumnDirective,
    BrioIconComponent,
    BrioMenuComponent,
    BrioRowMenuDirective,
    BrioTableComponent,
    BrioTooltipDirective,
    WalletTagsComponent,
  ],
  host: { class: 'flex flex-1 flex-col md:min-h-0' },
  template: `
    <br-table
      flush
      class="flex-1"
      label="Wallets"
      [rows]="wallets()"
      [loading]="loading()"
      [failed]="failed()"
      [filtered]="filtered()"
      (retry)="retry.emit()"
      (clearFilters)="clearFilters.emit()"
      (opened)="selectedEWalletEvent.emit($event)"
    >
      <ng-template brColumn="Wallet" phone="title" [of]="wallets()" let-row>
        <span class="block truncate font-bold">{{ nameOfWallet(row) }}</span>
        <span class="block truncate text-sm text-ink-soft max-md:hidden">{{ row.reference }}</span>
      </ng-template>
      <ng-template brColumn="Type" phone="note" [of]="wallets()" let-row><v-wallet-tags [wallet]="row" /></ng-template>
      <ng-template brColumn="Account" phone="hidden" [of]="wallets()" let-row>
        <span class="text-ink-soft">{{ row.walletAccounts?.length ? accountOf(row) : '-' }}</span>
      </ng-template>
      <ng-template brColumn="Balance" align="amount" [of]="wallets()" let-row>
        @if (balanceOf(row); as balance) {
          <br-amount [text]="moneyText('', balance)" [code]="row.currency.currencyName" />
        } @else {
          <br-button
            size="sm"
            variant="secondary"
            label="Show balance"
            [busy]="loadingIds().has(row.id)"
            (onClick)="loadBalance(row)"
          />
        }
      </ng-template>
      <ng-template brRowMenu [of]="wallets()" let-row>
        <button
          type="button"
          brButton
          variant="icon"
          size="sm"
          [brTooltip]="'More for ' + nameOfWallet(row)"
          [brMenu]="menuOf(row)"
        >
          <br-icon name="more_vert" />
        </button>
      </ng-template>
      <ng-content select="[whenEmpty]" ngProjectAs="[whenEmpty]" />
    </br-table>
  `,
})
export class EWalletListComponent {
  /** `undefined` until the first response. */
  readonly wallets = input.required<readonly Wallet[] | undefined>();
  readonly filters = input.required<EWalletFilters>();
  readonly isAdmin = input(false, { transform: booleanAttribute });
  readonly allowEdit = input(false, { transform: booleanAttribute });
  readonly loading = input(false);
  readonly failed = input<string | null>(null);
  readonly filtered = input(false);
  readonly retry = output();
  readonly clearFilters = output();
  readonly selectedEWalletEvent = output<Wallet>();

  private readonly history = inject(TransactionHistoryService);
  private readonly toaster = inject(ToasterService);
  private readonly analytics = inject(GoogleAnalytics);
  private readonly permissions = walletPermissions();
  protected readonly accountOf = accountOfWallet;

  /** Balances missing from the list and loaded on demand, by wallet ID. */
  private readonly loadedBalances = signal<Record<string, string>>({});
  protected readonly loadingIds = signal<ReadonlySet<number>>(new Set());
  protected readonly moneyText = moneyText;
  protected readonly nameOfWallet = nameOfWallet;

  constructor() {
    onMoneyMoved(() => this.loadedBalances.set({}));
  }

  protected balanceOf({ id, ledgerBalance }: Wallet): string {
    return `${ledgerBalance ?? ''}`.trim() || (this.loadedBalances()[id] ?? '');
  }

  protected async loadBalance({ id, companyId }: Wallet): Promise<void> {
    this.loadingIds.update((ids) => new Set([...ids, id]));
    try {
      const { balance } = await this.history.getWalletBalances(id, { companyId });
      if (balance !== undefined && balance !== null)
        this.loadedBalances.update((balances) => ({ ...balances, [id]: `${balance}` }));
    } catch (failure) {
      this.toaster.error(messageOf(failure, GENERIC_ERROR));
    } finally {
      this.loadingIds.update((ids) => new Set([...ids].filter((other) => other !== id)));
    }
  }

  protected menuOf(wallet: Wallet): BrioMenuEntry[] {
    const [filters, permissions] = [this.filters(), this.permissions()];
    const isOwner = !this.isAdmin();
    const canEdit = this.allowEdit();
    // Money in an FX balance can only go to the client's own accounts.
    const paysOwnAccountsOnly = wallet.type === WalletType.FX_BALANCE;
    const entries: (BrioMenuEntry & { isAvailable: boolean })[] = [
      {
        title: 'Transactions',
        icon: 'receipt_long',
        isAvailable: isOwner && permissions.seeTransactions,
        action: () => filters.manageTransactions(wallet),
      },
      {
        title: `${wallet.currency.currencyName} statement`,
        icon: 'download',
        isAvailable: permissions.seeTransactions,
        action: () => filters.downloadStatement(wallet),
      },
      {
        title: 'Add money',
        icon: 'add',
        isAvailable: isOwner && permissions.addMoney,
        action: () => filters.addMoneyToWallet(wallet),
      },
      {
        ...paymentOptions.fromWallet,
        text: paysOwnAccountsOnly ? 'To your bank account' : 'To your bank account or a recipient',
        isAvailable: isOwner && permissions.payAccounts,
        ...permissions.entryState.payAccounts,
        action: () => filters.withdrawMoney(wallet),
      },
      {
        title: 'Pay another business',
        icon: 'domain',
        isAvailable: isOwner && permissions.payBusinesses && !paysOwnAccountsOnly,
        ...permissions.entryState.payBusinesses,
        action: () => filters.transferMoneyFromWallet(wallet),
      },
      {
        ...paymentOptions.atLumraRate,
        isAvailable: isOwner && permissions.payAccounts && permissions.convert && !paysOwnAccountsOnly,
        action: () => filters.sendMoney(wallet, 'bank'),
        ...permissions.entryState.payAccounts,
      },
      {
        title: 'Convert into another wallet',
        icon: 'account_balance_wallet',
        isAvailable: isOwner && permissions.convert,
        action: () => filters.sendMoney(wallet, 'wallet'),
      },
      {
        title: 'Convert at your own rate',
        icon: 'schedule',
        isAvailable: isOwner && permissions.trade,
        action: () => filters.convertMoney(wallet),
      },
      { title: 'Rename', icon: 'edit', isAvailable: canEdit, action: () => filters.editLabel(wallet) },
      {
        title: 'Archive wallet',
        icon: 'archive',
        danger: true,
        isAvailable: canEdit,
        action: () => this.deleteWallet(wallet),
      },
    ];
    return entries.filter(({ isAvailable }) => isAvailable);
  }

  private deleteWallet(wallet: Wallet): void {
    this.analytics.trackEvent(GA_CATEGORY.ADD_WALLET, GA_EVENTS.CLICK, GA_LABEL.E_WALLETS);
    this.filters().deleteWallet(wallet, this.allowEdit());
  }
}

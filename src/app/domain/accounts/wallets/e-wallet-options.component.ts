import { DialogRef } from '@angular/cdk/dialog';
import { Component, OnInit, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { lazy } from '@brio/lazy';
import { PanelService } from '@brio/panel.service';
import { GA_CATEGORY, GA_EVENTS, GA_LABEL } from '@app/core/analytics/ga.tracker';
import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { moneyText } from '@app/core/format/amount';
import { accountNumberText } from '@app/core/format/bank.text';
import { isSameId } from '@app/core/lists/by.id';
import { ToasterService } from '@app/core/notices/toaster.service';
import { ConfirmationModalService } from '@app/core/panels/confirmation.modal.service';
import { GENERIC_ERROR, messageOf } from '@app/core/requests/failure';
import { onceOnly } from '@app/core/requests/once.only';
import { TransactionHistoryService } from '@app/domain/history/transaction-history.service';
import { paymentOptions } from '@app/domain/payments/payment.options';
import { EAdminActionEntity } from '@app/domain/people/admin.action.request';
import { getActiveUserObject } from '@app/domain/people/clients.state';
import { OperationsModalService } from '@app/domain/people/operations.modal.service';
import { AvailablePartComponent } from '@app/domain/wallets/available-part.component';
import { updateEWallet } from '@app/domain/wallets/e-wallet.actions';
import { onMoneyMoved } from '@app/domain/wallets/money.moved';
import { proofOfAccount } from '@app/domain/wallets/proof.of.account';
import type { WorkflowName } from '@app/domain/wallets/send.workflow';
import { type AccountMode, type Wallet, WalletType } from '@app/domain/wallets/wallet';
import { nameOfWallet } from '@app/domain/wallets/wallet-dropdown-label.component';
import { WalletModalService } from '@app/domain/wallets/wallet.modal.service';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { WalletTagsComponent } from '@app/domain/wallets/wallet-tags.component';
import { BrioAccordionComponent } from '@brio/accordion.component';
import { BrioAccordionItemComponent } from '@brio/accordion-item.component';
import { BrioAmountComponent } from '@brio/amount.component';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioButtonDirective } from '@brio/button.directive';
import { BrioIconComponent } from '@brio/icon.component';
import { BrioMenuComponent, BrioMenuEntry } from '@brio/menu.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioTooltipDirective } from '@brio/tooltip.directive';
import { ActionListComponent, type ListedAction } from '../action-list.component';
import { AccountOverviewComponent } from './account-overview.component';
import { clientFreezes } from './client.freezes';
import { EWalletFilters } from './e-wallet.filters';
import { TransactionsComponent } from './transactions.component';
import {
  accountOfMode,
  closableAccountModes,
  canHaveAccounts,
  canLinkAccount,
  walletPermissions,
} from './wallet.rules';

type WithAvailability<Entry> = Entry & { isAvailable: boolean };
const onlyAvailable = <Entry extends object>(entries: WithAvailability<Entry>[]): Entry[] =>
  entries.filter(({ isAvailable }) => isAvailable);
const accountLabels: Record<AccountMode, string> = { LOCAL: 'local account', INTERNATIONAL: 'global account' };

/** A wallet with its balance, bank accounts, transactions and actions. */
@Component({
  selector: 'app-e-wallet-options',
  imports: [
    AccountOverviewComponent,
    ActionListComponent,
    AvailablePartComponent,
    BrioBannerComponent,
    BrioAccordionComponent,
    BrioAccordionItemComponent,
    BrioAmountComponent,
    BrioButtonComponent,
    BrioButtonDirective,
    BrioIconComponent,
    BrioMenuComponent,
    BrioPanelComponent,
    BrioTooltipDirective,
    TransactionsComponent,
    WalletTagsComponent,
  ],
  templateUrl: './e-wallet-options.component.html',
})
export class EWalletOptionsComponent implements OnInit {
  readonly selectedWallet = input.required<Wallet>();
  /** Whether an operator is viewing a client's wallet. */
  readonly isAdmin = input(false);
  readonly allowEdit = input(true);

  private readonly panel = inject(DialogRef);
  private readonly store = inject(Store);
  private readonly panels = inject(PanelService);
  private readonly walletPanels = inject(WalletModalService);
  private readonly operations = inject(OperationsModalService);
  private readonly confirmations = inject(ConfirmationModalService);
  private readonly service = inject(WalletService);
  private readonly history = inject(TransactionHistoryService);
  private readonly toaster = inject(ToasterService);
  private readonly analytics = inject(GoogleAnalytics);
  private readonly filters = new EWalletFilters();
  private readonly showProof = proofOfAccount();
  private readonly closing = onceOnly();
  private readonly client = this.store.selectSignal(getActiveUserObject);

  private readonly freezes = clientFreezes(() => (this.isAdmin() ? this.client() : null));
  protected readonly walletFreezes = computed(() => this.freezes.of(this.wallet()));

  protected readonly permissions = walletPermissions();
  protected readonly moneyText = moneyText;
  protected readonly nameOfWallet = nameOfWallet;
  protected readonly wallet = linkedSignal(() => this.selectedWallet());
  protected readonly isLoading = signal(false);
  protected readonly heading = computed(
    () =>
      (this.isAdmin() && this.client()?.company?.companyName) ||
      (this.selectedWallet().walletAccounts?.length ? 'Bank Account Details' : 'Wallet Details'),
  );

  /** Ways to send or convert the money, depending on the interface the client uses. */
  protected readonly paymentActions = computed((): ListedAction[] => {
    if (this.isAdmin()) return [];
    const { pay, payAccounts, payBusinesses, convert, entryState } = this.permissions();
    const code = this.wallet().currency.currencyName;
    const isFxBalance = this.wallet().type === WalletType.FX_BALANCE;
    if (this.walletPanels.showNewUI())
      return onlyAvailable<ListedAction>([
        {
          ...paymentOptions.fromWallet,
          isAvailable: pay,
          action: () => this.openWorkflow('new-wallet'),
          ...entryState.pay,
        },
        {
          ...paymentOptions.atLumraRate,
          isAvailable: pay,
          action: () => this.openWorkflow('new-send-money'),
          ...entryState.pay,
        },
        {
          ...paymentOptions.betweenWallets,
          isAvailable: convert,
          action: () => this.openWorkflow('new-send-money-within-wallets'),
          ...entryState.pay,
        },
      ]);
    return onlyAvailable<ListedAction>([
      {
        ...paymentOptions.fromWallet,
        text: `To a recipient, in ${code} without conversion`,
        isAvailable: payAccounts && !isFxBalance,
        action: () => this.withdrawMoney(false),
        ...entryState.payAccounts,
      },
      {
        title: 'To my own bank account',
        text: `In ${code}, without conversion`,
        icon: 'account_balance',
        isAvailable: payAccounts,
        action: () => this.withdrawMoney(true),
        ...entryState.payAccounts,
      },
      {
        title: 'To another business',
        text: 'That uses Lumra too',
        icon: 'domain',
        isAvailable: payBusinesses && !isFxBalance,
        action: () => this.transferMoneyFromWallet(),
        ...entryState.payBusinesses,
      },
      {
        ...paymentOptions.atLumraRate,
        text: 'In another currency',
        isAvailable: pay && convert,
        action: () => this.sendAndExchange(),
        ...entryState.payAccounts,
      },
      { ...paymentOptions.betweenWallets, isAvailable: convert, action: () => this.convertMoneyWithinWallet() },
    ]);
  });

  /** What an operator can do with a client's wallet. */
  protected readonly operatorActions = computed((): ListedAction[] => {
    if (!this.isAdmin()) return [];
    const { canAct } = this.operations;
    return onlyAvailable<ListedAction>([
      { title: 'Credit or debit', icon: 'edit', isAvailable: canAct, action: () => this.showUpdateModal() },
      {
        title: 'Record an incoming payment',
        icon: 'south_west',
        isAvailable: canAct,
        action: () => this.addManualInboundPayment(),
      },
      {
        title: 'Link bank account',
        icon: 'account_balance',
        isAvailable:
          this.allowEdit() && canLinkAccount(this.wallet()) && canHaveAccounts(this.client()?.companySettings),
        action: () => this.linkIBANModal(),
      },
    ]);
  });

  protected readonly menuEntries = computed((): BrioMenuEntry[] => {
    const wallet = this.wallet();
    const canFreeze = this.isAdmin() && this.operations.canAct;
    const [isFrozen, isUnknown] = [
      this.walletFreezes().some(({ isWholeWallet }) => isWholeWallet),
      this.freezes.failed(),
    ];
    const hasFreezeSwitch = canFreeze && !this.freezes.loading();
    const isLinked = !!wallet.walletAccounts?.length;
    const canSeeTransactions = this.isAdmin() || this.permissions().seeTransactions;
    return [
      ...onlyAvailable<BrioMenuEntry>([
        {
          title: 'All transactions',
          icon: 'receipt_long',
          isAvailable: canSeeTransactions,
          action: () => this.showTransactions(),
        },
        {
          title: `${wallet.currency.currencyName} statement`,
          icon: 'download',
          isAvailable: canSeeTransactions,
          action: () => this.downloadStatement(),
        },
        { title: 'Locked amounts', icon: 'lock', isAvailable: true, action: () => this.showLockedTransactions() },
        {
          title: 'Proof of account',
          icon: 'description',
          isAvailable: isLinked,
          action: () => void this.showProof(this.wallet().id),
        },
        { title: 'Rename', icon: 'edit', isAvailable: this.allowEdit(), action: () => this.editLabel() },
        {
          title: 'Freeze an amount',
          icon: 'lock',
          isAvailable: canFreeze,
          danger: true,
          action: () => this.freezeFunds(),
        },
        {
          title: 'Freeze wallet',
          icon: 'lock',
          isAvailable: hasFreezeSwitch && (!isFrozen || isUnknown),
          danger: true,
          action: () => this.freezeWallet(true),
        },
        {
          title: 'Unfreeze wallet',
          icon: 'undo',
          isAvailable: hasFreezeSwitch && (isFrozen || isUnknown),
          action: () => this.freezeWallet(false),
        },
      ]),
      ...(this.allowEdit() ? closableAccountModes(wallet) : []).map((mode) => ({
        title: `Close ${mode ? accountLabels[mode] : 'bank account'}`,
        icon: 'delete' as const,
        danger: true,
        action: () => this.unlink(mode),
      })),
    ];
  });

  constructor() {
    onMoneyMoved(() => void this.loadBalance());
  }

  ngOnInit(): void {
    const { ledgerBalance, balance } = this.wallet();
    if (!ledgerBalance || !balance) void this.loadBalance();
  }

  protected addMoney(): void {
    this.trackAndClose('ADD_MONEY_TO_WALLET');
    this.walletPanels.addMoney({ activeWallet: this.wallet() });
  }

  private downloadStatement(): void {
    this.trackAndClose('DOWNLOAD_STATEMENTS');
    this.filters.overrideUser = this.isAdmin() ? (this.client() ?? undefined) : undefined;
    this.filters.downloadStatement(this.wallet());
  }

  protected close(): void {
    this.panel.close();
  }

  private convertMoneyWithinWallet(): void {
    this.trackAndClose('CONVERT_WITHIN_WALLET');
    this.filters.convertMoneyWithinWallet(this.wallet());
  }

  private transferMoneyFromWallet(): void {
    this.trackAndClose('TRANSFER_MONEY_FROM_MY_WALLET_TO_LUMRA_BUSINESS');
    this.filters.transferMoneyFromWallet(this.wallet());
  }

  private withdrawMoney(isSelfAccount: boolean): void {
    this.trackAndClose(
      isSelfAccount ? 'TRANSFER_MONEY_FROM_MY_WALLET_TO_MY_ACCOUNT' : 'TRANSFER_MONEY_FROM_MY_WALLET_TO_A_BENEFICIARY',
    );
    this.filters.withdrawMoney(this.wallet(), isSelfAccount);
  }

  private sendAndExchange(): void {
    this.close();
    this.filters.sendAndExchange(this.wallet());
  }

  private openWorkflow(name: WorkflowName): void {
    this.close();
    this.filters.payFrom(this.wallet(), name);
  }

  private editLabel(): void {
    this.close();
    this.filters.editLabel(this.wallet());
  }

  private showTransactions(): void {
    const { id, userRecordId } = this.wallet();
    this.panels.open(
      () => lazy(import('../operators/mini-statement.component')).then((m) => m.MiniStatementComponent),
      { inputs: { walletId: id, userId: userRecordId ? `${userRecordId}` : undefined }, size: 'lg' },
    );
  }

  protected showLockedTransactions(): void {
    this.panels.open(
      () => lazy(import('../operators/locked-statement.component')).then((m) => m.LockedStatementComponent),
      { inputs: { walletId: this.wallet().id, isAdmin: this.isAdmin() }, size: 'md' },
    );
  }

  /** Permanently closes the linked bank account that is shown. */
  private unlink(mode?: AccountMode): void {
    const account = accountOfMode(this.wallet(), mode);
    if (!account) return;
    const id = account.virtualAccountId ?? account.virtualAccount.id;
    const number = account.virtualAccount.iban || account.virtualAccount.accountNumber;
    this.confirmations.showWithCodeSidePanel({
      text: 'unlink this account permanently',
      summary: `Payments to ${accountNumberText(number)} will no longer arrive. The wallet and its money stay as they are.`,
      confirmLabel: 'Close account',
      cancelLabel: 'Keep account',
      isFinal: true,
      callback: async (code) => {
        const { walletAccounts } = await this.closing.run({
          record: ['bank account', id],
          send: () => this.service.unLinkIBAN(id, code),
          resultIfDoneByAnyone: () => this.readIfUnlinked(id),
        });
        this.toaster.success('Account Permanently Closed');
        this.wallet.update((wallet) => ({ ...wallet, walletAccounts }));
        this.store.dispatch(updateEWallet({ ewallet: this.wallet() }));
      },
    });
  }

  private async readIfUnlinked(id: number): Promise<Pick<Wallet, 'walletAccounts'> | undefined> {
    const { result } = await firstValueFrom(this.service.getWalletById(`${this.wallet().id}`));
    const isLinked = result.walletAccounts?.some(({ virtualAccount }) => isSameId(virtualAccount.id, id));
    return isLinked ? undefined : { walletAccounts: result.walletAccounts };
  }

  // For operators

  private freezeFunds(): void {
    this.operations.showFreezingSidepanel({ ...this.freezeTarget(), walletDisable: false });
  }

  private freezeWallet(freeze: boolean): void {
    this.operations.showFreezingSidepanel({ ...this.freezeTarget(), walletDisable: true, unfreeze: !freeze });
  }

  private freezeTarget() {
    return { user: this.client(), entityType: EAdminActionEntity.WALLET, entityReference: this.wallet().id };
  }

  private showUpdateModal(): void {
    this.close();
    this.panels.open(
      () => lazy(import('../operators/add-transaction.component')).then((m) => m.AddTransactionComponent),
      { inputs: { selectedWallet: this.wallet() } },
    );
  }

  private addManualInboundPayment(): void {
    this.panels.open(
      () => lazy(import('../operators/manual-inbound-payment.component')).then((m) => m.ManualInboundPaymentComponent),
      { inputs: { selectedWallet: this.wallet() } },
    );
  }

  private linkIBANModal(): void {
    const user = this.client();
    if (!user) return;
    this.close();
    this.panels.open(() => lazy(import('./link-iban.component')).then((m) => m.LinkIBANComponent), {
      inputs: { user, wallet: this.wallet() },
    });
  }

  private trackAndClose(category: keyof typeof GA_CATEGORY): void {
    this.analytics.trackEvent(GA_CATEGORY[category], GA_EVENTS.CLICK, GA_LABEL.E_WALLETS);
    this.close();
  }

  private async loadBalance(): Promise<void> {
    const { id, companyId } = this.wallet();
    this.isLoading.set(true);
    try {
      const { balance } = await this.history.getWalletBalances(id, { companyId });
      if (balance === undefined || balance === null) return;
      this.wallet.update((wallet) => ({ ...wallet, ledgerBalance: `${balance}`, balance: `${balance}` }));
    } catch (failure) {
      this.toaster.error(messageOf(failure, GENERIC_ERROR));
    } finally {
      this.isLoading.set(false);
    }
  }
}

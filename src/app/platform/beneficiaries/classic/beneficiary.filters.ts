import { inject, signal } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { ToasterService } from '@app/core/notices/toaster.service';
import { RecipientModalService, RecipientPanelConfig } from '@app/domain/recipients/recipient.modal.service';
import { ReportService } from '@app/domain/history/report.service';
import { WalletModalService } from '@app/domain/wallets/wallet.modal.service';
import { WalletService } from '@app/domain/wallets/wallet.service';
import type { BeneficiaryQuery } from '@app/domain/recipients/beneficiaries.action';
import { beneficiaryActions, getMyAccounts, getMyRecipients } from '@app/domain/recipients/beneficiaries.feature';
import { PanelService } from '@brio/panel.service';
import { lazy } from '@brio/lazy';
import type { AccountOwner } from '@app/domain/wallets/recipient';
import type { BeneficiaryAccount } from './account.rules';

/**
 * Loads one list of bank accounts, and opens the panels for an account's actions. Each list has its own instance, created in an
 * injection context.
 */
export class BeneficiaryFilters {
  searchQuery = '';

  private readonly store = inject(Store);
  private readonly recipients = inject(RecipientModalService);
  private readonly walletPanels = inject(WalletModalService);
  private readonly walletService = inject(WalletService);
  private readonly toaster = inject(ToasterService);
  private readonly reports = inject(ReportService);
  private readonly panels = inject(PanelService);
  private readonly myAccounts = this.store.selectSignal(getMyAccounts);
  private readonly myRecipients = this.store.selectSignal(getMyRecipients);
  private readonly isSelfAccount = signal(false);
  /** The client whose accounts an operator is viewing. */
  private overriddenUser: string | null = null;

  /** This list's state in the store. */
  get list() {
    return this.isSelfAccount() ? this.myAccounts() : this.myRecipients();
  }

  /** Each list reopens on the page where it was left, unless that page belonged to another client or search. */
  setEntityType(isSelfAccount: boolean, overriddenUser: string | null = null): void {
    this.isSelfAccount.set(isSelfAccount);
    this.overriddenUser = overriddenUser;
    const { loadedQuery } = this.list;
    const isSameList = loadedQuery?.userId === overriddenUser && loadedQuery.searchQuery === this.searchQuery;
    if (loadedQuery && !isSameList) this.store.dispatch(this.listActions.pageNumber({ payload: 1 }));
  }

  setPage(page: number): void {
    this.store.dispatch(this.listActions.pageNumber({ payload: page }));
    this.refresh();
  }

  setPageSize(size: number): void {
    this.store.dispatch(this.listActions.pageSize({ payload: size }));
    this.refresh();
  }

  setSearchQuery(text: string): void {
    this.searchQuery = text;
    this.setPage(1);
  }

  load(): void {
    this.store.dispatch(this.listActions.load(this.transformParameters()));
  }

  refresh(): void {
    this.store.dispatch(this.listActions.refresh(this.transformParameters()));
  }

  transformParameters(): BeneficiaryQuery {
    return {
      customPageSize: this.list.pageSize,
      page: this.list.pageNumber,
      listAll: false,
      searchQuery: this.searchQuery,
      isSelfAccount: this.isSelfAccount(),
      userId: this.overriddenUser,
    };
  }

  /** Opens the panel with the account's actions. */
  setSelectedBeneficiary(account: BeneficiaryAccount, owner: AccountOwner, allowEdit = true, isAdmin = false): void {
    this.panels.open(
      () => lazy(import('./beneficiaries-options.component')).then((m) => m.BeneficiariesOptionsComponent),
      {
        inputs: { account, owner, allowEdit, isAdmin },
      },
    );
  }

  viewDetails(account: BeneficiaryAccount): void {
    this.walletPanels.viewDetails(account);
  }

  editAccount(account: BeneficiaryAccount, owner: AccountOwner): void {
    this.recipients.show({
      inEditMode: true,
      entityName: account.isSelfAccount ? 'account' : 'recipient',
      account,
      owner,
      hideMyAccountSetting: true,
    });
  }

  deleteAccount(account: BeneficiaryAccount, owner: AccountOwner): void {
    this.recipients.showDeleteModal({ account, owner });
  }

  /** Opens the form to send money at the platform's rate, to this account only. */
  sendMoney(account: BeneficiaryAccount): void {
    this.walletPanels.sendMoney({
      selectedCurrency: account.currency,
      balance: '',
      sendTo: 'bank',
      accountId: account.id,
      account,
      accountTo: true,
      sendToMyAccount: account.isSelfAccount,
      sendToBeneficiaryAccount: !account.isSelfAccount,
      deliveryModeHide: true,
    });
  }

  /** Looks up the paying wallet. Returns a function that opens the payment, or shows an error if there's no such wallet. */
  async payFromWallet(account: BeneficiaryAccount): Promise<(() => void) | void> {
    const { wallet } = await firstValueFrom(this.walletService.getWalletDetails(account.currency.id));
    if (!wallet) return this.toaster.error('Wallet does not exist for this currency.');
    const payingWallet = { ...wallet, ledgerBalance: wallet.balance, currency: account.currency };
    return () => this.walletPanels.withdrawMoneyFromWallet(payingWallet, true, account);
  }

  /** Starts a trade for the account's currency at the client's own rate. */
  exchangeAndSendMoney(account: BeneficiaryAccount): void {
    this.walletPanels.convertMoney({ currencyToProp: account.currency });
  }

  export(): void {
    const whereQueryFilters = { searchQuery: this.searchQuery };
    this.reports.request('Recipient Report', this.overriddenUser, { whereQueryFilters });
  }

  addBeneficiary(entityName: RecipientPanelConfig['entityName'], owner: AccountOwner): void {
    this.recipients.show({ inEditMode: false, entityName, owner });
  }

  private get listActions() {
    return beneficiaryActions[this.isSelfAccount() ? 'myAccounts' : 'myRecipients'];
  }
}

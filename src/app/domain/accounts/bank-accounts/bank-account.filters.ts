/*
 * Holds the search text, the chosen account and the client being viewed, and turns them into list
 * requests and panel calls. Page number and page size live in the store instead, so a change is
 * dispatched first and the request is then built from the updated list. The account actions mostly
 * translate a bank account into the arguments that the wallet panels, reports or transaction page
 * expect. Each instance has its own fields, but all instances share the list in the store.
 */
import { inject } from '@angular/core';
import { Store } from '@ngrx/store';
import { Observable, map } from 'rxjs';

import { lazy } from '@brio/lazy';
import { PanelService } from '@brio/panel.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { HandOver } from '@app/core/pages/hand.over';
import { ReportService } from '@app/domain/history/report.service';
import type { PayingAccount } from '@app/domain/wallets/account.panels';
import type { BankAccount } from '@app/domain/wallets/wallet';
import { WalletModalService } from '@app/domain/wallets/wallet.modal.service';
import { WalletService } from '@app/domain/wallets/wallet.service';
import {
  type BankAccountQuery,
  loadBankAccounts,
  refreshBankAccounts,
  setPageNumber,
  setPageSize,
} from './bank-accounts.action';
import { getBankAccounts } from './bank-accounts.feature';

/** Requests the list of bank accounts and opens the actions for an account. Needs an injection context. */
export class BankAccountFilters {
  /**
   * Assigning this directly requests nothing; setSearchQuery also goes to the first page and
   * refreshes.
   */
  searchQuery = '';
  /**
   * Set when the options panel or a withdrawal is opened, and later used to narrow the export to
   * that account.
   */
  selectedAccount?: BankAccount;
  /** ID of the client whose accounts an operator is viewing. */
  overriddenUser?: string;

  private readonly store = inject(Store);
  private readonly walletPanels = inject(WalletModalService);
  private readonly service = inject(WalletService);
  private readonly reports = inject(ReportService);
  private readonly panels = inject(PanelService);
  private readonly toaster = inject(ToasterService);
  private readonly handOver = inject(HandOver);
  /**
   * Reads this.store, so it has to stay below that field: initializers run from top to bottom.
   */
  readonly list = this.store.selectSignal(getBankAccounts);

  /** Goes back to the first page if the client changes. */
  setUser(id?: string): void {
    this.overriddenUser = id;
    // Compares with the query of the last load, so nothing is reset before a first load. If client
    // 7 was loaded, setUser('9') returns to page 1, while setUser('7') keeps the page. No request
    // is made here; the caller still has to load.
    const { loadedQuery } = this.list();
    if (loadedQuery && loadedQuery.userId !== id) this.store.dispatch(setPageNumber({ pageNumber: 1 }));
  }

  setPage(pageNumber: number): void {
    // Has to come before refresh, which reads the page number back from the store.
    this.store.dispatch(setPageNumber({ pageNumber }));
    this.refresh();
  }

  setPageSize(size: number): void {
    this.store.dispatch(setPageSize({ size }));
    this.refresh();
  }

  setSearchQuery(text: string): void {
    this.searchQuery = text;
    // A narrower search may have fewer pages, so it starts at the first one. setPage also sends
    // the request.
    this.setPage(1);
  }

  load(): void {
    this.store.dispatch(loadBankAccounts(this.transformParameters()));
  }

  refresh(): void {
    this.store.dispatch(refreshBankAccounts(this.transformParameters()));
  }

  /**
   * Builds the query shared by load and refresh. The userId key is left out entirely unless a
   * client is set, so a client's own list is requested without it.
   */
  transformParameters(): BankAccountQuery {
    const { pageSize, pageNumber } = this.list();
    return {
      customPageSize: pageSize,
      page: pageNumber,
      listAll: false,
      isSelfAccount: true,
      searchQuery: this.searchQuery,
      ...(this.overriddenUser && { userId: this.overriddenUser }),
    };
  }

  selectedBankAccountOptions(selectedBankAccount: BankAccount, allowEdit: boolean): void {
    this.selectedAccount = selectedBankAccount;
    // The panel is imported on demand. It imports this class itself, so a static import here would
    // make the two files depend on each other in a circle.
    this.panels.open(
      () => lazy(import('./bank-accounts-options.component')).then((m) => m.BankAccountsOptionsComponent),
      { inputs: { selectedBankAccount, allowEdit, isAdmin: !!this.overriddenUser } },
    );
  }

  /** Requests the balance on each subscription. The type is always "clearbank", whichever partner holds the account. */
  balanceOf({ accountReference, currency }: BankAccount): Observable<number> {
    return this.service
      .getBankBalance(accountReference, 'clearbank', currency.currencyName)
      .pipe(map(({ balance }) => balance));
  }

  viewDetails(account: BankAccount): void {
    this.walletPanels.viewDetails(account);
  }

  downloadBankStatement(account: BankAccount): void {
    // Passes the client's ID along, so overriddenUser must be set beforehand when an operator
    // downloads a statement.
    this.walletPanels.downloadBankStatement(account, this.overriddenUser);
  }

  /** Opens a payment at the platform's rate, to one of the client's wallets or to a recipient. */
  sendFromBankAccount({ id, currency }: BankAccount, sendTo: 'wallet' | 'bank'): void {
    // Exactly one of the two target flags is true: 'wallet' sets sendToMyAccount, and 'bank' sets
    // sendToBeneficiaryAccount.
    this.walletPanels.sendMoney({
      selectedCurrency: currency,
      balance: '',
      sendTo,
      sendToMyAccount: sendTo === 'wallet',
      sendToBeneficiaryAccount: sendTo === 'bank',
      sendFrom: `${id}`,
    });
  }

  /** Opens a new order, which can then be paid from this account. */
  exchangeAndSendMoney({ id, currency }: BankAccount): void {
    // Unlike sendFromBankAccount, this sets both target flags, while sendTo is fixed to 'bank'.
    this.walletPanels.sendMoney({
      selectedCurrency: currency,
      sendToMyAccount: true,
      sendToBeneficiaryAccount: true,
      balance: '',
      sendTo: 'bank',
      sendFrom: `${id}`,
    });
  }

  convertMoney({ currency }: BankAccount): void {
    this.walletPanels.convertMoney({ currencyFromProp: currency });
  }

  /** The balance is only available for accounts with a provider. */
  withdrawMoney(account: BankAccount, isSelfAccount?: boolean, transferToSelfWallet?: boolean): void {
    if (!account.provider) return this.toaster.warning('Error loading balance for this account');
    this.selectedAccount = account;
    // The balance in this copy is an Observable rather than a number, so the payment panel gets it
    // by subscribing. The account passed in isn't changed.
    const payingAccount: PayingAccount = { ...account, balance: this.balanceOf(account) };
    this.walletPanels.withdrawMoney(payingAccount, isSelfAccount, transferToSelfWallet);
  }

  manageTransaction({ accountReference }: BankAccount): void {
    void this.handOver.open('/platform/transactions', { tab: 'bank-accounts', virtualAccount: accountReference });
  }

  exportBankAccountList(): void {
    // Without a chosen account the filter is empty, and the report isn't narrowed to one account.
    const accountReference = this.selectedAccount?.accountReference;
    this.reports.request('Virtual Bank Accounts List', this.overriddenUser, {
      whereQueryFilters: accountReference ? { accountReference } : {},
    });
  }
}

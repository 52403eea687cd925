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

/** Asks for the list of bank accounts, and opens what can be done with one. Made where services can be injected. */
export class BankAccountFilters {
  searchQuery = '';
  selectedAccount?: BankAccount;
  /** The client whose accounts an operator views. */
  overriddenUser?: string;

  private readonly store = inject(Store);
  private readonly wallets = inject(WalletModalService);
  private readonly service = inject(WalletService);
  private readonly reports = inject(ReportService);
  private readonly panels = inject(PanelService);
  private readonly toaster = inject(ToasterService);
  private readonly handOver = inject(HandOver);
  readonly list = this.store.selectSignal(getBankAccounts);

  /** Another client's list starts at its first page. */
  setUser(id?: string): void {
    this.overriddenUser = id;
    const { filledBy } = this.list();
    if (filledBy && filledBy.userId !== id) this.store.dispatch(setPageNumber({ pageNumber: 1 }));
  }

  setPage(pageNumber: number): void {
    this.store.dispatch(setPageNumber({ pageNumber }));
    this.refresh();
  }

  setPageSize(size: number): void {
    this.store.dispatch(setPageSize({ size }));
    this.refresh();
  }

  setSearchQuery(text: string): void {
    this.searchQuery = text;
    this.setPage(1);
  }

  load(): void {
    this.store.dispatch(loadBankAccounts(this.transformParameters()));
  }

  refresh(): void {
    this.store.dispatch(refreshBankAccounts(this.transformParameters()));
  }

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
    this.panels.open(
      () => lazy(import('./bank-accounts-options.component')).then((m) => m.BankAccountsOptionsComponent),
      { inputs: { selectedBankAccount, allowEdit, isAdmin: !!this.overriddenUser } },
    );
  }

  /** Asked anew by everyone who listens. The back end knows these accounts by this one type, whoever holds them. */
  balanceOf({ accountReference, currency }: BankAccount): Observable<number> {
    return this.service
      .getBankBalance(accountReference, 'clearbank', currency.currencyName)
      .pipe(map(({ balance }) => balance));
  }

  viewDetails(account: BankAccount): void {
    this.wallets.viewDetails(account);
  }

  downloadBankStatement(account: BankAccount): void {
    this.wallets.downloadBankStatement(account, this.overriddenUser);
  }

  /** At the platform's rate, into a wallet of the client or to a recipient. */
  sendFromBankAccount({ id, currency }: BankAccount, sendTo: 'wallet' | 'bank'): void {
    this.wallets.sendMoney({
      selectedCurrency: currency,
      balance: '',
      sendTo,
      sendToMyAccount: sendTo === 'wallet',
      sendToBeneficiaryAccount: sendTo === 'bank',
      sendFrom: `${id}`,
    });
  }

  /** The order can then be paid from this very account. */
  exchangeAndSendMoney({ id, currency }: BankAccount): void {
    this.wallets.sendMoney({
      selectedCurrency: currency,
      sendToMyAccount: true,
      sendToBeneficiaryAccount: true,
      balance: '',
      sendTo: 'bank',
      sendFrom: `${id}`,
    });
  }

  convertMoney({ currency }: BankAccount): void {
    this.wallets.convertMoney({ currencyFromProp: currency });
  }

  /** Only partners tell what an account holds. */
  withdrawMoney(account: BankAccount, isSelfAccount?: boolean, transferToSelfWallet?: boolean): void {
    if (!account.provider) return this.toaster.warning('Error loading balance for this account');
    this.selectedAccount = account;
    const paying: PayingAccount = { ...account, balance: this.balanceOf(account) };
    this.wallets.withdrawMoney(paying, isSelfAccount, transferToSelfWallet);
  }

  manageTransaction({ accountReference }: BankAccount): void {
    void this.handOver.open('/platform/transactions', { tab: 'bank-accounts', virtualAccount: accountReference });
  }

  exportBankAccountList(): void {
    const accountReference = this.selectedAccount?.accountReference;
    this.reports.request('Virtual Bank Accounts List', this.overriddenUser, {
      whereQueryFilters: accountReference ? { accountReference } : {},
    });
  }
}

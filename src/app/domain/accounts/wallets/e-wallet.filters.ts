import { inject } from '@angular/core';
import { Store } from '@ngrx/store';

import { lazy } from '@brio/lazy';
import { PanelService } from '@brio/panel.service';
import { HandOver } from '@app/core/pages/hand.over';
import type { UserRecord } from '@app/core/session/user.record';
import { ReportService } from '@app/domain/history/report.service';
import { loadEWallets, refreshEWallets, setPageNumber, setPageSize } from '@app/domain/wallets/e-wallet.actions';
import { EWalletAccountMode, getWalletListPage, getCurrencyPageSize } from '@app/domain/wallets/e-wallet.feature';
import type { WalletQuery } from '@app/domain/wallets/e-wallet.state';
import type { WorkflowName } from '@app/domain/wallets/send.workflow';
import type { Wallet } from '@app/domain/wallets/wallet';
import { WalletModalService } from '@app/domain/wallets/wallet.modal.service';

/** Asks for the classic list of wallets, and opens what can be done with one. Made where services can be injected. */
export class EWalletFilters {
  searchQuery = '';
  /** As requests name it. */
  walletAccountMode?: string;
  /** The client whose wallets an operator views. */
  overrideUser?: UserRecord;

  private readonly store = inject(Store);
  private readonly wallets = inject(WalletModalService);
  private readonly panels = inject(PanelService);
  private readonly reports = inject(ReportService);
  private readonly handOver = inject(HandOver);
  private readonly page = this.store.selectSignal(getWalletListPage);
  private readonly pageSize = this.store.selectSignal(getCurrencyPageSize);

  setPage(pageNumber: number): void {
    this.store.dispatch(setPageNumber({ pageNumber }));
    this.refresh();
  }

  setPageSize(size: number): void {
    this.store.dispatch(setPageSize({ size }));
    this.setPage(1);
  }

  setSearchQuery(text: string): void {
    this.searchQuery = text;
    this.setPage(1);
  }

  setWalletAccountMode(mode: string): void {
    this.walletAccountMode = mode;
    this.setPage(1);
  }

  load(): void {
    this.store.dispatch(loadEWallets(this.transformParameters()));
  }

  refresh(): void {
    this.store.dispatch(refreshEWallets(this.transformParameters()));
  }

  /** A search looks at wallets of all kinds. */
  transformParameters(): WalletQuery {
    return {
      customPageSize: this.pageSize(),
      page: this.page(),
      listAll: false,
      searchQuery: this.searchQuery,
      walletAccountMode: this.searchQuery ? EWalletAccountMode.ALL : this.walletAccountMode,
      ...(this.overrideUser && { userRecordId: this.overrideUser.id }),
    };
  }

  selectedEWalletOptions(selectedWallet: Wallet, allowEdit = true): void {
    this.panels.open(() => lazy(import('./e-wallet-options.component')).then((m) => m.EWalletOptionsComponent), {
      inputs: { selectedWallet, isAdmin: !!this.overrideUser, allowEdit },
      size: 'lg',
    });
  }

  addMoneyToWallet(activeWallet: Wallet): void {
    this.wallets.addMoney({ activeWallet });
  }

  /** To another business. */
  transferMoneyFromWallet(wallet: Wallet): void {
    this.wallets.transferMoney(wallet);
  }

  /** At the platform's rate, into a wallet of the client or to a recipient. */
  sendMoney(wallet: Wallet, sendTo: 'wallet' | 'bank'): void {
    if (!wallet.isDefault)
      return this.payFrom(wallet, sendTo === 'wallet' ? 'new-send-money-within-wallets' : 'new-send-money');
    this.wallets.sendMoney({
      selectedCurrency: wallet.currency,
      balance: '',
      sendTo,
      sendToMyAccount: sendTo === 'wallet',
      sendToBeneficiaryAccount: sendTo === 'bank',
    });
  }

  convertMoney({ currency }: Wallet): void {
    this.wallets.convertMoney({ currencyFromProp: currency });
  }

  convertMoneyWithinWallet(wallet: Wallet): void {
    const { currency, balance, ledgerBalance, isDefault } = wallet;
    if (isDefault) this.wallets.convertWithinWallet(currency, ledgerBalance || balance);
    else this.payFrom(wallet, 'new-send-money-within-wallets');
  }

  /** At the platform's rate or at the client's own. */
  sendAndExchange(wallet: Wallet): void {
    if (!wallet.isDefault) return this.payFrom(wallet, 'new-send-money');
    this.wallets.sendAndExchange({
      type: 'at-lumra-rate',
      selectedCurrency: wallet.currency,
      balance: '',
      sendTo: 'bank',
      sendToMyAccount: true,
      sendToBeneficiaryAccount: true,
    });
  }

  /** The classic panels know only currencies, and draw on the usual wallet of each. Here this one pays. */
  payFrom(wallet: Wallet, name: WorkflowName): void {
    const { currencyName } = wallet.currency;
    this.wallets.sendMoneyV4({ name, wallet, fromWallet: true, currency: currencyName, currencyFrom: currencyName });
  }

  /** To an account of the client's own, else to a recipient. */
  withdrawMoney(wallet: Wallet, isSelfAccount = true): void {
    this.wallets.withdrawMoneyFromWallet(wallet, isSelfAccount);
  }

  editLabel(wallet: Wallet): void {
    this.wallets.editLabel(wallet);
  }

  deleteWallet(wallet: Wallet, allowEdit: boolean): void {
    this.wallets.deleteWallet(wallet, allowEdit);
  }

  /** The list shows the new wallet once the panel has closed. */
  addWallet(existingWallets: Wallet[], userId: string): void {
    this.wallets.addWallet(existingWallets, userId);
    this.wallets.bsModalRef?.closed.subscribe(() => this.refresh());
  }

  manageTransactions({ id }: Wallet): void {
    void this.handOver.open('/platform/transactions', { tab: 'e-wallets', wallet: id });
  }

  /** An operator orders it for the client. */
  downloadStatement({ currencyId, userRecordId }: Wallet): void {
    this.reports.request(
      'Wallet Statement',
      this.overrideUser && (userRecordId ?? this.overrideUser.id),
      { whereQueryFilters: { currencyId } },
      true,
    );
  }

  export(): void {
    this.reports.request('Wallet Report', this.overrideUser?.id, { whereQueryFilters: { search: this.searchQuery } });
  }
}

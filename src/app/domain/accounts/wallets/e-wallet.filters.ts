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

/** Requests the classic list of wallets and opens the actions for a wallet. Needs an injection context. */
export class EWalletFilters {
  searchQuery = '';
  /** The value that requests use, such as "INTERNATIONAL" for global accounts. */
  walletAccountMode?: string;
  /** The client whose wallets an operator is viewing. */
  overrideUser?: UserRecord;

  private readonly store = inject(Store);
  private readonly walletPanels = inject(WalletModalService);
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

  /** A search covers wallets of all kinds. */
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
    this.walletPanels.addMoney({ activeWallet });
  }

  /** Opens a transfer to another business. */
  transferMoneyFromWallet(wallet: Wallet): void {
    this.walletPanels.transferMoney(wallet);
  }

  /** Opens a payment at the platform's rate, to one of the client's wallets or to a recipient. */
  sendMoney(wallet: Wallet, sendTo: 'wallet' | 'bank'): void {
    if (!wallet.isDefault)
      return this.payFrom(wallet, sendTo === 'wallet' ? 'new-send-money-within-wallets' : 'new-send-money');
    this.walletPanels.sendMoney({
      selectedCurrency: wallet.currency,
      balance: '',
      sendTo,
      sendToMyAccount: sendTo === 'wallet',
      sendToBeneficiaryAccount: sendTo === 'bank',
    });
  }

  convertMoney({ currency }: Wallet): void {
    this.walletPanels.convertMoney({ currencyFromProp: currency });
  }

  convertMoneyWithinWallet(wallet: Wallet): void {
    const { currency, balance, ledgerBalance, isDefault } = wallet;
    if (isDefault) this.walletPanels.convertWithinWallet(currency, ledgerBalance || balance);
    else this.payFrom(wallet, 'new-send-money-within-wallets');
  }

  /** For a default wallet, opens the panel that offers both the platform's rate and the client's own. */
  sendAndExchange(wallet: Wallet): void {
    if (!wallet.isDefault) return this.payFrom(wallet, 'new-send-money');
    this.walletPanels.sendAndExchange({
      type: 'at-lumra-rate',
      selectedCurrency: wallet.currency,
      balance: '',
      sendTo: 'bank',
      sendToMyAccount: true,
      sendToBeneficiaryAccount: true,
    });
  }

  /** Opens a payment from the given wallet. The classic panels only know currencies, and pay from the default wallet of each. */
  payFrom(wallet: Wallet, name: WorkflowName): void {
    const { currencyName } = wallet.currency;
    this.walletPanels.sendMoneyV4({
      name,
      wallet,
      fromWallet: true,
      currency: currencyName,
      currencyFrom: currencyName,
    });
  }

  /** Opens a withdrawal to one of the client's own bank accounts, or to a recipient. */
  withdrawMoney(wallet: Wallet, isSelfAccount = true): void {
    this.walletPanels.withdrawMoneyFromWallet(wallet, isSelfAccount);
  }

  editLabel(wallet: Wallet): void {
    this.walletPanels.editLabel(wallet);
  }

  deleteWallet(wallet: Wallet, allowEdit: boolean): void {
    this.walletPanels.deleteWallet(wallet, allowEdit);
  }

  /** Reloads the list when the panel closes, to show the new wallet. */
  addWallet(existingWallets: Wallet[], userId: string): void {
    this.walletPanels.addWallet(existingWallets, userId);
    this.walletPanels.bsModalRef?.closed.subscribe(() => this.refresh());
  }

  manageTransactions({ id }: Wallet): void {
    void this.handOver.open('/platform/transactions', { tab: 'e-wallets', wallet: id });
  }

  /** Operators request the statement on behalf of the client. */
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

import { Service } from '@angular/core';

import type { StatementEntry } from './statement.entry';
import type { Wallet } from './wallet';
import { AccountPanels, AddMoneyOptions } from './account.panels';
import { ConvertOptions, convertFields } from './send.options';
import { onceTrue } from '@app/core/panels/shared.panels';

/** Opens the side panels of the new accounts area, whichever interface version is in use. */
@Service()
export class UserAccountsService extends AccountPanels {
  /** Wallets that can get their own account. The list of accounts sets this, and the view of a single wallet reads it. */
  ibanWallet: Wallet[] = [];

  addWallet(existingWallets: Wallet[], userId: string | null = null): void {
    this.bsModalRef = this.panels.open('AddWalletComponent', { inputs: { existingWallets, userId } });
  }

  addMoney(params: AddMoneyOptions = {}): void {
    this.bsModalRef = this.panels.open('AddFundsToWalletComponent', { inputs: { ...params } });
  }

  /** Opens the account view of a wallet. `mode` is the kind of wallets that the list shows. */
  selectedEWalletOptions(wallet: Wallet, mode: string, allowEdit = true): void {
    const inputs = { selectedWalletId: wallet.id, mode, allowEdit };
    this.bsModalRef = this.panels.open('TransactionDetailsComponent', { inputs, size: 'xl' });
  }

  /** Opens the account view of the selected wallet. Not used by any page yet. */
  transactionDetails(): void {
    this.bsModalRef = this.panels.open('TransactionDetailsComponent', { size: 'lg' });
  }

  /** Shows where the selected wallet receives payments. Not used by any page yet. */
  walletDetails(): void {
    this.receiveDetails();
  }

  /** Shows where a wallet receives payments; by default, the selected wallet. */
  receiveDetails(wallet?: Wallet): void {
    this.bsModalRef = this.panels.open('ReceiveAccountDetailsComponent', { inputs: { wallet } });
  }

  /** Not used by any page yet. */
  openMakePaymentModel(): void {
    this.bsModalRef = this.panels.open('MakePaymentFlowComponent');
  }

  /** `userId` is the owner of the wallet. */
  showDetails(activeTransaction: StatementEntry, userId?: number | null, wallet?: string): void {
    const inputs = { activeTransaction, userId, wallet };
    this.bsModalRef = this.panels.open('WalletTransactionDetailsComponent', { inputs });
  }

  /** Places an order at the client's own rate. */
  convertMoney(options: ConvertOptions = {}): void {
    this.bsModalRef = this.panels.open('ConvertMoneyComponent', {
      inputs: convertFields(options),
      outputs: onceTrue('emitRefreshEvent', options.callback),
      size: 'md',
    });
  }

  editLabel(activeWallet: Wallet, allowEdit = true): void {
    this.bsModalRef = this.panels.open('EditWalletComponent', { inputs: { activeWallet, allowEdit }, dialog: true });
  }
}

/*
 * Hosts the transfer form in a dialog and turns its outputs into store updates and closing. A
 * changed wallet goes to the store in two actions and then closes the panel, while `closed` closes
 * it only with `true`.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, inject, input } from '@angular/core';
import { Store } from '@ngrx/store';

import { updateEWallet } from '@app/domain/wallets/e-wallet.actions';
import { updateUserWallet } from '@app/domain/wallets/user.wallets.actions';
import type { Wallet } from '@app/domain/wallets/wallet';
import { WalletToWalletTransfersComponent } from './wallet-to-wallet-transfers.component';

/** The panel for transfers to another business. It updates the wallet in all lists before it closes. */
@Component({
  selector: 'app-transfer-money',
  imports: [WalletToWalletTransfersComponent],
  template: `
    <app-wallet-to-wallet-transfers
      [activeWallet]="activeWallet()"
      (walletModified)="onWalletModified($event)"
      (closed)="close($event)"
    />
  `,
})
export class TransferMoneyComponent {
  readonly activeWallet = input.required<Wallet>();

  private readonly panel = inject(DialogRef);
  private readonly store = inject(Store);

  /**
   * After a transfer that returns a wallet, the form emits only `walletModified` and not `closed`,
   * so this method has to close the panel itself.
   */
  protected onWalletModified(ewallet: Wallet): void {
    this.store.dispatch(updateUserWallet({ ewallet }));
    this.store.dispatch(updateEWallet({ ewallet }));
    this.close(true);
  }

  protected close(isFinished: boolean): void {
    if (isFinished) this.panel.close();
  }
}

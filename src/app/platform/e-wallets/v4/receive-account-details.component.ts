import { Component, computed, inject, input } from '@angular/core';
import { Store } from '@ngrx/store';

import type { Wallet } from '@app/domain/wallets/wallet';
import { getSelectedWallet } from '@app/domain/wallets/e-wallet.feature';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioStateComponent } from '@brio/state.component';
import { WalletAccountDetailsComponent } from './wallet-account-details.component';

/** The bank details of a wallet, to share with payers. */
@Component({
  selector: 'v-receive-account-details',
  imports: [BrioPanelComponent, BrioStateComponent, WalletAccountDetailsComponent],
  template: `
    <br-panel heading="Receive money">
      @if (shownWallet(); as wallet) {
        <v-wallet-account-details [wallet]="wallet" />
      } @else {
        <br-state heading="Wallet not found" text="Close the panel and choose it again." />
      }
    </br-panel>
  `,
})
export class ReceiveAccountDetailsComponent {
  /** Defaults to the selected wallet. */
  readonly wallet = input<Wallet>();

  private readonly selectedWallet = inject(Store).selectSignal(getSelectedWallet);
  protected readonly shownWallet = computed(() => this.wallet() ?? this.selectedWallet());
}

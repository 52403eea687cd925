/*
 * Puts the account details of a wallet into a panel; the wallet is a required input that is passed
 * straight on, so whoever opens the panel has to supply it.
 */
import { Component, input } from '@angular/core';

import type { Wallet } from '@app/shared/models/wallet';
import { BrioPanelComponent } from '@brio/panel.component';
import { WalletAccountDetailsComponent } from './wallet-account-details.component';

/** The accounts of one wallet, to share with those who pay. */
@Component({
  selector: 'v-receive-account-details',
  imports: [BrioPanelComponent, WalletAccountDetailsComponent],
  template: `
    <br-panel heading="Receive money">
      <v-wallet-account-details [wallet]="wallet()" />
    </br-panel>
  `,
})
export class ReceiveAccountDetailsComponent {
  readonly wallet = input.required<Wallet>();
}

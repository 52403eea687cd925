import { Component, inject, input, output } from '@angular/core';

import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioStateComponent } from '@brio/state.component';
import { WalletModalService } from './wallet.modal.service';

/** The first step of a company that holds nothing yet. */
@Component({
  selector: 'app-no-wallets',
  imports: [BrioButtonComponent, BrioStateComponent],
  template: `
    <br-state
      icon="account_balance_wallet"
      heading="No wallets yet"
      [text]="
        'A wallet holds money in one currency. ' +
        (mayAddWallets ? 'Add one, then you can fill it.' : 'An administrator of your company can add one.')
      "
    >
      @if (mayAddWallets) {
        <br-button variant="secondary" label="Add wallet" (onClick)="addWallet()" />
      }
    </br-state>
  `,
})
export class NoWalletsComponent {
  /** For whom an operator adds it; else the signed-in user. */
  readonly userId = input<number>();
  /** The panel has closed, and there may be a wallet. */
  readonly done = output<void>();

  private readonly panels = inject(WalletModalService);
  protected readonly mayAddWallets = inject(AppDataService).checkIfPermissionExist(CorePermission.addWallets);

  protected addWallet(): void {
    this.panels.addWallet([], this.userId() ? `${this.userId()}` : null);
    this.panels.bsModalRef?.closed.subscribe(() => this.done.emit());
  }
}

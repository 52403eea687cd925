/*
 * Shows an empty state in place of wallets, with a button that opens the panel to add money for
 * users who have the permission.
 */
import { Component, inject } from '@angular/core';

import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { WalletModalService } from '@app/domain/wallets/wallet.modal.service';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioStateComponent } from '@brio/state.component';

/** The first step of a company that holds nothing yet. */
@Component({
  selector: 'app-no-wallets',
  imports: [BrioButtonComponent, BrioStateComponent],
  template: `
    <br-state
      icon="account_balance_wallet"
      heading="No wallets yet"
      text="Each currency has wallets of its own. Add money, and the first one is there."
    >
      @if (mayAddFunds) {
        <br-button variant="secondary" label="Add money" (onClick)="panels.addMoney()" />
      }
    </br-state>
  `,
})
export class NoWalletsComponent {
  /**
   * Protected rather than private, because the template calls `addMoney` on it directly, without a
   * currency or wallet to preselect.
   */
  protected readonly panels = inject(WalletModalService);
  /**
   * Read once on creation; without the permission the explanation remains, but has no button.
   */
  protected readonly mayAddFunds = inject(AppDataService).checkIfPermissionExist(CorePermission.addFunds);
}

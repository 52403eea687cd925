/*
 * Shows an empty state in place of a list of wallets, with a button for those who may add one. The
 * heading and the new wallet's preset currency both come from the currency that was searched,
 * looked up in the store. After the panel closes, the host is told through an output, as this
 * component loads no wallets itself.
 */
import { Component, DestroyRef, computed, inject, input, output } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Store } from '@ngrx/store';

import { isSameId } from '@app/core/lists/by.id';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { getCurrencyData } from '@app/domain/currencies/currencies.selector';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioStateComponent } from '@brio/state.component';
import { WalletModalService } from './wallet.modal.service';

/** The first step for a company without wallets. */
@Component({
  selector: 'app-no-wallets',
  imports: [BrioButtonComponent, BrioStateComponent],
  template: `
    <br-state
      icon="account_balance_wallet"
      [heading]="heading()"
      [text]="
        'A wallet holds money in one currency. ' +
        (canAddWallets ? 'Add one, then add money to it.' : 'An administrator of your company can add one.')
      "
    >
      @if (canAddWallets) {
        <br-button variant="secondary" label="Add wallet" (onClick)="addWallet()" />
      }
    </br-state>
  `,
})
export class NoWalletsComponent {
  /** The user for whom an operator adds the wallet; by default, the signed-in user. */
  readonly userId = input<number>();
  /** The currency without a wallet, if only one currency was searched. */
  readonly currencyId = input<number | string | null>();
  /** The panel has closed, and there may be a new wallet. */
  readonly done = output<void>();

  private readonly panels = inject(WalletModalService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly currencies = inject(Store).selectSignal(getCurrencyData);
  /**
   * Undefined without an id, and also while the store's list lacks that currency. The heading then
   * stays general and the panel gets no preset currency.
   */
  private readonly currency = computed(() =>
    this.currencyId() ? this.currencies().find(({ id }) => isSameId(id, this.currencyId())) : undefined,
  );
  protected readonly heading = computed(() =>
    this.currency() ? `No wallet in ${this.currency()!.currencyName} yet` : 'No wallets yet',
  );
  protected readonly canAddWallets = inject(AppDataService).checkIfPermissionExist(CorePermission.addWallets);

  protected addWallet(): void {
    // The panel takes the user as text, so 7 is passed as '7', and null stands for the signed-in
    // user.
    this.panels.addWallet([], this.userId() ? `${this.userId()}` : null, this.currency()?.id);
    // The subscription ends with this component, since emitting from a destroyed output throws.
    // The reference is passed explicitly because a click handler runs outside the injection
    // context.
    this.panels.bsModalRef?.closed.pipe(takeUntilDestroyed(this.destroyRef)).subscribe(() => this.done.emit());
  }
}

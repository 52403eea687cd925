/*
 * Loads the client's wallets in one currency and offers them in a select, with a skeleton, a
 * failure message or an empty state in its place when there's nothing to select from. Each change
 * of the currency's id starts a load, and so do a retry after a failure and the closing of the
 * panel that adds a wallet. A finished load sets both the list and the two-way `wallet` model, so
 * the parent gets a preselected wallet without a click.
 */
import { Component, DestroyRef, computed, effect, inject, input, model, signal, untracked } from '@angular/core';

import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { fetchAllRows } from '@app/core/requests/responses';
import type { Currency } from '@app/domain/currencies/currency';
import { Wallet, WalletType } from '@app/domain/wallets/wallet';
import { WalletSelectComponent } from '@app/domain/wallets/wallet-select.component';
import { WalletModalService } from '@app/domain/wallets/wallet.modal.service';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { messageOf } from '@app/core/requests/failure';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';

/** Lets the client select one of their own wallets in a currency. If there's an FX balance, it's the only choice. */
@Component({
  selector: 'v-own-wallet',
  imports: [BrioButtonComponent, BrioSkeletonComponent, BrioStateComponent, WalletSelectComponent],
  host: { class: 'block' },
  template: `
    @if (failure(); as text) {
      <br-state kind="failed" heading="Your wallets did not load" [text]="text" (action)="getCurrencyWallets()" />
    } @else if (!walletList()) {
      <br-skeleton rows="1" />
    } @else if (walletList()!.length) {
      <app-wallet-select [wallets]="walletList()!" [(wallet)]="wallet" />
    } @else {
      <br-state
        heading="You have no wallet in {{ currency().currencyName }}"
        text="Send the money to a bank account, or add a wallet first."
      >
        @if (canAdd) {
          <br-button variant="secondary" label="Add wallet" (onClick)="add()" />
        }
      </br-state>
    }
  `,
})
export class OwnWalletComponent {
  readonly currency = input.required<Currency>();
  readonly wallet = model<Wallet>();

  private readonly wallets = inject(WalletService);
  private readonly destroyRef = inject(DestroyRef);
  protected readonly failure = signal('');
  /**
   * Undefined while loading, which shows the skeleton; an empty array means that the client has no
   * wallet in this currency.
   */
  protected readonly walletList = signal<Wallet[] | undefined>(undefined);

  private readonly panels = inject(WalletModalService);
  protected readonly canAdd = inject(AppDataService).checkIfPermissionExist(CorePermission.addWallets);

  constructor() {
    // A computed id notifies the effect only if its value changes, so a new currency object with
    // the same id doesn't load the wallets again.
    const currencyId = computed(() => this.currency().id);
    effect(() => {
      currencyId();
      // The load reads the whole currency before its first await. If that were tracked, the effect
      // would depend on the object and not just on its id.
      untracked(() => void this.getCurrencyWallets());
    });
  }

  protected add(): void {
    this.panels.addWallet([], null, this.currency().id);
    // Loads again however the panel was closed, as a wallet may have been added.
    this.panels.bsModalRef?.closed.subscribe(() => void this.getCurrencyWallets());
  }

  protected async getCurrencyWallets(): Promise<void> {
    this.failure.set('');
    this.walletList.set(undefined);
    const currencyId = this.currency().id;
    try {
      const query = { currencyId, includeBalances: true };
      const wallets = await fetchAllRows((page) => this.wallets.getAllWallets({ ...page, ...query }));
      // Drops a late response. If the currency changes from 1 to 2 while the wallets of 1 load,
      // they must not replace those of 2.
      if (this.destroyRef.destroyed || currencyId !== this.currency().id) return;
      const fxBalance = wallets.find(({ type }) => type === WalletType.FX_BALANCE);
      const offered = fxBalance ? [fxBalance] : wallets;
      const selected = offered.find(({ id }) => id === this.wallet()?.id);
      this.walletList.set(offered);
      // A wallet that's still on offer stays selected, but as the newly read record, so its
      // balance is up to date. Otherwise the FX balance is selected, then the default wallet, and
      // if there's neither, nothing.
      this.wallet.set(selected ?? fxBalance ?? offered.find(({ isDefault }) => isDefault));
    } catch (failure) {
      if (currencyId === this.currency().id) this.failure.set(messageOf(failure));
    }
  }
}

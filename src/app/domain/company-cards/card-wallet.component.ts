/*
 * Checks in two steps whether a new card can be paid for. The child component looks for a wallet
 * in the currency and shows its own warning, and its result is read here through the view query.
 * If there's a fee and that wallet is empty, the wallets in the currency are loaded, and the
 * banner appears only if none of them holds money.
 */
import { Component, booleanAttribute, computed, inject, input, resource, viewChild } from '@angular/core';

import { readAmount } from '@app/core/format/amount';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { fetchAllRows } from '@app/core/requests/responses';
import type { Currency } from '@app/domain/currencies/currency';
import { MissingWalletComponent } from '@app/domain/wallets/missing-wallet.component';
import type { Wallet } from '@app/domain/wallets/wallet';
import { WalletModalService } from '@app/domain/wallets/wallet.modal.service';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { BrioBannerComponent } from '@brio/banner.component';

/**
 * The comparison is negated, rather than written as `<= 0`, so that a balance that reads as `NaN`
 * counts as empty too.
 */
const isBalanceEmpty = ({ balance }: Pick<Wallet, 'balance'>) => !(readAmount(balance) > 0);

/** Warns if there's no wallet for a new card, without which none can be ordered, or no money in its currency for the fee. */
@Component({
  selector: 'app-card-wallet',
  imports: [BrioBannerComponent, MissingWalletComponent],
  host: { class: 'block empty:hidden' },
  template: `
    <app-missing-wallet purpose="for this card to draw on" [currency]="currency()" />
    @if (hasNoMoney()) {
      <br-banner
        kind="warning"
        [action]="canAddFunds ? 'Add money' : ''"
        [text]="'The fee for this card is paid in ' + currency().currencyName + ', and you don’t have any.'"
        (onAction)="addMoney()"
      />
    }
  `,
})
export class CardWalletComponent {
  readonly currency = input.required<Currency>();
  readonly hasFee = input(false, { transform: booleanAttribute });

  private readonly walletPanels = inject(WalletModalService);
  private readonly wallets = inject(WalletService);
  /**
   * Read once on creation. Without the permission the banner still warns, but gets no text for its
   * action.
   */
  protected readonly canAddFunds = inject(AppDataService).checkIfPermissionExist(CorePermission.addFunds);
  private readonly walletCheck = viewChild.required(MissingWalletComponent);
  private readonly wallet = computed(() => this.walletCheck().wallet());
  /** All wallets in this currency, as another one may hold money. The back end decides which one pays for cards. */
  private readonly walletsInCurrency = resource({
    // Undefined keeps the resource idle, so the wallets are requested only if there's a fee and
    // the wallet found has no money.
    params: () => (this.hasFee() && this.wallet() && isBalanceEmpty(this.wallet()!) ? this.wallet() : undefined),
    loader: ({ params: { currencyId } }) =>
      fetchAllRows((page) => this.wallets.getAllWallets({ ...page, currencyId, includeBalances: true })),
  });
  /**
   * Stays false while the resource is idle, loading or failed, so the warning never appears before
   * the balances are known. An empty list counts as no money, as `every` is true for it.
   */
  protected readonly hasNoMoney = computed(
    () => this.walletsInCurrency.hasValue() && this.walletsInCurrency.value().every(isBalanceEmpty),
  );
  /**
   * For the parent, which can't reach the child itself. It's true as long as the child doesn't
   * report the wallet as missing.
   */
  readonly mayHaveWallet = computed(() => !this.walletCheck().isMissing());

  protected addMoney(): void {
    this.walletPanels.addMoney({ activeWallet: this.wallet() });
  }
}

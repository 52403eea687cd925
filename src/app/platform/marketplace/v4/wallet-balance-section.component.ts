/*
 * Shows what is available in the wallet behind a trade or bid, how much of it will be locked, and
 * a warning if it isn't enough. The figures all come from the MarketplaceOrdersUtils object that
 * the parent passes in, while currentPage only affects the wording. A skeleton stands in for the
 * balance until it is known, and the row for the locked amount is left out when the percentage is
 * zero.
 */
import { Component, computed, inject, input } from '@angular/core';

import { BrioAmountComponent } from '@brio/amount.component';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { MarketplaceConstants, type TradeSource } from '@app/domain/marketplace/marketplace.constants';
import { WalletModalService } from '@app/domain/wallets/wallet.modal.service';
import { moneyText } from '@app/core/format/amount';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import type { MarketplaceOrdersUtils } from './marketplace-orders.utils';

/** The wallet's available balance, and how much of it the trade or bid will lock. */
@Component({
  selector: 'v-wallet-balance-section',
  imports: [BrioAmountComponent, BrioBannerComponent, BrioSkeletonComponent],
  host: { class: 'block' },
  template: `
    <dl class="divide-y divide-line border-y border-line">
      <div class="flex items-center justify-between gap-4 py-2.5">
        <dt class="min-w-0 wrap-anywhere text-ink-soft">Available in {{ utils().walletName() }}</dt>
        <dd>
          @if (utils().isBalanceKnown()) {
            <br-amount [text]="moneyText('', utils().balance())" [code]="currency().currencyName" />
          } @else {
            <br-skeleton class="w-28" />
          }
        </dd>
      </div>
      @if (utils().lockedPercent(); as percent) {
        <div class="flex items-center justify-between gap-4 py-2.5">
          <dt class="text-ink-soft">
            Locked while the {{ isTraderScreen() ? 'trade' : 'bid' }} is open, {{ percent }}%
          </dt>
          <dd><br-amount [text]="moneyText('', utils().amountToLock())" [code]="currency().currencyName" /></dd>
        </div>
      }
    </dl>
    @if (!utils().isSufficient()) {
      <br-banner
        class="mt-4"
        kind="warning"
        [action]="canAddFunds ? 'Add money' : ''"
        [text]="'There is not enough available in ' + utils().walletName() + '.'"
        (onAction)="panels.addMoney({ selectedCurrencyId: currency().id })"
      />
    }
  `,
})
export class WalletBalanceSectionComponent {
  readonly marketplaceOrdersUtils = input.required<MarketplaceOrdersUtils>();
  protected readonly utils = computed(() => this.marketplaceOrdersUtils());
  readonly currentPage = input.required<TradeSource>();

  protected readonly panels = inject(WalletModalService);
  /**
   * Read once on creation. Without this permission the warning still appears, but its action text
   * is empty.
   */
  protected readonly canAddFunds = inject(AppDataService).checkIfPermissionExist(CorePermission.addFunds);
  protected readonly moneyText = moneyText;
  /**
   * Chooses between "trade" and "bid" in the label of the locked amount. Pages that aren't listed
   * in TRADE_COMPONENTS are treated as bids.
   */
  protected readonly isTraderScreen = computed(() =>
    MarketplaceConstants.TRADE_COMPONENTS.includes(this.currentPage()),
  );
  /**
   * The same currency labels both amounts and is preselected when the user adds money, so the
   * top-up goes to the wallet that falls short.
   */
  protected readonly currency = computed(() => this.utils().lockedCurrency());
}

import { Component, computed, inject, input } from '@angular/core';
import { Store } from '@ngrx/store';

import { Constants } from '@app/core/constants';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { watchPageLeave } from '@app/core/pages/watch.page.leave';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { getUsdCurrency } from '@app/domain/currencies/currencies.selector';
import { WalletModalService } from '@app/domain/wallets/wallet.modal.service';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { BrioBannerComponent } from '@brio/banner.component';

const walletName = `${Constants.PRICING_PLAN_CURRENCY} wallet`;

/** Says which wallet pays for the plan, and offers to add money. */
@Component({
  selector: 'app-plan-payment',
  imports: [BrioBannerComponent],
  host: { class: 'block' },
  template: `
    <br-banner
      [kind]="isPastDue() ? 'warning' : 'info'"
      [text]="text()"
      [action]="canAddFunds ? 'Add money' : ''"
      (onAction)="addMoney()"
    />
  `,
})
export class PlanPaymentComponent {
  readonly isPastDue = input(true);

  private readonly wallets = inject(WalletService);
  private readonly panels = inject(WalletModalService);
  private readonly currency = inject(Store).selectSignal(getUsdCurrency);
  private readonly hasLeftPage = watchPageLeave();
  private readonly opening = oneAtATime();
  protected readonly canAddFunds = inject(AppDataService).checkIfPermissionExist(CorePermission.addFunds);
  protected readonly text = computed(() =>
    this.isPastDue()
      ? `The payment for your plan is past due. It is taken from your ${walletName}.`
      : `Unpaid invoices are taken from your ${walletName}.`,
  );

  protected async addMoney(): Promise<void> {
    await this.opening.run(async () => {
      // If the wallet can't be loaded, the panel asks for one.
      const activeWallet = await this.payingWallet().catch(() => undefined);
      if (!this.hasLeftPage()) this.panels.addMoney({ activeWallet });
    });
  }

  private async payingWallet() {
    await this.wallets.getCurrencies();
    const currency = this.currency();
    return currency && this.wallets.getWalletDetailsWithBalance(currency.id);
  }
}

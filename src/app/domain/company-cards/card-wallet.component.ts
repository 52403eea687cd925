import { Component, booleanAttribute, computed, inject, input, viewChild } from '@angular/core';

import { readAmount } from '@app/core/format/amount';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import type { Currency } from '@app/domain/currencies/currency';
import { MissingWalletComponent } from '@app/domain/wallets/missing-wallet.component';
import { WalletModalService } from '@app/domain/wallets/wallet.modal.service';
import { BrioBannerComponent } from '@brio/banner.component';

/** The wallet that a new card draws on: without one no card can be ordered, and the fee is paid from it. */
@Component({
  selector: 'app-card-wallet',
  imports: [BrioBannerComponent, MissingWalletComponent],
  host: { class: 'block empty:hidden' },
  template: `
    <app-missing-wallet purpose="for this card to draw on" [currency]="currency()" />
    @if (isEmpty()) {
      <br-banner
        kind="warning"
        [action]="mayAddFunds ? 'Add money' : ''"
        [text]="'Your ' + currency().currencyName + ' wallet is empty. The fee for this card is paid from it.'"
        (onAction)="addMoney()"
      />
    }
  `,
})
export class CardWalletComponent {
  readonly currency = input.required<Currency>();
  readonly hasFee = input(false, { transform: booleanAttribute });

  private readonly panels = inject(WalletModalService);
  protected readonly mayAddFunds = inject(AppDataService).checkIfPermissionExist(CorePermission.addFunds);
  private readonly arrival = viewChild.required(MissingWalletComponent);
  private readonly wallet = computed(() => this.arrival().wallet());
  protected readonly isEmpty = computed(
    () => this.hasFee() && !!this.wallet() && !(readAmount(this.wallet()!.balance) > 0),
  );
  readonly isReady = computed(() => !this.arrival().isMissing());

  protected addMoney(): void {
    this.panels.addMoney({ activeWallet: this.wallet() });
  }
}

/*
 * Looks up the wallet for one currency and shows a banner once the answer has arrived without one.
 * The lookup runs again when the currency changes, when money moves, and when the panel for adding
 * a wallet closes. While there is no answer, or after a failed lookup, the banner stays hidden.
 */
import { Component, computed, inject, input } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';

import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import type { Currency } from '@app/domain/currencies/currency';
import { BrioBannerComponent } from '@brio/banner.component';
import { onMoneyMoved } from './money.moved';
import { WalletModalService } from './wallet.modal.service';
import { WalletService } from './wallet.service';

/** Warns before a payment that the client lacks the wallet for it, and offers to open one. */
@Component({
  selector: 'app-missing-wallet',
  imports: [BrioBannerComponent],
  host: { class: 'block empty:hidden' },
  template: `
    @if (isMissing()) {
      <br-banner
        kind="warning"
        [text]="'You have no ' + currency().currencyName + ' wallet ' + purpose() + '.'"
        [action]="canAdd ? 'Open a wallet' : ''"
        (onAction)="add()"
      />
    }
  `,
})
export class MissingWalletComponent {
  readonly currency = input.required<Pick<Currency, 'id' | 'currencyName'>>();
  readonly purpose = input('for this money to arrive in');

  private readonly wallets = inject(WalletService);
  private readonly panels = inject(WalletModalService);
  protected readonly canAdd = inject(AppDataService).checkIfPermissionExist(CorePermission.addWallets);
  /**
   * Only the id is tracked, so a new currency object with the same id doesn't cause another
   * request.
   */
  private readonly response = rxResource({
    params: () => this.currency().id,
    stream: ({ params }) => this.wallets.getWalletDetails(params),
  });
  /**
   * The check has to come first, because reading the value of a failed resource throws.
   */
  readonly wallet = computed(() => (this.response.hasValue() ? this.response.value().wallet : undefined));
  /** `false` while unknown; the back end then decides. */
  readonly isMissing = computed(() => this.response.hasValue() && !this.wallet());

  constructor() {
    onMoneyMoved(() => this.response.reload());
  }

  protected add(): void {
    this.panels.addWallet([], null, this.currency().id);
    // The reference is read after the panel was requested. Closing it reloads in any case, even if
    // no wallet was added.
    this.panels.bsModalRef?.closed.subscribe(() => this.response.reload());
  }
}

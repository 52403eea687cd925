import { Component, computed, inject, input } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';

import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import type { Currency } from '@app/domain/currencies/currency';
import { BrioBannerComponent } from '@brio/banner.component';
import { WalletModalService } from './wallet.modal.service';
import { WalletService } from './wallet.service';

/** Says before anything is paid that the client has no wallet in which the money could arrive, and opens one. */
@Component({
  selector: 'app-missing-wallet',
  imports: [BrioBannerComponent],
  host: { class: 'block empty:hidden' },
  template: `
    @if (isMissing()) {
      <br-banner
        kind="warning"
        [text]="'You have no ' + currency().currencyName + ' wallet for this money to arrive in.'"
        [action]="mayAdd ? 'Open a wallet' : ''"
        (onAction)="add()"
      />
    }
  `,
})
export class MissingWalletComponent {
  readonly currency = input.required<Pick<Currency, 'id' | 'currencyName'>>();

  private readonly wallets = inject(WalletService);
  private readonly panels = inject(WalletModalService);
  protected readonly mayAdd = inject(AppDataService).checkIfPermissionExist(CorePermission.addWallets);
  private readonly found = rxResource({
    params: () => this.currency().id,
    stream: ({ params }) => this.wallets.getWalletDetails(params),
  });
  /** Not while nobody knows: then the back end decides. */
  readonly isMissing = computed(() => this.found.hasValue() && !this.found.value().wallet);

  protected add(): void {
    this.panels.addWallet([], null, this.currency().id);
    this.panels.bsModalRef?.closed.subscribe(() => this.found.reload());
  }
}

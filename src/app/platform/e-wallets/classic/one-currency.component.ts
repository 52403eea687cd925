/*
 * Tells the client that the source pays accounts in its own currency, and offers a conversion if
 * they have the permission for it. Following the link closes the current panel and opens the one
 * for sending money, with the currency and the typed amount passed on. The permission is read
 * once, on creation.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, inject, input } from '@angular/core';

import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import type { Currency } from '@app/domain/currencies/currency';
import { WalletModalService } from '@app/domain/wallets/wallet.modal.service';

/** Explains why the accounts below are all in one currency, and how to pay in others. */
@Component({
  selector: 'app-one-currency',
  host: { class: 'block text-sm text-ink-soft' },
  template: `
    This {{ source() }} pays accounts in {{ currency().currencyName }}. To pay in another currency, start from a
    {{ source() }} in that currency.
    @if (canConvert) {
      You can also <button type="button" class="br-link" (click)="convert()">send at the Lumra rate</button>.
    }
  `,
})
export class OneCurrencyComponent {
  readonly source = input.required<'wallet' | 'bank account'>();
  readonly currency = input.required<Currency>();
  /** The amount as typed. */
  readonly amount = input('');

  private readonly panel = inject(DialogRef);
  private readonly panels = inject(WalletModalService);
  protected readonly canConvert = inject(AppDataService).checkIfPermissionExist(CorePermission.writeExchangeNowMenu);

  protected convert(): void {
    // Currency and amount are read before the panel around this component is closed, so the next
    // one gets them as they stood at the click.
    const [selectedCurrency, balance] = [this.currency(), this.amount()];
    this.panel.close();
    this.panels.sendMoney({
      selectedCurrency,
      balance,
      sendTo: 'bank',
      sendToMyAccount: true,
      sendToBeneficiaryAccount: true,
    });
  }
}

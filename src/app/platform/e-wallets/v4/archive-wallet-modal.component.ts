/*
 * Archives one wallet after confirmation, or explains why the user can't. With `allowEdit` on,
 * confirming runs the archive action and then takes the wallet out of the store. With it off, the
 * same button merely closes the dialog.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, inject, input } from '@angular/core';
import { Store } from '@ngrx/store';

import { GA_CATEGORY, GA_EVENTS, GA_LABEL } from '@app/core/analytics/ga.tracker';
import type { Wallet } from '@app/domain/wallets/wallet';
import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { ToasterService } from '@app/core/notices/toaster.service';
import { archiveWalletAction } from '@app/domain/wallets/wallet.changes';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { onceOnly } from '@app/core/requests/once.only';
import { GENERIC_ERROR, messageOf } from '@app/core/requests/failure';
import { removeEWallet, updateEWallet } from '@app/domain/wallets/e-wallet.actions';
import { BrioConfirmationComponent } from '@brio/confirmation.component';

/** Asks for confirmation before a wallet is archived. */
@Component({
  selector: 'v-archive-wallet-modal',
  imports: [BrioConfirmationComponent],
  template: `
    <br-confirmation
      heading="Archive wallet"
      confirmLabel="Archive wallet"
      cancelLabel="Keep wallet"
      danger
      [text]="
        allowEdit()
          ? (activeWallet().customReferenceLabel || 'This wallet') + ' will no longer be able to receive or send money.'
          : 'You can’t archive wallets. Ask the owner of the account.'
      "
      [action]="deleteWallet"
    />
  `,
})
export class ArchiveWalletModalComponent {
  readonly activeWallet = input.required<Wallet>();
  /**
   * Off by default, so a caller that doesn't pass it gets the explanation and no way to archive.
   */
  readonly allowEdit = input(false);

  private readonly panel = inject(DialogRef);
  private readonly store = inject(Store);
  private readonly wallets = inject(WalletService);
  private readonly analytics = inject(GoogleAnalytics);
  private readonly toaster = inject(ToasterService);
  private readonly action = onceOnly();

  /**
   * An arrow function, because the template hands it over as a value and `this` must still be the
   * component when the confirmation calls it.
   */
  protected readonly deleteWallet = async (): Promise<void> => {
    if (!this.allowEdit()) return this.panel.close();
    this.analytics.trackEvent(GA_CATEGORY.ADD_WALLET, GA_EVENTS.CLICK, GA_LABEL.E_WALLETS);
    try {
      // Given to the action so that it can put a wallet into the store. A call without a wallet
      // dispatches nothing.
      const show = (ewallet?: Wallet) => ewallet && this.store.dispatch(updateEWallet({ ewallet }));
      // A falsy result ends quietly: the wallet stays in the store and no success is reported.
      if (!(await this.action.run(archiveWalletAction(this.wallets, this.activeWallet(), show)))) return;
      // Comes after the awaited action, so a failed request doesn't make a wallet that still
      // exists vanish from the store.
      this.store.dispatch(removeEWallet({ ewallet: this.activeWallet() }));
      this.toaster.success('Wallet deleted successfully.');
    } catch (failure) {
      // Catching the failure here means that the promise given to the confirmation still resolves.
      this.toaster.error(messageOf(failure, GENERIC_ERROR));
    }
  };
}

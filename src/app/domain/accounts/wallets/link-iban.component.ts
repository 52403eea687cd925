/*
 * Shows a panel that offers the banking partners allowed for the client and the wallet's currency,
 * and asks the chosen one to open an account. The user and wallet inputs determine the partner
 * list, which in turn sets the initial choice. On submit, the request goes through a shared action
 * that also drives the busy state. A wallet that comes back replaces the stored one through a
 * dispatched action, then a notice appears and the panel closes. A failure leaves the panel open
 * with the choice intact.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import { isSameId } from '@app/core/lists/by.id';
import { onceOnly } from '@app/core/requests/once.only';
import type { UserRecord } from '@app/core/session/user.record';
import { updateEWallet } from '@app/domain/wallets/e-wallet.actions';
import type { Wallet, WalletAccount } from '@app/domain/wallets/wallet';
import { nameOfWallet } from '@app/domain/wallets/wallet-dropdown-label.component';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioRadioComponent } from '@brio/radio.component';
import { BrioRadioGroupComponent } from '@brio/radio-group.component';
import { BrioStateComponent } from '@brio/state.component';
import { partnersFor } from './wallet.rules';

/** Lets an operator have a banking partner open an account for a client's wallet. */
@Component({
  selector: 'app-link-iban',
  imports: [BrioButtonComponent, BrioPanelComponent, BrioRadioComponent, BrioRadioGroupComponent, BrioStateComponent],
  template: `
    <br-panel [heading]="user().company?.companyName || 'Link bank account'" [busy]="busy()">
      <span panelStatus class="text-ink-soft">Link bank account</span>
      <p class="text-ink-soft">{{ nameOfWallet(wallet()) }} ({{ wallet().currency.currencyName }})</p>
      @if (providers().length) {
        <br-radio-group
          label="Banking partner"
          [error]="isSubmitted() && !selectedProviders() ? 'Choose a partner.' : ''"
          [(value)]="selectedProviders"
        >
          @for (provider of providers(); track provider) {
            <br-radio [value]="provider" [label]="provider" />
          }
        </br-radio-group>
      } @else {
        <br-state
          icon="account_balance"
          heading="No partner can open this account"
          text="The client's settings say which partners it may use."
        />
      }
      <br-button panelFooter variant="secondary" label="Cancel" [disabled]="busy()" (onClick)="closeModal()" />
      <br-button panelFooter label="Link account" [busy]="busy()" [disabled]="!providers().length" (onClick)="link()" />
    </br-panel>
  `,
})
export class LinkIBANComponent {
  /** The client who owns the wallet. */
  readonly user = input.required<UserRecord>();
  readonly wallet = input.required<Wallet>();

  /**
   * Provided by the CDK dialog, so this component has to be opened through one.
   */
  private readonly panel = inject(DialogRef);
  private readonly store = inject(Store);
  private readonly wallets = inject(WalletService);
  private readonly toaster = inject(ToasterService);
  private readonly action = onceOnly();

  protected readonly busy = this.action.busy;
  protected readonly nameOfWallet = nameOfWallet;
  /**
   * Recomputed when either input changes. An empty list replaces the radio group with an
   * explanation and disables the submit button.
   */
  protected readonly providers = computed(() =>
    partnersFor(this.user().companySettings, this.wallet().currency.currencyName),
  );
  /**
   * A sole partner is preselected, while two or more leave the choice to the operator. The signal
   * stays writable for the radio group, but a new partner list resets it, so a choice can't
   * outlive the list it came from.
   */
  protected readonly selectedProviders = linkedSignal<string | undefined>(() =>
    this.providers().length === 1 ? this.providers()[0] : undefined,
  );

  /**
   * True only after a submit without a partner. The template also checks the selection, so the
   * message goes away as soon as one is picked.
   */
  protected readonly isSubmitted = signal(false);

  protected async link(): Promise<void> {
    // These are the accounts known before the request. The lookup below needs this earlier list to
    // tell a new account from an old one.
    const { id, walletAccounts = [] } = this.wallet();
    // Upper case is what gets sent and compared below, so "Clearbank" in the list becomes
    // "CLEARBANK".
    const provider = this.selectedProviders()?.toUpperCase();
    this.isSubmitted.set(!provider);
    if (!provider) return;
    try {
      const response = await this.action.run({
        record: ['wallet', id],
        send: () => this.wallets.linkIBAN(id, provider),
        resultIfDoneByAnyone: async () => {
          const { result } = await firstValueFrom(this.wallets.getWalletById(`${id}`));
          // An account counts as the result only if it's at the chosen partner and its ID wasn't
          // there before. With account 4 known and accounts 4 and 9 fetched, only 9 can match. The
          // inner `id` is the account's and hides the wallet's.
          const isNew = ({ virtualAccount: { id, provider: bank } }: WalletAccount) =>
            bank?.toUpperCase() === provider &&
            !walletAccounts.some((previous) => isSameId(previous.virtualAccount.id, id));
          return result.walletAccounts?.some(isNew) ? { wallet: result } : undefined;
        },
      });
      // Without a wallet there is nothing to store, so no success is reported and the panel stays
      // open.
      if (!response?.wallet) return;
      this.store.dispatch(updateEWallet({ ewallet: response.wallet }));
      this.toaster.success('IBAN Linked to the account');
      this.closeModal();
    } catch (failure) {
      this.toaster.error(messageOf(failure));
    }
  }

  protected closeModal(): void {
    this.panel.close();
  }
}

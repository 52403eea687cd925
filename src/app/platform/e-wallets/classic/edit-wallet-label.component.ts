/*
 * Lets the client name a wallet in a dialog. Submitting the form calls `editLabel`, which checks
 * the text, sends it to the back end, merges the answer into the wallet, passes the result to the
 * store in two actions and closes the dialog. The `busy` signal of `action` disables Cancel and
 * marks the dialog while a request runs. If the request fails, the dialog stays open with the text
 * as typed.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, inject, input, linkedSignal } from '@angular/core';
import { Store } from '@ngrx/store';

import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import { UpdateWallet } from '@app/domain/people/admin.action';
import { updateEWallet } from '@app/domain/wallets/e-wallet.actions';
import { WALLET_NAME_LENGTH, type Wallet } from '@app/domain/wallets/wallet';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioDialogComponent } from '@brio/dialog.component';
import { BrioInputComponent } from '@brio/input.component';

/** Edits the client's own label for a wallet. */
@Component({
  selector: 'app-edit-wallet-label',
  imports: [BrioButtonComponent, BrioDialogComponent, BrioInputComponent],
  template: `
    <br-dialog heading="Label this wallet" [busy]="busy()">
      <form id="wallet-label" (submit)="$event.preventDefault(); editLabel()">
        <br-input label="Label" [maxlength]="maxNameLength" [(value)]="label" />
      </form>
      <br-button dialogFooter variant="secondary" label="Cancel" [disabled]="busy()" (onClick)="close()" />
      <br-button dialogFooter type="submit" form="wallet-label" label="Save label" [busy]="busy()" />
    </br-dialog>
  `,
})
export class EditWalletLabelComponent {
  readonly activeWallet = input.required<Wallet>();

  private readonly dialog = inject(DialogRef);
  private readonly store = inject(Store);
  private readonly wallets = inject(WalletService);
  private readonly toaster = inject(ToasterService);
  private readonly action = oneAtATime();

  protected readonly maxNameLength = WALLET_NAME_LENGTH;
  protected readonly busy = this.action.busy;
  /**
   * Starts with the stored label and can be typed over. A new `activeWallet` resets it, dropping
   * what was typed.
   */
  protected readonly label = linkedSignal(() => this.activeWallet().customReferenceLabel ?? '');

  protected async editLabel(): Promise<void> {
    if (!this.label().trim()) return this.toaster.error('Please enter a label');
    await this.action.run(async () => {
      try {
        // Both values are taken before the request, so text typed while it runs can't end up in
        // the store.
        const [activeWallet, customReferenceLabel] = [this.activeWallet(), this.label()];
        const { wallet } = await this.wallets.editLabel(activeWallet.id, customReferenceLabel);
        // The order matters: fields from the back end win over the typed label, which wins over
        // the old wallet. If 'Rent ' comes back as 'Rent', the store gets 'Rent'.
        const ewallet = { ...activeWallet, customReferenceLabel, ...wallet };
        this.store.dispatch(UpdateWallet(ewallet));
        this.toaster.success('Label successfully added');
        this.store.dispatch(updateEWallet({ ewallet }));
        this.close();
      } catch (failure) {
        this.toaster.warning(messageOf(failure));
      }
    });
  }

  protected close(): void {
    this.dialog.close();
  }
}

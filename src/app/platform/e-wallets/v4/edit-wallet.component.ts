/*
 * Lets a user with `allowEdit` change the name of a wallet, and shows it read-only to others.
 * Submitting the form checks the name, sends it to the back end, and only then updates the store
 * and closes the dialog. The submit button sits outside the form and is tied to it by the form's
 * id, so the two must match.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, inject, input, linkedSignal } from '@angular/core';
import { Store } from '@ngrx/store';

import { WALLET_NAME_LENGTH, type Wallet } from '@app/domain/wallets/wallet';
import { ToasterService } from '@app/core/notices/toaster.service';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { messageOf } from '@app/core/requests/failure';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { UpdateWallet } from '@app/domain/people/admin.action';
import { updateEWallet } from '@app/domain/wallets/e-wallet.actions';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioDialogComponent } from '@brio/dialog.component';
import { BrioInputComponent } from '@brio/input.component';

/** Renames a wallet. */
@Component({
  selector: 'v-edit-wallet',
  imports: [BrioButtonComponent, BrioDialogComponent, BrioInputComponent],
  template: `
    <br-dialog heading="Edit wallet" [busy]="busy()">
      <form id="wallet-name" (submit)="$event.preventDefault(); editLabel()">
        <br-input label="Name" [maxlength]="maxNameLength" [readonly]="!allowEdit()" [(value)]="label" />
      </form>
      <br-button dialogFooter variant="secondary" label="Cancel" [disabled]="busy()" (onClick)="panel.close()" />
      <br-button
        dialogFooter
        type="submit"
        form="wallet-name"
        label="Save name"
        [busy]="busy()"
        [disabled]="!allowEdit()"
      />
    </br-dialog>
  `,
})
export class EditWalletComponent {
  readonly activeWallet = input.required<Wallet>();
  readonly allowEdit = input(false);

  protected readonly panel = inject(DialogRef);
  private readonly store = inject(Store);
  private readonly wallets = inject(WalletService);
  private readonly toaster = inject(ToasterService);
  private readonly action = oneAtATime();

  protected readonly maxNameLength = WALLET_NAME_LENGTH;
  protected readonly busy = this.action.busy;
  /**
   * An editable copy of the name, so typing doesn't touch the wallet. It starts again from the
   * wallet's own name when `activeWallet` changes.
   */
  protected readonly label = linkedSignal(() => this.activeWallet().customReferenceLabel ?? '');

  protected async editLabel(): Promise<void> {
    if (!this.allowEdit()) return;
    // Trimming serves only the check: a name of mere spaces is refused, but " Rent " is sent with
    // its spaces.
    if (!this.label().trim()) return this.toaster.error('Please enter a label name');
    await this.action.run(async () => {
      try {
        // Both values are captured before the request, so the store gets what was sent even if the
        // field or the input changes meanwhile.
        const [activeWallet, customReferenceLabel] = [this.activeWallet(), this.label()];
        const { wallet } = await this.wallets.editLabel(activeWallet.id, customReferenceLabel);
        // The order matters: the new name overrides the old one, and fields from the response
        // override both. If the response has no wallet, spreading undefined adds nothing and the
        // typed name stands.
        const ewallet = { ...activeWallet, customReferenceLabel, ...wallet };
        this.store.dispatch(UpdateWallet(ewallet));
        this.store.dispatch(updateEWallet({ ewallet }));
        this.toaster.success('Label successfully updated.');
        this.panel.close();
      } catch (failure) {
        // The dialog stays open with the typed name, so it can be submitted again.
        this.toaster.warning(messageOf(failure));
      }
    });
  }
}

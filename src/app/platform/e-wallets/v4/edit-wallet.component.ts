import { DialogRef } from '@angular/cdk/dialog';
import { Component, inject, input, linkedSignal } from '@angular/core';
import { Store } from '@ngrx/store';

import type { Wallet } from '@app/domain/wallets/wallet';
import { ToasterService } from '@app/core/notices/toaster.service';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { messageOf } from '@app/core/requests/failure';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { UpdateWallet } from '@app/domain/people/admin.action';
import { updateEWallet } from '@app/domain/wallets/e-wallet.actions';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPanelComponent } from '@brio/panel.component';

/** Gives a wallet another name. */
@Component({
  selector: 'v-edit-wallet',
  imports: [BrioButtonComponent, BrioInputComponent, BrioPanelComponent],
  template: `
    <br-panel heading="Edit wallet" [busy]="busy()">
      <form class="flex flex-col gap-5" (submit)="$event.preventDefault(); editLabel()">
        <br-input label="Name" maxlength="50" [readonly]="!allowEdit()" [(value)]="label" />
        <button type="submit" class="sr-only" tabindex="-1" aria-hidden="true"></button>
      </form>
      <br-button panelFooter variant="secondary" label="Cancel" [disabled]="busy()" (onClick)="panel.close()" />
      <br-button panelFooter label="Save name" [busy]="busy()" [disabled]="!allowEdit()" (onClick)="editLabel()" />
    </br-panel>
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

  protected readonly busy = this.action.busy;
  protected readonly label = linkedSignal(() => this.activeWallet().customReferenceLabel ?? '');

  protected async editLabel(): Promise<void> {
    if (!this.allowEdit()) return;
    if (!this.label().trim()) return this.toaster.error('Please enter a label name');
    await this.action.run(async () => {
      try {
        const { wallet } = await this.wallets.editLabel(this.activeWallet().id, this.label());
        this.store.dispatch(UpdateWallet(wallet));
        this.store.dispatch(updateEWallet({ ewallet: { ...this.activeWallet(), ...wallet } }));
        this.toaster.success('Label successfully updated.');
        this.panel.close();
      } catch (failure) {
        this.toaster.warning(messageOf(failure));
      }
    });
  }
}

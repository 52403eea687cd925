/*
 * Shows a panel in which an operator credits or debits a client's wallet by hand. Submitting
 * checks the amount and the reason, asks for confirmation, and only then sends the correction
 * through `moneyActions`. `walletCorrections` supplies the wallet shown, the check before sending
 * and the search for entries that already exist. Afterwards the store gets the changed wallet, or
 * the wallet is reloaded if the response has none.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, computed, inject, input, signal } from '@angular/core';
import { Store } from '@ngrx/store';

import { amountText, readTypedAmount } from '@app/core/format/amount';
import { ToasterService } from '@app/core/notices/toaster.service';
import { ConfirmationModalService } from '@app/core/panels/confirmation.modal.service';
import { messageOf } from '@app/core/requests/failure';
import type { Seen } from '@app/core/requests/seen';
import { AdminService } from '@app/domain/people/admin.service';
import { getActiveUserObject } from '@app/domain/people/clients.state';
import { updateEWallet } from '@app/domain/wallets/e-wallet.actions';
import { moneyActions } from '@app/domain/wallets/money.action';
import type { Wallet } from '@app/domain/wallets/wallet';
import { nameOfWallet } from '@app/domain/wallets/wallet-dropdown-label.component';
import { decimalsOf } from '@app/domain/currencies/currency';
import { BrioAmountInputComponent } from '@brio/amount-input.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioRadioComponent } from '@brio/radio.component';
import { BrioRadioGroupComponent } from '@brio/radio-group.component';
import { BrioTextareaComponent } from '@brio/textarea.component';
import { BY_OPERATOR, walletCorrections } from './wallet.corrections';

/** Lets an operator credit or debit a client's wallet manually. */
@Component({
  selector: 'app-add-transaction',
  imports: [
    BrioAmountInputComponent,
    BrioButtonComponent,
    BrioPanelComponent,
    BrioRadioComponent,
    BrioRadioGroupComponent,
    BrioTextareaComponent,
  ],
  template: `
    <br-panel [heading]="client()?.company?.companyName || 'Credit or debit'" [busy]="busy()">
      @if (client()?.company?.companyName) {
        <span panelStatus class="text-ink-soft">Credit or debit</span>
      }
      @let wallet = corrections.wallet();
      <p class="text-ink-soft">
        {{ nameOfWallet(wallet) }} holds {{ amountText(wallet.balance, wallet.currency.currencyName) }}.
      </p>
      <br-radio-group hideLabel inline label="Direction" [(value)]="actionType">
        <br-radio value="credit" label="Credit" />
        <br-radio value="debit" label="Debit" />
      </br-radio-group>
      <br-amount-input
        initialFocus
        [label]="'Amount in ' + wallet.currency.currencyName"
        [decimals]="decimalsOf(wallet.currency)"
        [error]="isSubmitted() && !(amount() > 0) ? 'Enter an amount above 0.' : ''"
        [(value)]="actionableAmount"
      />
      <br-textarea
        label="Reason"
        hint="The client will see this in the list of transactions."
        [state]="isSubmitted() && !comment().trim() ? 'ERROR' : 'DEFAULT'"
        [(value)]="comment"
      />
      <br-button panelFooter variant="secondary" label="Cancel" [disabled]="busy()" (onClick)="closeModal()" />
      <br-button panelFooter [label]="submitLabel()" [busy]="busy()" (onClick)="update()" />
    </br-panel>
  `,
})
export class AddTransactionComponent {
  readonly selectedWallet = input.required<Wallet>();

  private readonly panel = inject(DialogRef);
  protected readonly client = inject(Store).selectSignal(getActiveUserObject);
  private readonly store = inject(Store);
  private readonly admin = inject(AdminService);
  private readonly confirmation = inject(ConfirmationModalService);
  private readonly toaster = inject(ToasterService);
  private readonly action = moneyActions();
  /**
   * Gets the signal and not its value, because a required input can't be read while the component
   * is being constructed.
   */
  protected readonly corrections = walletCorrections(this.selectedWallet);

  protected readonly busy = this.action.busy;
  protected readonly nameOfWallet = nameOfWallet;
  protected readonly amountText = amountText;
  protected readonly decimalsOf = decimalsOf;
  protected readonly actionType = signal('credit');
  protected readonly actionableAmount = signal('');
  protected readonly comment = signal('');
  /** Whether the form was submitted while incomplete. */
  protected readonly isSubmitted = signal(false);
  /**
   * An empty or unreadable amount counts as 0, which the checks for an amount above 0 then refuse.
   */
  protected readonly amount = computed(() => readTypedAmount(this.actionableAmount()) ?? 0);
  /**
   * Names the direction, and adds the formatted amount with its currency once it's above 0. An
   * empty field with 'debit' chosen gives just 'Debit'. The confirmation uses the same label.
   */
  protected readonly submitLabel = computed(() => {
    const actionLabel = this.actionType() === 'credit' ? 'Credit' : 'Debit';
    return this.amount() > 0
      ? `${actionLabel} ${amountText(this.amount(), this.selectedWallet().currency.currencyName)}`
      : actionLabel;
  });

  /**
   * Validates, confirms, sends and then updates the wallet, in that order. Each early return
   * leaves the panel open with its fields filled.
   */
  protected async update(): Promise<void> {
    // While the entry is being sent, another key press mustn't ask for confirmation again.
    if (this.busy()) return;
    // Taken before the confirmation opens, so what the operator confirms is exactly what gets
    // sent, even if a signal changes in the meantime.
    const [wallet, actionableAmount, comment] = [this.selectedWallet(), this.amount(), this.comment().trim()];
    // Turns the field errors on if either value is missing, and off again once both are there.
    this.isSubmitted.set(!(actionableAmount > 0) || !comment);
    // Written as `!(… > 0)` so that `NaN` is refused as well, which `<= 0` would let through. The
    // amount comes first: if both are missing, the field shows its error and no toast appears.
    if (!(actionableAmount > 0)) return;
    if (!comment) return this.toaster.warning('Please add a reason');
    const correction = { actionType: this.actionType(), actionableAmount, comment };
    const code = await this.confirmation.codeFor({
      text: `${correction.actionType} this wallet`,
      summary: `${nameOfWallet(wallet)} of ${this.client()?.company?.companyName || 'the client'}: “${comment}”`,
      confirmLabel: this.submitLabel(),
    });
    // No code means that the confirmation wasn't completed, so nothing is sent. The comparison is
    // with `undefined` only, so an empty string would still continue.
    if (code === undefined) return;
    try {
      const { wallet: changed } = await this.action.run<{ wallet?: Wallet }, Seen<Wallet['id']>>({
        actionKey: ['correct a wallet', wallet.id, correction],
        // Passed as a function so that `run` decides when the check takes place, after the
        // confirmation and not while these options are built.
        check: () => this.corrections.check(),
        // `id` is handed over by `run` and isn't read from `wallet` here. The request goes through
        // `sendMoneyRequest` and carries the confirmation code.
        send: (id, sendMoneyRequest) => sendMoneyRequest(this.admin.updateWallet(id, BY_OPERATOR, correction, code)),
        // Looks for entries by amount and reason, so the reason helps to tell this correction from
        // others of the same size.
        existing: () => this.corrections.findEntries(actionableAmount, comment),
        sent: { amount: actionableAmount, comment, isCredited: correction.actionType === 'credit' },
        message: `${nameOfWallet(wallet)} was ${correction.actionType === 'credit' ? 'credited' : 'debited'}`,
      });
      // The response's wallet goes straight into the store. `wallet` is optional in the result,
      // and without it the balance on screen would stay old unless it's reloaded.
      if (changed) this.store.dispatch(updateEWallet({ ewallet: changed }));
      else await this.corrections.reloadWallet();
      this.closeModal();
    } catch (failure) {
      // The panel stays open here, since `closeModal` is the last step of the `try` block. The
      // operator keeps the typed values.
      this.toaster.error(messageOf(failure));
    }
  }

  protected closeModal(): void {
    this.panel.close();
  }
}

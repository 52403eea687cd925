/*
 * Shows a panel in which an operator books an incoming bank payment into a client's wallet.
 * Amount, partner's transaction ID and reason are required; the details of bank and sender may
 * stay empty. Submitting validates the form, asks for confirmation and sends the payment through
 * `moneyActions`, with `walletCorrections` doing the check beforehand and the search for existing
 * entries. Success closes the panel with a notice, while a failure leaves it open.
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
import { moneyActions } from '@app/domain/wallets/money.action';
import type { Wallet } from '@app/domain/wallets/wallet';
import { nameOfWallet } from '@app/domain/wallets/wallet-dropdown-label.component';
import { decimalsOf } from '@app/domain/currencies/currency';
import { BrioAmountInputComponent } from '@brio/amount-input.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioTextareaComponent } from '@brio/textarea.component';
import { BY_OPERATOR, walletCorrections } from './wallet.corrections';

/** Lets an operator record a bank payment that hasn't reached the client's wallet. */
@Component({
  selector: 'v-manual-inbound-payment',
  imports: [
    BrioAmountInputComponent,
    BrioButtonComponent,
    BrioInputComponent,
    BrioPanelComponent,
    BrioTextareaComponent,
  ],
  template: `
    <br-panel [heading]="client()?.company?.companyName || 'Record an incoming payment'" [busy]="busy()">
      @if (client()?.company?.companyName) {
        <span panelStatus class="text-ink-soft">Record an incoming payment</span>
      }
      @let wallet = selectedWallet();
      <p class="text-ink-soft">It goes into {{ nameOfWallet(wallet) }} ({{ wallet.currency.currencyName }}).</p>
      <br-amount-input
        initialFocus
        [label]="'Amount in ' + wallet.currency.currencyName"
        [decimals]="decimalsOf(wallet.currency)"
        [error]="isSubmitted() && !(amount() > 0) ? 'Enter an amount above 0.' : ''"
        [(value)]="typedAmount"
      />
      <br-input
        label="Partner's transaction ID"
        [error]="isSubmitted() && !vendorTransactionId().trim() ? 'Enter the ID from the partner.' : ''"
        [(value)]="vendorTransactionId"
      />
      <br-input label="Bank that received it" [(value)]="collectionAccountBank" />
      <br-input label="Sender's name" [(value)]="senderName" />
      <div class="grid grid-cols-2 gap-3 max-sm:grid-cols-1">
        <br-input label="Sender's account" [(value)]="senderAccount" />
        <br-input label="Bank code" [(value)]="bankCode" />
      </div>
      <br-textarea
        label="Reason"
        [state]="isSubmitted() && !comment().trim() ? 'ERROR' : 'DEFAULT'"
        [(value)]="comment"
      />
      <br-button panelFooter variant="secondary" label="Cancel" [disabled]="busy()" (onClick)="closeModal()" />
      <br-button panelFooter [label]="submitLabel()" [busy]="busy()" (onClick)="update()" />
    </br-panel>
  `,
})
export class ManualInboundPaymentComponent {
  readonly selectedWallet = input.required<Wallet>();

  private readonly panel = inject(DialogRef);
  protected readonly client = inject(Store).selectSignal(getActiveUserObject);
  private readonly admin = inject(AdminService);
  private readonly confirmation = inject(ConfirmationModalService);
  private readonly toaster = inject(ToasterService);
  private readonly action = moneyActions();
  /**
   * Receives the input signal itself, since reading a required input this early would throw.
   */
  private readonly corrections = walletCorrections(this.selectedWallet);

  protected readonly busy = this.action.busy;
  protected readonly nameOfWallet = nameOfWallet;
  protected readonly decimalsOf = decimalsOf;
  protected readonly typedAmount = signal('');
  protected readonly vendorTransactionId = signal('');
  protected readonly collectionAccountBank = signal('');
  protected readonly senderAccount = signal('');
  protected readonly senderName = signal('');
  protected readonly bankCode = signal('');
  protected readonly comment = signal('');
  /** Whether the form was submitted while incomplete. */
  protected readonly isSubmitted = signal(false);
  /**
   * Text that can't be read as an amount becomes 0, so the form treats it like an empty field.
   */
  protected readonly amount = computed(() => readTypedAmount(this.typedAmount()) ?? 0);
  /**
   * Leaves out the reason, which `update` checks separately because it answers that case with a
   * toast. An amount of 50 with an ID of only spaces is incomplete.
   */
  private readonly isComplete = computed(() => this.amount() > 0 && !!this.vendorTransactionId().trim());
  /**
   * Shows the formatted amount on the button, and also in the confirmation, so the operator sees
   * the sum at both steps. Without a usable amount it's just 'Book'.
   */
  protected readonly submitLabel = computed(() =>
    this.amount() > 0 ? `Book ${amountText(this.amount(), this.selectedWallet().currency.currencyName)}` : 'Book',
  );

  /**
   * Runs the booking from validation to notice. Nothing is sent before the confirmation returns a
   * code, and the early returns keep the typed values.
   */
  protected async update(): Promise<void> {
    // While the payment is being sent, another key press mustn't ask for confirmation again.
    if (this.busy()) return;
    // Copied before the dialog opens, so later changes to the signals can't alter the wallet,
    // amount or reason of this booking.
    const [wallet, amount, comment] = [this.selectedWallet(), this.amount(), this.comment().trim()];
    // Also covers the reason, unlike `isComplete`, so its field is marked along with the others.
    this.isSubmitted.set(!this.isComplete() || !comment);
    // A missing amount or ID ends here with the errors at the fields. The toast below therefore
    // appears only when the reason is the one thing missing.
    if (!this.isComplete()) return;
    if (!comment) return this.toaster.warning('Please add a reason');
    // Built before the confirmation, so these fields are fixed as well. The ID is trimmed, so '
    // T-5 ' is sent as 'T-5', while the optional fields go out exactly as typed, empty ones
    // included.
    const payment = {
      amount,
      comment,
      vendorTransactionId: this.vendorTransactionId().trim(),
      collectionAccountBank: this.collectionAccountBank(),
      senderAccount: this.senderAccount(),
      senderName: this.senderName(),
      bankCode: this.bankCode(),
    };
    const code = await this.confirmation.codeFor({
      text: 'book this payment',
      summary: `To ${nameOfWallet(wallet)} of ${this.client()?.company?.companyName || 'the client'}`,
      confirmLabel: this.submitLabel(),
    });
    // The operator gave no confirmation, so the form stays open and no request is made.
    if (code === undefined) return;
    try {
      // The response may come without a message, and the default keeps the notice below from
      // containing 'undefined'.
      const { message = '' } = await this.action.run<{ message?: string }, Seen<Wallet['id']>>({
        actionKey: ['book an incoming payment', wallet.id, payment],
        check: () => this.corrections.check(),
        // The ID comes from `run`, and the request must pass through the given `sendMoneyRequest`
        // rather than being subscribed to directly.
        send: (id, sendMoneyRequest) =>
          sendMoneyRequest(this.admin.manualInboundPayment(id, BY_OPERATOR, payment, code)),
        // Searches by amount and reason alone; the partner's ID isn't part of this lookup. `sent`
        // always says credited, because this panel has no debit.
        existing: () => this.corrections.findEntries(amount, comment),
        sent: { amount, comment, isCredited: true },
      });
      // `||` rather than `??`, so that an empty message also falls back to the ID that the
      // operator typed.
      this.toaster.success(`Manual Inbound Payment successful for ${message || payment.vendorTransactionId}`);
      this.closeModal();
    } catch (failure) {
      // Only shows the reason for the failure. The fields keep their values, so the operator can
      // correct them and submit again.
      this.toaster.error(messageOf(failure));
    }
  }

  protected closeModal(): void {
    this.panel.close();
  }
}

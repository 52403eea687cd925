/*
 * Shows the transfer form and carries a payment from the typed amount to its result. `sendOTP`
 * checks the input and opens the code dialog, whose callback is `transfer`. `transfer` sends the
 * payment and ends with an approval notice, a changed wallet for the parent or a plain close. The
 * component doesn't close a dialog itself: its parent has to react to `walletModified` and
 * `closed`.
 */
import { Component, DestroyRef, computed, inject, input, output, signal, viewChild } from '@angular/core';

import { GA_CATEGORY, GA_EVENTS, GA_LABEL } from '@app/core/analytics/ga.tracker';
import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { OtpV2ModalService } from '@app/core/codes/otp.v2.modal.service';
import { amountText, moneyText, readAmount } from '@app/core/format/amount';
import { withFullStop } from '@app/core/format/with.full.stop';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { ToasterService } from '@app/core/notices/toaster.service';
import { AwaitsApprovalComponent, APPROVAL_NOTICE } from '@app/domain/payments/awaits-approval.component';
import { PurposeOfPaymentComponent } from '@app/domain/payments/purpose-of-payment.component';
import { ToLumraCustomerComponent } from '@app/domain/payments/to-lumra-customer.component';
import { availableBalance } from '@app/domain/wallets/available.balance';
import { moneyActions } from '@app/domain/wallets/money.action';
import type { Wallet } from '@app/domain/wallets/wallet';
import type { BusinessUser } from '@app/domain/wallets/wallet.payments';
import { decimalsOf } from '@app/domain/currencies/currency';
import { transferProblem } from '@app/platform/send-money/select-recipient/payment.rules';
import { PaymentSender } from '@app/platform/send-money/select-recipient/payment.sender';
import { BrioAmountInputComponent } from '@brio/amount-input.component';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { recipientObstacle } from './recipient.obstacle';

/** Sends money from a wallet to another business on the platform. */
@Component({
  selector: 'app-wallet-to-wallet-transfers',
  imports: [
    AwaitsApprovalComponent,
    BrioAmountInputComponent,
    BrioBannerComponent,
    BrioButtonComponent,
    BrioPanelComponent,
    PurposeOfPaymentComponent,
    ToLumraCustomerComponent,
  ],
  template: `
    <br-panel heading="Send to another business" [busy]="busy()" [done]="isAwaitingApproval()">
      @if (isAwaitingApproval()) {
        <app-awaits-approval [text]="approvalNotice" />
      }
      @if (obstacle(); as text) {
        <br-banner kind="warning" [text]="text" />
      }
      <div class="flex flex-col gap-5" [hidden]="isAwaitingApproval()" [inert]="!!obstacle()">
        <div>
          <br-amount-input
            initialFocus
            required
            label="You send"
            [decimals]="decimalsOf(activeWallet().currency)"
            [error]="shortage() || { required: 'Please enter valid amount' }"
            [(value)]="amount"
          >
            <span currency class="flex h-control items-center font-bold">{{ code() }}</span>
          </br-amount-input>
          <p class="mt-1.5 text-sm text-ink-soft">
            Available Balance: <b class="text-ink">{{ availableText() }}</b>
          </p>
        </div>
        <v-to-lumra-customer (onRecipientSelected)="toUser.set($event)" />
        <app-purpose-of-payment />
      </div>
      <ng-container panelFooter>
        @if (isAwaitingApproval()) {
          <br-button label="Done" (onClick)="closed.emit(true)" />
        } @else {
          <br-button variant="secondary" label="Cancel" [disabled]="busy()" (onClick)="closed.emit(true)" />
          <br-button
            [label]="amount() ? 'Send ' + amountText(amount(), code()) : 'Send money'"
            [busy]="busy()"
            [disabled]="!!obstacle() || !!shortage()"
            (onClick)="sendOTP()"
          />
        }
      </ng-container>
    </br-panel>
  `,
})
export class WalletToWalletTransfersComponent {
  readonly activeWallet = input.required<Wallet>();
  /** The wallet after the transfer. */
  readonly walletModified = output<Wallet>();
  /**
   * Emitted with `true` on Cancel, on Done and after a transfer whose response has no wallet. If
   * there is a wallet, `walletModified` is emitted instead.
   */
  readonly closed = output<boolean>();

  private readonly destroyRef = inject(DestroyRef);
  private readonly sender = inject(PaymentSender);
  private readonly codes = inject(OtpV2ModalService);
  private readonly toaster = inject(ToasterService);
  private readonly analytics = inject(GoogleAnalytics);
  private readonly payment = moneyActions();
  private readonly submission = oneAtATime();
  /**
   * Reading this before the view exists throws, so it's read only in `sendOTP` and `transfer`. The
   * template hides the form with `hidden` instead of removing it, which keeps the query valid
   * while approval is awaited.
   */
  private readonly purpose = viewChild.required(PurposeOfPaymentComponent);

  /**
   * While this holds a text, the fields are inert and the send button is disabled. It's set up in
   * a field initialiser because it injects services.
   */
  protected readonly obstacle = recipientObstacle('business', this.activeWallet);
  protected readonly amountText = amountText;
  protected readonly decimalsOf = decimalsOf;
  /**
   * The code step and the payment have separate busy states. Either one disables Cancel and marks
   * the send button as busy.
   */
  protected readonly busy = computed(() => this.submission.busy() || this.payment.busy());
  protected readonly code = computed(() => this.activeWallet().currency.currencyName);
  private readonly balance = availableBalance(this.activeWallet);
  protected readonly availableText = computed(() =>
    moneyText(this.activeWallet().currency.currencySymbol, this.balance()),
  );
  protected readonly amount = signal('');
  protected readonly approvalNotice = APPROVAL_NOTICE;
  protected readonly isAwaitingApproval = signal(false);
  protected readonly toUser = signal<BusinessUser | undefined>(undefined);
  /**
   * Compares numbers, not texts. With 500.00 available, an amount of 600 gives the message, but
   * 500 doesn't, as the whole balance may be sent. The text shows as the field's error and also
   * disables the send button.
   */
  protected readonly shortage = computed(() =>
    readAmount(this.amount()) > readAmount(this.balance()) ? 'Wallet has insufficient balance' : '',
  );

  protected async sendOTP(): Promise<void> {
    // Read once, so the check and the text that the user authorises refer to the same amount.
    const [purpose, amount, balance] = [this.purpose().paymentPurpose(), this.amount(), this.balance()];
    const problem = transferProblem({ purpose, amount, balance });
    if (problem) return this.toaster.warning(problem);
    const authorises = `send ${amountText(amount, this.code())} to ${this.toUser()!.companyName}`;
    // A rejection of the code dialog is absorbed here. It ends the submission without an unhandled
    // error and leaves the form as it was.
    await this.submission.run(() =>
      this.codes.open({ authorises, callbackFn: (code) => this.transfer(code) }).catch(() => undefined),
    );
  }

  private async transfer(otp: string): Promise<void> {
    // The click is tracked only once a code has been entered, not when the send button is pressed.
    this.track(GA_EVENTS.CLICK);
    // Kept in constants because the input and the selection can change while the payment runs. The
    // toast and the emitted wallet must describe what was paid.
    const [source, user] = [this.activeWallet(), this.toUser()!];
    const payment = {
      source,
      user,
      amount: readAmount(this.amount()),
      reference: '',
      isClassic: true,
      purposeId: this.purpose().paymentPurpose()!,
      key: await this.purpose().documentKey(),
    };
    // The document key was awaited while `payment` was built, so if that rejects, no payment is
    // sent. Failures aren't caught here but go back to the code dialog's callback.
    const { wallet, clientRequest } = await this.payment.run(this.sender.walletPayment(payment, otp));
    this.track(GA_EVENTS.SUCCESS);
    // The payment waits for approval, so no wallet is emitted. The notice replaces the form, or
    // appears as a toast if the component is gone and can't show it.
    if (clientRequest)
      return this.destroyRef.destroyed ? this.toaster.success(APPROVAL_NOTICE) : this.isAwaitingApproval.set(true);
    // Users who have left the page get the notice of `walletPayment` instead.
    if (this.destroyRef.destroyed) return;
    this.toaster.success(
      withFullStop(`${amountText(payment.amount, this.code())} is on its way to ${user.companyName}`),
    );
    // The response's fields replace those of the wallet, and fields that it leaves out keep their
    // values. A response with only a new balance, for example, keeps the wallet's label.
    if (wallet) this.walletModified.emit({ ...source, ...wallet });
    else this.closed.emit(true);
  }

  private track(action: string): void {
    this.analytics.trackEvent(GA_CATEGORY.TRANSFER_MONEY, action, GA_LABEL.WALLET_TO_WALLET_TRANSFER_SIDE_PANEL);
  }
}

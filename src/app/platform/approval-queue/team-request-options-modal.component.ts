/*
 * Shows one request in a panel and carries out the decision on it. The `request` signal starts
 * from the input and is replaced by fresher copies, and the permissions, texts and rows are
 * computed from it. For a wallet withdrawal, plan usage must be reserved before either decision
 * goes out. Approval then runs through a balance check and a code, rejection through a
 * confirmation, and both end in `actionClientRequest`. That method rechecks the request, sends the
 * decision, updates the store and closes the panel; a failure is passed back to its caller.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, DestroyRef, computed, effect, inject, input, linkedSignal, untracked } from '@angular/core';
import { Router } from '@angular/router';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { bankCodeName } from '@app/core/format/bank.text';
import { OtpV2ModalService } from '@app/core/codes/otp.v2.modal.service';
import { amountText, readAmount } from '@app/core/format/amount';
import { withFullStop } from '@app/core/format/with.full.stop';
import { EnumFormatterPipe } from '@app/core/format/enum-formatter.pipe';
import { FormatTimePipe } from '@app/core/format/format-time.pipe';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { isSameId } from '@app/core/lists/by.id';
import { ToasterService } from '@app/core/notices/toaster.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { ConflictError, GENERIC_ERROR, messageOf } from '@app/core/requests/failure';
import { ensureUnchanged } from '@app/core/requests/seen';
import { getUserProfileData } from '@app/core/session/session.selector';
import { type ClientRequest, EClientRequestStatus, EClientRequestType } from '@app/domain/approvals/client.request';
import { ApprovalQueue } from '@app/domain/approvals/approval.queue';
import { type Decision, TeamRequestsService } from '@app/domain/approvals/team.requests.service';
import { getCurrencyData } from '@app/domain/currencies/currencies.selector';
import { totalDue } from '@app/domain/orders/order.amounts';
import { OrderService } from '@app/domain/orders/order.service';
import { PaymentSummaryComponent } from '@app/domain/order-steps/payment-summary.component';
import { paymentObstacle } from '@app/domain/payments/payment.stops';
import { IDLE_NOTICE, usageClaims } from '@app/domain/payments/usage.claims';
import { RegistrationService } from '@app/domain/people/registration.service';
import { RecipientCheck } from '@app/domain/recipients/recipient.check';
import { PricingUtils } from '@app/domain/subscriptions/pricing.utils';
import { LumraSubscriptionsService } from '@app/domain/subscriptions/subscriptions.service';
import { type DetailRow, DetailRowsComponent } from '@app/domain/wallets/detail-rows.component';
import { moneyActions } from '@app/domain/wallets/money.action';
import type { Recipient } from '@app/domain/wallets/recipient';
import type { UsageClaim } from '@app/domain/wallets/wallet';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { BrioAmountComponent } from '@brio/amount.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioConfirmationComponent } from '@brio/confirmation.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { type PanelHandle, PanelService } from '@brio/panel.service';
import { RequestStatusDirective } from './request-status.directive';
import {
  type RequestWithOrder,
  requesterNameOf,
  canSignIn,
  claimResponseOf,
  orderPaymentObstacle,
  recipientNameOf,
  permissionsToDecide,
  paymentKindOf,
} from './request.rules';
import { updateClientTeamRequests } from './store/team-requests.actions';

const { REQUESTED, APPROVED, QUEUED, REJECTED } = EClientRequestStatus;
/** The statuses a request can have after each decision. */
const outcomes = { approve: [APPROVED, QUEUED], reject: [REJECTED] };
const RECIPIENT_DELETED = 'This recipient was deleted, so nothing can be paid to it. Reject the request.';

/**
 * A team member's request, to approve with a code or to reject. While a payment to a bank account is open here, the plan usage it
 * needs is reserved; without an approval it's released.
 */
@Component({
  selector: 'app-team-request-options-modal, v-team-request-options-modal',
  imports: [
    BrioAmountComponent,
    BrioButtonComponent,
    BrioPanelComponent,
    DetailRowsComponent,
    PaymentSummaryComponent,
    RequestStatusDirective,
  ],
  template: `
    <br-panel [heading]="kind()" [busy]="busy()">
      <span panelStatus [requestStatus]="request().status"></span>
      @if (amount(); as text) {
        <br-amount class="text-left!" size="headline" [text]="text" [code]="code()" />
      }
      @if (payload().fromWallet || recipientName()) {
        <v-payment-summary
          [source]="payload().fromWallet"
          [recipient]="recipientName()"
          [currency]="payload().fromWallet?.currency"
          [total]="totalAmount()"
          [claim]="claims.reserved()"
          (updatePlan)="updatePlan()"
        />
      }
      <app-detail-rows [class]="amount() ? 'border-t border-line' : ''" [rows]="details()" />
      @if (noApprovalReason(); as reason) {
        <p class="text-ink-soft">{{ reason }}</p>
      }
      <ng-container panelFooter>
        @if (canReject()) {
          <br-button
            class="mr-auto"
            variant="quiet-danger"
            label="Reject"
            [disabled]="busy() || isReserving()"
            (onClick)="reject()"
          />
        }
        @if (canApprove()) {
          <br-button [label]="approveLabel()" [busy]="busy()" [disabled]="isReserving()" (onClick)="sendOTP()" />
        } @else {
          <br-button variant="secondary" label="Close" (onClick)="close()" />
        }
      </ng-container>
    </br-panel>
  `,
})
export class TeamRequestOptionsModalComponent {
  readonly clientRequest = input.required<ClientRequest>();
  readonly isClassic = input<boolean | undefined>(false);

  private readonly panel = inject(DialogRef);
  private readonly panels = inject(PanelService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly store = inject(Store);
  private readonly router = inject(Router);
  private readonly wallets = inject(WalletService);
  private readonly requests = inject(TeamRequestsService);
  private readonly approvalQueue = inject(ApprovalQueue);
  private readonly orders = inject(OrderService);
  private readonly recipientCheck = inject(RecipientCheck);
  private readonly subscriptions = inject(LumraSubscriptionsService);
  private readonly codes = inject(OtpV2ModalService);
  private readonly toaster = inject(ToasterService);
  private readonly permissions = inject(AppDataService);
  private readonly registration = inject(RegistrationService);
  private readonly user = this.store.selectSignal(getUserProfileData);
  private readonly currencies = this.store.selectSignal(getCurrencyData);

  private readonly decisions = moneyActions();
  private readonly submission = oneAtATime();
  /** Gives back the reserved plan usage, then reserves it again. */
  private readonly replacement = oneAtATime();
  /**
   * Covers both the steps before a decision, such as asking for the code, and the sending itself,
   * so the buttons stay disabled throughout.
   */
  protected readonly busy = computed(() => this.submission.busy() || this.decisions.busy());
  /**
   * The callback tells the claims helper how to give usage back; `releaseUsage` is also called
   * directly after a rejection.
   */
  private readonly claims = usageClaims((claim) => this.releaseUsage(claim));
  /**
   * True during a first reservation and also during the release and reserve pair of
   * `reserveAgain`, so no decision can start from the buttons between those two steps.
   */
  protected readonly isReserving = computed(() => this.claims.busy() || this.replacement.busy());
  private confirmation?: PanelHandle;

  /** The request as the back end last returned it. */
  protected readonly request = linkedSignal(() => this.clientRequest());
  /**
   * Falls back to an empty object, so the computed values below can read fields of a request
   * without a payload.
   */
  protected readonly payload = computed(() => this.request().requestPayload ?? {});
  private readonly isWalletWithdrawal = computed(() => this.request().action === EClientRequestType.WALLET_WITHDRAWAL);
  private readonly isOwn = computed(() => isSameId(this.request().requestor?.id, this.user()?.id));
  private readonly isWaiting = computed(() => this.request().status === REQUESTED);
  private readonly hasPermission = computed(() =>
    this.permissions.checkIfPermissionExist(permissionsToDecide(this.request().action)),
  );
  /**
   * Doesn't look at who asked: people with the permission may reject their own request, whereas
   * `canApprove` also demands that it's someone else's.
   */
  protected readonly canReject = computed(() => this.isWaiting() && this.hasPermission());
  /**
   * Set by `updateRecipient` when the recipient is gone. It goes back to false when the panel is
   * given another request, because the input is its source.
   */
  private readonly isRecipientDeleted = linkedSignal({ source: this.clientRequest, computation: () => false });
  /** Why the request can't be approved: the recipient was deleted, or such payments have been switched off. */
  private readonly approvalObstacle = computed(() => {
    // Comes first because a deleted recipient rules out the payment whatever the company's
    // settings say.
    if (this.isRecipientDeleted()) return RECIPIENT_DELETED;
    const paymentKind = paymentKindOf(this.request());
    const obstacle =
      paymentKind &&
      paymentObstacle(paymentKind, { settings: this.user()?.companySettings, payee: this.payload().account });
    return obstacle && `Payments of this kind: ${obstacle}`;
  });
  /**
   * Builds on `canReject`, so a request that is no longer waiting, or a missing permission, rules
   * out approval too.
   */
  protected readonly canApprove = computed(() => this.canReject() && !this.isOwn() && !this.approvalObstacle());
  /**
   * The order of the cases matters. Someone else's request that may be rejected can only be held
   * back by the obstacle, so that is shown. After that come a missing permission and, last, the
   * user's own request. For an own request with permission the text ends in "approve it"; without
   * permission it ends in "approve or reject it", since the user can't do either.
   */
  protected readonly noApprovalReason = computed(() => {
    if (!this.isWaiting() || this.canApprove()) return '';
    if (this.canReject() && !this.isOwn()) return this.approvalObstacle();
    if (!this.isOwn()) return 'Your role doesn’t let you decide on this.';
    return `You asked for this yourself, so a colleague has to approve ${this.canReject() ? 'it' : 'or reject it'}.`;
  });

  protected readonly kind = computed(() => new EnumFormatterPipe().transform(this.request().action));
  protected readonly recipientName = computed(() => recipientNameOf(this.request()));
  protected readonly code = computed(() => this.payload().fromWallet?.currency?.currencyName);
  /**
   * Stays empty without an amount, which hides the headline and switches the approval and
   * rejection texts to wording without money.
   */
  protected readonly amount = computed(() => this.payload().amount && amountText(this.payload().amount));
  /** In the classic interface, a fee that is billed later isn't added. */
  protected readonly totalAmount = computed(() => {
    // Reading the claim here makes the total follow the reservation: it's recomputed with the
    // overage fee once usage is reserved, and again when the claim changes.
    const claim = this.claims.reserved();
    return totalDue(this.payload().amount, claim?.overageFee, !this.isClassic() || PricingUtils.isFeeDueNow(claim));
  });
  protected readonly approveLabel = computed(() =>
    this.payload().amount ? `Approve ${amountText(this.payload().amount, this.code())}` : 'Approve',
  );
  /**
   * Rows without a value are left out, so the currency row appears once the currencies have loaded
   * and one matches. The same label field is shown as "Payment reference" when there is an amount
   * and as "Name" when there isn't. The last two rows are added after the filter and are therefore
   * always present.
   */
  protected readonly details = computed((): DetailRow[] => {
    const { account, customReferenceLabel, currencyId, amount, targetAmount } = this.payload();
    const currency = this.currencies().find(({ id }) => isSameId(id, currencyId));
    const filledRows = [
      {
        key: 'Recipient gets',
        value: targetAmount ? amountText(targetAmount, account?.currency?.currencyName) : '',
      },
      { key: 'Bank', value: account?.bankName ?? '' },
      { key: 'Account number', value: account?.accountNumber ?? '' },
      { key: bankCodeName(account ?? {}), value: account?.nationalId ?? '' },
      { key: 'Currency', value: currency?.currencyName ?? '' },
      { key: amount ? 'Payment reference' : 'Name', value: customReferenceLabel ?? '' },
    ].filter(({ value }) => value);
    return [
      ...filledRows,
      {
        key: 'Requested by',
        value:
          requesterNameOf(this.request()) + (canSignIn(this.request()) === false ? ', who can no longer sign in' : ''),
      },
      { key: 'Requested on', value: new FormatTimePipe().transform(this.request().createdAt, 'day') },
    ];
  });

  constructor() {
    // The currencies only feed a detail row, so a failure to load them is ignored and the panel
    // works without that row.
    this.wallets.getCurrencies().catch(() => undefined);
    let hasBegun = false;
    // Runs as an effect because the required input can't be read in the constructor yet, and
    // because the user or permissions may arrive later. Until the conditions hold it returns early
    // and is run again when a signal it read changes. `hasBegun` limits it to one automatic
    // reservation.
    effect(() => {
      if (hasBegun || !this.isWalletWithdrawal() || !this.canReject()) return;
      hasBegun = true;
      // Without `untracked`, signals read while reserving, such as the payload, would become
      // dependencies of this effect.
      void untracked(() => this.reserve());
    });
    // The confirmation and the code dialog are separate from this panel and would otherwise
    // outlive it. The code dialog is closed only while a submission of this panel is running, as
    // another part of the app may be using it.
    this.destroyRef.onDestroy(() => {
      this.confirmation?.close();
      if (this.submission.busy()) this.codes.close();
    });
  }

  close(): void {
    this.panel.close();
  }

  protected updatePlan(): void {
    void this.router.navigateByUrl('/platform/subscriptions');
    this.close();
  }

  /** Asks for a code, which then approves the request. */
  protected async sendOTP(): Promise<void> {
    // The claim has to come first: its overage fee is part of the total that the balance is
    // compared with. Only when both steps pass is the user asked for a code.
    await this.submission.run(async () => {
      if (!(await this.ensureClaim())) return;
      if (this.isWalletWithdrawal() && (await this.isBalanceTooLow()))
        return this.toaster.warning('Sorry! Insufficient funds in the wallet.');
      await this.codes.open({ authorises: this.approvalText(), callbackFn: (code) => this.verify(code) });
    });
  }

  /** The wallet may have been topped up since the request was loaded. If it can't be read, the back end decides. */
  private async isBalanceTooLow(): Promise<boolean> {
    // With 100 needed, a loaded balance of 100 passes straight away. A loaded balance of 80 leads
    // to a fresh read: 120 lets the approval go on, 90 stops it.
    const { fromWallet } = this.payload();
    const needed = readAmount(this.totalAmount());
    if (!fromWallet || readAmount(fromWallet.balance) >= needed) return false;
    try {
      const { result } = await firstValueFrom(this.wallets.getWalletById(`${fromWallet.id}`));
      return readAmount(result.balance) < needed;
    } catch {
      return false;
    }
  }

  protected reject(): void {
    // Opens the confirmation and keeps its handle so that it can be closed together with this
    // panel. Nothing is sent until the user confirms.
    this.confirmation = this.panels.openDialog(async () => BrioConfirmationComponent, {
      inputs: {
        heading: 'Reject this request?',
        text: this.rejectionText(),
        confirmLabel: 'Reject request',
        cancelLabel: 'Keep request',
        danger: true,
        // Goes through `submission`, which also marks the panel behind the dialog as busy.
        action: () => this.submission.run(() => this.rejectNow()),
      },
    }) as PanelHandle;
  }

  private amountWithCurrency(): string {
    return this.amount() ? amountText(this.payload().amount, this.code()) : '';
  }

  /**
   * Completes the code dialog's sentence about what the code authorises, so it names the amount
   * and recipient as shown now. Without an amount it names the requester, or "your colleague" if
   * there is no name.
   */
  private approvalText(): string {
    if (!this.amountWithCurrency())
      return `approve the request of ${requesterNameOf(this.request()) || 'your colleague'}`;
    return `approve ${this.amountWithCurrency()}${this.recipientName() ? ` to ${this.recipientName()}` : ''}`;
  }

  private rejectionText(): string {
    const to = this.recipientName() ? ` to ${this.recipientName()}` : '';
    const consequence = this.amountWithCurrency()
      ? withFullStop(`${this.amountWithCurrency()} will not be paid${to}`)
      : 'Nothing will be changed.';
    // The closing sentence needs a truthy answer here, while the details row mentions a lost
    // sign-in only when the answer is exactly `false`.
    if (!canSignIn(this.request())) return consequence;
    return `${consequence} ${this.isOwn() ? 'You' : requesterNameOf(this.request()) || 'Your colleague'} can ask again.`;
  }

  /** Failures are shown where the code was entered. */
  private async verify(code: string): Promise<void> {
    // The panel may have gone while the code was being entered; in that case nothing is sent.
    if (!this.destroyRef.destroyed) await this.actionClientRequest('approve', code);
  }

  /**
   * Does nothing for a request without a saved recipient. Otherwise the callback brings changes to
   * the recipient into the panel, so the user sees the details that the check found.
   */
  private async checkRecipient(): Promise<void> {
    const { account } = this.payload();
    if (account?.id)
      await this.recipientCheck.ensurePayableAsShown({ ...account, id: account.id }, 'own', (current) =>
        this.updateRecipient(current),
      );
  }

  /**
   * No account means that the recipient was deleted, which blocks approval but still allows
   * rejection. Otherwise the account is replaced in a copy of the request, since changing the
   * object in place wouldn't notify the signal.
   */
  private updateRecipient(account: Recipient | undefined): void {
    if (!account) return this.isRecipientDeleted.set(true);
    this.request.update((request) => ({ ...request, requestPayload: { ...request.requestPayload, account } }));
  }

  /** A changed amount or bank may need different plan usage. */
  private reserveAgain(): void {
    if (!this.isWalletWithdrawal()) return;
    // The old usage is given back before new usage is reserved, so the two are never requested
    // side by side. The panel may be closed during the release, and reserving after that would
    // hold usage for a panel that no longer exists.
    void this.replacement.run(async () => {
      await this.claims.release();
      if (!this.destroyRef.destroyed) await this.reserve();
    });
  }

  /**
   * Rejecting a withdrawal needs a claim as well, because the decision carries the claim's
   * response. Failures are shown as a toast here, unlike those of `verify`, which are passed on.
   */
  private async rejectNow(): Promise<void> {
    if (this.destroyRef.destroyed || !(await this.ensureClaim())) return;
    await this.actionClientRequest('reject').catch((failure) => this.toaster.error(messageOf(failure, GENERIC_ERROR)));
  }

  private async actionClientRequest(action: 'approve' | 'reject', otp?: string): Promise<void> {
    // Taken before the checks, because `checkRecipient` may replace `this.request()` meanwhile.
    // The comparison below is thus made with what the user saw when deciding.
    const shown = this.request();
    const { id } = shown;
    const claim = this.claims.reserved();
    // Leaves out what isn't there: a rejection without a claim sends an empty object, an approval
    // of a withdrawal sends both `otp` and `claimResponse`.
    const decision: Decision = { ...(otp && { otp }), ...(claim && { claimResponse: claimResponseOf(claim) }) };
    try {
      const { clientRequest } = await this.claims.spend(() =>
        this.decisions.run({
          record: ['approval', id],
          // The recipient is checked just for approvals, since a rejection pays nobody. It comes
          // before the comparison, so a failure there stops the decision early.
          check: async () => {
            if (action === 'approve') await this.checkRecipient();
            return ensureUnchanged<typeof id, RequestWithOrder>(id, {
              recordLabel: 'request',
              shown,
              read: () => this.readRequest(id),
              // The values the decision rests on. Approving 250 to account 7 without an obstacle
              // gives the status, 250, "7" and true; if the order can't be paid any more, the last
              // one turns false. For a rejection it is always true, so an unpayable order can
              // still be rejected.
              dependsOn: (request) => {
                const { amount, account } = request.requestPayload;
                return [
                  request.status,
                  readAmount(amount),
                  `${account?.id}`,
                  action === 'reject' || !orderPaymentObstacle(request),
                ];
              },
              // Puts the fresh copy on screen and in the store without `order`, which belongs to
              // the check and not to the list's rows. An obstacle is thrown as a conflict of its
              // own, so the user reads the specific reason.
              show: (current) => {
                if (!current) return;
                const { order: _, ...request } = current;
                this.show(request);
                const obstacle = orderPaymentObstacle(current);
                if (obstacle) throw new ConflictError('request', obstacle);
              },
            });
          },
          send: (seen, sendMoneyRequest) => sendMoneyRequest(this.requests.approveTeamRequest(seen, action, decision)),
          // A decided request counts as this action's result only if its status fits: for an
          // approval, APPROVED or QUEUED will do, but REJECTED gives `undefined`.
          resultIfDone: async () => {
            const response = await this.findDecided(id);
            return response && outcomes[action].includes(response.clientRequest.status) ? response : undefined;
          },
        }),
      );
      // A rejected request uses no plan allowance, so the usage sent along is given back. The
      // rejection itself already stands, so a failure here is only reported and the steps below
      // still run.
      if (claim && clientRequest.status === REJECTED)
        await this.releaseUsage(claim).catch((failure) => this.showReleaseError(failure));
      this.show(clientRequest);
      this.toaster.success(`Request ${clientRequest.status.toLowerCase()}`);
      this.close();
    } catch (failure) {
      // A conflict on a request that is still waiting leaves the panel open for another try, which
      // needs usage that fits the changed details.
      if (failure instanceof ConflictError && this.isWaiting()) this.reserveAgain();
      // A colleague may have decided first.
      void this.findDecided(id).then(
        (response) => response && this.show(response.clientRequest),
        () => undefined,
      );
      // Rethrown without waiting for the lookup above, so the code dialog or `rejectNow` can
      // report it at once.
      throw failure;
    }
  }

  /**
   * Adds the order's details when the request belongs to one, since `orderPaymentObstacle` needs
   * them. The order is read afresh each time, and fields it returns win over request fields of the
   * same name. Gives `undefined` if the request isn't found.
   */
  private async readRequest(id: ClientRequest['id']): Promise<RequestWithOrder | undefined> {
    const request = await this.approvalQueue.find(id);
    const orderId = request?.requestPayload.orderId;
    return orderId ? { ...request!, ...(await firstValueFrom(this.orders.getOrderByID(orderId))) } : request;
  }

  /**
   * Keeps the panel and the row in the list in step, then releases the reservation. A caller that
   * still needs plan usage has to reserve again, as the conflict path does.
   */
  private show(request: ClientRequest): void {
    this.request.set(request);
    this.store.dispatch(updateClientTeamRequests({ request }));
    void this.claims.release();
  }

  /**
   * Gives `undefined` for a request that is missing or still REQUESTED. The result is wrapped like
   * the response to a decision, so `resultIfDone` can return it in place of one.
   */
  private async findDecided(id: ClientRequest['id']): Promise<{ clientRequest: ClientRequest } | undefined> {
    const clientRequest = await this.approvalQueue.find(id);
    return clientRequest && clientRequest.status !== REQUESTED ? { clientRequest } : undefined;
  }

  /** Whether the plan usage that the request needs is reserved. Reserves it if not; if that fails, the user is shown why. */
  private async ensureClaim(): Promise<boolean> {
    // Requests other than withdrawals need no usage and pass at once. An existing claim is reused,
    // so pressing the button twice doesn't reserve twice.
    return !this.isWalletWithdrawal() || !!(this.claims.reserved() ?? (await this.reserve()));
  }

  /** Each reservation restarts the idle timeout. */
  private reserve(): Promise<UsageClaim | undefined> {
    this.claims.limit(() => void this.closeWhenIdle());
    const { account } = this.payload();
    return this.claims.reserve(async () => {
      const countries = await this.registration.loadCountries();
      // Each entry is a pair matched by its second item, and the first item is what gets sent:
      // with ["Kenya", "KE"] and the bank country code "KE", the destination is "Kenya". Without a
      // match the error below stops the reservation before it is requested.
      const destinationCountry = countries.find(([, code]) => isSameId(code, account?.bankCountryCode))?.[0];
      if (!destinationCountry) throw new Error('The bank’s country is unknown.');
      // The usage belongs to the requester's company, which is why the company id comes from the
      // request and not from the signed-in user.
      return this.wallets.reserveClaimForWalletOut({
        currency: account!.currency!.currencyName!,
        destinationCountry,
        companyId: this.request().requestor!.companyId!,
      });
    });
  }

  /**
   * Needs both the subscription and the inserted usage record; a claim lacking either would throw
   * here.
   */
  private releaseUsage({ activeSubscription, usage }: UsageClaim): Promise<unknown> {
    return this.subscriptions.reverseUsageAsync(activeSubscription!.id, usage!.insertedUsage!.id);
  }

  private showReleaseError(failure: unknown): void {
    this.toaster.error(messageOf(failure, 'Failed to reverse claim. Please try again.'));
  }

  /** Closes only this panel, and leaves the request alone. A colleague may have decided on it in the meantime. */
  private async closeWhenIdle(): Promise<void> {
    // Closes first, so the user can't decide while the status is being looked up.
    this.close();
    const current = await this.approvalQueue.find(this.request().id).catch(() => undefined);
    if (current) this.store.dispatch(updateClientTeamRequests({ request: current }));
    if (current && current.status !== REQUESTED) return this.toaster.warning(new ConflictError('request').message);
    // If the lookup failed or found nothing, the notice says nothing about the request's state. If
    // a colleague has decided, the conflict message above replaces the idle notice.
    const statusText = current ? ' The request is still waiting for a decision.' : '';
    this.toaster.warning(IDLE_NOTICE + statusText);
  }
}

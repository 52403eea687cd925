/*
 * Lets an operator decide on one manual payout in a side panel: approve it, deny it, or undo an
 * approval that is still processing. The panel gathers the recipient's account, the underlying
 * record and the fraud mark, and approval stays disabled until these allow it. Approving and
 * undoing share one runner that reports the result and closes the panel. Denying goes through a
 * confirmation, so the panel closes only after that has closed. Results that arrive after the
 * operator has left the page must not touch the panel's outputs.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, computed, inject, input, linkedSignal, output, signal } from '@angular/core';

import { amountText } from '@app/core/format/amount';
import { ToasterService } from '@app/core/notices/toaster.service';
import { watchPageLeave } from '@app/core/pages/watch.page.leave';
import { ConfirmationModalService } from '@app/core/panels/confirmation.modal.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { messageOf } from '@app/core/requests/failure';
import { releaseWarning } from '@app/domain/payments/payment.stops';
import type { PaymentApproval } from '@app/domain/people/operator.records';
import { AccountUtils } from '@app/domain/recipients/account.utils';
import { checkedRecipient } from '@app/domain/recipients/checked.recipient';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { fraudMarkOf } from '../../../orders/fraud/fraud.mark';
import { RecipientCheckComponent } from '../../../recipients/recipient-check.component';
import { PayoutFactsComponent } from './payout-facts.component';
import { payoutActions, payoutText } from './payout.actions';
import { payoutStatus } from './payout.status';
import { underlyingRecordOf, queueObstacleOf } from './queued.payouts';

/** A payout that is made by hand: operators approve or deny it, or undo its approval. */
@Component({
  selector: 'app-approval',
  imports: [
    BrioBannerComponent,
    BrioButtonComponent,
    BrioPanelComponent,
    PayoutFactsComponent,
    RecipientCheckComponent,
  ],
  template: `
    @let payout = shown();
    <br-panel [heading]="payout.userRecord?.company?.companyName || payout.reference" [busy]="busy()">
      <span panelStatus [class]="status().badge">{{ status().name }}</span>
      <app-payout-facts
        [approval]="payout"
        [paymentReference]="subject.value()?.paymentReference"
        [isReferenceUnread]="subject.isReferenceUnread()"
      />
      @if (payout.status === 'pending') {
        <app-recipient-check
          [recipient]="account"
          [client]="payout.userRecord"
          [alternative]="canWrite ? 'Deny this payout: its money can then go back to the client.' : ''"
        />
      }
      @if (queueObstacle() || warning(); as text) {
        <br-banner kind="warning" [text]="text" />
      }
      <ng-container panelFooter>
        @if (canWrite && payout.status === 'pending') {
          <br-button
            class="mr-auto -ml-3"
            variant="quiet-danger"
            label="Deny payout"
            [disabled]="busy()"
            (onClick)="deny()"
          />
          <span class="text-right text-ink-soft max-md:hidden">
            to <b class="text-ink">{{ recipient() }}</b>
          </span>
          <br-button
            [label]="'Approve ' + amount()"
            [busy]="runningAction() === 'accept'"
            [disabled]="
              busy() ||
              subject.loading() ||
              fraud.mark() === undefined ||
              !account.account() ||
              account.awaitsReview() ||
              !!queueObstacle()
            "
            (onClick)="accept()"
          />
        } @else {
          <br-button variant="secondary" label="Close" [disabled]="busy()" (onClick)="close()" />
          @if (canWrite && payout.status === 'processing') {
            <br-button label="Undo approval" [busy]="busy()" (onClick)="undo()" />
          }
        }
      </ng-container>
    </br-panel>
  `,
})
export class ApprovalComponent {
  /**
   * Only the starting point: everything below reads the shown record, which an action can replace
   * with a newer one.
   */
  readonly approval = input.required<PaymentApproval>();
  /** Emits when the queue has changed. */
  readonly onChanged = output();

  private readonly panel = inject(DialogRef);
  private readonly toaster = inject(ToasterService);
  private readonly confirmation = inject(ConfirmationModalService);
  private readonly actions = payoutActions((current) => {
    if (!this.hasLeftPage()) this.onChanged.emit();
    // A running approval or undo has no confirmation above the panel, so the panel can close at
    // once when the payout is gone. During a denial runningAction is null, and closing has to wait
    // for the confirmation.
    if (current) this.shown.set(current);
    else if (this.runningAction()) this.close();
    else this.hasLeftQueue = true;
  });
  /** Whether the payout has left the queue. The panel then closes after the confirmation above it. */
  private hasLeftQueue = false;
  protected readonly canWrite = inject(AppDataService).checkIfPermissionExist(CorePermission.writeManualPayments);
  protected readonly busy = this.actions.busy;
  private readonly hasLeftPage = watchPageLeave();
  /**
   * Tells which action runs, where busy only tells that one does. The Approve button needs this to
   * show progress for its own action and not for a denial.
   */
  protected readonly runningAction = signal<'accept' | 'undo' | null>(null);
  /**
   * Follows the input until an action sets a newer record. The status, amount, checks and warnings
   * all derive from this signal and so change with it.
   */
  protected readonly shown = linkedSignal(() => this.approval());
  protected readonly status = computed(() => payoutStatus(this.shown()));
  protected readonly recipient = computed(() => AccountUtils.getTitle(this.shown().account));
  protected readonly amount = computed(() => amountText(this.shown().amount, this.shown().currency?.currencyName));

  /** The recipient's current record, for its review status. The payout itself goes to the account as it was queued. */
  protected readonly account = checkedRecipient(() =>
    this.shown().status === 'pending' ? this.shown().account?.id : undefined,
  );
  /**
   * Approval is blocked while this loads. It also supplies the payment reference, the obstacle and
   * a warning, and its value can be undefined, so readers have to allow for that.
   */
  protected readonly subject = underlyingRecordOf(this.shown);
  /**
   * Any text here disables approval and takes the place of the warning in the banner.
   */
  protected readonly queueObstacle = computed(() => queueObstacleOf(this.shown(), this.subject.value()));
  /**
   * Without a reference there is nothing to look up, so only pending payouts are checked. An
   * undefined mark keeps the Approve button disabled, so a finished check without a mark must give
   * another value.
   */
  protected readonly fraud = fraudMarkOf(() =>
    this.shown().status === 'pending' ? this.shown().reference : undefined,
  );
  protected readonly warning = computed(() => {
    if (this.shown().status !== 'pending') return '';
    const warnings = [
      releaseWarning(this.shown().userRecord?.company, !!this.fraud.mark()),
      this.subject.value()?.warning,
    ];
    // Missing warnings are dropped before joining, so one warning stands alone without stray
    // spaces. With none, the result is '' and the banner stays hidden.
    return warnings.filter(Boolean).join(' ');
  });

  accept(): Promise<void> {
    // The message is built before the action starts, so it describes the payout as the operator
    // saw it. The action is passed on detached from its object and therefore must not rely on
    // 'this'. The same holds for undo.
    return this.runAction('accept', this.actions.approve, `Payout approved: ${payoutText(this.shown())}`);
  }

  undo(): Promise<void> {
    return this.runAction('undo', this.actions.undo, `Awaiting approval again: ${payoutText(this.shown())}`);
  }

  /** Denying a payout doesn't change its order or request, so the confirmation says what remains to be done. */
  deny(): void {
    if (this.busy()) return;
    // Held for the whole denial, so that the removal and the notice concern the same payout even
    // if the shown record changes meanwhile.
    const payout = this.shown();
    const { reference } = payout;
    this.confirmation.confirm({
      text: 'deny this payout',
      summary: this.denialSummary(),
      confirmLabel: 'Deny payout',
      cancelLabel: 'Keep payout in queue',
      isSidePanel: true,
      callback: async () => {
        // A denial asks for no code, hence the null. If the removal fails, the flag below isn't
        // set here and no success notice appears.
        await this.actions.remove(payout, `Payout of ${reference} denied`, null);
        this.hasLeftQueue = true;
        // If the operator has left, a notice reports the result.
        if (!this.hasLeftPage()) this.toaster.success(`Payout denied: ${payoutText(payout)}`);
      },
      close: () => {
        // Emitting comes before closing, because an output can no longer emit once its component
        // is destroyed. A cancelled confirmation leaves the flag false, so the panel stays open
        // and the list isn't reloaded.
        if (this.hasLeftQueue && !this.hasLeftPage()) this.onChanged.emit();
        if (this.hasLeftQueue) this.close();
      },
    });
  }

  /**
   * The cases run from least known to most specific, and the first match wins. An obstacle
   * therefore hides a warning on the same record. With the obstacle 'This payment is disputed.'
   * the summary reads 'This payment is disputed. Its payout leaves the queue.'
   */
  private denialSummary(): string {
    const [payout, underlyingRecord] = [this.shown(), this.subject.value()];
    const { reference } = payout;
    // Without the underlying record nothing can be said about what remains to be done, so the text
    // only points to the reference.
    if (!underlyingRecord)
      return `${payoutText(payout)} will not be paid out from this queue. See ${reference} for what to do next.`;
    if (underlyingRecord.obstacle) return `${underlyingRecord.obstacle} Its payout leaves the queue.`;
    if (underlyingRecord.warning)
      return `${payoutText(payout)} will not be paid out from this queue. ${underlyingRecord.warning} ${reference} stays open.`;
    // Paying out in another way is suggested only while the recipient's account still exists. For
    // a deleted one, a refund is the only step named.
    const nextSteps = this.account.isDeleted()
      ? 'refund the client there'
      : 'pay it out there in another way, or refund the client';
    return `${payoutText(payout)} will be neither paid out nor refunded. ${reference} stays open: ${nextSteps}.`;
  }

  close(): void {
    this.panel.close();
  }

  /**
   * Runs one action on the shown payout and handles its outcome, so callers need no error handling
   * of their own. Success shows a notice, reports the change and closes the panel. A failure
   * becomes a warning, and this method then leaves the panel open.
   */
  private async runAction(
    action: 'accept' | 'undo',
    run: (payout: PaymentApproval) => Promise<void>,
    message: string,
  ): Promise<void> {
    // Stops a second click from starting another action before the buttons are disabled.
    if (this.busy()) return;
    // Set before the action starts, because the callback given to payoutActions reads it to decide
    // whether the panel may close at once.
    this.runningAction.set(action);
    try {
      await run(this.shown());
      // If the operator has left, a notice reports the result.
      if (this.hasLeftPage()) return;
      this.toaster.success(message);
      this.onChanged.emit();
      this.close();
    } catch (failure) {
      this.toaster.warning(messageOf(failure));
    } finally {
      // Also runs after the early return and after a failure. Otherwise the callback would take a
      // later denial for an approval or undo and close the panel too early.
      this.runningAction.set(null);
    }
  }
}

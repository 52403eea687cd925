/*
 * Shows a payment link with the actions that its status and the client's permissions allow. The
 * list is computed from the link, and each entry carries the function its button runs. Actions
 * that lead elsewhere close this panel first. Reminding and cancelling keep it open until they
 * have succeeded, so that a failure or a change of mind leaves the client where they were.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, computed, inject, input } from '@angular/core';

import { amountText } from '@app/core/format/amount';
import { HandOver } from '@app/core/pages/hand.over';
import { ConfirmationModalService } from '@app/core/panels/confirmation.modal.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { EPaymentLinkStatus, type PaymentLinkDetails } from '@app/domain/payment-links/payment.link';
import type { IconName } from '@brio/icon-names';
import { BrioIconComponent } from '@brio/icon.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { LinkHeadingComponent } from '@app/platform/payment-links/link-heading.component';
import { linkActions } from '@app/platform/payment-links/link.actions';
import { seriesNote } from '@app/platform/payment-links/link.frequencies';
import { PayByLinkModalService } from './pay-by-link-modal.service';

interface LinkOption {
  /**
   * Also the key by which the template tracks the rows, so it has to be unique in the list.
   */
  title: string;
  text: string;
  icon: IconName;
  danger?: boolean;
  /**
   * The template ignores the result, so an action has to deal with its own failures.
   */
  action: () => unknown;
}

/** A payment link in brief, and what can be done with it. */
@Component({
  selector: 'app-payment-link-options',
  imports: [BrioIconComponent, BrioPanelComponent, LinkHeadingComponent],
  template: `
    <br-panel heading="Payment link" [busy]="actions.isReminding()">
      <app-link-heading [paymentLink]="paymentLink()" />
      <ul class="divide-y divide-line rounded-lg border border-line">
        @for (option of options(); track option.title) {
          <li>
            <button
              type="button"
              class="flex w-full items-center gap-3 rounded-lg px-4 py-3 text-left -outline-offset-2! transition-colors duration-quick hover:bg-sunken/60"
              [class.text-error]="option.danger"
              (click)="option.action()"
            >
              <br-icon [name]="option.icon" [class.text-ink-soft]="!option.danger" />
              <span class="min-w-0 flex-1">
                <span class="block font-bold">{{ option.title }}</span>
                <span class="block text-sm text-ink-soft">{{ option.text }}</span>
              </span>
              <br-icon name="chevron_right" class="text-ink-faint" />
            </button>
          </li>
        }
      </ul>
    </br-panel>
  `,
})
export class PaymentLinkOptionsComponent {
  readonly paymentLink = input.required<PaymentLinkDetails>();

  private readonly panel = inject(DialogRef);
  private readonly panels = inject(PayByLinkModalService);
  private readonly handOver = inject(HandOver);
  private readonly confirmations = inject(ConfirmationModalService);
  private readonly appData = inject(AppDataService);
  /**
   * Both permissions are read once, when the panel is created.
   */
  private readonly canWrite = this.appData.checkIfPermissionExist(CorePermission.writePaymentLinkMenu);
  private readonly canSeeTransactions = this.appData.checkIfPermissionExist(CorePermission.showTransactionHistoryMenu);
  /**
   * Its isReminding signal keeps the panel busy while a reminder is being sent.
   */
  protected readonly actions = linkActions();

  /** Links that are no longer active can't be changed, cancelled or reminded about. */
  protected readonly options = computed((): LinkOption[] => {
    const link = this.paymentLink();
    const isActive = link.status === EPaymentLinkStatus.ACTIVE;
    // Returns a handler instead of acting at once. Closing comes first, so the next panel doesn't
    // open on top of this one.
    const closeAndOpen = (open: () => unknown) => () => {
      this.panel.close();
      open();
    };
    // Every option is listed with its condition, and the unavailable ones are dropped at the end.
    // A client who may write but not see transactions gets just View details and Duplicate for a
    // link that is no longer active.
    const options: (LinkOption & { isAvailable: boolean })[] = [
      {
        title: 'View details',
        text: 'What was agreed, and its current status',
        icon: 'visibility',
        isAvailable: true,
        action: closeAndOpen(() => this.panels.viewDetails(link)),
      },
      {
        title: 'Send reminder',
        text: `By email to ${link.customerEmail}`,
        icon: 'notifications',
        isAvailable: this.canWrite && isActive,
        // Not wrapped in closeAndOpen, because the panel has to stay until the outcome is known.
        action: () => this.sendReminder(),
      },
      {
        title: 'Duplicate',
        text: 'A new link like this one, due tomorrow',
        icon: 'add',
        isAvailable: this.canWrite,
        action: closeAndOpen(() => this.panels.duplicateLink(link)),
      },
      {
        title: 'Change',
        text: 'A new link takes the place of this one',
        icon: 'edit',
        isAvailable: this.canWrite && isActive,
        action: closeAndOpen(() => this.panels.updateLink(link)),
      },
      {
        title: 'Manage transactions',
        text: 'See the wallet’s transactions',
        icon: 'receipt_long',
        isAvailable: this.canSeeTransactions,
        action: closeAndOpen(() => this.manageTransactions()),
      },
      {
        title: 'Cancel payment link',
        text: 'Nobody can pay with it any more',
        icon: 'delete',
        danger: true,
        isAvailable: this.canWrite && isActive,
        action: () => this.confirmAction(),
      },
    ];
    return options.filter(({ isAvailable }) => isAvailable);
  });

  /**
   * Closes the panel only if remind() reports success; otherwise the client can try again from
   * here.
   */
  private async sendReminder(): Promise<void> {
    if (await this.actions.remind(this.paymentLink())) this.panel.close();
  }

  private confirmAction(): void {
    const link = this.paymentLink();
    // Shared by the two callbacks below: the first records the outcome, and the second reads it
    // when the confirmation closes.
    let isCancelled = false;
    // The summary ends with the note about the series. The trim removes the space that remains
    // when that note is empty.
    this.confirmations.showWithCodeSidePanel({
      text: 'cancel the payment link',
      summary:
        `${link.customerName} will no longer be able to pay ${amountText(link.amount, link.wallet.currency.currencyName)} with it. ${seriesNote(link)}`.trim(),
      confirmLabel: 'Cancel payment link',
      cancelLabel: 'Keep link',
      // The void makes the promise resolve to nothing, so the outcome travels through the variable
      // alone.
      callback: async () => void (isCancelled = await this.actions.cancelNow(link)),
      // After Keep link the flag is still false, so the options stay open. After a successful
      // cancellation they close too.
      close: () => isCancelled && this.panel.close(),
    });
  }

  private manageTransactions(): void {
    // The query selects the e-wallets tab and this link's wallet on the transactions page.
    void this.handOver.open('/platform/transactions', { tab: 'e-wallets', wallet: this.paymentLink().walletId });
  }
}

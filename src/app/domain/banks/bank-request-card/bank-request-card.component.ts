/*
 * Shows a withdrawal request and carries out the operator's actions on it. The texts, rows and
 * available actions are computed from the request input. An action goes from showConfirmation,
 * with or without a code, to run, which reads the request again, sends the action if nothing
 * important has changed, and reports the result. The card doesn't edit the record: after a success
 * it withdraws its actions until the host passes a new one.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { NgTemplateOutlet } from '@angular/common';
import { Component, DestroyRef, computed, inject, input, linkedSignal, output } from '@angular/core';
import { map } from 'rxjs';

import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioConfirmationComponent } from '@brio/confirmation.component';
import { BrioIconComponent } from '@brio/icon.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { PanelService } from '@brio/panel.service';
import { ConfirmationModalService } from '@app/core/panels/confirmation.modal.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import type { Recipient } from '@app/domain/wallets/recipient';
import type { UserRecord } from '@app/core/session/user.record';
import type { Currency } from '@app/domain/currencies/currency';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { releaseWarning, paymentObstacle } from '@app/domain/payments/payment.stops';
import { moneyActions } from '@app/domain/wallets/money.action';
import { AdminVendorService } from '@app/domain/banks/vendors.service';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { AccountUtils } from '@app/domain/recipients/account.utils';
import { awaitsReview, destinationOf } from '@app/domain/recipients/recipient.changes';
import { amountText } from '@app/core/format/amount';
import { isSameId } from '@app/core/lists/by.id';
import { findRow } from '@app/core/requests/responses';
import { ConflictError, messageOf } from '@app/core/requests/failure';
import type { MoneyRequest } from '@app/core/requests/money.request';
import { type Seen, ensureUnchanged } from '@app/core/requests/seen';
import type { BankAccount } from '@app/domain/wallets/wallet';
import { DetailRow, DetailRowsComponent } from '@app/domain/wallets/detail-rows.component';
import {
  WithdrawalAction,
  WithdrawalActionKey,
  WithdrawalState,
  actionsFor,
  withdrawalActions,
} from './withdrawal.actions';
import { acknowledgedBy, badgeOf, stateText } from './withdrawal.texts';

/** A client's request to send money from a virtual account to a recipient. */
export interface WithdrawalRequest {
  id: number | string;
  state?: WithdrawalState;
  reference?: string;
  amount?: number | string;
  currency?: Currency;
  account?: Partial<BankAccount>;
  recipient?: Recipient;
  audits?: {
    subType?: string;
    userRecord?: Partial<UserRecord>;
    /** Some entries have the operator's name here. */
    user?: { user?: { firstName?: string; lastName?: string } };
  }[];
}

/** A withdrawal request for an operator to act on, as an expandable card in a list or as a side panel. */
@Component({
  selector: 'app-bank-request-card',
  imports: [
    BrioBannerComponent,
    BrioButtonComponent,
    BrioIconComponent,
    BrioPanelComponent,
    DetailRowsComponent,
    NgTemplateOutlet,
  ],
  host: { class: 'block' },
  templateUrl: './bank-request-card.component.html',
})
export class BankRequestCardComponent {
  readonly request = input.required<WithdrawalRequest>();
  /** ID of the request that the host has expanded. */
  readonly activeRequestID = input<WithdrawalRequest['id'] | null>();
  /**
   * Emitted when the card is toggled and after actions that notify with 'select'. The card opens
   * or closes only when the host changes activeRequestID in response.
   */
  readonly onSelectRequest = output<WithdrawalRequest['id']>();
  /**
   * Asks the host to load the data again, after an action that notifies with 'refresh' or when the
   * request turns out to have changed.
   */
  readonly refreshRequest = output<void>();

  readonly debitAccountInfo = computed((): DetailRow[] => {
    const { account } = this.request();
    if (!account) return [];
    // The reference and the name are joined into one value: "C12" and "Oakline" give "C12 -
    // Oakline".
    const company = account.userRecord?.company;
    return [
      { key: 'IBAN', value: account.iban ?? '', isCopyable: true },
      { key: 'Account Number', value: account.accountNumber ?? '' },
      { key: 'Sort Code', value: account.sortCode ?? '' },
      { key: 'User Reference', value: company ? `${company.reference} - ${company.companyName}` : '' },
    ];
  });
  readonly creditAccountInfo = computed((): DetailRow[] => {
    const { recipient } = this.request();
    if (!recipient) return [];
    return [
      { key: 'Name', value: AccountUtils.getTitle(recipient) },
      { key: 'Account Number', value: recipient.accountNumber ?? '', isCopyable: true },
      { key: 'Sort Code', value: recipient.nationalId ?? '' },
      { key: 'Bank', value: recipient.bankName ?? '' },
    ];
  });
  /** The operator who acknowledged the request. */
  readonly adminName = computed(() => acknowledgedBy(this.request()));
  readonly state = computed(() => stateText(this.request().state));
  protected readonly badge = computed(() => badgeOf(this.request().state));
  protected readonly amount = computed(() => {
    const { amount, currency } = this.request();
    return amountText(amount, currency?.currencyName);
  });
  /**
   * A strict comparison, so the host has to pass the ID with the type it has in the record: 71
   * doesn't match "71".
   */
  protected readonly isOpen = computed(() => this.activeRequestID() === this.request().id);
  protected readonly recipientName = computed(() => AccountUtils.getTitle(this.request().recipient));

  /**
   * Null when the card isn't inside a dialog, such as in a list.
   */
  protected readonly panel = inject(DialogRef, { optional: true });
  private readonly panels = inject(PanelService);
  private readonly confirmation = inject(ConfirmationModalService);
  private readonly permissions = inject(AppDataService);
  private readonly session = inject(AuthenticatorService);
  private readonly wallets = inject(WalletService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private readonly vendors = inject(AdminVendorService);
  private readonly moneyAction = moneyActions();
  private readonly destroyRef = inject(DestroyRef);

  /** Whether an action has changed the request. The next one has to wait for the updated record. */
  private readonly isOutdated = linkedSignal({ source: this.request, computation: () => false });
  private readonly company = computed(() => this.request().account?.userRecord?.company);
  /** Why the money can't be transferred. If the recipient's review status is missing, checking it is left to the back end. */
  protected readonly transferObstacle = computed(() => {
    const [company, { recipient }] = [this.company(), this.request()];
    // The obstacle is looked up only in states that offer a transfer, so a completed or held
    // request shows no reason.
    return actionsFor(this.request()).includes('transfer')
      ? paymentObstacle('byOperator', { company, recipient: recipient?.adminVerified ? recipient : null })
      : undefined;
  });
  protected readonly actions = computed(() => {
    const canAct = this.session.isAdmin() && this.permissions.checkIfPermissionExist(CorePermission.clearbankWrite);
    // An outdated record offers nothing, because its state no longer tells which actions are
    // possible.
    if (!canAct || this.isOutdated()) return [];
    // An obstacle removes only the transfer. A requested withdrawal then still offers reject, hold
    // and dispute, in that order.
    return actionsFor(this.request())
      .filter((key) => key !== 'transfer' || !this.transferObstacle())
      .map((key) => ({ key, ...this.actionOf(key) }));
  });

  toggle(): void {
    this.onSelectRequest.emit(this.request().id);
  }

  showConfirmation(key: WithdrawalActionKey): void {
    const action = this.actionOf(key);
    const text = `${action.question} ${this.amount()}, ${this.recipientName()}.`;
    const labels = { confirmLabel: action.confirmLabel, cancelLabel: 'Keep as it is' };
    // Tells the two kinds of action apart and narrows the type, so that pay can be called below.
    // The trim removes the space left when there is no release warning.
    if ('pay' in action)
      return this.confirmation.showWithCode({
        ...labels,
        text: action.title,
        summary: `${text} ${releaseWarning(this.company())}`.trim(),
        // The state that was on screen goes along with the code, because a transfer can start from
        // more than one state.
        callback: (code) => this.run(action, (id, shownState) => action.pay(this.wallets, id, code, shownState)),
      });
    this.panels.openDialog(async () => BrioConfirmationComponent, {
      inputs: {
        ...labels,
        heading: action.title,
        text,
        danger: action.danger,
        // run turns a failure into a notice, so the dialog's promise resolves in that case too.
        action: () => this.run(action, (id) => action.run(this.wallets, id)),
      },
    });
  }

  /** Closes the panels afterwards, even if the action failed. */
  private async run(
    { successMessage, notifies, resultingState }: WithdrawalAction,
    createRequest: (id: Seen<WithdrawalRequest['id']>, shownState?: WithdrawalState) => MoneyRequest<unknown>,
  ): Promise<void> {
    this.loader.setBusy();
    try {
      // Read once, because the host may pass another record while the steps below wait. The check,
      // the sending and the messages all have to refer to the same one.
      const shown = this.request();
      await this.moneyAction.run<unknown, Seen<WithdrawalRequest['id']>>({
        record: ['withdrawal', shown.id],
        // Its result is the ID that send receives, so the request is built from a checked ID and
        // not from the input.
        check: () =>
          ensureUnchanged(shown.id, {
            recordLabel: 'request',
            shown,
            // Searches only in the state that was shown. A request that has moved on to another
            // state isn't found, which counts as a change.
            read: () => this.find(shown.id, shown.state),
            // The values that must still be the same: the amount, whether the recipient awaits
            // review, and where the money goes. A change in the audits, for example, doesn't stop
            // the action.
            dependsOn: ({ amount, recipient }) => [amount, awaitsReview(recipient), ...destinationOf(recipient ?? {})],
            show: (current) => {
              // An output can't emit after its component is destroyed: Angular throws an error.
              if (!this.destroyRef.destroyed) this.refreshRequest.emit();
              const text = `This request has changed in the meantime: it is no longer ${stateText(shown.state)}.`;
              // Only a request that has left its state ends here. If it was shown as disputed, the
              // text says "no longer pending review". A record that was found but differs is left
              // to ensureUnchanged.
              if (!current) throw new ConflictError('request', text);
            },
          }),
        send: (id, sendMoneyRequest) => sendMoneyRequest(createRequest(id, shown.state)),
        // Tells whether the action has already taken effect, by looking for the request in its
        // resulting state. Not finding it gives undefined, not false.
        resultIfDone: async () => {
          // After a transfer, both "processing" and "completed" count as done. Other actions have
          // one state to look for.
          const states = resultingState === 'processing' ? [resultingState, 'completed' as const] : [resultingState];
          // The bank may already have completed it.
          return (await Promise.all(states.map((state) => this.find(shown.id, state)))).some(Boolean) || undefined;
        },
      });
      this.toaster.success(successMessage);
      // The operator still gets the success notice after leaving the page, but the outputs of a
      // destroyed card must not be used.
      if (this.destroyRef.destroyed) return;
      // Stays set until the host passes a different request object. Passing the same object again
      // doesn't reset it.
      this.isOutdated.set(true);
      // A transfer has no notifies value, so it reaches neither output.
      if (notifies === 'select') this.toggle();
      if (notifies === 'refresh') this.refreshRequest.emit();
    } catch (failure) {
      // isOutdated stays false here, so the operator can try again.
      this.toaster.warning(messageOf(failure));
    } finally {
      // Also runs after the early return above, so each setBusy is matched by one unsetBusy.
      this.loader.unsetBusy();
      // closeAll isn't limited to this card's panels, so a card that is already gone leaves them
      // alone.
      if (!this.destroyRef.destroyed) this.panels.closeAll();
    }
  }

  /** Returns the request if it's in the given state. */
  private find(id: WithdrawalRequest['id'], state?: WithdrawalState): Promise<WithdrawalRequest | undefined> {
    // The callback loads one page and renames its requests to items, the form that findRow reads.
    // A missing state is sent as an empty string.
    return findRow(
      ({ page, customPageSize }) =>
        this.vendors
          .listClearbankTransfers(page, state ?? '', customPageSize)
          .pipe(map(({ requests: items, metadata }) => ({ items, metadata }))),
      (request) => isSameId(request.id, id),
    );
  }

  /**
   * The return type widens the exact types of withdrawalActions, so optional fields such as danger
   * can be read for any key.
   */
  private actionOf(key: WithdrawalActionKey): WithdrawalAction {
    return withdrawalActions[key];
  }
}

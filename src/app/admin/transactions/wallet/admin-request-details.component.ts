import { Component, computed, inject, input, linkedSignal, output } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { Store } from '@ngrx/store';
import { firstValueFrom, from } from 'rxjs';

import { AccountDetailComponent } from '@app/admin/accounts/account-detail.component';
import { CaseManagementComponent } from '@app/admin/follow-ups/case-management.component';
import { type MonitoringReport, TMReportComponent } from '@app/admin/payments/tmreport.component';
import { amountText, moneyText } from '@app/core/format/amount';
import { FormatTimePipe } from '@app/core/format/format-time.pipe';
import { isSameId } from '@app/core/lists/by.id';
import { ToasterService } from '@app/core/notices/toaster.service';
import { ConfirmationModalService } from '@app/core/panels/confirmation.modal.service';
import { OrderService } from '@app/domain/orders/order.service';
import { AdminService } from '@app/domain/people/admin.service';
import { moneyActionsOf } from '@app/domain/wallets/money.action';
import type { TransferRequest } from '@app/domain/wallets/transfer.request';
import { BrioAmountComponent } from '@brio/amount.component';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioButtonDirective } from '@brio/button.directive';
import { BrioIconComponent } from '@brio/icon.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioMenuComponent, type BrioMenuEntry } from '@brio/menu.component';
import { updateRequest } from './admin.wallets.feature';
import { acknowledgeActionLabel, canDelete, canDispute, isPayout, totalAmount } from './request.rules';
import { typeOf } from './request.status';

/** The partner bank that deposits are booked under. */
const SOURCE = 'FW';
/** Deposits have no payer to tell of. */
const noPayer = {
  enabled: true,
  payerAddress: '',
  payerCity: '',
  payerPostcode: '',
  payerCountry: '',
  payerCompanyName: '',
  payerIdentificationType: '',
  payerIdentificationValue: '',
  payer_state_or_province: '',
};

/** One request to move money of a client's wallet, and what an operator does with it. */
@Component({
  selector: 'app-admin-request-details',
  imports: [
    AccountDetailComponent,
    BrioAmountComponent,
    BrioBannerComponent,
    BrioButtonComponent,
    BrioButtonDirective,
    BrioIconComponent,
    BrioInputComponent,
    BrioMenuComponent,
    CaseManagementComponent,
    FormatTimePipe,
    TMReportComponent,
  ],
  host: { class: 'flex min-h-full flex-col' },
  templateUrl: './admin-request-details.component.html',
})
export class AdminRequestDetailsComponent {
  readonly request = input.required<TransferRequest>();
  /** The operator may change requests of this list. */
  readonly allowWalletActions = input(false);
  readonly onRequestModifiedCallback = output<boolean>();

  private readonly admin = inject(AdminService);
  private readonly orders = inject(OrderService);
  private readonly confirmation = inject(ConfirmationModalService);
  private readonly store = inject(Store);
  private readonly toaster = inject(ToasterService);
  private readonly money = moneyActionsOf(() => this.request().id);
  protected readonly busy = this.money.busy;

  /** Each state of a request asks anew. */
  private readonly version = computed(() => {
    const { reference, state, archive } = this.request();
    return JSON.stringify([reference, state, !!archive]);
  });
  protected readonly approval = rxResource({
    params: () => (acknowledgeActionLabel(this.request()) ? this.version() : undefined),
    stream: () => this.admin.paymentApprovalStatus(this.request().reference),
  });
  protected readonly paymentApproval = computed(() =>
    this.approval.hasValue() ? (this.approval.value().paymentApproval ?? null) : null,
  );
  protected readonly monitoring = rxResource({
    params: () => this.version(),
    stream: () => from(this.orders.getTransactionMonitoringResponse(this.request().reference)),
  });
  protected readonly tmData = computed(() =>
    this.monitoring.hasValue() ? (this.monitoring.value().response as MonitoringReport | null) : null,
  );

  protected readonly gatewayTransactionID = linkedSignal({ source: () => this.request().id, computation: () => '' });
  protected readonly needsTransactionID = computed(
    () => this.request().type === 'account_to_wallet' && this.request().state === 'requested',
  );
  /** A payout is released where its vendor is chosen. */
  protected readonly verb = computed(() => {
    const label = isPayout(this.request()) ? null : acknowledgeActionLabel(this.request());
    return label && (label === 'TRANSFER' ? 'Transfer' : 'Acknowledge');
  });
  protected readonly mayAcknowledge = computed(
    () => this.approval.hasValue() && !this.paymentApproval() && !this.monitoring.isLoading(),
  );
  protected readonly isFreeze = computed(
    () => this.request().type === 'freeze' && this.request().state === 'requested' && !this.request().archive,
  );
  protected readonly total = computed(() => totalAmount(this.request()));
  protected readonly totalText = computed(() => amountText(this.total(), this.request().currency.currencyName));
  protected readonly stops = computed((): BrioMenuEntry[] => [
    ...(canDispute(this.request())
      ? [{ title: 'Dispute request', icon: 'error' as const, danger: true, action: () => this.showDisputeDialog() }]
      : []),
    ...(canDelete(this.request())
      ? [{ title: 'Delete request', icon: 'delete' as const, danger: true, action: () => this.showDeleteDialog() }]
      : []),
  ]);
  protected readonly moneyText = moneyText;
  protected readonly typeOf = typeOf;

  showAcknowledgeDialog(): void {
    if (this.needsTransactionID() && !this.gatewayTransactionID().trim())
      return void this.toaster.warning("Enter the transaction ID present on vendor's statement");
    const report = this.tmData();
    const isDoubtful = !this.monitoring.hasValue() || (!!report && report.state !== 'accepted');
    this.ask('acknowledge request', () => this.completeRequest(), isDoubtful);
  }

  showDisputeDialog(): void {
    this.ask('dispute request', () => this.disputeRequest(), null);
  }

  showDeleteDialog(): void {
    this.ask('delete request', () => this.archiveRequest(), null);
  }

  showWalletFreezeConfirmation(operation: 'ack' | 'return'): void {
    const text = operation === 'ack' ? 'acknowledge freeze amount' : 'return freeze amount';
    this.ask(text, () => this.settleFreeze(operation), false);
  }

  private completeRequest(): Promise<void> {
    const { id } = this.request();
    const transactionID = this.gatewayTransactionID().trim();
    return this.change(
      'acknowledge',
      'Funds transfer request acknowledged',
      () =>
        firstValueFrom(
          this.admin.acknowledgeTransferRequest(
            ...([id, true, 'manual', noPayer, null, -1, -1, transactionID, true, SOURCE] as const),
          ),
        ),
      ({ state }) => state === 'completed',
    );
  }

  private async disputeRequest(): Promise<void> {
    const { id } = this.request();
    await this.change(
      'dispute',
      'Funds transfer request disputed',
      () => firstValueFrom(this.admin.acknowledgeTransferRequest(id, false)),
      ({ state }) => state === 'disputed',
    );
  }

  private archiveRequest(): Promise<void> {
    const request = this.request();
    return this.change(
      'delete',
      'Funds transfer request deleted',
      async () => {
        await firstValueFrom(this.admin.archiveTransferRequest(request.id));
        return { request: { ...request, archive: true } };
      },
      ({ archive }) => !!archive,
    );
  }

  private settleFreeze(operation: 'ack' | 'return'): Promise<void> {
    const { walletId, amount, reference } = this.request();
    const freeze = { id: walletId, amount: Number(amount), reference, operation };
    const told = operation === 'ack' ? 'The frozen amount is kept' : 'The frozen amount is back in the wallet';
    return this.change(
      `${operation} freeze`,
      told,
      () => firstValueFrom(this.admin.acknowledgeWalletFreezeRequest(freeze)),
      ({ state }) => state !== 'requested',
    );
  }

  private ask(text: string, callback: () => Promise<void>, transactionMonitoringWarning: boolean | null): void {
    const { id } = this.request();
    // What was asked about one request is never done to the next.
    const run = () => (isSameId(id, this.request().id) && !this.busy() ? callback() : undefined);
    if (transactionMonitoringWarning === null) return this.confirmation.show(text, run, null, true);
    this.confirmation.showWithCode({ text, isSidePanel: true, transactionMonitoringWarning, callback: run });
  }

  private async change(
    verb: string,
    told: string,
    send: () => Promise<{ request: TransferRequest }>,
    isDone: (request: TransferRequest) => boolean,
  ): Promise<void> {
    const { id, reference } = this.request();
    const { request } = await this.money.run({
      what: [verb, 'wallet request', id],
      send,
      done: async () => {
        const query = { customPageSize: 50, page: 1, listAll: false, searchQuery: reference };
        const { items } = await firstValueFrom(this.admin.getTransferRequests(query));
        const known = items.find((one) => isSameId(one.id, id));
        return known && isDone(known) ? { request: known } : undefined;
      },
      told: `${told}: ${reference}`,
    });
    // The answer may know less of the client than the list.
    const { userRecord } = this.request();
    const isShown = isSameId(id, this.request().id);
    this.store.dispatch(updateRequest({ request: isShown ? { ...request, userRecord } : request }));
    if (!isShown) return;
    this.toaster.success(told);
    this.onRequestModifiedCallback.emit(true);
  }
}

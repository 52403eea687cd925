/*
 * Shows the wallet request selected in the store, together with its client, notes and cases. Most
 * values are computed from `transferRequest`, which follows the store's selection, so a changed
 * row reaches the client information, the fraud mark and the payout routing without further calls.
 * The list that the request was opened from decides which permissions apply. Destroying the panel
 * clears the selection.
 */
import { Component, DestroyRef, computed, effect, inject, input, linkedSignal, signal, untracked } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { Store } from '@ngrx/store';

import { OnboardingModalService } from '@app/admin/clients/onboarding.modal.service';
import { TransactionSupportingDocumentList } from '@app/admin/documents/supporting-document-list.component';
import { AdminNotesComponent } from '@app/admin/notes/admin-notes.component';
import { QuickNotesComponent } from '@app/admin/notes/quick-notes.component';
import { fraudMarkOf } from '@app/admin/orders/fraud/fraud.mark';
import { MarkFraudDetailsBadgeComponent } from '@app/admin/orders/fraud/mark-fraud-details-badge.component';
import { TransactionBeneficiaryCasesComponent } from '@app/admin/recipients/transaction-beneficiary-cases.component';
import { TransactionBeneficiaryNotesComponent } from '@app/admin/recipients/transaction-beneficiary-notes.component';
import { MessageBoxComponent } from '@app/admin/messages/message-box.component';
import { type DeskTool, DeskToolsComponent } from '@app/admin/payments/desk-tools.component';
import { payoutRouting } from '@app/admin/payments/payout.routing';
import { amountText } from '@app/core/format/amount';
import { EnumFormatterPipe } from '@app/core/format/enum-formatter.pipe';
import { FormatTimePipe } from '@app/core/format/format-time.pipe';
import { ClipboardService } from '@app/core/helpers/clipboard.service';
import { everTrue } from '@app/core/helpers/ever.true';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { Company } from '@app/core/session/company';
import type { UserRecord } from '@app/core/session/user.record';
import { AdminTicketsComponent } from '@app/domain/cases/operators/admin-tickets.component';
import { PreviousCasesComponent } from '@app/domain/cases/operators/previous-cases.component';
import { NotificationService } from '@app/domain/messages/notification.service';
import { senders } from '@app/domain/messages/senders';
import { OnboardingService } from '@app/domain/onboarding/onboarding.service';
import { type DetailRow, DetailRowsComponent } from '@app/domain/wallets/detail-rows.component';
import type { TransferRequest } from '@app/domain/wallets/transfer.request';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { hasOneColumn } from '@brio/phone';
import { BrioPillsComponent } from '@brio/pills.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { companyInformation, userInformation } from '../client.information';
import { AdminRequestDetailsComponent } from './admin-request-details.component';
import { getActiveItem, setActiveRequest } from './admin.wallets.feature';
import { statusOf } from './request.status';

/**
 * The keys are the values of the `type` input. A new list needs an entry here, as an unknown one
 * is checked against an empty list of permissions.
 */
const writePermissions: Record<string, string[]> = {
  'add-funds': CorePermission.addFundsWrite,
  'wallet-exchange': CorePermission.walletExchangeWrite,
  'wallet-payments': CorePermission.walletPaymentsWrite,
  'wallet-to-wallet': CorePermission.walletToWalletWrite,
  'wallet-freeze': CorePermission.walletFreezeWrite,
};
const beneficiaryTMList = ['add-funds', 'wallet-payments'];
type Section = 'order-details' | 'client' | 'notes' | 'cases';

/** The wallet request that an operator is working on, and its client. */
@Component({
  selector: 'app-transfer-action-sidepanel',
  imports: [
    AdminNotesComponent,
    AdminRequestDetailsComponent,
    AdminTicketsComponent,
    BrioBannerComponent,
    BrioIconButtonComponent,
    BrioPanelComponent,
    BrioPillsComponent,
    BrioSkeletonComponent,
    DeskToolsComponent,
    DetailRowsComponent,
    EnumFormatterPipe,
    FormatTimePipe,
    MarkFraudDetailsBadgeComponent,
    MessageBoxComponent,
    PreviousCasesComponent,
    QuickNotesComponent,
    TransactionBeneficiaryCasesComponent,
    TransactionBeneficiaryNotesComponent,
    TransactionSupportingDocumentList,
  ],
  templateUrl: './transfer-action-sidepanel.component.html',
})
export class TransferActionSidepanelComponent {
  /**
   * When true, opens the notes. Turning it off again doesn't leave them.
   */
  readonly notesView = input<boolean>();
  /** The list that the request was opened from. */
  readonly type = input<string>();

  private readonly store = inject(Store);
  private readonly clients = inject(OnboardingModalService);
  private readonly notifications = inject(NotificationService);
  private readonly onboarding = inject(OnboardingService);
  private readonly permissions = inject(AppDataService);
  protected readonly clipboard = inject(ClipboardService);

  private readonly activeRequest = this.store.selectSignal(getActiveItem);
  /** Kept when a new page of the list doesn't contain the request. */
  protected readonly transferRequest = linkedSignal<TransferRequest | undefined, TransferRequest | undefined>({
    source: this.activeRequest,
    // If request 12 is open and a page without it loads, `getActiveItem` gives `undefined` and the
    // previous value, request 12, stays. Clearing the selection doesn't empty the panel either; it
    // is emptied by being destroyed.
    computation: (activeRequest, previous) => activeRequest ?? previous?.value,
  });
  /**
   * A client is identified by the company's ID, or by the user's own if there is no company. As
   * this is a string, an updated row for the same client gives an equal key and doesn't load the
   * onboarding record again. Without a user it is `undefined`, and nothing is loaded.
   */
  private readonly companyKey = computed(() => {
    const user = this.transferRequest()?.userRecord;
    return user && `${user.company?.id ?? user.id}`;
  });

  private readonly onboardingRecord = rxResource({
    params: () => this.companyKey(),
    stream: ({ params: companyId }) => this.onboarding.getOnboardingData({ companyId }),
  });
  /**
   * `null` while the record is loading and after a failure, so the information below can still be
   * computed from the request's own user record.
   */
  private readonly applicant = computed(() =>
    this.onboardingRecord.hasValue() ? this.onboardingRecord.value().onboardingData : null,
  );
  protected readonly userInformation = computed(() =>
    userInformation(this.transferRequest()?.userRecord, this.applicant()),
  );
  protected readonly companyInformation = computed(() =>
    companyInformation(this.transferRequest()?.userRecord, this.applicant()),
  );

  /**
   * Passed as a function, so that the mark follows the request when another one is selected.
   */
  protected readonly fraud = fraudMarkOf(() => this.transferRequest()?.reference);

  private readonly isBankPayout = computed(() => this.transferRequest()?.type === 'wallet_to_account');
  /**
   * Requests other than payouts to a bank account are passed on as `undefined`, so there is no
   * payout to route.
   */
  protected readonly routing = payoutRouting(() => (this.isBankPayout() ? this.transferRequest() : undefined));
  protected readonly recommendedVendors = computed((): DetailRow[] =>
    this.routing.providers().map(({ name, fee, duration }) => {
      // Compares with `undefined` because a fee of 0 is a real price and has to be shown. A
      // missing part leaves no stray comma: without a fee, a duration of "1 day" gives just "1
      // day".
      const cost = fee === undefined ? '' : amountText(fee, this.transferRequest()?.currency.currencyName);
      return { key: name ?? '', value: [cost, duration].filter(Boolean).join(', ') };
    }),
  );

  /**
   * Read once when the panel is created, unlike the computed permissions below.
   */
  protected readonly canSeeCases = this.permissions.checkIfPermissionExist(CorePermission.workOnCases);
  protected readonly oneColumn = hasOneColumn();
  /**
   * The client gets a section of its own only in a one-column layout.
   */
  protected readonly sections = computed((): { name: string; value: Section }[] => [
    { name: 'Details', value: 'order-details' },
    ...(this.oneColumn() ? [{ name: 'Client', value: 'client' } as const] : []),
    { name: 'Notes', value: 'notes' },
    ...(this.canSeeCases ? [{ name: 'Cases', value: 'cases' } as const] : []),
  ]);
  protected readonly selectedAction = signal<Section>('order-details');
  protected readonly showsClient = computed(() => this.selectedAction() === 'client');
  /**
   * Also true for the client section, so switching between the two doesn't count as leaving the
   * request.
   */
  protected readonly showsRequest = computed(() => ['order-details', 'client'].includes(this.selectedAction()));
  /** Sections stay rendered once opened, to keep half-typed text while the operator reads another one. */
  protected readonly hasOpened = {
    details: everTrue(() => this.showsRequest()),
    notes: everTrue(() => this.selectedAction() === 'notes'),
  };
  /** Whether the typed text has been sent. */
  protected readonly isDone = signal(false);
  protected readonly allowWalletActions = computed(() =>
    this.permissions.checkIfPermissionExist(writePermissions[this.type() ?? ''] ?? []),
  );
  /**
   * Wider than `allowWalletActions`: an operator who may only write onboarding messages can write
   * to the client, but not act on the request.
   */
  private readonly canSendMessages = computed(
    () => this.allowWalletActions() || this.permissions.checkIfPermissionExist(CorePermission.writeOnboardingMessages),
  );
  protected readonly isBeneficiaryTM = computed(() => beneficiaryTMList.includes(this.type() ?? ''));
  /**
   * A deleted company counts as no client, so the panel doesn't offer to open it.
   */
  private readonly hasClient = computed(() => {
    const user = this.transferRequest()?.userRecord;
    return !!user?.id && !Company.isDeleted(user.company?.status);
  });
  protected readonly tools = computed(() => {
    const tools: (DeskTool | false)[] = [
      this.canSendMessages() && { title: 'Write to client', icon: 'mail', action: () => this.showMessageComposer() },
      this.hasClient() && { title: 'Open client', icon: 'domain', action: () => this.routeUser() },
    ];
    // Removes the `false` that `&&` leaves in place of a tool the operator can't use.
    return tools.filter((tool) => !!tool);
  });
  protected readonly statusOf = statusOf;

  constructor() {
    // Depends on `notesView` alone. An operator who then picks another section stays there until
    // the input changes to true again.
    effect(() => {
      if (this.notesView()) untracked(() => this.selectedAction.set('notes'));
    });
    // Without this, the store would still name a request as open after the panel has gone.
    inject(DestroyRef).onDestroy(() => this.store.dispatch(setActiveRequest({ id: null })));
  }

  private routeUser(): void {
    // The assertions hold because this tool is offered only if `hasClient` has found a user with
    // an ID.
    void this.clients.showSingleClient(`${this.transferRequest()!.userRecord!.id}`);
  }

  private showMessageComposer(): void {
    const { id, userRecord } = this.transferRequest()!;
    this.notifications.showNewMessagePopup('request', id, userRecord as UserRecord, senders.accounts);
  }
}

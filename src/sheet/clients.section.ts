/*
 * Shows the widgets for one chosen client: notes, messages, actions, audit log, information cards
 * and documents. Nearly everything derives from the loaded clients and the chosen id, so a new
 * choice passes through computed values to the cards. The limits and the currency are fixed, and
 * the payout comes from a separate request that doesn't depend on the client. The buttons at the
 * top open panels, for which the methods at the end prepare the arguments.
 */
import { Component, computed, inject, linkedSignal, signal } from '@angular/core';
import { rxResource, toSignal } from '@angular/core/rxjs-interop';
import { Store } from '@ngrx/store';
import { map } from 'rxjs';

import { findOnPage } from '@app/core/lists/by.id';
import type { UserRecord } from '@app/core/session/user.record';
import { setActiveUser, setActiveUserObject, setUsers } from '@app/domain/people/clients.action';
import type { Currency } from '@app/domain/currencies/currency';
import { BENEFICIAL_OWNERS_RISK, MONEY_LAUNDERING_RISK } from '@app/domain/onboarding/risk-calculation';
import { AdminService } from '@app/domain/people/admin.service';
import { RegistrationService } from '@app/domain/people/registration.service';
import { EUserAction } from '@app/domain/people/admin.action.request';
import { OperationsModalService } from '@app/domain/people/operations.modal.service';
import { NotesModalService } from '@app/domain/notes/notes.modal.service';
import { RecipientModalService } from '@app/domain/recipients/recipient.modal.service';
import { BrioButtonComponent } from '@brio/button.component';
import { lazy } from '@brio/lazy';
import { PanelService } from '@brio/panel.service';
import { BrioPillsComponent } from '@brio/pills.component';
import { BrioSelectComponent } from '@brio/select.component';
import { AuditLogsComponent } from '../app/admin/audit/audit-logs.component';
import { AdminActionsListComponent } from '../app/admin/clients/admin-actions-list.component';
import { InformationCardComponent } from '../app/admin/clients/information-card/information-card.component';
import { TransactionSupportingDocumentList } from '../app/admin/documents/supporting-document-list.component';
import { MessageBoxComponent } from '../app/admin/messages/message-box.component';
import { AdminNotesComponent } from '../app/admin/notes/admin-notes.component';
import { allProfilePermissions } from '../app/admin/clients/details/profile.permissions';
import { QuickNotesComponent } from '../app/admin/notes/quick-notes.component';

/** The widgets that operators use for a single client. */
@Component({
  selector: 'sheet-clients',
  imports: [
    AdminActionsListComponent,
    AdminNotesComponent,
    AuditLogsComponent,
    BrioButtonComponent,
    BrioPillsComponent,
    BrioSelectComponent,
    InformationCardComponent,
    MessageBoxComponent,
    QuickNotesComponent,
    TransactionSupportingDocumentList,
  ],
  template: `
    <div class="flex min-h-dvh flex-col gap-6 bg-raised px-gutter py-8">
      <h1 class="text-xl font-black">Clients of operators</h1>
      <br-select
        class="max-w-100"
        label="Client"
        [options]="options()"
        [loading]="clients.isLoading()"
        [value]="id()"
        (valueChange)="id.set($event)"
      />
      @if (client(); as user) {
        <div class="flex flex-wrap gap-3">
          <br-button variant="secondary" label="New note" (onClick)="writeNote()" />
          <br-button
            variant="secondary"
            label="Change access"
            (onClick)="clientPanels.showArchiveSidepanel({ user })"
          />
          <br-button variant="secondary" label="Freeze money" (onClick)="freeze()" />
          <br-button variant="secondary" label="Add account" (onClick)="addAccount()" />
          <br-button variant="secondary" label="Client in short" (onClick)="showSummary(user)" />
        </div>
        <div class="grid gap-x-12 gap-y-10 lg:grid-cols-2">
          <section>
            <h2 class="mb-3 text-lg font-bold">Notes</h2>
            <app-quick-notes entity="user" [entityId]="user.id" [entityReference]="user.company?.reference" />
            <app-admin-notes class="mt-4" entity="user" [entityId]="user.id" />
          </section>
          <section>
            <h2 class="mb-3 text-lg font-bold">Messages</h2>
            <app-message-box [user]="user" />
          </section>
          <section>
            <h2 class="mb-3 text-lg font-bold">Actions</h2>
            <br-pills
              label="Kind of action"
              [options]="actions"
              [value]="action()"
              (valueChange)="action.set($event!)"
            />
            <app-admin-actions-list class="mt-2" [user]="user" [action]="action()" />
          </section>
          <section>
            <h2 class="mb-3 text-lg font-bold">Audit log</h2>
            <app-audit-logs [reference]="user.company?.reference ?? ''" />
          </section>
          <app-information-card title="Company" [record]="user" [data]="company()" [countryCodes]="countries()" />
          <div class="flex flex-col gap-8">
            <app-information-card isRisk title="User Risk Information" [record]="user" [data]="userRisk()" />
            <app-information-card isRisk title="Admin Risk Information" [record]="user" [data]="adminRisk()" />
            <app-information-card isBlockPolicy title="Blocking policies" [record]="user" [data]="policies()" />
            <app-information-card title="Limits in USD" [currency]="currency" [data]="limits" />
          </div>
          <app-transaction-supporting-document-list type="client" [user]="user" />
          @if (payout(); as request) {
            <app-transaction-supporting-document-list type="beneficiary" [request]="request" />
          }
        </div>
      }
    </div>
  `,
})
export class ClientsSectionComponent {
  private readonly admin = inject(AdminService);
  private readonly notes = inject(NotesModalService);
  private readonly store = inject(Store);
  private readonly panels = inject(PanelService);
  private readonly recipientPanels = inject(RecipientModalService);
  /**
   * Protected, unlike the other services, because the template calls it directly to open the panel
   * for changing access.
   */
  protected readonly clientPanels = inject(OperationsModalService);
  protected readonly clients = rxResource({ stream: () => this.admin.getUsers({ listAll: true }) });
  /**
   * Gives an empty list while the clients are loading. The value is the client's id, which is what
   * the select hands back and what the lookup below needs.
   */
  protected readonly options = computed(() =>
    [...(this.clients.value()?.items ?? [])].map(({ id, company, profile }) => ({
      name: `${company?.companyName}`,
      detail: profile?.fullName,
      value: id,
    })),
  );
  /** Starts with Northgate Trading, as it has a history. */
  protected readonly id = signal(101);
  /**
   * Without a match, as before the clients have loaded, the template shows only the heading and
   * the select. Everything that reads the client with an exclamation mark relies on that
   * condition.
   */
  protected readonly client = computed(() => findOnPage(this.clients.value()?.items ?? [], this.id()));
  /**
   * The values are passed on to the list of actions, which shows one kind at a time for the chosen
   * client.
   */
  protected readonly actions = [
    { name: 'Freezes', value: EUserAction.FREEZE },
    { name: 'Access', value: EUserAction.INACTIVE },
    { name: 'Archive', value: EUserAction.ARCHIVE },
  ];
  /**
   * The computation reads no signal, so it never resets the value: the chosen kind stays when
   * another client is selected. The type argument allows the other kinds, not just the initial
   * one.
   */
  protected readonly action = linkedSignal<EUserAction>(() => EUserAction.FREEZE);

  /**
   * Has to be created in a field initializer or constructor, as both inject and toSignal need the
   * injection context. The initial empty list spares the card an undefined value before the
   * countries arrive.
   */
  protected readonly countries = toSignal(inject(RegistrationService).getCountryCodes(), { initialValue: [] });
  /**
   * Computed only when the template reads it, which happens inside the block that requires a
   * client. Read earlier, it would fail on taking the profile and company out of undefined.
   * Country, category and priority fall back to "-NA-", while the other missing values are passed
   * on as undefined. The verification flag is turned into text, so false arrives as "false".
   */
  protected readonly company = computed(() => {
    const { profile, company } = this.client()!;
    return [
      { key: 'Email', value: profile?.email },
      { key: 'isEmailVerified', value: `${profile?.isEmailVerified}` },
      { key: 'Name', value: company?.companyName },
      { key: 'Country', value: company?.country ?? '-NA-' },
      { key: 'Country Code', value: company?.countryCode },
      { key: 'Mobile number', value: company?.telephone },
      { key: 'Category', value: company?.companyCategory ?? '-NA-' },
      { key: 'Priority', value: company?.priority ?? '-NA-' },
      { key: 'Status', value: company?.status },
    ];
  });
  /**
   * The scores are stored as JSON text within the company. The fallback uses || rather than ??, so
   * that an empty text also becomes an empty object; parsing it would throw. Text that isn't valid
   * JSON still throws, in each card that reads the scores.
   */
  private readonly scores = computed(() => JSON.parse(this.client()?.company?.riskScores || '{}'));
  /**
   * Only a missing score becomes "-NA-"; a score of 0 is kept. From {"amlRisk":0}, the first row
   * shows "-NA-" and the second 0.
   */
  protected readonly userRisk = computed(() => [
    { key: 'Company Jurisdiction Code Risk Score', value: this.scores().companyJurisdictionCodeRisk ?? '-NA-' },
    { key: 'AML Risk Score', value: this.scores().amlRisk ?? '-NA-' },
  ]);
  /**
   * The keys are the constants of the risk calculation instead of text written here, so these rows
   * keep the same names as the calculation uses.
   */
  protected readonly adminRisk = computed(() => [
    { key: BENEFICIAL_OWNERS_RISK, value: this.scores().beneficialOwnersRisk ?? '-NA-' },
    { key: MONEY_LAUNDERING_RISK, value: this.scores().moneyLaunderingRisk ?? '-NA-' },
  ]);
  /**
   * The double negation makes a client without settings show false rather than an undefined value.
   */
  protected readonly policies = computed(() => [
    { key: 'Block B2B Transfer', value: !!this.client()?.companySettings?.blockB2BTransfer },
  ]);
  /**
   * Only these three fields exist, and the cast hides that from the compiler: code that reads
   * another field of a currency gets undefined. Both the card with the limits and the panel for a
   * new account receive this object.
   */
  protected readonly currency = { id: 1, currencyName: 'USD', dailyLimit: 250_000 } as Currency;
  /**
   * Sample amounts that stay the same for every client. The daily limit repeats the 250,000 of the
   * currency above, so the two should change together.
   */
  protected readonly limits = [
    { key: 'Minimum Transaction Amount', value: 0 },
    { key: 'Maximum Transaction Amount', value: 500_000 },
    { key: 'Daily Limit', value: 250_000 },
  ];
  /**
   * Takes the first of up to 50 transfer requests that has an account, whichever client it belongs
   * to. It is requested once, when the component is created. Until the answer arrives, or if no
   * request has an account, it is undefined and the beneficiary's documents are left out.
   */
  protected readonly payout = toSignal(
    this.admin
      .getTransferRequests({ page: 1, customPageSize: 50 })
      .pipe(map(({ items }) => [...items].find(({ account }) => account))),
  );

  /**
   * Its button exists only while a client is shown, which is why the client can be taken for
   * granted here. The id is a number, but the notes panel receives it as text.
   */
  protected writeNote(): void {
    const { id, company } = this.client()!;
    this.notes.showNotesPopup('user', `${id}`, false, undefined, company?.reference);
  }

  /**
   * Passes the id as text too, along with the sample currency in place of one that belongs to the
   * client.
   */
  protected addAccount(): void {
    this.recipientPanels.showAdminAddAccount(`${this.client()!.id}`, this.currency);
  }

  /**
   * Fills the store before opening the panel, because the panel gets only permissions as input and
   * no client. The list in the store is replaced by this one client, so that the active id has a
   * matching entry. The panel's code is imported only when the button is clicked.
   */
  protected showSummary(user: UserRecord): void {
    this.store.dispatch(setUsers({ users: [user] }));
    this.store.dispatch(setActiveUser({ id: user.id }));
    this.store.dispatch(setActiveUserObject({ user }));
    this.panels.open(
      () =>
        lazy(import('../app/admin/awaiting-a-page/client-sidepanel.component')).then((m) => m.ClientSidepanelComponent),
      { inputs: { permissions: allProfilePermissions }, size: 'lg' },
    );
  }

  /**
   * Reads the client at the moment of the click, so the panel opens for the one that is selected
   * then.
   */
  protected freeze(): void {
    this.clientPanels.showFreezingSidepanel({ user: this.client() });
  }
}

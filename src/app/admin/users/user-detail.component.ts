/*
 * Shows a client's full record in chapters and tabs, and gathers the data that the record itself
 * lacks. Everything starts from `client`, a local copy of the `user` input: the sections and
 * identity pictures are derived from it, while policies, wallets, recipients, bank accounts and
 * questions are requested by its id. Requests for tabs also depend on the operator's permissions.
 * Saved changes, including those announced through the store's actions, go through `updateClient`,
 * which merges them into the copy and tells the parent.
 */
import {
  Component,
  computed,
  effect,
  inject,
  input,
  linkedSignal,
  output,
  resource,
  signal,
  untracked,
} from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { Actions, ofType } from '@ngrx/effects';
import { catchError, firstValueFrom, of } from 'rxjs';

import { moneyText } from '@app/core/format/amount';
import { isSameId } from '@app/core/lists/by.id';
import { UnnumberedPagesComponent, unnumbered } from '@app/core/lists/unnumbered-pages.component';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { type PageRows, fetchAllRows } from '@app/core/requests/responses';
import type { UserRecord } from '@app/core/session/user.record';
import { CaseManagementService } from '@app/domain/cases/case-management.service';
import { ListTicketsComponent } from '@app/domain/cases/operators/list-tickets.component';
import { AdminService } from '@app/domain/people/admin.service';
import { updateUser } from '@app/domain/people/clients.action';
import { RegistrationService } from '@app/domain/people/registration.service';
import { BrioAmountComponent } from '@brio/amount.component';
import { BrioColumnDirective } from '@brio/column.directive';
import { BrioSelectComponent } from '@brio/select.component';
import { BrioSideMenuComponent } from '@brio/side-menu.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { BrioTabDirective } from '@brio/tab.directive';
import { BrioTableComponent } from '@brio/table.component';
import { BrioTabsComponent } from '@brio/tabs.component';
import { AuditLogsComponent } from '../audit/audit-logs.component';
import { AdminUserKycComponent } from '../clients/details/kyc-documents/admin-user-kyc.component';
import type { ProfilePermission, ProfilePermissions } from '../clients/details/profile.permissions';
import { getShuftiVerificationStatus } from '../clients/details/aml-details/verification.status';
import { IdentityPicturesComponent } from '../clients/details/shareholders/identity-pictures.component';
import { photoOf, proofsOf } from '../clients/details/shareholders/shareholder.rows';
import { InformationCardComponent } from '../clients/information-card/information-card.component';
import { AdminNotesComponent } from '../notes/admin-notes.component';
import { AdminNotesService, NotesBesideService } from '../notes/admin-notes.service';
import { MessagesComponent } from '../onboarding/profile/review/messages/messages.component';
import { AdminUserAccountsComponent } from './user-accounts.component';
import { AdminUserActionsComponent } from './user-actions.component';
import { AdminUsersQuestionsComponent } from './user-questions.component';
import { AdminUserSwitchesComponent } from './user-switches.component';
import { type Chapter, chapters, getRiskScore, sectionsOf } from './user.sections';
import { VirtualAccountsComponent } from './virtual-accounts.component';

/** A client on the older page: the whole record, everything that belongs to it, and the actions for operators. */
@Component({
  selector: 'app-admin-user-detail',
  imports: [
    AdminNotesComponent,
    AdminUserAccountsComponent,
    AdminUserActionsComponent,
    AdminUserKycComponent,
    AdminUserSwitchesComponent,
    AdminUsersQuestionsComponent,
    AuditLogsComponent,
    BrioAmountComponent,
    BrioColumnDirective,
    BrioSelectComponent,
    BrioSideMenuComponent,
    BrioSkeletonComponent,
    BrioStateComponent,
    BrioTabDirective,
    BrioTableComponent,
    BrioTabsComponent,
    IdentityPicturesComponent,
    InformationCardComponent,
    ListTicketsComponent,
    MessagesComponent,
    UnnumberedPagesComponent,
    VirtualAccountsComponent,
  ],
  // Several clients can be open at once.
  providers: [{ provide: AdminNotesService, useClass: NotesBesideService }],
  host: { class: 'block text-control' },
  templateUrl: './user-detail.component.html',
})
export class AdminUserDetailComponent {
  readonly user = input.required<UserRecord>();
  readonly permissions = input.required<ProfilePermissions>();
  readonly onReload = output<boolean>();
  readonly onUpdateUser = output<UserRecord>();

  private readonly admin = inject(AdminService);
  protected readonly moneyText = moneyText;
  protected readonly getRiskScore = getRiskScore;

  /** The client, with the changes made here. */
  protected readonly client = linkedSignal(() => this.user());
  /**
   * Notifies its readers only when the id differs, so saving a name or a status doesn't restart
   * the requests that depend on it.
   */
  private readonly clientId = computed(() => this.client().id);
  private readonly sections = computed(() => sectionsOf(this.client()));
  protected readonly chapters = chapters;
  protected readonly chapterOptions = chapters.map((name) => ({ name, value: name }));
  protected readonly chapter = signal<Chapter>(chapters[0]);
  protected readonly menu = computed(() =>
    chapters.map((title) => ({
      title,
      selected: title === this.chapter(),
      callback: () => this.chapter.set(title),
    })),
  );
  /**
   * The photo, if there is one, comes before the proofs: when `proofsOf` gives two entries, there
   * are three pictures with a photo and two without.
   */
  protected readonly identity = computed(() => {
    const { kycVendorData: checks } = this.client();
    const photo = photoOf(checks);
    return {
      status: getShuftiVerificationStatus(checks?.shuftiProVerificationResponse?.event),
      pictures: [...(photo ? [{ name: 'BVN', source: photo }] : []), ...proofsOf(checks)],
    };
  });
  /**
   * An empty list stands in for a failed request. Without `catchError`, `toSignal` would throw the
   * error whenever the signal is read.
   */
  protected readonly countryCodes = toSignal(
    inject(RegistrationService)
      .getCountryCodes()
      .pipe(catchError(() => of([]))),
    { initialValue: [] },
  );

  private readonly policies = resource({
    params: () => this.clientId(),
    loader: ({ params }) => firstValueFrom(this.admin.getPolicies(params)).catch(() => undefined),
  });
  /**
   * A failed request leaves undefined, the same as while loading, so neither gives rows. A
   * response without a policy does give a row, with the value false.
   */
  protected readonly policyRows = computed(() => {
    const response = this.policies.value();
    return response && [{ key: 'Block B2B Transfer', value: !!response.policy?.blockB2BTransfer }];
  });

  /**
   * `tabList` and `tabResource` create effects and resources, which need an injection context, so
   * call them from field initialisers and not later from an event.
   */
  protected readonly wallets = this.tabList('SHOW_EWALLETS_TAB', async (id, query) => {
    return (await firstValueFrom(this.admin.getUserWallets(id, query))).wallets;
  });
  protected readonly recipients = this.tabList('SHOW_RECIPIENTS_TAB', async (id, query) => {
    return (await firstValueFrom(this.admin.getUserAccountDetails(id, query))).accounts;
  });
  protected readonly virtualAccounts = this.tabResource('SHOW_BANK_ACCOUNTS_TAB', async (id) => {
    return (await firstValueFrom(this.admin.getUserDetails(id, { virtualAccounts: true }))).virtualAccounts ?? [];
  });
  protected readonly questions = this.tabResource('SHOW_EDD_TAB', (id) => {
    return fetchAllRows((page) => this.admin.getAnswers(id, page));
  });

  /**
   * A plain value read at creation, not a signal, so `cases` reacts only to the client's
   * reference.
   */
  protected readonly canSeeCases = inject(AppDataService).checkIfPermissionExist(CorePermission.workOnCases);
  private readonly caseManagement = inject(CaseManagementService);
  protected readonly cases = resource({
    // Undefined keeps the resource idle, so nothing is requested without the permission or for a
    // client without a reference.
    params: () => (this.canSeeCases ? this.client().profile?.reference : undefined),
    loader: ({ params }) => this.caseManagement.checkForCaseAgainstReference(params, 'open', 'Normal User', 50, 0),
  });

  /**
   * The stream can carry updates of other clients, and several details can be open at once, so the
   * id check keeps another client's data out of this page. `takeUntilDestroyed` needs no argument
   * here because a constructor is an injection context.
   */
  constructor() {
    // Decisions on the documents may also change the client.
    inject(Actions)
      .pipe(ofType(updateUser), takeUntilDestroyed())
      .subscribe(({ user }) => isSameId(user.id, this.clientId()) && this.updateClient(user));
  }

  protected sectionsIn(name: Chapter) {
    return this.sections().filter(({ chapter }) => chapter === name);
  }

  protected allowAction(name: ProfilePermission): boolean {
    return !!this.permissions()[name];
  }

  /** Updates the whole page with what was saved in one place. */
  protected updateClient(saved: UserRecord): void {
    // A shallow merge: fields that `saved` lacks stay as they were, but a `company` in it replaces
    // the whole old one. The parent gets the merged record, not just the saved part.
    this.client.update((client) => ({ ...client, ...saved }));
    this.onUpdateUser.emit(this.client());
  }

  /** Loads the data of a tab if the operator may see that tab. */
  private tabResource<T>(tab: ProfilePermission, load: (id: number) => Promise<T>) {
    return resource({
      // Without the permission the params are undefined and the loader doesn't run. A new id makes
      // the resource load again for that client.
      params: () => (this.permissions()[tab] ? this.clientId() : undefined),
      loader: ({ params }) => load(params),
    });
  }

  private tabList<T>(tab: ProfilePermission, load: (id: number, query: object) => Promise<PageRows<T>>) {
    // The id is read at each request, not when the list is made, so pages requested after a change
    // of client belong to the new one.
    const list = unnumbered((page, customPageSize) => load(this.clientId(), { page, customPageSize, isLiveRate: 0 }));
    // Loads the list once the tab is permitted and starts over when the client changes; losing the
    // permission empties it.
    effect(() => {
      const isShown = this.permissions()[tab] && this.clientId();
      // Only the permission and the id may trigger this effect. Without `untracked`, signals read
      // inside `restart` or `empty` would become triggers too.
      untracked(() => (isShown ? void list.restart() : list.empty()));
    });
    return list;
  }
}

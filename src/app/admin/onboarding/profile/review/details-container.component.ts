/*
 * Shows one company under review, as a page or in a side panel, split into views and, within the
 * details, into tabs. The company's record comes from the injected review; whenever its company ID
 * changes, an effect empties the client and document state in the store and loads both again. The
 * client's user record travels through the store: `loadUser` dispatches it and `user` reads it
 * back, accepting it only for the current company. The open view and tab follow the operator's
 * last choice, then the URL, then defaults. Choices are copied to the URL except in a side panel.
 */
import {
  Component,
  DestroyRef,
  booleanAttribute,
  computed,
  effect,
  inject,
  input,
  signal,
  untracked,
} from '@angular/core';
import { Router } from '@angular/router';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { everTrue } from '@app/core/helpers/ever.true';
import { Utils } from '@app/core/helpers/utils';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { messageOf } from '@app/core/requests/failure';
import { Company } from '@app/core/session/company';
import { ToggleCompanyProfileState } from '@app/core/state/common.action';
import { ToggleSidebarState } from '@app/core/state/config.action';
import { showCompanyProfile } from '@app/core/state/interface.selector';
import { SetDocumentTypesV4, SetDocumentsV4 } from '@app/domain/documents/documents.action';
import { AdminService } from '@app/domain/people/admin.service';
import { setActiveUser, setActiveUserObject } from '@app/domain/people/clients.action';
import { getActiveUserObject } from '@app/domain/people/clients.state';
import { CompanyProfileComponent } from '@app/layout/company-profile.component';
import { ClientRiskStatusComponent } from '@app/admin/clients/client-risk-status.component';
import { CaseManagementComponent } from '@app/admin/follow-ups/case-management.component';
import { AdminNotesComponent } from '@app/admin/notes/admin-notes.component';
import { HalfTypedNote } from '@app/admin/notes/half.typed.note';
import { QuickNotesComponent } from '@app/admin/notes/quick-notes.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioPillsComponent } from '@brio/pills.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { BrioTabDirective } from '@brio/tab.directive';
import { BrioTabsComponent } from '@brio/tabs.component';
import { ViewCaseComponent } from './cases/view-case.component';
import { CompanyUnderReview } from './company.under.review';
import { AuditComponent } from './audit/audit.component';
import { MessagesComponent } from './messages/messages.component';
import { NotesComponent } from './notes/notes.component';
import { UserDetailsProfilesComponent } from './profiles/user-details-profiles.component';
import { UserDetailsAccountsComponent } from './wallets/user-details-accounts.component';
import { UserDetailsSupportingDocsComponent } from './supporting-docs/user-details-supporting-docs.component';
import { UserDetailsControlsComponent } from './controls/user-details-controls.component';
import { UserDetailsPricingComponent } from './pricing/user-details-pricing.component';
import { UserDetailsOnboardingComponent } from './user-details-onboarding.component';
import { DecisionComponent } from './status/decision.component';

/** The tabs of the review. If the URL contains an unknown one, the first opens. */
const tabs = ['Profiles', 'Onboarding', 'Account Details', 'Controls', 'Pricing', 'Supporting Docs'];

/** Everything about a client company: the review of its onboarding, and what else operators know about it. */
@Component({
  selector: 'app-details-container',
  imports: [
    AdminNotesComponent,
    AuditComponent,
    MessagesComponent,
    NotesComponent,
    BrioIconButtonComponent,
    BrioPanelComponent,
    BrioPillsComponent,
    BrioSkeletonComponent,
    BrioStateComponent,
    BrioTabDirective,
    BrioTabsComponent,
    CaseManagementComponent,
    CompanyProfileComponent,
    DecisionComponent,
    ClientRiskStatusComponent,
    QuickNotesComponent,
    UserDetailsProfilesComponent,
    UserDetailsAccountsComponent,
    ViewCaseComponent,
    UserDetailsSupportingDocsComponent,
    UserDetailsControlsComponent,
    UserDetailsOnboardingComponent,
    UserDetailsPricingComponent,
  ],
  providers: [HalfTypedNote],
  templateUrl: './details-container.component.html',
})
export class DetailsContainerComponent {
  /** Whether the review is in a side panel instead of on a page. */
  readonly isSidepanel = input(false, { transform: booleanAttribute });
  readonly notesView = input(false, { transform: booleanAttribute });
  /**
   * Without a chosen view or section, this opens the view "Notes" and preselects the tab "Account
   * Details" in the details.
   */
  readonly adminBeneficiariesView = input(false, { transform: booleanAttribute });
  /** From the URL: the open view and section, and the list that the operator came from. */
  readonly view = input<string>();
  readonly section = input<string>();
  readonly from = input<string>();

  private readonly admin = inject(AdminService);
  private readonly store = inject(Store);
  private readonly router = inject(Router);
  protected readonly review = inject(CompanyUnderReview);

  protected readonly applicant = this.review.record;
  /** The client's user record, once it has loaded for this company. */
  protected readonly user = computed(() => {
    // The store can still hold the previous client for a moment after the company changes, so the
    // IDs are compared. A mismatch counts as not loaded, which also makes `refreshUser` load
    // everything.
    const user = this.activeUser();
    return user && user.companyId === this.companyId() ? user : undefined;
  });
  protected readonly risk = computed(() => {
    // `?? {}` lets the destructuring work before the record has loaded or when it has no risk
    // info; the result is then undefined. A final risk takes precedence, and the computed one only
    // fills in for null or undefined.
    const { finalRisk, computedRisk } = this.applicant()?.company?.riskInfo ?? {};
    return finalRisk ?? computedRisk;
  });
  /** The company's status, unless it's active. */
  protected readonly statusLabel = computed(() => {
    const status = this.review.companyStatus();
    return Company.isActive(status) ? '' : Company.statusLabel(status);
  });
  protected readonly failure = signal('');
  protected readonly showCompanyProfile = this.store.selectSignal(showCompanyProfile);
  private readonly permissions = inject(AppDataService);
  protected readonly canWriteNotes = this.permissions.checkIfPermissionExist(CorePermission.writeOnboardingNotes);

  /**
   * Built once, when the component is created. Without the permission for cases, "Cases" isn't in
   * the list, so `activeTab` also refuses it when it comes from the URL.
   */
  protected readonly views = [
    ...['User Details', 'Notes', 'Messages', 'Audit'],
    ...(this.permissions.checkIfPermissionExist(CorePermission.workOnCases) ? ['Cases'] : []),
  ].map((name) => ({ name, value: name }));
  /**
   * Stays undefined until the operator picks a view, and from then on outranks the URL and the
   * flags.
   */
  private readonly selectedView = signal<string | undefined>(undefined);
  protected readonly activeTab = computed(() => {
    // The first defined value wins. For example, with `notesView` set and `view=Audit` in the URL,
    // "Audit" opens; after a click on "Messages", "Messages" does. Without either, the flag leads
    // to "Notes".
    const view =
      this.selectedView() ??
      this.view() ??
      (this.notesView() || this.adminBeneficiariesView() ? 'Notes' : 'User Details');
    return this.views.some(({ value }) => value === view) ? view : 'User Details';
  });
  /** Once opened, the details are only hidden behind other views, so that unsaved input is kept. */
  protected readonly hasOpenedDetails = everTrue(() => this.activeTab() === 'User Details');
  private readonly selectedSection = signal<string | undefined>(undefined);
  /**
   * Works like `activeTab`: choice, URL, default, then a check against the known tabs. A section
   * "Foo" in the URL isn't in `tabs`, so "Profiles" opens.
   */
  protected readonly currentTabSelected = computed(() => {
    const section =
      this.selectedSection() ?? this.section() ?? (this.adminBeneficiariesView() ? 'Account Details' : 'Profiles');
    return tabs.includes(section) ? section : tabs[0];
  });

  /**
   * `user` reads this field and the next one although it's declared above them. That works because
   * a computed runs when it's first read, not when it's declared; no field initializer may read
   * `user` before this point.
   */
  private readonly activeUser = this.store.selectSignal(getActiveUserObject);
  /**
   * A separate computed, so that the effect in the constructor depends on the ID alone. If the
   * record is replaced by a changed one with the same company ID, the value stays equal and
   * nothing is reloaded.
   */
  private readonly companyId = computed(() => this.applicant()?.companyId);

  constructor() {
    this.store.dispatch(ToggleCompanyProfileState(true));
    this.store.dispatch(ToggleSidebarState(true));
    // The first run is the initial load; nothing else in this class starts it.
    effect(() => {
      // Loads everything again for another company, so that nothing of the previous one is shown.
      this.companyId();
      // `loadUser` reads the whole applicant before its first `await`. Tracked, that read would
      // make every change of the record, such as an approval, empty the store and load everything
      // again.
      untracked(() => void this.loadUser());
    });
    // The active client and the company profile's state are shared through the store and outlive
    // this component, so they're reset here.
    inject(DestroyRef).onDestroy(() => {
      this.store.dispatch(setActiveUser({ id: null }));
      this.store.dispatch(ToggleCompanyProfileState(false));
    });
  }

  /** Loads the client's user record and the documents, for the applicant in the store. */
  async loadUser(): Promise<void> {
    // Emptied before the first request and even without an applicant, so that the previous
    // client's data is gone while loading and after a failure. The document list treats null
    // documents as an empty list.
    this.store.dispatch(setActiveUserObject({ user: null }));
    this.store.dispatch(SetDocumentTypesV4([]));
    this.store.dispatch(SetDocumentsV4(null));
    this.failure.set('');
    const applicant = this.applicant();
    // Without a record there's nothing to request. The effect calls this method again once a
    // company ID arrives.
    if (!applicant) return;
    const { companyId, company } = applicant;
    try {
      const { result } = await firstValueFrom(this.admin.getClientByReference(`${company?.reference}`));
      // The IDs of the onboarding's addresses don't identify those of the client.
      const addresses = company?.addresses?.map((address) => Utils.omit(['id'], address));
      // The onboarding's addresses win over the client's own. If that list is missing or empty,
      // the address from the client's record is kept.
      const address = addresses?.length ? addresses : result.company?.address;
      // `result.company &&` leaves a missing company missing, instead of creating one that has
      // nothing but an address.
      const user = { ...result, company: result.company && { ...result.company, address } };
      // The operator may have opened another company during the request. A late answer is dropped
      // then, as it would overwrite the newer client in the store.
      if (!this.review.isOpen(companyId)) return;
      this.store.dispatch(setActiveUserObject({ user }));
      // The client is dispatched first, so it can be shown while the documents are still loading.
      // If only the documents fail, `failure` is set but the client stays.
      await this.review.loadDocuments(companyId);
    } catch (failure) {
      // A failure that belongs to a company no longer open mustn't show up on the current one.
      if (!this.review.isOpen(companyId)) return;
      this.failure.set(messageOf(failure));
    }
  }

  /**
   * Without a user, for example after a failed load, everything is loaded from the start.
   * Otherwise only the review is refreshed, which skips the emptying of the store that `loadUser`
   * begins with.
   */
  async refreshUser(): Promise<void> {
    if (!this.user()) return this.loadUser();
    await this.review.refresh(this.companyId()!);
  }

  /**
   * The heading is turned into a string to be compared with `tabs`. An undefined heading becomes
   * "undefined", which isn't a tab, so `currentTabSelected` falls back to "Profiles".
   */
  setTabTemplate(heading: string | number | undefined): void {
    this.selectedSection.set(`${heading}`);
    this.updateUrl({ section: heading });
  }

  /**
   * An undefined view is ignored, so the current one stays open. The signal is set besides the URL
   * because a side panel leaves the URL alone.
   */
  selectedTab(view: string | undefined): void {
    if (!view) return;
    this.selectedView.set(view);
    this.updateUrl({ view });
  }

  /** Keeps the page's state in the URL for a reload. */
  private updateUrl(queryParams: Record<string, unknown>): void {
    // The empty command list stays on the current path. Merging keeps other parameters such as
    // `from`, which `goBack` needs, and replacing the entry keeps the browser's back button from
    // stepping through every tab opened.
    if (!this.isSidepanel())
      void this.router.navigate([], { queryParams, queryParamsHandling: 'merge', replaceUrl: true });
  }

  showCompanyDetail(): void {
    this.store.dispatch(ToggleCompanyProfileState(!this.showCompanyProfile()));
  }

  /**
   * Goes to the list by its path rather than back in the history, so it also works when the page
   * was opened directly. `from` selects the list's tab, with "applicants" as the default.
   */
  goBack(): void {
    void this.router.navigate(['/admin/onboarding/profile'], { queryParams: { tab: this.from() ?? 'applicants' } });
  }
}

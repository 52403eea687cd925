/*
 * Decides which sections of the open client an operator can see, which one is open and which have
 * been visited. The client comes from the store and the permissions from the host; filtering the
 * fixed groups by these permissions yields the visible sections, and the side menu entries and
 * select options are built from them. Choosing an entry sets openSection, which in turn extends
 * visitedSections. Switching to another client starts both afresh.
 */
import { Component, booleanAttribute, computed, inject, input, linkedSignal } from '@angular/core';
import { Store } from '@ngrx/store';

import { CorePermission } from '@app/core/permissions/core.permissions';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { getActiveUserObject } from '@app/domain/people/clients.state';
import { BrioSelectComponent } from '@brio/select.component';
import { BrioSideMenuComponent } from '@brio/side-menu.component';
import { AccessDetailsComponent } from './access-details/access-details.component';
import { AmpDetailsComponent } from './aml-details/aml-details.component';
import { AnswersComponent } from './answers/answers.component';
import { ApisComponent } from './apis/apis.component';
import { BankRiskMatrixComponent } from './bank-risk-matrix/bank-risk-matrix.component';
import { CompanyDetailsComponent } from './company-details/company-details.component';
import { ClientFxLimitsComponent } from './fx-limits/client-fx-limits.component';
import { AdminUserKycComponent } from './kyc-documents/admin-user-kyc.component';
import { MarketplaceSettingsComponent } from './marketplace-settings/marketplace-settings.component';
import { MiscDetailsComponent } from './misc-details/misc-details.component';
import { TransactionMonitoringMultipliersComponent } from './monitoring-multipliers/transaction-monitoring-multipliers.component';
import { OnboardingDetailsComponent } from './onboarding-details/onboarding-details.component';
import { PreBookingComponent } from './pre-booking/pre-booking.component';
import type { ProfilePermission, ProfilePermissions } from './profile.permissions';
import { RiskMatrixComponent } from './risk-matrix/risk-matrix.component';
import { ShareholdersDataListComponent } from './shareholders/shareholders-data-list.component';
import { SupportingDocumentsComponent } from './supporting-documents/supporting-documents.component';
import { UserDetailsComponent } from './user-details/user-details.component';

/**
 * The key identifies a section in the open and visited state and in the titles, so it must be
 * unique across all groups.
 */
interface Section {
  key: string;
  title: string;
  /** The permission needed to see the section. */
  permission: ProfilePermission;
}

const section = (key: string, title: string, permission: ProfilePermission): Section => ({ key, title, permission });

/**
 * Order matters: the first visible section is the one opened by default. Several sections share a
 * permission, so SHOW_KYC_DOCUMENTS_TAB, for example, shows or hides three at once.
 */
const groups = [
  {
    name: 'Details',
    sections: [
      section('user', 'User', 'SHOW_USER_DETAILS_TAB'),
      section('company', 'Company', 'SHOW_COMPANY_DETAILS_TAB'),
      section('onboarding', 'Onboarding', 'SHOW_COMPANY_DETAILS_TAB'),
      section('answers', 'Answers', 'SHOW_EDD_TAB'),
      section('documents', 'KYC documents', 'SHOW_KYC_DOCUMENTS_TAB'),
      section('shareholders', 'Shareholders', 'SHOW_KYC_DOCUMENTS_TAB'),
      section('supporting', 'Supporting documents', 'SHOW_KYC_DOCUMENTS_TAB'),
      section('other', 'Other', 'SHOW_OTHER_DETAILS_TAB'),
    ],
  },
  {
    name: 'Rights and limits',
    sections: [
      section('access', 'Access', 'SHOW_BLOCK_ACTIONS_TAB'),
      section('limits', 'FX limits', 'SHOW_BLOCK_ACTIONS_TAB'),
      section('rules', 'Lock-in rules', 'SHOW_BLOCK_ACTIONS_TAB'),
      section('booking', 'Pre-booking', 'SHOW_BLOCK_ACTIONS_TAB'),
      section('api', 'API', 'SHOW_OTHER_DETAILS_TAB'),
    ],
  },
  {
    name: 'Risk',
    sections: [
      section('risk', 'Risk matrix', 'SHOW_RISK_TAB'),
      section('bankRisk', 'Bank account risk', 'SHOW_RISK_TAB'),
      section('aml', 'AML', 'SHOW_RISK_TAB'),
      section('monitoring', 'Monitoring', 'SHOW_RISK_TAB'),
    ],
  },
];

/** What operators know and set about the open client. Visited sections keep unsaved input until another client is opened. */
@Component({
  selector: 'app-client-details',
  imports: [
    AccessDetailsComponent,
    AdminUserKycComponent,
    AmpDetailsComponent,
    AnswersComponent,
    ApisComponent,
    BankRiskMatrixComponent,
    BrioSelectComponent,
    BrioSideMenuComponent,
    ClientFxLimitsComponent,
    CompanyDetailsComponent,
    MarketplaceSettingsComponent,
    MiscDetailsComponent,
    OnboardingDetailsComponent,
    PreBookingComponent,
    RiskMatrixComponent,
    ShareholdersDataListComponent,
    SupportingDocumentsComponent,
    TransactionMonitoringMultipliersComponent,
    UserDetailsComponent,
  ],
  host: { class: 'flex gap-6 max-md:flex-col' },
  templateUrl: './client-details.component.html',
})
export class ClientDetailsComponent {
  readonly permissions = input.required<ProfilePermissions>();
  /** Whether the client was opened from the list of recipients. If so, the "Access" section opens first. */
  readonly adminBeneficiariesView = input(false, { transform: booleanAttribute });

  private readonly operatorPermissions = inject(AppDataService);
  private readonly client = inject(Store).selectSignal(getActiveUserObject);
  /** Empty or a single client. The template loops over this, to rebuild the panels for another client. */
  protected readonly clients = computed(() => [this.client() ?? []].flat());
  /**
   * Saving a client replaces its record but not its id. Depending on this value instead of the
   * record keeps the open section in place after a save.
   */
  private readonly clientId = computed(() => this.client()?.id);

  /**
   * Groups left without any visible section are dropped, so the menu has no empty headings.
   */
  private readonly visibleGroups = computed(() =>
    groups
      .map(({ name, sections }) => ({
        name,
        sections: sections.filter(({ permission }) => this.permissions()[permission]),
      }))
      .filter(({ sections }) => sections.length),
  );
  private readonly sections = computed(() => this.visibleGroups().flatMap(({ sections }) => sections));
  /**
   * Can be set by the operator, but falls back to the default when the client, the visible
   * sections or the host's view flag changes.
   */
  protected readonly openSection = linkedSignal<string | undefined>(() => {
    // Read only to register the dependency. Without it, another client with the same visible
    // sections would open at the section last chosen.
    this.clientId();
    // The access section must be visible to be preferred; otherwise the first visible section
    // opens, or none if there are no sections.
    const accessSection = this.adminBeneficiariesView() && this.sections().find(({ key }) => key === 'access');
    return (accessSection || this.sections()[0])?.key;
  });
  /**
   * Grows as sections are opened: after "user" and then "company" it holds both, and going back to
   * "user" returns the same array. The client id is part of the source, so that a different client
   * can be told from a different section.
   */
  protected readonly visitedSections = linkedSignal<{ client?: number; openSection?: string }, string[]>({
    source: computed(() => ({ client: this.clientId(), openSection: this.openSection() })),
    computation: ({ client, openSection }, previous) => {
      const visitedSections = previous?.source.client === client ? previous!.value : [];
      return !openSection || visitedSections.includes(openSection)
        ? visitedSections
        : [...visitedSections, openSection];
    },
  });

  /**
   * Built from all groups, not just the visible ones, so it stays constant whatever the
   * permissions are.
   */
  protected readonly titles = Object.fromEntries(
    groups.flatMap(({ sections }) => sections.map(({ key, title }) => [key, title])),
  );
  protected readonly options = computed(() => this.sections().map(({ key, title }) => ({ name: title, value: key })));
  protected readonly groups = computed(() =>
    this.visibleGroups().map(({ name, sections }) => ({
      name,
      entries: sections.map(({ key, title }) => ({
        title,
        selected: key === this.openSection(),
        callback: () => this.openSection.set(key),
      })),
    })),
  );

  /**
   * Evaluated once, when the component is created; permissions changed later are not picked up by
   * a living instance.
   */
  private readonly canEdit = {
    user: this.operatorPermissions.checkIfPermissionExist(CorePermission.userDetailsWrite),
    company: this.operatorPermissions.checkIfPermissionExist(CorePermission.companyDetailsWrite),
  };

  /** Whether both the host and the operator's own permissions allow the action. */
  protected isAllowed(action: ProfilePermission): boolean {
    const { user, company } = this.canEdit;
    // Only USER_DETAILS_ACTIONS depends on the right to write user details; every other action
    // depends on the right to write company details. An action missing from the host's permissions
    // counts as not allowed.
    return !!this.permissions()[action] && (action === 'USER_DETAILS_ACTIONS' ? user : company);
  }
}

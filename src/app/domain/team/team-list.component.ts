import {
  Component,
  DestroyRef,
  booleanAttribute,
  computed,
  effect,
  inject,
  input,
  output,
  signal,
  untracked,
} from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { GA_CATEGORY, GA_EVENTS, GA_LABEL } from '@app/core/analytics/ga.tracker';
import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { EnumFormatterPipe } from '@app/core/format/enum-formatter.pipe';
import { MomentComponent } from '@app/core/format/moment.component';
import { onSearch } from '@app/core/lists/on.search';
import { ToasterService } from '@app/core/notices/toaster.service';
import { TitleService } from '@app/core/pages/title.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import {
  companyHasNoTeam,
  loadAvailableTeamPermissions,
  refreshAvailableTeamPermissions,
} from '@app/core/permissions/client.team.permissions';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { messageOf } from '@app/core/requests/failure';
import { onceOnly } from '@app/core/requests/once.only';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { getUserProfileData, isClientSuperAdmin } from '@app/core/session/session.selector';
import type { UserRecord } from '@app/core/session/user.record';
import { AdminUserModalService } from '@app/domain/people/admin.user.modal.service';
import { AdminService, type MultiUserResponse } from '@app/domain/people/admin.service';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioColumnDirective } from '@brio/column.directive';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPaginationComponent } from '@brio/pagination.component';
import { BrioStateComponent } from '@brio/state.component';
import { BrioTableComponent } from '@brio/table.component';
import { MemberStatusDirective } from './member-status.directive';
import { fullName } from './member.rules';
import { loadClientTeamRoles, refreshClientTeamRoles } from './team.actions';
import { getClientTeamRoles } from './team.feature';
import { ClientTeamFilters } from './team.filters';

/** The members of the client's own team, or of the team that an operator is viewing. */
@Component({
  selector: 'v-team-list',
  imports: [
    BrioBannerComponent,
    BrioButtonComponent,
    BrioColumnDirective,
    BrioIconButtonComponent,
    BrioInputComponent,
    BrioPaginationComponent,
    BrioStateComponent,
    BrioTableComponent,
    EnumFormatterPipe,
    MemberStatusDirective,
    MomentComponent,
  ],
  host: { class: 'flex flex-1 flex-col md:min-h-0' },
  templateUrl: './team-list.component.html',
})
export class TeamListComponent {
  readonly isAdmin = input(false, { transform: booleanAttribute });
  /** The client's user, if an operator is viewing the team. */
  readonly overrideUser = input<UserRecord>();
  /** Emitted once the session includes the new team. The parent then recreates this list. */
  readonly sentToken = output<MultiUserResponse>();

  private readonly store = inject(Store);
  private readonly admin = inject(AdminService);
  private readonly panels = inject(AdminUserModalService);
  private readonly permissions = inject(AppDataService);
  private readonly titles = inject(TitleService);
  private readonly toaster = inject(ToasterService);
  private readonly analytics = inject(GoogleAnalytics);
  private readonly authenticator = inject(AuthenticatorService);
  private readonly destroyRef = inject(DestroyRef);
  protected readonly action = onceOnly();

  protected readonly canSeeTeam = this.permissions.checkIfPermissionExist(CorePermission.showManageTeamMenu);
  protected readonly canWrite = computed(() =>
    this.permissions.checkIfPermissionExist(
      this.isAdmin() ? CorePermission.userDetailsWrite : CorePermission.writeManageTeamMenu,
    ),
  );
  protected readonly hasNoTeam = this.store.selectSignal(companyHasNoTeam);
  /** Without a team there are no roles for new members. */
  protected readonly canAdd = computed(() => this.canWrite() && !this.hasNoTeam());
  protected readonly isClientSuperAdmin = this.store.selectSignal(isClientSuperAdmin);
  private readonly availableRoles = this.store.selectSignal(getClientTeamRoles);

  private readonly signedInUser = this.store.selectSignal(getUserProfileData);
  protected readonly loggedInUser = computed(() => (this.isAdmin() && this.overrideUser()) || this.signedInUser());
  private readonly companyId = computed(() => this.loggedInUser()?.company?.id ?? this.loggedInUser()?.companyId);

  protected readonly clientTeamFilters = new ClientTeamFilters(this.overrideUser);
  protected readonly list = this.clientTeamFilters.list;
  /** `null` until the first response. */
  protected readonly rows = computed(() => (this.list().loadedQuery ? this.list().items : null));
  protected readonly searchText = signal('');
  protected readonly pageSizes = [10, 25, 50].map((value) => ({ value }));
  protected readonly fullName = fullName;

  constructor() {
    onSearch(this.searchText, (text) => this.search(text));
    effect(() => {
      const [companyId, isAdmin] = [this.companyId(), this.isAdmin()];
      if (companyId) untracked(() => this.show(Number(companyId), isAdmin));
    });
  }

  refresh(): void {
    const companyId = Number(this.companyId());
    this.trackGA(GA_CATEGORY.REFRESH_CARD);
    this.store.dispatch(refreshClientTeamRoles({ companyId }));
    this.store.dispatch(refreshAvailableTeamPermissions({ companyId }));
    this.clientTeamFilters.refresh();
  }

  /** Ignores texts of one or two characters, which are too short to search for. */
  search(text: string): void {
    if (!text || text.trim().length > 2) this.clientTeamFilters.setSearchQuery(text);
  }

  protected clearSearch(): void {
    this.searchText.set('');
    this.search('');
  }

  protected onPageChange(page: number): void {
    this.trackGA(GA_CATEGORY.PAGE_CHANGE);
    this.clientTeamFilters.setPage(page);
  }

  protected pageSizeChanged(size: number): void {
    this.trackGA(GA_CATEGORY.PAGE_SIZE_CHANGE);
    this.clientTeamFilters.setPageSize(size);
  }

  protected selectTeamMember(user: UserRecord): void {
    this.panels.showUserOptions({ user, loggedInUser: this.loggedInUser()!, isAdmin: this.isAdmin() });
  }

  protected addTeamMember(): void {
    this.panels.show({
      inEditMode: false,
      isAdminAccount: false,
      isAdmin: this.isAdmin(),
      overrideCompanyId: Number(this.companyId()),
      availableRoles: this.availableRoles,
    });
  }

  protected async enableMultiUser(): Promise<void> {
    const companyId = Number(this.companyId());
    try {
      const session = await this.action.run<Partial<MultiUserResponse>>({
        record: ['team of a company', companyId],
        send: () => this.admin.enableMultiUser(),
        resultIfDoneByAnyone: async () => {
          const { rolePermissions } = await firstValueFrom(this.admin.getCompanyPermissions(companyId));
          return rolePermissions.length ? {} : undefined;
        },
        message: 'Your account has a team now.',
      });
      this.store.dispatch(refreshClientTeamRoles({ companyId }));
      this.store.dispatch(refreshAvailableTeamPermissions({ companyId }));
      const { token } = session;
      if (token) await this.authenticator.refreshLogin(session);
      if (this.destroyRef.destroyed) return;
      if (token) this.sentToken.emit({ ...session, token });
      else this.clientTeamFilters.refresh();
    } catch (failure) {
      this.toaster.error(messageOf(failure));
    }
  }

  /** Operators always get a fresh list. Clients see their stored team until the response arrives. */
  private show(companyId: number, isAdmin: boolean): void {
    this.clientTeamFilters.setCompanyId(companyId);
    if (isAdmin) return this.refresh();
    this.titles.set('Manage Team');
    this.titles.setDashboardHeader('Manage Team');
    this.store.dispatch(loadClientTeamRoles({ companyId }));
    this.store.dispatch(loadAvailableTeamPermissions({ companyId }));
    if (this.canSeeTeam) this.clientTeamFilters.load();
  }

  private trackGA(category: string): void {
    this.analytics.trackEvent(category, GA_EVENTS.CLICK, GA_LABEL.CARDS);
  }
}

/*
 * Loads the platform statistics and turns them into linked counts of pending work, a table of
 * orders by state and a note on where the linked lists differ from the figures. Permissions are
 * read while the component is created; they decide which entries appear and whether statistics are
 * requested at all. The loaded data sits in one signal from which the lists, rows and note are
 * computed, so a successful load updates them together.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { RouterLink } from '@angular/router';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { onOpenedAgain } from '@app/core/lists/opened.again';
import { MfaOnboardComponent } from '@app/core/codes/mfa-onboard.component';
import { TitleService } from '@app/core/pages/title.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { messageOf } from '@app/core/requests/failure';
import { getUserProfileData } from '@app/core/session/session.selector';
import { AdminService } from '@app/domain/people/admin.service';
import type { PlatformStatistics } from '@app/domain/people/platform.statistics';
import { QuickActionComponent } from '@app/domain/quick-actions/quick-action.component';
import { BrioIconComponent } from '@brio/icon.component';
import { onPanelsClosed } from '@brio/panel.service';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { formatData, listDifferenceNote } from './order.counts';
import { RemindersComponent } from './reminders.component';

/**
 * Two entries of countedLists link here and the filter below them compares with this constant, so
 * the check for the order permission follows if the path changes.
 */
const exchangePath = '/admin/transactions/exchange';

/** The operators' home page: pending work and reminders. Each figure links to its list. */
@Component({
  selector: 'app-dashboard',
  imports: [
    BrioIconComponent,
    BrioSkeletonComponent,
    BrioStateComponent,
    MfaOnboardComponent,
    QuickActionComponent,
    RemindersComponent,
    RouterLink,
  ],
  host: { class: 'flex min-h-0 flex-1 flex-col text-control' },
  templateUrl: './dashboard.component.html',
})
export class DashboardComponent {
  private readonly admin = inject(AdminService);
  private readonly permissions = inject(AppDataService);

  protected readonly data = signal<PlatformStatistics | undefined>(undefined);
  protected readonly failure = signal('');
  private readonly user = inject(Store).selectSignal(getUserProfileData);
  protected readonly needsAuthenticator = computed(() => !this.user()?.profileSettings?.authenticatorSecret);
  /**
   * A plain object, not a signal: the permissions are looked up once per component, and a later
   * change has no effect on a page that is already open.
   */
  private readonly canSee = {
    orders: this.permissions.checkIfPermissionExist(CorePermission.showTransaction),
    requests: this.permissions.checkIfPermissionExist(CorePermission.showWalletTransactions),
    users: this.permissions.checkIfPermissionExist(CorePermission.showOnboarding),
  };

  /**
   * One permission out of the three is enough to load the statistics; the computed lists then
   * leave out what the operator may not see.
   */
  protected readonly canSeeFigures = Object.values(this.canSee).some(Boolean);

  /**
   * Empty until the first answer arrives. The permission is chosen from the path: the exchange
   * path needs orders, a path containing "wallet" needs requests, and anything else falls through
   * to users. A new entry about another subject therefore needs its own case in the filter.
   */
  protected readonly countedLists = computed(() => {
    const data = this.data();
    if (!data) return [];
    // The count is the pending orders without the disputed ones, which are added in words. With 4
    // pending and 2 disputed, the entry shows 4 and "To confirm or pay out, plus 2 disputed".
    const { exchangeNow, notStarted } = formatData(data);
    const nowQuery = { tab: 'now', filter: 'pending' };
    const laterQuery = { tab: 'later', filter: 'marketplace_pending' };
    return [
      {
        name: 'Exchange Now',
        count: exchangeNow.pending,
        path: exchangePath,
        query: nowQuery,
        // The linked list also contains disputed orders.
        text: `To confirm or pay out${exchangeNow.disputed ? `, plus ${exchangeNow.disputed} disputed` : ''}`,
      },
      {
        name: 'Exchange Later',
        text: 'Orders not started yet',
        count: notStarted,
        path: exchangePath,
        query: laterQuery,
      },
      {
        name: 'Requests',
        text: 'Money on its way into wallets',
        count: data.waitingRequests ?? 0,
        path: '/admin/transactions/wallet',
        query: {},
      },
      {
        name: 'KYC',
        text: 'Users from the old onboarding to review',
        count: data.waitingUsers ?? 0,
        path: '/admin/users/onboarding',
        query: { kyc_status: 'Pending', filter: 'unverified' },
      },
    ].filter(({ path }) =>
      path === exchangePath ? this.canSee.orders : path.includes('wallet') ? this.canSee.requests : this.canSee.users,
    );
  });
  /** Other lists that may contain pending work, but whose entries the back end doesn't count. */
  protected readonly uncountedLists = [
    {
      name: 'Wallet payments',
      path: '/admin/transactions/wallet',
      query: { tab: 'wallet-payments' },
      permission: CorePermission.showWalletPayments,
    },
    { name: 'Monitoring', path: '/admin/transactions/monitoring', permission: CorePermission.showMonitoring },
    {
      name: 'Beneficiaries',
      path: '/admin/transactions/beneficiaries',
      permission: CorePermission.showBeneficiaryReview,
    },
    { name: 'Users, new onboarding', path: '/admin/v2/users/onboarding', permission: CorePermission.showOnboarding },
  ].filter(({ permission }) => this.permissions.checkIfPermissionExist(permission));
  /**
   * No rows without data or without the order permission; listDifferenceNote relies on this.
   */
  protected readonly orderRows = computed(() => {
    const data = this.data();
    if (!data || !this.canSee.orders) return [];
    const { exchangeNow, exchangeLater } = formatData(data);
    // The position ties a count to its state and its filter, so the filters must be passed in the
    // order pending, complete, disputed. For Exchange Later, the disputed count thus links to the
    // marketplace_incomplete filter.
    const cellsFor = ({ pending, complete, disputed }: typeof exchangeNow, tab: string, filters: string[]) =>
      [pending, complete, disputed].map((count, index) => ({
        count,
        state: ['pending', 'complete', 'disputed'][index],
        hasDisputes: index === 2 && count > 0,
        query: { tab, filter: filters[index] },
      }));
    return [
      { name: 'Exchange Now', cells: cellsFor(exchangeNow, 'now', ['pending', 'completed', 'disputed']) },
      {
        name: 'Exchange Later',
        cells: cellsFor(exchangeLater, 'later', [
          'marketplace_pending',
          'marketplace_completed',
          'marketplace_incomplete',
        ]),
      },
    ];
  });
  /**
   * Rows exist only when data is set, which is what allows the non-null assertion. The bare name
   * in the call is the imported function, not this field, which would need "this".
   */
  protected readonly listDifferenceNote = computed(() =>
    this.orderRows().length ? listDifferenceNote(this.data()!) : '',
  );
  /**
   * Templates can read members of the component but not constants of the module, hence the copy.
   */
  protected readonly exchangePath = exchangePath;

  constructor() {
    const title = inject(TitleService);
    title.set('Admin Dashboard');
    title.setDashboardHeader('');
    // The title is set for everyone, but without a permission for figures neither the first load
    // nor the later reloads are set up.
    if (!this.canSeeFigures) return;
    void this.load();
    onPanelsClosed(() => void this.load());
    onOpenedAgain(() => void this.load());
  }

  /**
   * Clears the last error first. Data is replaced only on success, so after a failed reload the
   * earlier figures remain next to the error message.
   */
  protected async load(): Promise<void> {
    this.failure.set('');
    try {
      this.data.set(await firstValueFrom(this.admin.getStatistics()));
    } catch (failure) {
      this.failure.set(messageOf(failure));
    }
  }
}

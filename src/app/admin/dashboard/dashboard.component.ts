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
import type { PlatformStatistics } from '@app/domain/people/dashboard-stats.model';
import { QuickActionComponent } from '@app/domain/quick-actions/quick-action.component';
import { BrioIconComponent } from '@brio/icon.component';
import { onPanelsClosed } from '@brio/panel.service';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { formatData, listDifferenceNote } from './order.counts';
import { RemindersComponent } from './reminders.component';

const exchange = '/admin/transactions/exchange';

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
  private readonly rights = inject(AppDataService);

  protected readonly data = signal<PlatformStatistics | undefined>(undefined);
  protected readonly failure = signal('');
  private readonly user = inject(Store).selectSignal(getUserProfileData);
  protected readonly needsCodes = computed(() => !this.user()?.profileSettings?.authenticatorSecret);
  private readonly maySee = {
    orders: this.rights.checkIfPermissionExist(CorePermission.showTransaction),
    requests: this.rights.checkIfPermissionExist(CorePermission.showWalletTransactions),
    users: this.rights.checkIfPermissionExist(CorePermission.showOnboarding),
  };

  protected readonly seesFigures = Object.values(this.maySee).some(Boolean);

  protected readonly waiting = computed(() => {
    const data = this.data();
    if (!data) return [];
    const { exchangeNow, notStarted } = formatData(data);
    const now = { tab: 'now', filter: 'pending' };
    const later = { tab: 'later', filter: 'marketplace_pending' };
    return [
      {
        name: 'Exchange Now',
        count: exchangeNow.pending,
        path: exchange,
        query: now,
        // The linked list also contains disputed orders.
        text: `To confirm or pay out${exchangeNow.disputed ? `, plus ${exchangeNow.disputed} disputed` : ''}`,
      },
      { name: 'Exchange Later', text: 'Orders not started yet', count: notStarted, path: exchange, query: later },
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
      path === exchange ? this.maySee.orders : path.includes('wallet') ? this.maySee.requests : this.maySee.users,
    );
  });
  /** Other lists that may contain pending work, but whose entries the back end doesn't count. */
  protected readonly uncounted = [
    {
      name: 'Wallet payments',
      path: '/admin/transactions/wallet',
      query: { tab: 'wallet-payments' },
      may: CorePermission.showWalletPayments,
    },
    { name: 'Monitoring', path: '/admin/transactions/monitoring', may: CorePermission.showMonitoring },
    { name: 'Beneficiaries', path: '/admin/transactions/beneficiaries', may: CorePermission.showBeneficiaryReview },
    { name: 'Users, new onboarding', path: '/admin/v2/users/onboarding', may: CorePermission.showOnboarding },
  ].filter(({ may }) => this.rights.checkIfPermissionExist(may));
  protected readonly orders = computed(() => {
    const data = this.data();
    if (!data || !this.maySee.orders) return [];
    const { exchangeNow, exchangeLater } = formatData(data);
    const cells = ({ pending, complete, disputed }: typeof exchangeNow, tab: string, filters: string[]) =>
      [pending, complete, disputed].map((count, place) => ({
        count,
        state: ['pending', 'complete', 'disputed'][place],
        isWrong: place === 2 && count > 0,
        query: { tab, filter: filters[place] },
      }));
    return [
      { name: 'Exchange Now', cells: cells(exchangeNow, 'now', ['pending', 'completed', 'disputed']) },
      {
        name: 'Exchange Later',
        cells: cells(exchangeLater, 'later', [
          'marketplace_pending',
          'marketplace_completed',
          'marketplace_incomplete',
        ]),
      },
    ];
  });
  protected readonly listDifferenceNote = computed(() =>
    this.orders().length ? listDifferenceNote(this.data()!) : '',
  );
  protected readonly exchange = exchange;

  constructor() {
    const title = inject(TitleService);
    title.set('Admin Dashboard');
    title.setDashboardHeader('');
    if (!this.seesFigures) return;
    void this.load();
    onPanelsClosed(() => void this.load());
    onOpenedAgain(() => void this.load());
  }

  protected async load(): Promise<void> {
    this.failure.set('');
    try {
      this.data.set(await firstValueFrom(this.admin.getStatistics()));
    } catch (failure) {
      this.failure.set(messageOf(failure));
    }
  }
}

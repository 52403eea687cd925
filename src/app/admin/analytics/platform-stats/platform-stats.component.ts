import { Component, computed, inject, signal } from '@angular/core';
import { Store } from '@ngrx/store';
import { NgxPermissionsModule } from 'ngx-permissions';
import { firstValueFrom } from 'rxjs';

import { numberOf } from '@app/core/format/amount';
import { TitleService } from '@app/core/pages/title.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { messageOf } from '@app/core/requests/failure';
import { getCurrencyData } from '@app/domain/currencies/currencies.selector';
import { AdminService } from '@app/domain/people/admin.service';
import type { PlatformStatistics } from '@app/domain/people/dashboard-stats.model';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { BrioChartComponent } from '@brio/chart.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import {
  KycStatsComponent,
  OnboardingStateDataChartComponent,
  OrderStatusStatsComponent,
  ReferralCardComponent,
  UserConversionDataChartComponent,
  UserDocumentsDataChartComponent,
  UserTradeDataChartComponent,
} from './stats.cards';

/** The platform in figures. Most lead to the list behind them. */
@Component({
  selector: 'app-platform-stats',
  imports: [
    BrioChartComponent,
    BrioSkeletonComponent,
    BrioStateComponent,
    KycStatsComponent,
    NgxPermissionsModule,
    OnboardingStateDataChartComponent,
    OrderStatusStatsComponent,
    ReferralCardComponent,
    UserConversionDataChartComponent,
    UserDocumentsDataChartComponent,
    UserTradeDataChartComponent,
  ],
  host: { class: 'block min-h-0 flex-1 overflow-y-auto px-gutter py-6 text-control' },
  template: `
    <div class="grid gap-x-12 gap-y-10 xl:grid-cols-2">
      <ng-container *ngxPermissionsOnly="showTransactions">
        <section class="flex flex-col gap-4 xl:col-span-2">
          <h2 class="text-lg font-black">LumraFX Order Summary</h2>
          @if (failure(); as text) {
            <br-state kind="failed" heading="The summary did not load" [text]="text" (action)="load()" />
          } @else if (summary(); as entries) {
            @if (entries.length) {
              <br-chart kind="rows" label="Aggregate Flow of Funds" [labels]="labels()" [series]="series()" />
            } @else {
              <br-state heading="No orders yet" text="What clients sell stands here by currency." />
            }
          } @else {
            <br-skeleton [rows]="5" />
          }
        </section>
        <app-order-status-stats />
        <app-user-trade-data-chart />
      </ng-container>
      <ng-container *ngxPermissionsOnly="showUsers">
        <app-kyc-stats />
        <app-onboarding-state-data-chart />
        <app-user-conversion-data-chart />
        <app-user-documents-data-chart />
        <app-referral-card />
      </ng-container>
      <ng-container *ngxPermissionsExcept="seesAny">
        <br-state
          class="xl:col-span-2"
          heading="No figures for your role"
          text="They tell of orders and clients, which your role does not show you."
        />
      </ng-container>
    </div>
  `,
})
export class PlatformStatsComponent {
  private readonly admin = inject(AdminService);
  private readonly wallets = inject(WalletService);
  private readonly currencies = inject(Store).selectSignal(getCurrencyData);

  protected readonly showTransactions = CorePermission.showTransaction;
  protected readonly showUsers = CorePermission.showOnboarding;
  protected readonly seesAny = [...this.showTransactions, ...this.showUsers];
  protected readonly summary = signal<PlatformStatistics['orderSummary']>(undefined);
  protected readonly failure = signal('');
  protected readonly labels = computed(() =>
    this.summary()!.map(({ currencyFromId }) => {
      const currency = this.currencies().find(({ id }) => `${id}` === `${currencyFromId}`);
      return currency?.currencyName ?? `${currencyFromId}`;
    }),
  );
  protected readonly series = computed(() => [
    { name: 'Aggregate Flow of Funds', values: this.summary()!.map(({ amount }) => numberOf(`${amount}`) ?? 0) },
  ]);

  constructor() {
    const title = inject(TitleService);
    title.set('Admin - Platform Stats');
    title.setDashboardHeader('Platform Stats');
    void this.load();
  }

  protected async load(): Promise<void> {
    this.failure.set('');
    try {
      // Its currencies have names only then.
      await this.wallets.getCurrencies();
      const { orderSummary = [] } = await firstValueFrom(this.admin.getStatistics());
      this.summary.set(orderSummary);
    } catch (failure) {
      this.failure.set(messageOf(failure));
    }
  }
}

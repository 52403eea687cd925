/*
 * Shows the order summary by currency and the statistics cards, each block only to roles with the
 * matching permission. This component loads just the summary: currencies first, then statistics,
 * into a signal from which a computed list makes the names and amounts. The cards are separate
 * components without inputs. A failure replaces the summary alone and offers a retry.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { Store } from '@ngrx/store';
import { NgxPermissionsModule } from 'ngx-permissions';
import { firstValueFrom } from 'rxjs';

import { readTypedAmount } from '@app/core/format/amount';
import { TitleService } from '@app/core/pages/title.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { messageOf } from '@app/core/requests/failure';
import { getCurrencyData } from '@app/domain/currencies/currencies.selector';
import { AdminService } from '@app/domain/people/admin.service';
import type { PlatformStatistics } from '@app/domain/people/platform.statistics';
import { WalletService } from '@app/domain/wallets/wallet.service';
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

/** Platform statistics. Most figures link to the list behind them. */
@Component({
  selector: 'app-platform-stats',
  imports: [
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
  host: { class: 'block min-h-0 flex-1 divide-y divide-line overflow-y-auto px-gutter text-control' },
  template: `
    <ng-container *ngxPermissionsOnly="showTransactions">
      <section class="py-5">
        <div class="flex flex-wrap items-baseline gap-x-3">
          <h2 class="text-lg font-black">LumraFX Order Summary</h2>
          <span class="text-ink-soft">Aggregate Flow of Funds</span>
        </div>
        @if (failure(); as text) {
          <br-state kind="failed" heading="The summary did not load" [text]="text" (action)="load()" />
        } @else if (flows(); as flows) {
          <!-- Amounts aren't converted, so each currency stands alone and no bars compare them. -->
          <dl class="mt-3 grid grid-cols-2 gap-x-8 gap-y-4 md:grid-cols-3 xl:grid-cols-6">
            @for (flow of flows; track $index) {
              <div class="min-w-0">
                <dt class="font-bold text-ink-soft">{{ flow.code }}</dt>
                <dd class="text-2xl font-black wrap-anywhere tabular-nums max-md:text-xl">{{ flow.amount }}</dd>
              </div>
            }
          </dl>
          @if (!flows.length) {
            <br-state heading="No orders yet" [filtered]="false" text="What clients sell appears here, by currency." />
          }
        } @else {
          <br-skeleton class="mt-3" [rows]="1" />
        }
      </section>
      <div class="grid gap-x-8 gap-y-10 py-5 xl:grid-cols-2">
        <app-order-status-stats />
        <app-user-trade-data-chart />
      </div>
    </ng-container>
    <ng-container *ngxPermissionsOnly="showUsers">
      <div class="grid gap-x-8 gap-y-8 py-5 md:grid-cols-2 xl:grid-cols-4">
        <div class="flex flex-col gap-8 xl:gap-6">
          <app-kyc-stats />
          <app-referral-card />
        </div>
        <app-onboarding-state-data-chart />
        <app-user-conversion-data-chart />
        <app-user-documents-data-chart />
      </div>
    </ng-container>
    <ng-container *ngxPermissionsExcept="figurePermissions">
      <br-state
        heading="No figures for your role"
        text="These figures cover orders and clients, which your role can’t see."
      />
    </ng-container>
  `,
})
export class PlatformStatsComponent {
  private readonly admin = inject(AdminService);
  private readonly wallets = inject(WalletService);
  /**
   * A signal of the store, so flows updates itself when the currencies arrive or change.
   */
  private readonly currencies = inject(Store).selectSignal(getCurrencyData);

  protected readonly showTransactions = CorePermission.showTransaction;
  protected readonly showUsers = CorePermission.showOnboarding;
  /**
   * For the message to roles without figures: it appears only if the user has none of these
   * permissions.
   */
  protected readonly figurePermissions = [...this.showTransactions, ...this.showUsers];
  /**
   * Undefined until the first success, which shows the skeleton. An empty list is different: it
   * shows that there are no orders yet.
   */
  protected readonly summary = signal<PlatformStatistics['orderSummary']>(undefined);
  protected readonly failure = signal('');
  /** In the order of the response. */
  protected readonly flows = computed(() =>
    this.summary()?.map(({ currencyFromId, amount }) => {
      // Ids are compared as text, so the number 3 matches the string '3'.
      const currency = this.currencies().find(({ id }) => `${id}` === `${currencyFromId}`);
      // The amount goes in as text, whether it is a number or a string; a null or undefined result
      // counts as 0.
      const figure = readTypedAmount(`${amount}`) ?? 0;
      // An unknown currency appears under its id. Amounts are rounded to whole units and grouped
      // the English way: 1234567.8 becomes 1,234,568.
      return { code: currency?.currencyName ?? `${currencyFromId}`, amount: Math.round(figure).toLocaleString('en') };
    }),
  );

  constructor() {
    const title = inject(TitleService);
    title.set('Admin - Platform Stats');
    title.setDashboardHeader('Platform Stats');
    // Not awaited, as a constructor can't wait; load catches the errors of its requests itself.
    void this.load();
  }

  protected async load(): Promise<void> {
    // Removes the failed state, so the skeleton shows during a retry.
    this.failure.set('');
    try {
      // The summary only has currency ids, so their names must be loaded first.
      await this.wallets.getCurrencies();
      // The default matters: without it, a response that lacks orderSummary would leave the
      // summary undefined and the skeleton in place.
      const { orderSummary = [] } = await firstValueFrom(this.admin.getStatistics());
      this.summary.set(orderSummary);
    } catch (failure) {
      // Also reached if loading the currencies throws; the statistics aren't requested then.
      this.failure.set(messageOf(failure));
    }
  }
}

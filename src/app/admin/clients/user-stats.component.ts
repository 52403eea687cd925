/*
 * Loads one client's transaction statistics and shows them as a row of figures, with a dash for
 * each missing value. A change of the client's id clears the figures before the new request, while
 * money movements and closed panels request again and leave the old figures up until the answer
 * arrives. Answers and errors that belong to a previous client are dropped.
 */
import { Component, computed, effect, inject, input, signal, untracked } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { HumanizeTimePipe } from '@app/core/format/humanize-time.pipe';
import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import type { UserRecord } from '@app/core/session/user.record';
import { AdminService } from '@app/domain/people/admin.service';
import type { TransactionStatistics } from '@app/domain/people/operator.records';
import { onMoneyMoved } from '@app/domain/wallets/money.moved';
import { onPanelsClosed } from '@brio/panel.service';

const numberFormat = new Intl.NumberFormat('en', { maximumFractionDigits: 0 });
/**
 * Zero is a real figure and shows as 0; undefined and null give the dash. With no fraction digits,
 * 1234.6 becomes 1,235.
 */
const formatNumber = (value?: number | null) =>
  value === undefined || value === null ? '-' : numberFormat.format(value);

/** Key figures about a client, such as the number and volume of its transactions. */
@Component({
  selector: 'app-user-stats',
  imports: [HumanizeTimePipe],
  host: { class: 'block' },
  template: `
    <dl class="flex flex-wrap gap-x-10 gap-y-3">
      @for (figure of figures(); track figure[0]) {
        <div>
          <dt class="text-ink-soft">{{ figure[0] }}</dt>
          <dd class="text-lg font-bold">{{ figure[1] }}</dd>
        </div>
      }
      <div>
        <dt class="text-ink-soft">Last transaction</dt>
        <dd class="text-lg font-bold">
          @if (statsData()?.lastTransactionAt; as at) {
            {{ at | humanTime }} ago
          } @else {
            -
          }
        </dd>
      </div>
    </dl>
  `,
})
export class UserStatsComponent {
  readonly user = input.required<UserRecord>();

  private readonly admin = inject(AdminService);
  private readonly toaster = inject(ToasterService);
  readonly statsData = signal<TransactionStatistics | undefined>(undefined);
  /**
   * Going through a computed id means that a new user object with the same id doesn't rerun the
   * effect and blank the figures.
   */
  private readonly id = computed(() => this.user().id);
  protected readonly figures = computed(() => {
    const { totalTransactions, totalVolume, activeVirtualBankAccounts } = this.statsData() ?? {};
    return [
      ['Transactions', formatNumber(totalTransactions)],
      ['Volume in USD', formatNumber(totalVolume)],
      ['Bank accounts', formatNumber(activeVirtualBankAccounts)],
    ];
  });

  constructor() {
    effect(() => {
      this.id();
      this.statsData.set(undefined);
      // Untracked, so that signals read while the request is being started don't become
      // dependencies of the effect.
      untracked(() => void this.requestTransactionStats());
    });
    onMoneyMoved(() => void this.requestTransactionStats());
    // Bank accounts are opened and closed in panels.
    onPanelsClosed(() => void this.requestTransactionStats());
  }

  async requestTransactionStats(): Promise<void> {
    const id = this.id();
    try {
      const { result } = await firstValueFrom(this.admin.transactionStatsRequest(id));
      // If the client changes from 5 to 8 during the request, the answer for 5 no longer matches
      // and can't overwrite the figures of 8.
      if (id === this.id()) this.statsData.set(result);
    } catch (failure) {
      if (id === this.id()) this.toaster.error(messageOf(failure));
    }
  }
}

/*
 * Lists the latest wallet movements and opens the details of the one clicked. The constructor
 * configures the query and starts it, and every notice that money has moved runs it again. The
 * template reads the result from `orderFilter`: a failure comes first, with a retry, then a
 * skeleton while there are no rows at all, then the list, or an empty state if the rows are an
 * empty array.
 */
import { Component, inject } from '@angular/core';
import { Store } from '@ngrx/store';

import { moneyText } from '@app/core/format/amount';
import { FormatDatePipe } from '@app/core/format/format-date.pipe';
import { MomentComponent } from '@app/core/format/moment.component';
import { quietLoader } from '@app/core/notices/loader.service';
import { getCompanyName } from '@app/core/session/session.selector';
import { currencyOf, directionOf } from '@app/domain/history/movements/movement.rules';
import type { WalletMovement } from '@app/domain/history/movements/wallet.movement';
import { outcomeOf } from '@app/domain/history/outcome';
import { TransactionsFilters } from '@app/domain/history/transactions.filters';
import { onMoneyMoved } from '@app/domain/wallets/money.moved';
import { BrioAmountComponent } from '@brio/amount.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { trackDashboard } from './dashboard.actions';
import { DashboardRowComponent } from './dashboard-row.component';
import { displayOf } from './movement.display';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { ToasterService } from '@app/core/notices/toaster.service';
import { GENERIC_ERROR, messageOf } from '@app/core/requests/failure';
import { movementDetails } from '@app/domain/history/movement.details';
import { WidgetComponent } from './widget.component';

/** The latest transactions in the company's wallets. */
@Component({
  selector: 'transactions-widget',
  imports: [
    BrioAmountComponent,
    BrioSkeletonComponent,
    BrioStateComponent,
    FormatDatePipe,
    DashboardRowComponent,
    MomentComponent,
    WidgetComponent,
  ],
  providers: [quietLoader],
  host: { class: 'block' },
  template: `
    <app-widget
      heading="Latest transactions"
      link="All transactions"
      path="/platform/history"
      (linkClicked)="mParticle()"
    >
      @let rows = orderFilter.transactions();
      @if (orderFilter.failure(); as reason) {
        <br-state
          kind="failed"
          heading="Your transactions did not load"
          [text]="reason"
          (action)="orderFilter.process()"
        />
      } @else if (!rows) {
        <br-skeleton class="border-t border-line" [rows]="6" />
      } @else if (rows.length) {
        <ul class="border-t border-line">
          @for (row of rows; track row.id) {
            @let display = displayOf(row, company());
            @let outcome = outcomeOf(row);
            <li class="border-b border-line">
              <button
                type="button"
                class="block w-full text-left transition-colors duration-quick hover:bg-sunken/50"
                (click)="open(row)"
              >
                <app-dashboard-row [icon]="display.icon" [heading]="display.title" [note]="display.note">
                  <app-moment when [at]="row.createdAt" />
                  @if (outcome.label; as text) {
                    <span status [class]="'br-badge br-badge-' + outcome.kind">{{ text }}</span>
                  }
                  <span amount class="block">
                    <br-amount
                      [text]="moneyText('', row.amount)"
                      [code]="currencyOf(row)"
                      [direction]="directionOf(row)"
                      [struckThrough]="outcome.isStruckThrough"
                    />
                    <span class="block text-sm text-ink-soft md:hidden"
                      >{{ outcome.kind === 'success' ? '' : outcome.label + ', '
                      }}{{ row.createdAt | formatDate }}</span
                    >
                  </span>
                </app-dashboard-row>
              </button>
            </li>
          }
        </ul>
      } @else {
        <br-state
          icon="receipt_long"
          heading="No transactions yet"
          [filtered]="false"
          text="Money that comes into your wallets or leaves them will appear here."
        />
      }
    </app-widget>
  `,
})
export class TransactionsWidgetComponent {
  protected readonly orderFilter = new TransactionsFilters<WalletMovement>();
  /**
   * Passed to `displayOf` for each row. As it is a signal, the rows are described again when the
   * name in the store changes, even if the transactions arrived first.
   */
  protected readonly company = inject(Store).selectSignal(getCompanyName);
  /**
   * A template can only reach members of its class, so the imported functions are held in fields.
   * They run while rendering, once for each row or more, so they should stay cheap and free of
   * side effects.
   */
  protected readonly displayOf = displayOf;
  protected readonly outcomeOf = outcomeOf;
  protected readonly currencyOf = currencyOf;
  protected readonly directionOf = directionOf;
  protected readonly moneyText = moneyText;
  private readonly showDetails = movementDetails();
  /**
   * One runner for the whole widget, so clicks on two different rows go through the same guard
   * rather than one each.
   */
  private readonly opening = oneAtATime();
  private readonly toaster = inject(ToasterService);

  constructor() {
    // The action and the page size must be set before `process`, so that the first request already
    // carries them. The page size equals the six skeleton rows in the template, which stand in for
    // a full page; change the two together.
    this.orderFilter.setAction('e-wallet');
    this.orderFilter.setPageSize(6);
    this.orderFilter.process();
    // Repeats the query with the settings made above, so the list keeps its action and page size.
    onMoneyMoved(() => this.orderFilter.process());
  }

  /**
   * Failures are caught inside the task given to the runner, so the task does not reject when the
   * details fail to load. That matters because the click handler ignores the returned promise.
   */
  protected open(row: WalletMovement): Promise<void> {
    return this.opening.run(async () => {
      try {
        // The `await` is needed: with a bare `return`, a later rejection would bypass the `catch`
        // below and no toast would appear.
        await this.showDetails(row.walletId, row.transactionID, row);
      } catch (failure) {
        this.toaster.error(messageOf(failure, GENERIC_ERROR));
      }
    });
  }

  protected mParticle(): void {
    // Called when the heading's link is clicked. The link navigates by itself, so nothing here has
    // to open the page.
    trackDashboard('VIEW_TRANSACTIONS');
  }
}

/*
 * Lists the monitored transactions page by page, narrowed by kind and by search text. `kind` and
 * `searchQuery` hold the filters in effect, and the list's fetch function reads them whenever it
 * runs, so a handler sets its signal first and restarts the list after. Each response also brings
 * the counts for the pills. Choosing a row opens its report in a panel, and that panel's open
 * event closes it and leads on to the order or request. Once panels have closed, the list is
 * loaded again.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { moneyText } from '@app/core/format/amount';
import { EnumFormatterPipe } from '@app/core/format/enum-formatter.pipe';
import { FormatDatePipe } from '@app/core/format/format-date.pipe';
import { ClipboardService } from '@app/core/helpers/clipboard.service';
import { ListPagesComponent } from '@app/core/lists/list-pages.component';
import { onSearch } from '@app/core/lists/on.search';
import { RowsPage } from '@app/core/lists/rows.page';
import { TitleService } from '@app/core/pages/title.service';
import { Company } from '@app/core/session/company';
import { setActiveOrder } from '@app/domain/orders/admin.orders.action';
import { fxAmount } from '@app/domain/orders/order.amounts';
import { AdminService } from '@app/domain/people/admin.service';
import { OperationsModalService } from '@app/domain/people/operations.modal.service';
import type { MonitoredTransaction } from '@app/domain/people/operator.records';
import { BrioAmountComponent } from '@brio/amount.component';
import { BrioColumnDirective, BrioRowMenuDirective } from '@brio/column.directive';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioInputComponent } from '@brio/input.component';
import { lazy } from '@brio/lazy';
import { PanelService, onPanelsClosed } from '@brio/panel.service';
import { BrioPillsComponent } from '@brio/pills.component';
import { BrioStateComponent } from '@brio/state.component';
import { BrioTableComponent } from '@brio/table.component';
import { setActiveRequest, setRequests } from '../wallet/admin.wallets.feature';
import { listOf } from '../wallet/transfer.request.filters';

/**
 * Measured on trimmed text. Empty text is exempt, as it lifts the search.
 */
const MIN_SEARCH_LENGTH = 3;
/**
 * Created here because `factsOf` formats in code rather than in a template. One instance serves
 * all rows.
 */
const enumFormatter = new EnumFormatterPipe();

/** Orders and wallet requests that the monitoring has not accepted, for operators to review before money moves. */
@Component({
  selector: 'app-monitoring',
  imports: [
    BrioAmountComponent,
    BrioColumnDirective,
    BrioIconButtonComponent,
    BrioInputComponent,
    BrioPillsComponent,
    BrioRowMenuDirective,
    BrioStateComponent,
    BrioTableComponent,
    FormatDatePipe,
    ListPagesComponent,
  ],
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  templateUrl: './monitoring.component.html',
})
export class MonitoringComponent {
  private readonly admin = inject(AdminService);
  private readonly operations = inject(OperationsModalService);
  private readonly panels = inject(PanelService);
  private readonly store = inject(Store);
  protected readonly clipboard = inject(ClipboardService);

  /**
   * Empty means orders and requests together.
   */
  protected readonly kind = signal('');
  /**
   * The search in effect, already trimmed. `text` is what the box contains and can differ from
   * this until `search` accepts it.
   */
  protected readonly searchQuery = signal('');
  protected readonly text = signal('');
  /**
   * Undefined until the first response, so that the pills have no badge instead of a misleading 0.
   */
  private readonly counts = signal<{ orders?: number; requests?: number } | undefined>(undefined);
  protected readonly list = new RowsPage<MonitoredTransaction>(async (page) => {
    // `||` turns the empty string of an unset filter into undefined, so the query carries no empty
    // text as if it were a filter.
    const query = { ...page, kind: this.kind() || undefined, searchQuery: this.searchQuery() || undefined };
    const response = await firstValueFrom(this.admin.getMonitoredTransactions(query));
    // Reached only if the request succeeds. After a failure the earlier counts stay.
    this.counts.set(response.metadata);
    return response;
  });
  /**
   * A count missing from the response is 0 in the sum but stays undefined on its own pill: with 4
   * orders and no request count, All gets 4, Orders 4 and Requests undefined.
   */
  protected readonly pills = computed(() => {
    const counts = this.counts();
    return [
      { name: 'All', value: '', badge: counts && (counts.orders ?? 0) + (counts.requests ?? 0) },
      { name: 'Orders', value: 'order', badge: counts?.orders },
      { name: 'Requests', value: 'request', badge: counts?.requests },
    ];
  });

  protected readonly moneyText = moneyText;

  constructor() {
    const titles = inject(TitleService);
    titles.set('Transaction Monitoring');
    titles.setDashboardHeader('Transaction Monitoring');
    void this.list.load();
    onSearch(this.text, () => this.search());
    // An order or request may have been dealt with in the panel, which would leave its row out of
    // date.
    onPanelsClosed(() => void this.list.reload());
  }

  /**
   * The order takes precedence if a transaction has both records. With neither, the kind is still
   * 'Request' and the client, amount and code are undefined.
   */
  protected factsOf({ order, request, report }: MonitoredTransaction) {
    const client = (order ?? request)?.userRecord;
    // Only 'rejected' gets the error badge. Every other state, a missing one included, gets the
    // warning badge.
    return {
      client,
      kind: order ? 'Order' : 'Request',
      amount: order ? fxAmount(order) : request?.amount,
      code: (order?.currencyFrom ?? request?.currency)?.currencyName,
      state: enumFormatter.transform(report.state) || 'No report yet',
      badge: `br-badge br-badge-${report.state === 'rejected' ? 'error' : 'warning'}`,
    };
  }

  protected filterByKind(kind: string): void {
    this.kind.set(kind);
    void this.list.restart();
  }

  /** Text of one or two characters doesn't change the search. */
  protected search(): void {
    const text = this.text().trim();
    // Unchanged text causes no request. After a search for 'abc', typing 'ab' is ignored too, so
    // the rows for 'abc' stay, while '' passes the length check and brings back the unsearched
    // list.
    if (text === this.searchQuery() || (text && text.length < MIN_SEARCH_LENGTH)) return;
    this.searchQuery.set(text);
    void this.list.restart();
  }

  protected clear(): void {
    // The box has to be emptied first, since `search` reads it. The list restarts only if a search
    // was in effect.
    this.text.set('');
    this.search();
  }

  /** Shows the monitoring report before the order or request itself. */
  protected show(transaction: MonitoredTransaction): void {
    const { client, kind } = this.factsOf(transaction);
    // The callback below uses `panel`, which is assigned only once `open` has returned, so the
    // event must not fire during that call. The report component is imported on demand.
    const panel = this.panels.open(
      () => lazy(import('./monitoring-report.component')).then((m) => m.MonitoringReportComponent),
      {
        inputs: { transaction, kind, isOpen: !!client?.id && !Company.isDeleted(client.company?.status) },
        outputs: {
          onOpen: () => {
            panel.close();
            this.open(transaction);
          },
        },
      },
    );
  }

  private open({ order, request }: MonitoredTransaction): void {
    if (order) {
      // This call names no order. The panel's order is identified through the store, by the id
      // dispatched next.
      this.operations.showTransactionSidePanel();
      this.store.dispatch(setActiveOrder({ id: order.id }));
    }
    if (request) {
      // The store gets a list of just this request before `setActiveRequest` refers to it by id.
      this.store.dispatch(setRequests({ requests: [request] }));
      this.operations.showTransferRequestSidePanel({}, listOf(request));
      this.store.dispatch(setActiveRequest({ id: request.id }));
    }
  }
}

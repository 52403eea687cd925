/*
 * Puts a search box, refresh and export around the status and filter controls of one
 * `OrderFilters` list. That list is the shared state: the template reads its signals, and changes
 * go back through `applyFilters`, which also restarts it. Typed text waits in `text` until
 * `search` turns it into `searchQuery`. The export uses the applied parameters, so text that was
 * typed but not searched for has no effect on it.
 */
import { Component, inject, input } from '@angular/core';

import { BrioButtonComponent } from '@brio/button.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioInputComponent } from '@brio/input.component';
import { ReportService } from '@app/domain/history/report.service';
import { AdminOrderControlComponent } from './admin-order-control.component';
import { type OrderFilters, boundsOf } from './order.filters';

const MIN_SEARCH_LENGTH = 3;
/**
 * Report names by list type. The keys have to match `OrderListType`, as the export looks them up
 * with the list's type.
 */
const reports = {
  'at-lumra-rate': 'Order Report Exchange Now',
  'at-desired-rate': 'Order Report Exchange Later',
};

/** The search, filters and export of a list of orders. */
@Component({
  selector: 'app-order-filters',
  imports: [AdminOrderControlComponent, BrioButtonComponent, BrioIconButtonComponent, BrioInputComponent],
  host: { class: 'block' },
  template: `
    @let list = orderFilters();
    <app-admin-order-control
      [type]="list.type"
      [params]="list.orderParams()"
      [total]="list.count()"
      (onUpdate)="list.applyFilters($event)"
    >
      <ng-container besideStatus>
        <br-icon-button label="Refresh" icon="refresh" (onClick)="list.show(1)" />
        <br-button
          class="shrink-0 max-md:hidden"
          variant="secondary"
          icon="download"
          label="Export"
          (onClick)="exportAsCSV()"
        />
        <br-icon-button class="md:hidden" label="Export" icon="download" (onClick)="exportAsCSV()" />
      </ng-container>
      <form beforeFilters class="w-72 shrink-0" role="search" (submit)="$event.preventDefault(); search()">
        <br-input
          hideLabel
          type="search"
          label="Search orders"
          placeholder="Reference, client or amount"
          [value]="list.text()"
          (valueChange)="type($event)"
        />
      </form>
      @if (list.text().trim() && list.text() !== list.orderParams().searchQuery) {
        <br-button beforeFilters class="shrink-0" variant="secondary" label="Search" (onClick)="search()" />
      }
    </app-admin-order-control>
  `,
})
export class OrderFiltersComponent {
  /**
   * Read anew in each method, as the host can replace the list with another.
   */
  readonly orderFilters = input.required<OrderFilters>();

  private readonly reportService = inject(ReportService);

  protected type(text: string | null): void {
    this.orderFilters().text.set(text ?? '');
    // Emptying the box lifts the search at once, without a submit. If no search was in effect,
    // nothing is requested.
    if (!text && this.orderFilters().orderParams().searchQuery) this.search();
  }

  /** Text of one or two characters doesn't change the search. */
  search(): void {
    // Length is measured on trimmed text, but the text is applied as typed: the template compares
    // the two values to decide whether to offer the Search button, which would otherwise remain
    // after a search for 'abc '.
    const text = this.orderFilters().text();
    const length = text.trim().length;
    // 'ab' changes no parameter but still restarts the list, 'abc' is applied, and text of spaces
    // alone counts as empty and lifts the search.
    this.orderFilters().applyFilters(length && length < MIN_SEARCH_LENGTH ? {} : { searchQuery: length ? text : '' });
  }

  exportAsCSV(): void {
    const { type, mode, orderParams } = this.orderFilters();
    const { searchQuery, filter, nestedFilter, modeFilter, days } = orderParams();
    // The mode is checked before the type, so a wallet-to-wallet list requests the same report for
    // either type. Days that aren't set become null bounds.
    this.reportService.request(
      mode === 'wallet-to-wallet' ? 'Wallet - Wallet Exchange Requests' : reports[type],
      null,
      {
        dateFilters: { listAll: true, ...boundsOf(days) },
        whereQueryFilters: { search: searchQuery, filter, nestedFilter, modeFilter },
        ip: false,
      },
      true,
    );
  }
}

import { Component, DestroyRef, inject, input, linkedSignal } from '@angular/core';

import { BrioButtonComponent } from '@brio/button.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioInputComponent } from '@brio/input.component';
import { ReportService } from '@app/domain/history/report.service';
import { AdminOrderControlComponent } from './admin-order-control.component';
import { type OrderFilters, boundsOf } from './order.filters';

const SHORTEST = 3;
const QUIET = 500;
const reports = {
  'at-lumra-rate': 'Order Report Exchange Now',
  'at-desired-rate': 'Order Report Exchange Later',
};

/** Searches and narrows a list of orders, and asks for a report of it. */
@Component({
  selector: 'app-order-filters',
  imports: [AdminOrderControlComponent, BrioButtonComponent, BrioIconButtonComponent, BrioInputComponent],
  host: { class: 'block' },
  template: `
    @let list = orderFilters();
    <app-admin-order-control [type]="list.type" [params]="list.orderParams()" (onUpdate)="list.narrow($event)">
      <br-button besideStatus variant="secondary" icon="download" label="Export" (onClick)="exportAsCSV()" />
      <br-input
        beforeFilters
        hideLabel
        class="w-64 shrink-0"
        type="search"
        label="Search orders"
        placeholder="Reference, client or amount"
        [value]="text()"
        (valueChange)="type($event)"
        (keydown.enter)="search()"
      />
      <br-icon-button class="ml-auto" label="Refresh" icon="refresh" (onClick)="list.show(1)" />
    </app-admin-order-control>
  `,
})
export class OrderFiltersComponent {
  readonly orderFilters = input.required<OrderFilters>();
  /** Stands in the search box at first, and is searched for once the operator does so. */
  readonly searchQuery = input('');

  private readonly reportService = inject(ReportService);
  protected readonly text = linkedSignal({
    source: () => ({ start: this.searchQuery(), searched: this.orderFilters().orderParams().searchQuery }),
    computation: ({ start, searched }, before?: { value: string }) => (before ? searched || before.value : start),
  });
  private waiting?: ReturnType<typeof setTimeout>;

  constructor() {
    inject(DestroyRef).onDestroy(() => clearTimeout(this.waiting));
  }

  protected type(text: string | null): void {
    this.text.set(text ?? '');
    clearTimeout(this.waiting);
    this.waiting = setTimeout(() => this.search(), QUIET);
  }

  /** One or two letters find nothing worth showing; none end the search. */
  search(): void {
    clearTimeout(this.waiting);
    const [text, list] = [this.text().trim(), this.orderFilters()];
    if (text && text.length < SHORTEST) return;
    list.narrow({ searchQuery: text });
  }

  exportAsCSV(): void {
    const { type, mode, orderParams } = this.orderFilters();
    const { searchQuery, filter, nestedFilter, modeFilter, days } = orderParams();
    this.reportService.request(
      mode === 'wallet-to-wallet' ? 'Wallet - Wallet Exchange Requests' : reports[type],
      {
        dateFilters: { listAll: true, ...boundsOf(days) },
        whereQueryFilters: { search: searchQuery, filter, nestedFilter, modeFilter },
        ip: false,
      },
      true,
    );
  }
}

/*
 * Shows one loaded page of pricing plans as a table and reports clicks to its parent through
 * outputs. The component doesn't load or change anything itself: the parent passes in the paged
 * list, whose loading, error and page size values drive the table's states. Rows come from a
 * computed signal that hides inactive plans unless the parent asks for them, and the column
 * templates use the same rows. Opening a row, retrying and clearing filters are left to the
 * parent.
 */
import { Component, computed, input, output } from '@angular/core';

import { BrioAmountComponent } from '@brio/amount.component';
import { BrioColumnDirective } from '@brio/column.directive';
import { BrioStateComponent } from '@brio/state.component';
import { BrioTableComponent } from '@brio/table.component';
import { moneyText } from '@app/core/format/amount';
import type { PagedList } from '@app/core/lists/paged.list';
import type { PricingPlan } from '@app/domain/subscriptions/pricing.service';
import { isCustomPlan } from './plan.order';

/** A table of plans that can be opened. */
@Component({
  selector: 'app-pricing-list',
  imports: [BrioAmountComponent, BrioColumnDirective, BrioStateComponent, BrioTableComponent],
  host: { class: 'flex flex-col' },
  template: `
    @let rows = planList();
    <br-table
      flush
      class="min-h-0 flex-1"
      label="Plans"
      [rows]="rows"
      [loading]="list().loading"
      [placeholderRows]="list().pageSize"
      [failed]="list().error"
      [filtered]="filtered()"
      (retry)="retry.emit()"
      (clearFilters)="clearFilters.emit()"
      (opened)="selectedPricingEvent.emit($event)"
    >
      <ng-template brColumn="Plan" phone="title" [of]="rows" let-row>
        <b class="mr-2">{{ row.name }}</b>
        @if (row.isDefault) {
          <span class="br-badge br-badge-primary">Default</span>
        }
      </ng-template>
      <ng-template brColumn="For" phone="note" [of]="rows" let-row>
        {{ isCustomPlan(row) ? 'One company' : 'Everyone' }}
      </ng-template>
      <ng-template brColumn="Per month" align="amount" phone="end" [of]="rows" let-row>
        <br-amount [text]="priceText(row.price.amount)" [code]="row.price.currency" />
      </ng-template>
      <ng-template brColumn="Local transfers" align="right" phone="hidden" [of]="rows" let-row>
        {{ row.lumralocalAllowance ?? 0 }}
      </ng-template>
      <ng-template brColumn="International" align="right" phone="hidden" [of]="rows" let-row>
        {{ row.lumrainternationalAllowance ?? 0 }}
      </ng-template>
      <ng-template brColumn="Status" phone="unusual" [of]="rows" let-row>
        <span [class]="'br-badge br-badge-' + (row.isActive ? 'success' : 'secondary')">{{
          row.isActive ? 'Active' : 'Inactive'
        }}</span>
      </ng-template>
      <br-state
        whenEmpty
        icon="receipt_long"
        heading="No plans yet"
        text="Clients choose from the plans listed here. Add the first one above."
      />
    </br-table>
  `,
})
export class PricingListComponent {
  readonly list = input.required<PagedList<PricingPlan>>();
  readonly displayInactivePlans = input(false);
  /**
   * Tells the table that a filter is set, which the parent derives from the chosen company and not
   * from the switch for inactive plans.
   */
  readonly filtered = input(false);
  readonly selectedPricingEvent = output<PricingPlan>();
  readonly retry = output<void>();
  readonly clearFilters = output<void>();

  /**
   * Templates can only reach members of the class, so the imported function is repeated as a
   * field.
   */
  protected readonly isCustomPlan = isCustomPlan;
  /**
   * Formats the number only. The currency reaches br-amount through its own input, so each row
   * keeps the currency of its plan.
   */
  protected readonly priceText = (amount: number) => moneyText('', amount);
  protected readonly planList = computed(() => {
    const { items, loadedQuery } = this.list();
    // Until a query has loaded, this passes on the empty loadedQuery instead of an array, so
    // "nothing loaded yet" stays distinct from "no plans". Afterwards, turning off the switch
    // hides inactive rows at once, before the reload has finished.
    return loadedQuery && [...items].filter(({ isActive }) => isActive || this.displayInactivePlans());
  });
}

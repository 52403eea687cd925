/*
 * Lists a company's plan usage as a table with a row per month. The rows are computed from the
 * shared pricing state and from the months fixed at construction, so a reload through
 * pricing.refresh() updates them without further code. A null result means that there's no data
 * yet and an empty array that there's nothing to show, and the template tells the two apart.
 */
import { Component, computed, input } from '@angular/core';

import { Utils } from '@app/core/helpers/utils';
import type { UserRecord } from '@app/core/session/user.record';
import { BrioColumnDirective } from '@brio/column.directive';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioStateComponent } from '@brio/state.component';
import { BrioTableComponent } from '@brio/table.component';
import { EditPanelComponent } from '../edit-panel.component';
import { companyPricing } from './company.pricing';
import { formatAmount, getAllowanceValue, getUsageMonths } from './plan.details';

/** A company's usage of its plan, month by month. */
@Component({
  selector: 'app-subscription-usages',
  imports: [BrioColumnDirective, BrioIconButtonComponent, BrioStateComponent, BrioTableComponent, EditPanelComponent],
  host: { class: 'block' },
  template: `
    <app-edit-panel heading="Usage">
      <br-icon-button editTools size="sm" icon="refresh" label="Refresh the usage" (onClick)="pricing.refresh()" />
      <br-table
        label="Months"
        rowKey="name"
        [rows]="rows()"
        [filtered]="false"
        [loading]="!rows() && !pricing.state().error"
        [failed]="pricing.state().error"
        [placeholderRows]="12"
        (retry)="pricing.refresh()"
      >
        <ng-template brColumn="Month" phone="title" [of]="rows()" let-row>
          <b>{{ row.name }}</b>
          <span class="text-sm text-ink-soft max-md:block md:hidden">
            Used {{ row.localUsed }} local, {{ row.internationalUsed }} international
          </span>
        </ng-template>
        <ng-template brColumn="Local Quantity" align="right" phone="hidden" [of]="rows()" let-row>{{
          row.local
        }}</ng-template>
        <ng-template brColumn="International Quantity" align="right" phone="hidden" [of]="rows()" let-row>{{
          row.international
        }}</ng-template>
        <ng-template brColumn="Local Payments Used" align="right" phone="hidden" [of]="rows()" let-row>{{
          row.localUsed
        }}</ng-template>
        <ng-template brColumn="International Payments Used" align="right" phone="hidden" [of]="rows()" let-row>{{
          row.internationalUsed
        }}</ng-template>
        <ng-template brColumn="Payments Volume (m)" align="right" phone="hidden" [of]="rows()" let-row>{{
          row.payments
        }}</ng-template>
        <ng-template brColumn="Fx Volume (m)" align="right" phone="hidden" [of]="rows()" let-row>{{
          row.fx
        }}</ng-template>
        <br-state
          whenEmpty
          heading="Nothing used yet"
          text="The company’s plan usage will appear here, month by month."
        />
      </br-table>
    </app-edit-panel>
  `,
})
export class SubscriptionUsagesComponent {
  readonly activeUser = input.required<UserRecord>();

  protected readonly pricing = companyPricing(this.activeUser);
  /**
   * Worked out once per component, so the list of months doesn't move on while the panel stays
   * open.
   */
  private readonly months = getUsageMonths();

  protected readonly rows = computed(() => {
    const {
      isLoaded,
      currentPlan: plan,
      currentSubscription: subscription,
      allowances: records,
    } = this.pricing.state();
    // null rather than an empty array: the template shows the table as loading while this is null
    // and there's no error, whereas an empty array brings up the text for no usage.
    if (!isLoaded) return null;
    // Either a plan or some records is enough for a full table; months without a record still get
    // a row.
    if (!plan && !records.length) return [];
    const usage = { plan, subscription, records };
    // toReversed() copies the array. Reversing this.months in place would flip the order again on
    // each recalculation.
    return this.months.toReversed().map((month) => {
      const counters = records.find((entry) => entry.month === month.month && entry.year === month.year)?.allowances;
      // Keeps a missing record apart from a volume of zero: without counters the cell shows '--',
      // while 0 goes through formatAmount.
      const volume = (amount?: number) => (amount === undefined ? '--' : formatAmount(amount));
      // The name doubles as the table's row key, so the year must stay in it: if the period covers
      // March of two years, 'Mar' alone would stand for two rows.
      return {
        name: `${Utils.getMonth(month.month).slice(0, 3)} ${month.year}`,
        local: getAllowanceValue(month, 'local', 'allowance', usage),
        international: getAllowanceValue(month, 'international', 'allowance', usage),
        localUsed: getAllowanceValue(month, 'local', 'usage', usage),
        internationalUsed: getAllowanceValue(month, 'international', 'usage', usage),
        payments: volume(counters?.paymentsVolume),
        fx: volume(counters?.fxVolume),
      };
    });
  });
}

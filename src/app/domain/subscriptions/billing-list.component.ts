import { Component, computed, effect, inject, untracked } from '@angular/core';
import { Store } from '@ngrx/store';

import { getCompanyId } from '@app/core/session/session.selector';
import { LumraBillingsFilters } from './billings.filters';
import { InvoiceListComponent } from './invoice-list.component';
import { PlanPaymentComponent } from './plan-payment.component';

/** The invoices that the signed-in client's company has had for its plan. */
@Component({
  selector: 'app-previous-billing, v-billing-list',
  imports: [InvoiceListComponent, PlanPaymentComponent],
  host: { class: 'block' },
  template: `
    @if (owes()) {
      <app-plan-payment class="mb-3" [isPastDue]="false" />
    }
    <app-invoice-list [filters]="filters" />
  `,
})
export class BillingListComponent {
  protected readonly filters = new LumraBillingsFilters();
  protected readonly owes = computed(() =>
    this.filters.rows()?.some(({ isPaid, isRefunded }) => !isPaid && !isRefunded),
  );

  constructor() {
    const companyId = inject(Store).selectSignal(getCompanyId);
    effect(() => {
      if (!companyId()) return;
      this.filters.setCompanyId(`${companyId()}`);
      untracked(() => this.filters.load());
    });
  }
}

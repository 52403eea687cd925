import { Component, computed, effect, inject, resource, untracked } from '@angular/core';
import { Store } from '@ngrx/store';

import { findRow } from '@app/core/requests/answers';
import { getCompanyId } from '@app/core/session/session.selector';
import { LumraBillingsFilters } from './billings.filters';
import { LumraInvoicesService } from './invoices.service';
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
  private readonly service = inject(LumraInvoicesService);
  private readonly companyId = inject(Store).selectSignal(getCompanyId);
  /** On whichever page. */
  private readonly unpaid = resource({
    params: () => (this.filters.rows() ? this.companyId() : undefined),
    loader: ({ params: companyId }) =>
      findRow(
        (_, params) => this.service.getAllCompanyInvoices({ companyId, params }),
        ({ isPaid, isRefunded }) => !isPaid && !isRefunded,
      ),
  });
  protected readonly owes = computed(() => this.unpaid.hasValue());

  constructor() {
    effect(() => {
      const companyId = this.companyId();
      if (!companyId) return;
      this.filters.setCompanyId(`${companyId}`);
      untracked(() => this.filters.load());
    });
    // What is known stays on show meanwhile.
    effect(() => {
      this.filters.rows();
      untracked(() => this.unpaid.reload());
    });
  }
}

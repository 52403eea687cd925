/*
 * Lists a company's plan invoices and shows a payment prompt above them if one is unpaid. Once the
 * company id is known, an effect passes it to the filters and loads the list. New rows then
 * trigger a separate search for an unpaid invoice, as it may be on a page that isn't shown.
 */
import { Component, computed, effect, inject, resource, untracked } from '@angular/core';
import { Store } from '@ngrx/store';

import { findRow } from '@app/core/requests/responses';
import { getCompanyId } from '@app/core/session/session.selector';
import { LumraBillingsFilters } from './billings.filters';
import { LumraInvoicesService } from './invoices.service';
import { InvoiceListComponent } from './invoice-list.component';
import { PlanPaymentComponent } from './plan-payment.component';

/** The plan invoices of the signed-in client's company. */
@Component({
  selector: 'app-previous-billing, v-billing-list',
  imports: [InvoiceListComponent, PlanPaymentComponent],
  host: { class: 'block' },
  template: `
    @if (hasUnpaidInvoice()) {
      <app-plan-payment class="mb-3" [isPastDue]="false" />
    }
    <app-invoice-list [filters]="filters" />
  `,
})
export class BillingListComponent {
  protected readonly filters = new LumraBillingsFilters();
  private readonly invoices = inject(LumraInvoicesService);
  private readonly companyId = inject(Store).selectSignal(getCompanyId);
  /** An unpaid invoice, on any page of the list. */
  private readonly unpaidInvoice = resource({
    // Undefined parameters keep the loader from running, so the search waits for the first rows.
    params: () => (this.filters.rows() ? this.companyId() : undefined),
    loader: ({ params: companyId }) =>
      findRow(
        (_, params) => this.invoices.getAllCompanyInvoices({ companyId, params }),
        ({ isPaid, isRefunded }) => !isPaid && !isRefunded,
      ),
  });
  /**
   * Also false while the first search is running and when it finds nothing.
   */
  protected readonly hasUnpaidInvoice = computed(() => this.unpaidInvoice.hasValue());

  constructor() {
    // The id must be set before loading. The load is untracked, so signals it reads can't trigger
    // this effect again.
    effect(() => {
      const companyId = this.companyId();
      if (!companyId) return;
      this.filters.setCompanyId(`${companyId}`);
      untracked(() => this.filters.load());
    });
    // The current value is kept until the response arrives.
    effect(() => {
      // Read only to run this effect again whenever the rows change.
      this.filters.rows();
      untracked(() => this.unpaidInvoice.reload());
    });
  }
}

import { Component, effect, inject, untracked } from '@angular/core';
import { Store } from '@ngrx/store';

import { getCompanyId } from '@app/core/session/session.selector';
import { LumraBillingsFilters } from './billings.filters';
import { InvoiceListComponent } from './invoice-list.component';

/** The invoices that the signed-in client's company has had for its plan. */
@Component({
  selector: 'app-previous-billing, v-billing-list',
  imports: [InvoiceListComponent],
  host: { class: 'block' },
  template: '<app-invoice-list [filters]="filters" />',
})
export class BillingListComponent {
  protected readonly filters = new LumraBillingsFilters();

  constructor() {
    const companyId = inject(Store).selectSignal(getCompanyId);
    effect(() => {
      if (!companyId()) return;
      this.filters.setCompanyId(`${companyId()}`);
      untracked(() => this.filters.load());
    });
  }
}

import { Component, booleanAttribute, input } from '@angular/core';

/** The invoices of one company, where it is not the signed-in client's own page. */
@Component({
  selector: 'app-invoicing',
  host: { class: 'block' },
  template: '',
})
export class InvoicingComponent {
  readonly companyId = input.required<number | string | undefined>();
  readonly fromProfile = input(false, { transform: booleanAttribute });
  readonly fromClient = input(false, { transform: booleanAttribute });
}

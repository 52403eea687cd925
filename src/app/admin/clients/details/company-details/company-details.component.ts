import { Component, booleanAttribute, input } from '@angular/core';

/** The client’s company. */
@Component({
  selector: 'app-company-details',
  host: { class: 'block' },
  template: '',
})
export class CompanyDetailsComponent {
  readonly allowEdit = input(false, { transform: booleanAttribute });
}

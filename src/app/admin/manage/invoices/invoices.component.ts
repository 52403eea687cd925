import { Component, computed, inject, signal } from '@angular/core';
import { map } from 'rxjs';

import { BrioSelectComponent } from '@brio/select.component';
import { BrioStateComponent } from '@brio/state.component';
import { PickerSearch } from '@app/core/lists/picker.search';
import { TitleService } from '@app/core/pages/title.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { AdminService } from '@app/domain/people/admin.service';
import { InvoicingComponent } from '@app/domain/subscriptions/invoicing.component';

/** The invoices of one company after the other. */
@Component({
  selector: 'app-invoices',
  imports: [BrioSelectComponent, BrioStateComponent, InvoicingComponent],
  host: { class: 'block min-h-0 flex-1 overflow-y-auto px-gutter py-4' },
  template: `
    <br-select
      hideLabel
      remote
      clearable
      class="mb-4 w-full max-w-80"
      label="Company"
      placeholder="Search for a company"
      [options]="options()"
      [loading]="companies.loading()"
      [hasMore]="companies.hasMore()"
      [searchFailed]="companies.failed()"
      [value]="companyId()"
      (searched)="companies.typed.set($event ?? '')"
      (valueChange)="companyId.set($event ?? undefined)"
    />
    @if (companyId(); as companyId) {
      <app-invoicing [companyId]="companyId" [allowEdit]="allowEdit" />
    } @else {
      <br-state
        icon="receipt_long"
        heading="Whose invoices?"
        text="Search for a company above. What it pays for its plan will stand here."
      />
    }
  `,
})
export class InvoicesComponent {
  private readonly admin = inject(AdminService);
  protected readonly allowEdit = inject(AppDataService).checkIfPermissionExist(CorePermission.pricingWrite);
  protected readonly companyId = signal<string | undefined>(undefined);
  protected readonly companies = new PickerSearch(
    (searchQuery) =>
      this.admin.getRegisteredCompanies({ customPageSize: 50, page: 1, searchQuery }).pipe(map(({ items }) => items)),
    2,
  );
  protected readonly options = computed(() =>
    this.companies.list().map(({ id, companyName }) => ({ name: companyName ?? `${id}`, value: `${id}` })),
  );

  constructor() {
    inject(TitleService).setDashboardHeader('Invoices');
  }
}

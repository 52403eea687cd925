/*
 * Lets an operator search for a company and shows its invoices below the search field. Typed text
 * goes to the company picker, whose options feed the select, and a choice ends up in two signals:
 * the id that decides whether invoices are shown, and the text that names the company. Without an
 * id, a hint takes the place of the invoices.
 */
import { Component, inject, signal } from '@angular/core';

import { BrioSelectComponent } from '@brio/select.component';
import { BrioStateComponent } from '@brio/state.component';
import { TitleService } from '@app/core/pages/title.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { InvoicingComponent } from '@app/domain/subscriptions/invoicing.component';
import { CompanyPicker } from '../company.picker';

/** The invoices of the selected company. */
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
      [options]="companies.options()"
      [loading]="companies.loading()"
      [hasMore]="companies.hasMore()"
      [searchFailed]="companies.failed()"
      [value]="companyId()"
      (searched)="companies.typed.set($event ?? '')"
      (valueChange)="selectCompany($event)"
    >
      <ng-template #option #chosen let-company>
        <span class="truncate">{{ company.name }}</span>
        <span class="shrink-0 text-ink-soft">{{ company.detail }}</span>
      </ng-template>
    </br-select>
    @if (companyId(); as companyId) {
      <app-invoicing [companyId]="companyId" [company]="company()" [allowEdit]="allowEdit" />
    } @else {
      <br-state
        icon="receipt_long"
        heading="Whose invoices?"
        text="Search for a company above. Its invoices will appear here."
      />
    }
  `,
})
export class InvoicesComponent {
  /**
   * Checked once, when the page is created, and passed on to the invoices.
   */
  protected readonly allowEdit = inject(AppDataService).checkIfPermissionExist(CorePermission.pricingWrite);
  protected readonly companyId = signal<string | undefined>(undefined);
  /** The company as confirmation questions name it. */
  protected readonly company = signal('');
  protected readonly companies = new CompanyPicker();

  constructor() {
    inject(TitleService).setDashboardHeader('Invoices');
  }

  protected selectCompany(companyId: string | null | undefined): void {
    // Clearing the field matches no option, so the empty object makes `name` empty and leaves
    // `detail` undefined. An option named Acme with the detail C-12 becomes "Acme (C-12)", and
    // without a detail just "Acme".
    const { name = '', detail } = this.companies.options().find(({ value }) => value === companyId) ?? {};
    this.company.set(detail ? `${name} (${detail})` : name);
    // Turns `null` into `undefined`, the signal's one value for no company.
    this.companyId.set(companyId ?? undefined);
  }
}

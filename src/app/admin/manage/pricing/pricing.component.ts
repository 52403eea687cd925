/*
 * Runs the page where operators browse subscription plans, filter them by company and open a panel
 * to add or edit one. The list, page number and page size live in the store, while the company and
 * the switch for inactive plans are local signals. query() joins both halves into one request.
 * Handlers therefore first write their change to the signal or the store and then call refresh(),
 * which reads it back through query(). Results return through the list signal, and an effect moves
 * away from a page that has become empty.
 */
import { Component, DestroyRef, effect, inject, signal, untracked } from '@angular/core';
import { Store } from '@ngrx/store';

import { BrioButtonComponent } from '@brio/button.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { lazy } from '@brio/lazy';
import { BrioPaginationComponent } from '@brio/pagination.component';
import { PanelService } from '@brio/panel.service';
import { BrioSelectComponent } from '@brio/select.component';
import { BrioSwitchComponent } from '@brio/switch.component';
import { TitleService } from '@app/core/pages/title.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import type { PricingPlan } from '@app/domain/subscriptions/pricing.service';
import { PricingListComponent } from './pricing-list.component';
import {
  emptyLumraPricings,
  getLumraPricing,
  loadLumraPricingPlans,
  refreshLumraPricings,
  setPageNumber,
  setPageSize,
} from './pricing.feature';
import { CompanyPicker } from '../company.picker';

/** The subscription plans for clients. */
@Component({
  selector: 'app-pricing',
  imports: [
    BrioButtonComponent,
    BrioIconButtonComponent,
    BrioPaginationComponent,
    BrioSelectComponent,
    BrioSwitchComponent,
    PricingListComponent,
  ],
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  template: `
    <div class="flex flex-wrap items-center gap-x-4 gap-y-2 px-gutter py-3">
      <br-select
        hideLabel
        remote
        clearable
        class="w-full max-w-80"
        label="Company"
        placeholder="All companies"
        [options]="companies.options()"
        [loading]="companies.loading()"
        [hasMore]="companies.hasMore()"
        [searchFailed]="companies.failed()"
        [value]="companyId()"
        (searched)="companies.typed.set($event ?? '')"
        (valueChange)="getPlansForCompany($event)"
      >
        <ng-template #option #chosen let-company>
          <span class="truncate">{{ company.name }}</span>
          <span class="shrink-0 text-ink-soft">{{ company.detail }}</span>
        </ng-template>
      </br-select>
      <br-switch
        label="Include inactive plans"
        [checked]="displayInactivePlans()"
        (checkedChange)="includeInactivePlans($event)"
      />
      <span class="ml-auto flex items-center gap-2">
        <br-icon-button label="Refresh" icon="refresh" (onClick)="refresh()" />
        @if (allowEdit) {
          <div class="br-next shrink-0">
            <br-button icon="add" label="Add plan" (onClick)="showNewPlanModal()" />
          </div>
        }
      </span>
    </div>
    <app-pricing-list
      class="min-h-0 flex-1"
      [list]="list()"
      [displayInactivePlans]="displayInactivePlans()"
      [filtered]="!!companyId()"
      (selectedPricingEvent)="showEditModal($event)"
      (retry)="refresh()"
      (clearFilters)="getPlansForCompany(null)"
    />
    @if (list().total > 10 && !list().error) {
      <br-pagination
        class="border-t border-line px-gutter py-3"
        label="Pages of plans"
        [page]="list().pageNumber"
        [pageSize]="list().pageSize"
        [total]="list().total"
        (pageChange)="onPageChange($event)"
        (pageSizeChange)="pageSizeChanged($event)"
      />
    }
  `,
})
export class PricingComponent {
  private readonly store = inject(Store);
  private readonly panels = inject(PanelService);
  protected readonly allowEdit = inject(AppDataService).checkIfPermissionExist(CorePermission.pricingWrite);

  protected readonly list = this.store.selectSignal(getLumraPricing);
  protected readonly displayInactivePlans = signal(false);
  /**
   * Null stands for all companies. It's also what the table's filtered state and the cleanup on
   * leaving depend on.
   */
  protected readonly companyId = signal<string | null>(null);
  protected readonly companies = new CompanyPicker();

  constructor() {
    inject(TitleService).setDashboardHeader('Subscription Plans & Pricing');
    // Reads the page and page size that the store still holds, so an unfiltered visit resumes
    // where the last one ended. Both filters are empty at this point and are left out.
    const { page, customPageSize } = this.query();
    this.store.dispatch(loadLumraPricingPlans({ page, customPageSize }));
    // Otherwise, the filtered plans would appear under empty filters on the next visit.
    inject(DestroyRef).onDestroy(() => {
      // The signals vanish with the component, but the store doesn't. Without a filter, the list
      // is kept for the next visit.
      if (this.companyId() || this.displayInactivePlans()) this.store.dispatch(emptyLumraPricings());
    });
    // Returns to page 1 if the current page no longer has rows. With 10 per page and 11 plans,
    // page 2 holds one; if that plan goes, page 2 is empty while the total is 10. Comparing
    // loadedQuery.page with pageNumber avoids judging a newly chosen page by the rows of the
    // previous one, and pageNumber > 1 prevents a loop.
    effect(() => {
      const { items, total, pageNumber, loadedQuery } = this.list();
      if (loadedQuery && loadedQuery.page === pageNumber && !items.length && total && pageNumber > 1)
        untracked(() => this.onPageChange(1));
    });
  }

  protected refresh(): void {
    this.store.dispatch(refreshLumraPricings(this.query()));
  }

  /**
   * The company has to be set before onPageChange(), whose request includes it. Page 1 is used
   * because the new selection may have fewer pages. Clearing the filter passes null, and undefined
   * is treated alike.
   */
  protected getPlansForCompany(companyId: string | null | undefined): void {
    this.companyId.set(companyId ?? null);
    this.onPageChange(1);
  }

  protected includeInactivePlans(isShown: boolean): void {
    this.displayInactivePlans.set(isShown);
    this.onPageChange(1);
  }

  /**
   * The order matters: refresh() takes the page from the store, so dispatching it first would
   * request the old page again.
   */
  protected onPageChange(pageNumber: number): void {
    this.store.dispatch(setPageNumber({ pageNumber }));
    this.refresh();
  }

  /**
   * As with the page number, the store must hold the new size before refresh() reads it.
   */
  protected pageSizeChanged(size: number): void {
    this.store.dispatch(setPageSize({ size }));
    this.refresh();
  }

  protected showNewPlanModal(): void {
    this.open({ inEditMode: false });
  }

  protected showEditModal(selectedPricing: PricingPlan): void {
    this.open({ inEditMode: true, selectedPricing });
  }

  private open(inputs: { inEditMode: boolean; selectedPricing?: PricingPlan }): void {
    // The dynamic import keeps the panel's code out of this page's bundle until someone opens it.
    const load = () => lazy(import('./add-admin-pricing-modal.component')).then((m) => m.AddAdminPricingModalComponent);
    this.panels.open(load, { inputs });
  }

  private query() {
    const { pageNumber: page, pageSize: customPageSize } = this.list();
    const companyId = this.companyId();
    // Without a company, the companyId key is left out entirely. For example, page 2 with 10 rows
    // and no filters gives { includeInactive: false, customPageSize: 10, page: 2 }.
    return { ...(companyId && { companyId }), includeInactive: this.displayInactivePlans(), customPageSize, page };
  }
}

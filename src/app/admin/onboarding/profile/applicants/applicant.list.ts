import { DestroyRef, computed, inject, signal } from '@angular/core';

import { RowsPage } from '@app/core/lists/rows.page';
import type { OnboardingRecord } from '@app/domain/onboarding/onboarding.record';
import { OnboardingService } from '@app/domain/onboarding/onboarding.service';
import { type ApplicantFilters, noFilters, prepareFilterParams } from './applicant.query';

const QUIET = 500;

/** A page of the applicants, narrowed either by a search or by filters: the one used last empties the other. */
export class ApplicantList extends RowsPage<OnboardingRecord> {
  readonly searchQuery = signal('');
  readonly filters = signal(noFilters);
  readonly isFiltered = computed(() => !!this.searchQuery() || this.filters() !== noFilters);
  private waiting?: ReturnType<typeof setTimeout>;

  constructor() {
    const onboarding = inject(OnboardingService);
    super(async (query) => {
      const answer = await onboarding.getCompaniesV4(prepareFilterParams(query, this.searchQuery(), this.filters()));
      return { items: answer.onboardingItems, metadata: { total: answer.totalCount } };
    });
    inject(DestroyRef).onDestroy(() => clearTimeout(this.waiting));
    void this.load();
  }

  searchOnKeyAction(text: string): void {
    this.searchQuery.set(text);
    clearTimeout(this.waiting);
    this.waiting = setTimeout(() => {
      this.filters.set(noFilters);
      void this.show(1);
    }, QUIET);
  }

  /** Also gives up a search that still waits. */
  filter(changes: Partial<ApplicantFilters>): void {
    clearTimeout(this.waiting);
    this.searchQuery.set('');
    this.filters.update((filters) => ({ ...filters, ...changes }));
    void this.show(1, 10);
  }

  startAfresh(): void {
    clearTimeout(this.waiting);
    this.searchQuery.set('');
    this.filters.set(noFilters);
    this.refresh();
  }

  refresh(): void {
    void this.show(1, 10);
  }
}

import { DestroyRef, Service, computed, inject, signal } from '@angular/core';

import { RowsPage } from '@app/core/lists/rows.page';
import { perUserSignal } from '@app/core/session/per.user.signal';
import type { OnboardingRecord } from '@app/domain/onboarding/onboarding.record';
import { OnboardingService } from '@app/domain/onboarding/onboarding.service';
import { type ApplicantFilters, noFilters, prepareFilterParams } from './applicant.query';

const DEBOUNCE_MS = 500;

/** State of the applicant list when a client was opened from it. */
@Service()
class SavedApplicantList {
  readonly state = perUserSignal<
    { searchQuery: string; filters: ApplicantFilters; page: number; pageSize: number } | undefined
  >(undefined);
}

/** A page of applicants, narrowed by either a search or filters: using one clears the other. */
export class ApplicantList extends RowsPage<OnboardingRecord> {
  readonly searchQuery = signal('');
  readonly filters = signal(noFilters);
  readonly isFiltered = computed(() => !!this.searchQuery() || this.filters() !== noFilters);
  private readonly saved = inject(SavedApplicantList);
  private searchTimer?: ReturnType<typeof setTimeout>;

  constructor() {
    const onboarding = inject(OnboardingService);
    super(async (query) => {
      const response = await onboarding.getCompaniesV4(prepareFilterParams(query, this.searchQuery(), this.filters()));
      return { items: response.onboardingItems, metadata: { total: response.totalCount } };
    });
    inject(DestroyRef).onDestroy(() => clearTimeout(this.searchTimer));
    const state = this.saved.state();
    this.saved.state.set(undefined);
    if (state) {
      this.searchQuery.set(state.searchQuery);
      this.filters.set(state.filters);
    }
    void this.show(state?.page ?? 1, state?.pageSize);
  }

  /** Remembers the state of the list for the return from a client. */
  saveState(): void {
    const [searchQuery, filters] = [this.searchQuery(), this.filters()];
    this.saved.state.set({ searchQuery, filters, page: this.page(), pageSize: this.pageSize() });
  }

  searchOnKeyAction(text: string): void {
    this.searchQuery.set(text);
    clearTimeout(this.searchTimer);
    this.searchTimer = setTimeout(() => {
      this.filters.set(noFilters);
      void this.restart();
    }, DEBOUNCE_MS);
  }

  /** Applies filters and clears the search, even if it's still pending. */
  filter(changes: Partial<ApplicantFilters>): void {
    clearTimeout(this.searchTimer);
    this.searchQuery.set('');
    this.filters.update((filters) => ({ ...filters, ...changes }));
    void this.show(1, 10);
  }

  reset(): void {
    clearTimeout(this.searchTimer);
    this.searchQuery.set('');
    this.filters.set(noFilters);
    this.refresh();
  }

  refresh(): void {
    void this.show(1, 10);
  }
}

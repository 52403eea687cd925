import { DestroyRef, Service, computed, inject, signal } from '@angular/core';

import { RowsPage } from '@app/core/lists/rows.page';
import { perUserSignal } from '@app/core/session/held.for.user';
import type { OnboardingRecord } from '@app/domain/onboarding/onboarding.record';
import { OnboardingService } from '@app/domain/onboarding/onboarding.service';
import { type ApplicantFilters, noFilters, prepareFilterParams } from './applicant.query';

const QUIET = 500;

/** State of the applicant list when a client was opened from it. */
@Service()
class LeftApplicants {
  readonly place = perUserSignal<
    { searchQuery: string; filters: ApplicantFilters; page: number; pageSize: number } | undefined
  >(undefined);
}

/** A page of applicants, narrowed by either a search or filters: using one clears the other. */
export class ApplicantList extends RowsPage<OnboardingRecord> {
  readonly searchQuery = signal('');
  readonly filters = signal(noFilters);
  readonly isFiltered = computed(() => !!this.searchQuery() || this.filters() !== noFilters);
  private readonly left = inject(LeftApplicants);
  private waiting?: ReturnType<typeof setTimeout>;

  constructor() {
    const onboarding = inject(OnboardingService);
    super(async (query) => {
      const answer = await onboarding.getCompaniesV4(prepareFilterParams(query, this.searchQuery(), this.filters()));
      return { items: answer.onboardingItems, metadata: { total: answer.totalCount } };
    });
    inject(DestroyRef).onDestroy(() => clearTimeout(this.waiting));
    const place = this.left.place();
    this.left.place.set(undefined);
    if (place) {
      this.searchQuery.set(place.searchQuery);
      this.filters.set(place.filters);
    }
    void this.show(place?.page ?? 1, place?.pageSize);
  }

  /** Remembers the state of the list for the return from a client. */
  keepPlace(): void {
    const [searchQuery, filters] = [this.searchQuery(), this.filters()];
    this.left.place.set({ searchQuery, filters, page: this.page(), pageSize: this.pageSize() });
  }

  searchOnKeyAction(text: string): void {
    this.searchQuery.set(text);
    clearTimeout(this.waiting);
    this.waiting = setTimeout(() => {
      this.filters.set(noFilters);
      void this.restart();
    }, QUIET);
  }

  /** Applies filters and clears the search, even if it's still pending. */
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

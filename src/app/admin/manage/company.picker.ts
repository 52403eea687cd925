/*
 * Searches companies on the server for a picker, with one page of results per search, and turns
 * them into options whose value is the id as text.
 */
import { computed, inject } from '@angular/core';
import { map } from 'rxjs';

import { PickerSearch } from '@app/core/lists/picker.search';
import type { Company } from '@app/core/session/company';
import { AdminService } from '@app/domain/people/admin.service';

/**
 * Serves as page size and as limit for hasMore: 50 results may be cut off, 49 are complete.
 */
const MAX_RESULTS = 50;
const MIN_SEARCH_LENGTH = 2;

/** Offers the companies found by a search as options. */
export class CompanyPicker extends PickerSearch<Company> {
  readonly options = computed(() =>
    this.list().map(({ id, companyName, reference }) => ({
      name: companyName ?? `${id}`,
      value: `${id}`,
      detail: reference,
    })),
  );
  /** Whether there may be more matches. */
  readonly hasMore = computed(() => this.list().length >= MAX_RESULTS);

  constructor() {
    // Kept in a local constant, as this can't be used before super.
    const admin = inject(AdminService);
    const find = (searchQuery: string) =>
      admin
        .getRegisteredCompanies({ customPageSize: MAX_RESULTS, page: 1, searchQuery })
        .pipe(map(({ items }) => items));
    super(find, MIN_SEARCH_LENGTH);
  }
}

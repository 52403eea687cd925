/*
 * Fetches macros in ranges of rows, narrowed by the label and the search text that `SearchedPage`
 * passes in.
 */
import { inject } from '@angular/core';

import type { Macro } from '@app/domain/cases/case';
import { CaseManagementService } from '@app/domain/cases/case-management.service';
import { SearchedPage } from '@app/domain/cases/operators/searched.page';

export const macroLabels = [
  { name: 'ALL', value: 'all' },
  { name: 'REPLY', value: 'reply' },
  { name: 'NOTES', value: 'notes' },
] as const;

export class MacroList extends SearchedPage<Macro, Macro['visibleFor']> {
  constructor() {
    // Kept in a local constant, because `this` can't be used before `super` has been called.
    const cases = inject(CaseManagementService);
    super((rowRange, { label, search }) => cases.getMacros({ ...rowRange, visibleFor: label, search }));
  }
}

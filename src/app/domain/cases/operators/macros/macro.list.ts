import { inject, signal } from '@angular/core';

import { onSearch } from '@app/core/lists/on.search';
import { RowsPage } from '@app/core/lists/rows.page';
import type { Macro } from '@app/domain/cases/case';
import { CaseManagementService } from '@app/domain/cases/case-management.service';
import { pageOf, windowOf } from '@app/domain/cases/operators/counted.pages';

export const macroLabels = [
  { name: 'ALL', value: 'all' },
  { name: 'REPLY', value: 'reply' },
  { name: 'NOTES', value: 'notes' },
] as const;

const SHORTEST = 3;

/** One page of the macros. Paging keeps the label and the search; a new one of either starts at page 1. */
export class MacroList extends RowsPage<Macro> {
  readonly activeLabel = signal<Macro['visibleFor']>('all');
  readonly searchText = signal('');
  /** What the rows were searched for. */
  private readonly search = signal('');

  constructor() {
    const cases = inject(CaseManagementService);
    super(async (query) => {
      const search = this.search() || undefined;
      return pageOf(await cases.getMacros({ ...windowOf(query), visibleFor: this.activeLabel(), search }), query);
    });
    onSearch(this.searchText, (text) => this.searchIt(text));
    void this.load();
  }

  onActivate(label: Macro['visibleFor']): void {
    this.activeLabel.set(label);
    void this.show(1);
  }

  clear(): void {
    this.searchText.set('');
    this.searchIt('');
  }

  private searchIt(text: string): void {
    const isEnough = text.trim().length >= SHORTEST;
    if ((!isEnough && text.trim()) || text === this.search()) return;
    this.search.set(isEnough ? text : '');
    void this.show(1);
  }
}

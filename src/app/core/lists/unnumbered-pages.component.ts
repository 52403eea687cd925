/*
 * Pages through a list by estimating its total. While another page may follow, `unnumbered`
 * reports one row more than the pages so far can hold, which is all that `hasMore` needs to enable
 * the next button. If that page turns out empty, `RowsPage` goes back to the one before it.
 */
import { Component, computed, input } from '@angular/core';

import { reloadList } from './list-pages.component';
import { onOpenedAgain } from './opened.again';
import { RowsPage } from './rows.page';
import { BrioButtonComponent } from '@brio/button.component';
import type { PageRows } from '@app/core/requests/responses';

/** A list whose total the back end doesn't report. */
export function unnumbered<T>(request: (page: number, size: number) => Promise<PageRows<T>>): RowsPage<T> {
  /** The last page, known once the one after it has come back empty. */
  let lastPage: number | undefined;
  // With a size of 10, a full page 2 gives 21, and 4 rows on it give 14. An empty page 3 gives 20,
  // so `RowsPage` requests page 2 again, which now counts as the last one and gives 20 too.
  return new RowsPage<T>(async ({ page, customPageSize: size }) => {
    const items = await request(page, size);
    const isLast = items.length < size || page === lastPage;
    // Forgotten after a page with rows, so that a later reload can offer a next page again.
    lastPage = items.length ? undefined : page - 1;
    return { items, metadata: { total: isLast ? (page - 1) * size + Math.min(items.length, size) : page * size + 1 } };
  });
}

/** The pager of an `unnumbered` list. */
@Component({
  selector: 'app-unnumbered-pages',
  imports: [BrioButtonComponent],
  host: { class: 'block empty:hidden' },
  template: `
    @if (list().page() > 1 || hasMore()) {
      <div class="flex items-center gap-3">
        <br-button
          size="sm"
          variant="secondary"
          [label]="previousLabel()"
          [disabled]="list().page() === 1 || list().loading()"
          (onClick)="list().show(list().page() - 1)"
        />
        <span class="text-ink-soft">Page {{ list().page() }}</span>
        <br-button
          size="sm"
          variant="secondary"
          [label]="nextLabel()"
          [disabled]="!hasMore() || list().loading()"
          (onClick)="list().show(list().page() + 1)"
        />
      </div>
    }
  `,
})
export class UnnumberedPagesComponent {
  readonly list = input.required<RowsPage<any>>();
  readonly previousLabel = input('Newer');
  readonly nextLabel = input('Older');

  protected readonly hasMore = computed(() => this.list().total() > this.list().page() * this.list().pageSize());

  constructor() {
    // The list is read inside the callback, as a required input has no value yet in the
    // constructor.
    onOpenedAgain(() => reloadList(this.list()));
  }
}

import { Component, computed, input } from '@angular/core';

import { BrioPaginationComponent } from '@brio/pagination.component';
import { onTabOpenedAgain } from '@brio/tab.directive';
import { onOpenedAgain } from './opened.again';
import type { RowsPage } from './rows.page';

export type Pages = Pick<RowsPage<any>, 'total' | 'loading' | 'failure' | 'page' | 'pageSize' | 'show'> &
  Partial<Pick<RowsPage<any>, 'reload'>>;

/** Reloads the list, unless the screen is already doing so. */
export async function reloadList(list: Pages): Promise<void> {
  await Promise.resolve();
  if (!list.loading()) await (list.reload?.() ?? list.show(list.page()));
}

/** The pager of a list with more rows than the smallest page size. Reloads the list when its screen or tab is opened again. */
@Component({
  selector: 'app-list-pages',
  imports: [BrioPaginationComponent],
  host: { class: 'block empty:hidden' },
  template: `
    @if (list().total() > minPageSize() && !list().failure()) {
      <br-pagination
        [label]="'Pages of ' + label()"
        [page]="list().page()"
        [pageSize]="list().pageSize()"
        [pageSizes]="pageSizes()"
        [total]="list().total()"
        (pageChange)="list().show($event)"
        (pageSizeChange)="list().show(1, $event)"
      />
    }
  `,
})
export class ListPagesComponent {
  readonly list = input.required<Pages>();
  /** What the list contains, to complete "Pages of …". */
  readonly label = input.required<string>();

  /** The smallest page size on offer. */
  readonly minPageSize = input(10);

  protected readonly pageSizes = computed(() =>
    [...new Set([this.minPageSize(), 10, 25, 50])].map((value) => ({ value })),
  );

  constructor() {
    onOpenedAgain(() => reloadList(this.list()));
    onTabOpenedAgain(() => reloadList(this.list()));
  }
}

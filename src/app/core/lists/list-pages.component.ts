import { Component, computed, input } from '@angular/core';

import { BrioPaginationComponent } from '@brio/pagination.component';
import { onTabOpenedAgain } from '@brio/tab.directive';
import { onOpenedAgain } from './opened.again';
import type { RowsPage } from './rows.page';

export type Pages = Pick<RowsPage<any>, 'total' | 'loading' | 'failure' | 'page' | 'pageSize' | 'show'> &
  Partial<Pick<RowsPage<any>, 'reread'>>;

/** Unless the screen does so itself. */
export async function readAgain(list: Pages): Promise<void> {
  await Promise.resolve();
  if (!list.loading()) await (list.reread?.() ?? list.show(list.page()));
}

/** The pages of a list, once it has more than one. It is read anew when its screen is asked for once more, or its tab. */
@Component({
  selector: 'app-list-pages',
  imports: [BrioPaginationComponent],
  host: { class: 'block empty:hidden' },
  template: `
    @if (list().total() > smallest() && !list().failure()) {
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
  /** What it lists, in the plural. */
  readonly label = input.required<string>();

  /** The smallest page size on offer. */
  readonly smallest = input(10);

  protected readonly pageSizes = computed(() =>
    [...new Set([this.smallest(), 10, 25, 50])].map((value) => ({ value })),
  );

  constructor() {
    onOpenedAgain(() => readAgain(this.list()));
    onTabOpenedAgain(() => readAgain(this.list()));
  }
}

import { NgTemplateOutlet } from '@angular/common';
import {
  Component,
  DestroyRef,
  ElementRef,
  afterRenderEffect,
  booleanAttribute,
  computed,
  contentChild,
  contentChildren,
  effect,
  inject,
  input,
  linkedSignal,
  model,
  output,
  signal,
  untracked,
} from '@angular/core';
import { outputFromObservable } from '@angular/core/rxjs-interop';
import { Subject } from 'rxjs';

import { BrioBannerComponent } from './banner.component';
import { BrioCheckboxComponent } from './checkbox.component';
import { BrioColumnDirective, BrioRowMenuDirective, phoneLayout } from './column.directive';
import { BrioIconButtonComponent } from './icon-button.component';
import { BrioIconComponent } from './icon.component';
import { isPhone } from './phone';
import { BrioRowComponent } from './row.component';
import { BrioScrollableDirective } from './scrollable.directive';
import { BrioStateComponent } from './state.component';
import type { PageRows } from './page.rows';

export interface BrioSort {
  key: string;
  descending: boolean;
}

/** Headings of amounts end above the figures, not above the currency codes. */
const headingClasses = { left: '', right: '', amount: "after:inline-block after:w-7 after:content-['']" };

/**
 * A table of records, which also shows that they are loading, failed to load, don't match the filters or don't exist yet.
 * `label` says what it lists, in the plural.
 *
 *     <br-table label="Recipients" [rows]="rows()" [filtered]="!!search()" [failed]="error()" (retry)="load()">
 *       <ng-template brColumn="Name" [of]="rows()" let-row>{{ row.name }}</ng-template>
 *       <ng-template brRowMenu [of]="rows()" let-row>…</ng-template>
 *       <br-state whenEmpty heading="No recipients yet" text="…"><br-button label="Add recipient" /></br-state>
 *     </br-table>
 *
 * Rows open their details if the host listens to `opened`. With `selectable` they have checkboxes; the actions for the selected
 * rows are marked `chosenActions`, and replace the filters, which are marked `tableTools`.
 * If the table has a height, it scrolls below its headings.
 */
@Component({
  selector: 'br-table',
  imports: [
    BrioBannerComponent,
    BrioCheckboxComponent,
    BrioIconButtonComponent,
    BrioIconComponent,
    BrioRowComponent,
    BrioScrollableDirective,
    BrioStateComponent,
    NgTemplateOutlet,
  ],
  templateUrl: './table.component.html',
  host: { class: 'flex min-h-0 flex-col' },
})
export class BrioTableComponent<T extends object> {
  readonly label = input.required<string>();
  /** Not set until the first response. */
  readonly rows = input.required<PageRows<T> | null | undefined>();
  /** The field that identifies a record. */
  readonly rowKey = input<keyof T>('id' as keyof T);
  readonly loading = input(false, { transform: booleanAttribute });
  /** Whether loading failed, or why, in the server's words. Existing rows stay, with a note that they may be out of date. */
  readonly failed = input<boolean | string | null>();
  /** Whether filters or a search are set, so that no rows means no match. */
  readonly filtered = input.required({ transform: booleanAttribute });
  readonly selectable = input(false, { transform: booleanAttribute });
  /** Whether the table reaches the edges of its sheet. */
  readonly flush = input(false, { transform: booleanAttribute });
  /** Which rows can be opened. The others aren't clickable. */
  readonly canOpen = input<(row: T) => boolean>(() => true);
  /** The number of placeholder rows while loading. */
  readonly placeholderRows = input(10);

  readonly sort = model<BrioSort | null>(null);
  /** The selected rows, which are always among those shown. */
  readonly selected = model<readonly T[]>([]);
  readonly retry = output<void>();
  readonly clearFilters = output<void>();
  protected readonly openedRows = new Subject<T>();
  readonly opened = outputFromObservable(this.openedRows);

  protected readonly headingClasses = headingClasses;
  private readonly allColumns = contentChildren<BrioColumnDirective<T>>(BrioColumnDirective);
  protected readonly menu = contentChild<BrioRowMenuDirective<T>>(BrioRowMenuDirective);
  protected readonly phoneLayout = computed(() => phoneLayout(this.allColumns()));
  protected readonly isPhone = isPhone();
  /** The available width, infinite until it is measured. */
  private readonly width = signal(Infinity);
  /** The width that these columns need side by side, known once they didn't fit. */
  private readonly neededWidth = linkedSignal({ source: this.allColumns, computation: () => 0 });
  private readonly movableColumns = computed(() => {
    const names = ['', ...this.allColumns().map((column) => column.heading())];
    return this.allColumns().filter((column) => names.includes(column.movesBelow()!));
  });
  private readonly isNarrow = computed(() => this.width() < this.neededWidth());
  private readonly movedColumns = computed(() => (this.isNarrow() ? this.movableColumns() : []));
  /** Titles don't wrap as long as other columns can still make room. */
  protected readonly preventsTitleWrap = computed(() => !this.isNarrow() && !!this.movableColumns().length);
  /** The columns that have moved below another one, by that other column. */
  protected readonly columnsBelow = computed(() => {
    const columnsBelow = new Map<BrioColumnDirective<T>, BrioColumnDirective<T>[]>();
    for (const column of this.movedColumns()) {
      const target =
        this.columns().find((other) => other.heading() === column.movesBelow()) ?? this.phoneLayout().title!;
      columnsBelow.set(target, [...(columnsBelow.get(target) ?? []), column]);
    }
    return columnsBelow;
  });
  protected readonly columns = computed(() =>
    this.allColumns().filter((column) => !this.movedColumns().includes(column)),
  );

  protected readonly state = computed(() => {
    const rows = this.rows();
    if (this.loading()) return 'rows';
    if (rows?.length) return 'rows';
    if (this.failed()) return 'failed';
    if (!rows) return 'rows';
    return this.filtered() ? 'unmatched' : 'empty';
  });
  protected readonly isOutdated = computed(() => !!this.failed() && !this.loading() && !!this.rows()?.length);
  protected readonly showsPlaceholders = computed(() => this.state() === 'rows' && !this.rows()?.length);
  protected readonly placeholderIndexes = computed(() =>
    Array.from({ length: this.placeholderRows() }, (_, index) => index),
  );
  protected readonly reason = computed(() => {
    const failed = this.failed();
    return typeof failed === 'string' ? failed : '';
  });
  /** The number of search results, for screen readers. Hidden if there is a pager beside the table, which announces more. */
  protected readonly resultText = computed(() => {
    const count = this.filtered() && !this.loading() && this.rows()?.length;
    return count ? `${count} found` : '';
  });
  /** The label for use within a sentence. "IBANs" keeps its capitals. */
  protected readonly itemsLabel = computed(() =>
    this.label().replace(/^[A-Z](?=[a-z])/, (letter) => letter.toLowerCase()),
  );
  protected readonly selectedKeys = computed(() => new Set(this.selected().map((row) => this.keyOf(row))));

  constructor() {
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const resizeObserver = new ResizeObserver(() => this.width.set(host.clientWidth || Infinity));
    resizeObserver.observe(host);
    inject(DestroyRef).onDestroy(() => resizeObserver.disconnect());
    afterRenderEffect(() => {
      this.rows();
      const scroller = this.preventsTitleWrap() && this.width() && host.querySelector('[data-scrollable]');
      if (scroller && scroller.scrollWidth > scroller.clientWidth) this.neededWidth.set(scroller.scrollWidth);
    });
    // An action on the selected rows must never affect a row that isn't shown.
    effect(() => {
      const rows = this.rows() ?? [];
      const selectedKeys = untracked(this.selectedKeys);
      if (selectedKeys.size) this.selected.set([...rows].filter((row) => selectedKeys.has(this.keyOf(row))));
    });
  }

  protected keyOf(row: T): unknown {
    return row[this.rowKey()] ?? row;
  }

  protected select(row: T, isSelected: boolean): void {
    const others = this.selected().filter((other) => this.keyOf(other) !== this.keyOf(row));
    this.selected.set(isSelected ? [...others, row] : others);
  }

  protected sortOrderOf(column: BrioColumnDirective<T>): 'ascending' | 'descending' | null {
    const sort = this.sort();
    if (!sort || sort.key !== column.sortKey()) return null;
    return sort.descending ? 'descending' : 'ascending';
  }

  protected sortBy(key: string): void {
    const sort = this.sort();
    this.sort.set({ key, descending: sort?.key === key && !sort.descending });
  }
}

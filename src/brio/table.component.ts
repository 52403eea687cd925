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
import { BrioColumnDirective, BrioRowMenuDirective, phonePlaces } from './column.directive';
import { BrioIconButtonComponent } from './icon-button.component';
import { BrioIconComponent } from './icon.component';
import { onPhone } from './phone';
import { BrioRowComponent } from './row.component';
import { BrioScrollableDirective } from './scrollable.directive';
import { BrioStateComponent } from './state.component';
import type { PageRows } from './page.rows';

export interface BrioSort {
  key: string;
  descending: boolean;
}

/** The heading of amounts ends above the figures, not above their currency codes. */
const headingClasses = { left: '', right: '', amount: "after:inline-block after:w-7 after:content-['']" };

/**
 * A table of records in its four states: loading, empty, failed and filled. `label` names what it lists, in the plural.
 *
 *     <br-table label="Recipients" [rows]="rows()" [filtered]="!!search()" [failed]="error()" (retry)="load()">
 *       <ng-template brColumn="Name" [of]="rows()" let-row>{{ row.name }}</ng-template>
 *       <ng-template brRowMenu [of]="rows()" let-row>…</ng-template>
 *       <br-state whenEmpty heading="No recipients yet" text="…"><br-button label="Add recipient" /></br-state>
 *     </br-table>
 *
 * Rows open the details when the host listens to `opened`. With `selectable` they have check boxes; the actions for the
 * chosen ones are marked `chosenActions` and stand in place of the filters, which are marked `tableTools`.
 * Give the table a height, and it scrolls under its headings.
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
  /** Nothing until the first answer. */
  readonly rows = input.required<PageRows<T> | null | undefined>();
  /** The field that tells the records apart. */
  readonly rowKey = input<keyof T>('id' as keyof T);
  readonly loading = input(false, { transform: booleanAttribute });
  /** That it did not load, or why, in the server's words. Rows that are there stay, with a word that they may be old. */
  readonly failed = input<boolean | string | null>();
  /** Whether filters or a search are set, so that no rows means no match. */
  readonly filtered = input.required({ transform: booleanAttribute });
  readonly selectable = input(false, { transform: booleanAttribute });
  /** That the table reaches from edge to edge of its sheet. */
  readonly flush = input(false, { transform: booleanAttribute });
  /** Which rows open; the others are no buttons. */
  readonly opens = input<(row: T) => boolean>(() => true);
  /** How many rows are on their way. */
  readonly expected = input(10);

  readonly sort = model<BrioSort | null>(null);
  /** The chosen rows, always of those that are shown. */
  readonly selected = model<readonly T[]>([]);
  readonly retry = output<void>();
  readonly clearFilters = output<void>();
  protected readonly openings = new Subject<T>();
  readonly opened = outputFromObservable(this.openings);

  protected readonly headingClasses = headingClasses;
  private readonly allColumns = contentChildren<BrioColumnDirective<T>>(BrioColumnDirective);
  protected readonly menu = contentChild<BrioRowMenuDirective<T>>(BrioRowMenuDirective);
  protected readonly places = computed(() => phonePlaces(this.allColumns()));
  protected readonly phone = onPhone();
  /** How much room there is; all until it is measured. */
  private readonly width = signal(Infinity);
  /** The width that these columns need side by side, known once they did not fit. */
  private readonly needed = linkedSignal({ source: this.allColumns, computation: () => 0 });
  private readonly yieldable = computed(() => {
    const names = ['', ...this.allColumns().map((one) => one.heading())];
    return this.allColumns().filter((one) => names.includes(one.yields()!));
  });
  private readonly isNarrow = computed(() => this.width() < this.needed());
  private readonly yielding = computed(() => (this.isNarrow() ? this.yieldable() : []));
  /** While others can still make room, a title takes no more lines. */
  protected readonly keepsTitle = computed(() => !this.isNarrow() && !!this.yieldable().length);
  /** What stands below which column. */
  protected readonly below = computed(() => {
    const places = new Map<BrioColumnDirective<T>, BrioColumnDirective<T>[]>();
    for (const column of this.yielding()) {
      const place = this.columns().find((one) => one.heading() === column.yields()) ?? this.places().title!;
      places.set(place, [...(places.get(place) ?? []), column]);
    }
    return places;
  });
  protected readonly columns = computed(() => this.allColumns().filter((one) => !this.yielding().includes(one)));

  protected readonly state = computed(() => {
    const rows = this.rows();
    if (this.loading()) return 'rows';
    if (rows?.length) return 'rows';
    if (this.failed()) return 'failed';
    if (!rows) return 'rows';
    return this.filtered() ? 'unmatched' : 'empty';
  });
  protected readonly isOutdated = computed(() => !!this.failed() && !this.loading() && !!this.rows()?.length);
  protected readonly waiting = computed(() => this.state() === 'rows' && !this.rows()?.length);
  protected readonly shapes = computed(() => Array.from({ length: this.expected() }, (_, index) => index));
  protected readonly reason = computed(() => {
    const failed = this.failed();
    return typeof failed === 'string' ? failed : '';
  });
  /** What a search has found, for those who hear it. A pager beside the table tells it better, and hides this. */
  protected readonly found = computed(() => {
    const count = this.filtered() && !this.loading() && this.rows()?.length;
    return count ? `${count} found` : '';
  });
  /** The label within a sentence; "IBANs" keeps its capitals. */
  protected readonly noun = computed(() => this.label().replace(/^[A-Z](?=[a-z])/, (letter) => letter.toLowerCase()));
  protected readonly chosenKeys = computed(() => new Set(this.selected().map((row) => this.keyOf(row))));

  constructor() {
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const sizes = new ResizeObserver(() => this.width.set(host.clientWidth || Infinity));
    sizes.observe(host);
    inject(DestroyRef).onDestroy(() => sizes.disconnect());
    afterRenderEffect(() => {
      this.rows();
      const scroller = this.keepsTitle() && this.width() && host.querySelector('[data-scrollable]');
      if (scroller && scroller.scrollWidth > scroller.clientWidth) this.needed.set(scroller.scrollWidth);
    });
    // An action on the chosen must never reach a row that is out of sight.
    effect(() => {
      const rows = this.rows() ?? [];
      const chosen = untracked(this.chosenKeys);
      if (chosen.size) this.selected.set([...rows].filter((row) => chosen.has(this.keyOf(row))));
    });
  }

  protected keyOf(row: T): unknown {
    return row[this.rowKey()] ?? row;
  }

  protected select(row: T, chosen: boolean): void {
    const others = this.selected().filter((other) => this.keyOf(other) !== this.keyOf(row));
    this.selected.set(chosen ? [...others, row] : others);
  }

  protected orderOf(column: BrioColumnDirective<T>): 'ascending' | 'descending' | null {
    const sort = this.sort();
    if (!sort || sort.key !== column.sortKey()) return null;
    return sort.descending ? 'descending' : 'ascending';
  }

  protected sortBy(key: string): void {
    const sort = this.sort();
    this.sort.set({ key, descending: sort?.key === key && !sort.descending });
  }
}

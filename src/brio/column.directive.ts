import { Directive, TemplateRef, inject, input } from '@angular/core';
import type { PageRows } from './page.rows';

/**
 * One column of a `br-table`, with the heading as its value and the cell as its content:
 *
 *     <ng-template brColumn="Amount" align="amount" sortKey="amount" [of]="rows()" let-row>…</ng-template>
 *
 * On a phone, a row has two lines: the title, the notes below it, and the cells at its end. Without `phone`, right-aligned
 * columns go to the end, the first of the others is the title, and the rest are notes. An `unusual` status is a note that is
 * hidden while it has the green badge of something done.
 */
@Directive({ selector: 'ng-template[brColumn]' })
export class BrioColumnDirective<T> {
  readonly heading = input.required<string>({ alias: 'brColumn' });
  /** `amount` leaves room for the currency code, so that the heading ends above the figures. */
  readonly align = input<'left' | 'right' | 'amount'>('left');
  /** Makes the heading a button that sorts by this key. */
  readonly sortKey = input('');
  readonly width = input<string>();
  readonly phone = input<'title' | 'note' | 'unusual' | 'end' | 'hidden'>();
  /** In a narrow table, the cell moves below the column with this heading, or below the title if the heading is empty. */
  readonly movesBelow = input<string>();
  /** The table's rows, needed only for their type. */
  readonly of = input<PageRows<T> | null>();

  readonly cell = inject<TemplateRef<RowContext<T>>>(TemplateRef);

  static ngTemplateContextGuard<T>(_column: BrioColumnDirective<T>, _context: unknown): _context is RowContext<T> {
    return true;
  }
}

/** What appears at the end of each row of a `br-table`, usually a menu button. */
@Directive({ selector: 'ng-template[brRowMenu]' })
export class BrioRowMenuDirective<T> {
  readonly of = input<PageRows<T> | null>();
  readonly cell = inject<TemplateRef<RowContext<T>>>(TemplateRef);

  static ngTemplateContextGuard<T>(_menu: BrioRowMenuDirective<T>, _context: unknown): _context is RowContext<T> {
    return true;
  }
}

export interface RowContext<T> {
  $implicit: T;
}

/** Where the columns go in the two lines of a phone's row. The title also names the row. */
export interface PhoneLayout<T> {
  title?: BrioColumnDirective<T>;
  notes: BrioColumnDirective<T>[];
  end: BrioColumnDirective<T>[];
}

export function phoneLayout<T>(columns: readonly BrioColumnDirective<T>[]): PhoneLayout<T> {
  const title =
    columns.find((column) => column.phone() === 'title') ?? columns.find((column) => phonePlaceOf(column) === 'note');
  const others = columns.filter((column) => column !== title);
  return {
    title,
    notes: others.filter((column) => phonePlaceOf(column) === 'note'),
    end: others.filter((column) => phonePlaceOf(column) === 'end'),
  };
}

function phonePlaceOf(column: BrioColumnDirective<any>): string {
  const place = column.phone() ?? (column.align() === 'left' ? 'note' : 'end');
  return place === 'unusual' ? 'note' : place;
}

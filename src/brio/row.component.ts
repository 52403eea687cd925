import { NgTemplateOutlet } from '@angular/common';
import { Component, ElementRef, computed, inject, input, output } from '@angular/core';

import { BrioCheckboxComponent } from './checkbox.component';
import type { BrioColumnDirective, BrioRowMenuDirective, PhoneLayout } from './column.directive';
import { BrioIconComponent } from './icon.component';

let count = 0;

/** A row of a `br-table`: cells side by side, or two lines on a phone. */
@Component({
  selector: 'tr[brRow]',
  imports: [BrioCheckboxComponent, BrioIconComponent, NgTemplateOutlet],
  templateUrl: './row.component.html',
  host: {
    class:
      'border-b border-line transition-colors duration-quick has-[[data-open]:focus-visible]:outline-2 has-[[data-open]:focus-visible]:-outline-offset-2 has-[[data-open]:focus-visible]:outline-focus',
    '[class]': 'classes()',
    '(click)': 'handleClick($event)',
  },
})
export class BrioRowComponent<T> {
  readonly row = input.required<T>({ alias: 'brRow' });
  readonly columns = input.required<readonly BrioColumnDirective<T>[]>();
  readonly phoneLayout = input.required<PhoneLayout<T>>();
  /** The columns that have moved below another one, by that other column. */
  readonly columnsBelow = input<ReadonlyMap<BrioColumnDirective<T>, readonly BrioColumnDirective<T>[]>>(new Map());
  /** Keeps the title from wrapping before it has to. */
  readonly preventsTitleWrap = input(false);
  readonly menu = input<BrioRowMenuDirective<T>>();
  readonly isPhone = input.required<boolean>();
  readonly selectable = input.required<boolean>();
  readonly selected = input.required<boolean>();
  readonly openable = input.required<boolean>();
  /** Whether any rows of the table can be opened, not just this one. */
  readonly hasOpenableRows = input.required<boolean>();
  readonly selectedChange = output<boolean>();
  readonly opened = output<void>();

  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  protected readonly id = `br-row-${++count}`;
  protected readonly context = computed(() => ({ $implicit: this.row() }));
  protected readonly classes = computed(() =>
    [
      // Two lines need room, even if rows are dense.
      this.isPhone() ? 'h-16' : 'h-row has-[.block.text-sm:not(br-message)]:h-[max(3rem,var(--spacing-row))]',
      this.selected() ? 'bg-brand-soft/50' : 'hover:bg-sunken/50',
      this.openable() ? 'cursor-pointer' : '',
    ].join(' '),
  );

  /** A click on the row opens it, except on its own controls or if it ends a text selection. */
  protected handleClick({ target }: MouseEvent): void {
    if (!this.openable() || getSelection()?.type === 'Range') return;
    if ((target as Element).closest('a, button, input, label, [data-still]')) return;
    // The details return the focus to this button.
    this.host.querySelector<HTMLElement>('[data-open]')?.focus({ preventScroll: true });
    this.opened.emit();
  }
}

import { Combobox, ComboboxPopup, ComboboxWidget } from '@angular/aria/combobox';
import { Listbox, Option } from '@angular/aria/listbox';
import { NgTemplateOutlet } from '@angular/common';
import {
  Component,
  ElementRef,
  TemplateRef,
  afterNextRender,
  afterRenderEffect,
  booleanAttribute,
  computed,
  contentChild,
  input,
  model,
  output,
  viewChild,
  viewChildren,
} from '@angular/core';

import { BrioIconComponent } from './icon.component';

/**
 * What stands in a card that a button opens: a search box above the list that it narrows. Arrows mark an entry, and Enter
 * takes it. Escape and Tab are `left`: the host closes the card and puts the focus on its button, from where Tab goes on.
 *
 * `<ng-template #option let-option>` draws an entry.
 */
@Component({
  selector: 'br-search-list',
  imports: [BrioIconComponent, Combobox, ComboboxPopup, ComboboxWidget, Listbox, NgTemplateOutlet, Option],
  host: { class: 'block' },
  template: `
    <div
      class="flex items-center gap-2 rounded-md border border-line-strong px-2.5 text-control has-[input:focus]:outline-2 has-[input:focus]:-outline-offset-1 has-[input:focus]:outline-focus"
    >
      <br-icon name="search" class="text-ink-faint" />
      <input
        #search
        #combobox="ngCombobox"
        ngCombobox
        alwaysExpanded
        autocomplete="off"
        class="h-control-sm w-full min-w-0 bg-transparent outline-none placeholder:text-ink-faint"
        [tabindex]="searchFirst() ? 0 : -1"
        [placeholder]="placeholder()"
        [attr.aria-label]="searchLabel()"
        [(value)]="text"
        (keydown.escape)="left.emit()"
        (keydown.tab)="left.emit()"
        (keydown.shift.tab)="left.emit()"
      />
    </div>
    <ng-template ngComboboxPopup [combobox]="combobox">
      <ul
        #list="ngListbox"
        ngComboboxWidget
        ngListbox
        focusMode="activedescendant"
        selectionMode="explicit"
        class="mt-1.5 max-h-[min(18rem,calc(100dvh-6rem))] overflow-y-auto"
        [attr.aria-label]="label()"
        [activeDescendant]="list.activeDescendant()"
        (valueChange)="choose($event)"
      >
        @for (one of options(); track one) {
          <li
            ngOption
            class="br-option flex min-h-9 cursor-pointer items-center gap-2.5 hover:bg-sunken max-md:min-h-10"
            [class.mt-2]="one === apart()"
            [value]="one"
            [label]="nameOf()(one)"
          >
            <ng-container [ngTemplateOutlet]="template()" [ngTemplateOutletContext]="{ $implicit: one }" />
          </li>
        }
      </ul>
    </ng-template>
    @if (!options().length) {
      <p role="status" class="px-2.5 leading-9 text-ink-faint">Nothing found</p>
    }
  `,
})
export class BrioSearchListComponent<T> {
  readonly label = input.required<string>();
  readonly searchLabel = input.required<string>();
  readonly placeholder = input('Search');
  /** What the text leaves of all entries; the host narrows them. */
  readonly options = input.required<readonly T[]>();
  readonly nameOf = input.required<(option: T) => string>();
  /** The first entry of a second group. */
  readonly apart = input<T>();
  /** The cursor begins in the search box. */
  readonly searchFirst = input(true, { transform: booleanAttribute });
  readonly text = model('');
  readonly chosen = output<T>();
  readonly left = output<void>();
  /** The list is drawn: its height is known now, and its card can be placed anew. */
  readonly drawn = output<void>();

  protected readonly template = contentChild.required<TemplateRef<unknown>>('option');
  private readonly search = viewChild.required<ElementRef<HTMLInputElement>>('search');
  private readonly list = viewChild(Listbox);
  private readonly entries = viewChildren(Option);
  private readonly stands = computed(() => this.entries().length > 0);

  constructor() {
    // The panel around it may still be moving.
    afterNextRender(() => setTimeout(() => this.searchFirst() && this.search().nativeElement.focus(), 100));
    afterRenderEffect(() => {
      if (this.stands()) this.drawn.emit();
    });
    afterRenderEffect(() => {
      if (this.list()?.activeDescendant()) this.list()!.scrollActiveItemIntoView();
    });
  }

  protected choose([option]: unknown[]): void {
    if (option) this.chosen.emit(option as T);
  }
}

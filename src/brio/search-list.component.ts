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
  linkedSignal,
  model,
  output,
  signal,
  viewChild,
} from '@angular/core';

import { BrioIconComponent } from './icon.component';
import { textDistance, nearest } from './list-keys';
import type { BrioOption } from './select.component';

let count = 0;

/**
 * The content of a card that a button opens: a search field above the list that it filters. The current entry is highlighted
 * first, letters and arrow keys highlight another one, and Enter or Tab selects it. If nothing new was selected, `dismissed` is
 * emitted, as on Escape: the host closes the card and focuses its button, from where Tab moves on.
 *
 * `<ng-template #option let-option>` renders an entry.
 */
@Component({
  selector: 'br-search-list',
  imports: [BrioIconComponent, NgTemplateOutlet],
  host: { class: 'block' },
  template: `
    <div
      class="flex items-center gap-2 rounded-md border border-line-strong px-2.5 text-control has-[input:focus]:outline-2 has-[input:focus]:-outline-offset-1 has-[input:focus]:outline-focus"
    >
      <br-icon name="search" class="text-ink-faint" />
      <input
        #search
        role="combobox"
        aria-expanded="true"
        aria-autocomplete="list"
        autocomplete="off"
        class="h-control-sm w-full min-w-0 bg-transparent outline-none placeholder:text-ink-faint"
        [tabindex]="searchFirst() ? 0 : -1"
        [placeholder]="placeholder()"
        [attr.aria-label]="searchLabel()"
        [attr.aria-controls]="id"
        [attr.aria-activedescendant]="highlighted() ? id + '-' + options().indexOf(highlighted()!) : null"
        [value]="text()"
        (input)="text.set(search.value)"
        (keydown)="handleKey($event)"
        (focus)="hasFocus.set(true)"
        (blur)="hasFocus.set(false)"
      />
    </div>
    <ul
      #list
      role="listbox"
      class="mt-1.5 max-h-[min(18rem,calc(100dvh-6rem))] overflow-y-auto"
      [id]="id"
      [attr.aria-label]="label()"
    >
      @for (option of options(); track option) {
        <li
          role="option"
          tabindex="-1"
          class="br-option flex min-h-9 cursor-pointer items-center gap-2.5 hover:bg-sunken max-md:min-h-10"
          [class.mt-2]="option === secondGroupStart()"
          [id]="id + '-' + $index"
          [attr.aria-selected]="isCurrent(option)"
          [attr.data-active]="hasFocus() && option === highlighted()"
          (mousedown)="$event.preventDefault()"
          (click)="select(option)"
          (keydown.enter)="select(option)"
        >
          <ng-container [ngTemplateOutlet]="template()" [ngTemplateOutletContext]="{ $implicit: option }" />
        </li>
      }
    </ul>
    @if (!options().length) {
      <p role="status" class="px-2.5 leading-9 text-ink-faint">Nothing found</p>
    }
  `,
})
export class BrioSearchListComponent<T> {
  readonly label = input.required<string>();
  readonly searchLabel = input.required<string>();
  readonly placeholder = input('Search');
  /** The entries that match the text; the host filters them. */
  readonly options = input.required<readonly T[]>();
  /** Returns the names of an entry. Each `name` must be unique. */
  readonly namesOf = input.required<(option: T) => Pick<BrioOption, 'name' | 'detail' | 'alias'>>();
  /** The name of the current entry. */
  readonly current = input<string>();
  /** Whether each entry starts an action. Tab then selects none that was only reached with the arrow keys. */
  readonly hasActions = input(false, { transform: booleanAttribute });
  /** The first entry of a second group. */
  readonly secondGroupStart = input<T>();
  /** Whether the focus starts in the search field. */
  readonly searchFirst = input(true, { transform: booleanAttribute });
  readonly text = model('');
  readonly selected = output<T>();
  readonly dismissed = output<void>();
  /** The list is rendered and its height is known, so its card can be positioned again. */
  readonly rendered = output<void>();

  protected readonly id = `br-search-list-${++count}`;
  protected readonly template = contentChild.required<TemplateRef<unknown>>('option');
  private readonly search = viewChild.required<ElementRef<HTMLInputElement>>('search');
  private readonly list = viewChild.required<ElementRef<HTMLElement>>('list');
  private readonly hasOptions = computed(() => this.options().length > 0);

  /** Whether the search field has the focus. Until then no entry is highlighted, as arrow keys would have no effect. */
  protected readonly hasFocus = signal(false);
  /** The name of the entry highlighted with the arrow keys, until something is typed. */
  private readonly highlightedByKey = linkedSignal<string, string | undefined>({
    source: this.text,
    computation: () => undefined,
  });
  /** The highlighted entry, which Enter selects. */
  protected readonly highlighted = computed(() => {
    const [options, text] = [this.options(), this.text()];
    const findByName = (name?: string) => options.find((option) => name !== undefined && this.nameOf(option) === name);
    const findByText = () => nearest(options, (option) => textDistance(text, this.namesOf()(option)));
    return (
      findByName(this.highlightedByKey()) ?? (text.trim() ? findByText() : (findByName(this.current()) ?? options[0]))
    );
  });

  constructor() {
    afterNextRender(() => {
      const focus = () => this.searchFirst() && this.search().nativeElement.focus({ preventScroll: true });
      focus();
      // The card may not have been on the page yet, or may have taken the focus itself.
      setTimeout(focus, 100);
    });
    afterRenderEffect(() => {
      if (this.hasOptions()) this.rendered.emit();
    });
    afterRenderEffect(() => {
      const index = this.options().indexOf(this.highlighted()!);
      this.list().nativeElement.children[index]?.scrollIntoView({ block: 'nearest' });
    });
  }

  protected handleKey(event: KeyboardEvent): void {
    const { key, isComposing } = event;
    const [highlighted, highlightedByKey] = [this.highlighted(), this.highlightedByKey()];
    if (isComposing) return;
    if (key === 'Escape') this.dismissed.emit();
    else if (key === 'Tab')
      this.select(this.text().trim() || (highlightedByKey && !this.hasActions()) ? highlighted : undefined);
    else if (['Enter', 'ArrowDown', 'ArrowUp'].includes(key)) {
      event.preventDefault();
      if (key !== 'Enter') this.moveHighlight(key === 'ArrowDown' ? 1 : -1);
      else if (highlighted) this.select(highlighted);
    }
  }

  protected select(option: T | undefined): void {
    if (option === undefined || this.isCurrent(option)) this.dismissed.emit();
    else this.selected.emit(option);
  }

  protected isCurrent(option: T): boolean {
    return this.nameOf(option) === this.current();
  }

  private moveHighlight(direction: 1 | -1): void {
    const options = this.options();
    const next = options.at((options.indexOf(this.highlighted()!) + direction) % options.length);
    if (next !== undefined) this.highlightedByKey.set(this.nameOf(next));
  }

  private nameOf(option: T): string {
    return this.namesOf()(option).name;
  }
}

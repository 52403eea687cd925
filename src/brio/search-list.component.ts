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
import { farness, nearest } from './list-keys';
import type { BrioOption } from './select.component';

let count = 0;

/**
 * What stands in a card that a button opens: a search box above the list that it narrows. The current entry is marked
 * first, letters and arrows mark another one, and Enter or Tab takes that. A card that was only looked into is `left`, as
 * with Escape: the host closes it and puts the focus on its button, from where Tab goes on.
 *
 * `<ng-template #option let-option>` draws an entry.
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
        [attr.aria-activedescendant]="marked() ? id + '-' + options().indexOf(marked()!) : null"
        [value]="text()"
        (input)="text.set(search.value)"
        (keydown)="press($event)"
        (focus)="hearsKeys.set(true)"
        (blur)="hearsKeys.set(false)"
      />
    </div>
    <ul
      #list
      role="listbox"
      class="mt-1.5 max-h-[min(18rem,calc(100dvh-6rem))] overflow-y-auto"
      [id]="id"
      [attr.aria-label]="label()"
    >
      @for (one of options(); track one) {
        <li
          role="option"
          tabindex="-1"
          class="br-option flex min-h-9 cursor-pointer items-center gap-2.5 hover:bg-sunken max-md:min-h-10"
          [class.mt-2]="one === apart()"
          [id]="id + '-' + $index"
          [attr.aria-selected]="isCurrent(one)"
          [attr.data-active]="hearsKeys() && one === marked()"
          (mousedown)="$event.preventDefault()"
          (click)="take(one)"
          (keydown.enter)="take(one)"
        >
          <ng-container [ngTemplateOutlet]="template()" [ngTemplateOutletContext]="{ $implicit: one }" />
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
  /** What the text leaves of all entries; the host narrows them. */
  readonly options = input.required<readonly T[]>();
  /** What an entry is called, each name once. */
  readonly namesOf = input.required<(option: T) => Pick<BrioOption, 'name' | 'detail' | 'alias'>>();
  /** The name of the entry that holds now. */
  readonly current = input<string>();
  /** Each entry starts something: Tab takes none that was only walked to. */
  readonly starts = input(false, { transform: booleanAttribute });
  /** The first entry of a second group. */
  readonly apart = input<T>();
  /** The cursor begins in the search box. */
  readonly searchFirst = input(true, { transform: booleanAttribute });
  readonly text = model('');
  readonly chosen = output<T>();
  readonly left = output<void>();
  /** The list is drawn: its height is known now, and its card can be placed anew. */
  readonly drawn = output<void>();

  protected readonly id = `br-search-list-${++count}`;
  protected readonly template = contentChild.required<TemplateRef<unknown>>('option');
  private readonly search = viewChild.required<ElementRef<HTMLInputElement>>('search');
  private readonly list = viewChild.required<ElementRef<HTMLElement>>('list');
  private readonly stands = computed(() => this.options().length > 0);

  /** What is marked before would take no arrow yet. */
  protected readonly hearsKeys = signal(false);
  /** The name that an arrow has gone to, until something is typed. */
  private readonly held = linkedSignal<string, string | undefined>({ source: this.text, computation: () => undefined });
  /** What Enter takes. */
  protected readonly marked = computed(() => {
    const [options, text] = [this.options(), this.text()];
    const named = (name?: string) => options.find((one) => name !== undefined && this.nameOf(one) === name);
    const typed = () => nearest(options, (one) => farness(text, this.namesOf()(one)));
    return named(this.held()) ?? (text.trim() ? typed() : (named(this.current()) ?? options[0]));
  });

  constructor() {
    afterNextRender(() => {
      const focus = () => this.searchFirst() && this.search().nativeElement.focus({ preventScroll: true });
      focus();
      // The card may not have been on the page yet, or has taken the focus itself.
      setTimeout(focus, 100);
    });
    afterRenderEffect(() => {
      if (this.stands()) this.drawn.emit();
    });
    afterRenderEffect(() => {
      const place = this.options().indexOf(this.marked()!);
      this.list().nativeElement.children[place]?.scrollIntoView({ block: 'nearest' });
    });
  }

  protected press(event: KeyboardEvent): void {
    const { key, isComposing } = event;
    const [marked, held] = [this.marked(), this.held()];
    if (isComposing) return;
    if (key === 'Escape') this.left.emit();
    else if (key === 'Tab') this.take(this.text().trim() || (held && !this.starts()) ? marked : undefined);
    else if (['Enter', 'ArrowDown', 'ArrowUp'].includes(key)) {
      event.preventDefault();
      if (key !== 'Enter') this.step(key === 'ArrowDown' ? 1 : -1);
      else if (marked) this.take(marked);
    }
  }

  protected take(option: T | undefined): void {
    if (option === undefined || this.isCurrent(option)) this.left.emit();
    else this.chosen.emit(option);
  }

  protected isCurrent(option: T): boolean {
    return this.nameOf(option) === this.current();
  }

  private step(way: 1 | -1): void {
    const options = this.options();
    const next = options.at((options.indexOf(this.marked()!) + way) % options.length);
    if (next !== undefined) this.held.set(this.nameOf(next));
  }

  private nameOf(option: T): string {
    return this.namesOf()(option).name;
  }
}

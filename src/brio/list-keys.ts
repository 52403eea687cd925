import type { NgOption, NgSelectComponent } from '@ng-select/ng-select';

import type { BrioOption } from './select.component';

/** In milliseconds: after a longer pause, letters start a new word. Slow typists need most of a second per letter. */
const TYPING_PAUSE = 1000;

/** In a list without a search, only options that begin with the typed letters match. */
const PREFIX_MATCH = 3;
const EXACT_MATCH = 1;
const NO_MATCH = 8;

const stopPropagation = (event: Event) => event.stopPropagation();
/** Some letters need AltGr, which counts as both Ctrl and Alt. */
const isShortcut = ({ ctrlKey, metaKey, altKey }: KeyboardEvent) => metaKey || (ctrlKey && !altKey);

/**
 * How far a text is from an option's names. The whole name is closest, then its beginning, the beginning of a word in it, and any
 * other part. `name` comes before `detail` and `alias`.
 */
export function textDistance(
  text: string,
  { name, detail, alias }: Pick<BrioOption, 'name' | 'detail' | 'alias'>,
): number {
  const searchText = text.trim().toLowerCase();
  const distances = [name, detail, alias].map((value, index) => {
    const candidate = (value ?? '').toLowerCase();
    const words = ` ${candidate.replace(/[^\p{L}\p{N}]+/gu, ' ')}`;
    const matches = [
      candidate === searchText,
      candidate.startsWith(searchText),
      words.includes(` ${searchText}`),
      candidate.includes(searchText),
    ];
    const rank = candidate ? matches.indexOf(true) : -1;
    return rank < 0 ? NO_MATCH : 2 * rank + Math.min(index, 1);
  });
  return Math.min(...distances);
}

/** Returns the closest option, the first one if several are equally close. */
export function nearest<T>(options: readonly T[], distanceOf: (option: T) => number, maxDistance = NO_MATCH) {
  const candidates = options
    .map((option) => ({ option, distance: distanceOf(option) }))
    .filter(({ distance }) => distance <= maxDistance);
  return candidates.reduce((best, candidate) => (candidate.distance < best.distance ? candidate : best), candidates[0])
    ?.option;
}

/**
 * Keyboard handling for dropdown lists. Letters search the list or, in a short one, highlight the entry that begins with them.
 * Enter selects the highlighted entry, and so does Space in a short list. Tab also selects it if the user has typed or used the
 * arrow keys, and a click outside a short list if they have typed. ng-select itself would also select on letters, and highlight
 * entries that merely contain them or move under a resting pointer. So its keys are intercepted, and the highlight is set again
 * whenever ng-select has changed it.
 */
export class ListKeys {
  /** Letters typed without a search field: in a short list, or before the options have loaded. */
  private typedLetters = '';
  private typedAt = 0;
  /** The entry highlighted by an arrow key or the last selection. */
  private highlightedByKey?: BrioOption;
  /** The entry highlighted by the pointer, until it leaves the list. */
  private highlightedByPointer?: BrioOption;
  /** Whether something was typed or an arrow key pressed since the last selection. */
  private hasUsedKeys = false;
  private highlighted?: BrioOption;
  private panel?: HTMLElement;

  constructor(
    private readonly list: NgSelectComponent,
    private readonly state: Record<'isSearchable' | 'hasOptions' | 'isRemote' | 'hasResults', () => boolean>,
    private readonly render: () => void,
  ) {
    list.element.addEventListener('keydown', (event) => this.handleKey(event), { capture: true });
  }

  /** Sets the highlight again after ng-select has changed it: when the list was opened or searched, or has new options. */
  highlight(): void {
    const { itemsList } = this.list;
    const options = itemsList.filteredItems.filter(({ disabled }) => !disabled);
    const find = (option?: BrioOption) => option && options.find(({ value }) => this.isSame(value, option));
    const [byPointer, byKey] = [find(this.highlightedByPointer), find(this.highlightedByKey)];
    this.highlightedByPointer = byPointer?.value;
    this.highlightedByKey = byKey?.value;
    itemsList.markItem((byPointer ?? byKey ?? (this.typedText ? this.findMatch(options) : this.findDefault(options)))!);
    this.highlighted = itemsList.markedItem?.value;
  }

  /** Called when the user has typed into the list's search field. */
  handleSearch(): void {
    this.highlightedByKey = this.highlightedByPointer = undefined;
    this.hasUsedKeys = true;
    this.highlight();
  }

  /**
   * Called when the options may have changed, or the search results have arrived. The scroll position only changes with the
   * search text or the highlighted entry.
   */
  refresh(hasNewSearch: boolean): void {
    if (!this.list.isOpen()) return;
    const { typedLetters, highlighted } = this;
    if (typedLetters && this.state.isSearchable()) {
      this.typedLetters = '';
      this.list.filter(typedLetters);
    }
    this.highlight();
    if (hasNewSearch || !this.isSame(this.highlighted, highlighted)) this.showHighlighted();
    else this.list.detectChanges();
  }

  handleClose(): void {
    removeEventListener('mousedown', this.handleOutsideClick, { capture: true });
    this.highlightedByPointer = undefined;
    this.reset();
  }

  /** A selection, also by mouse, discards what was typed before. */
  reset(): void {
    this.typedLetters = '';
    this.highlightedByKey = undefined;
    this.hasUsedKeys = false;
  }

  /** The pointer highlights what it moves to, but not what moves under it. */
  watchPointer(panel: HTMLElement): void {
    this.panel = panel;
    panel.addEventListener('mouseover', stopPropagation, { capture: true });
    panel.addEventListener('mousemove', this.handlePointerMove);
    panel.addEventListener('mouseleave', this.handlePointerLeave);
    // A listener on the window runs before ng-select closes the list.
    addEventListener('mousedown', this.handleOutsideClick, { capture: true });
  }

  /** A click outside a short list selects what the typed letters have highlighted, as in a native dropdown. */
  private readonly handleOutsideClick = ({ target }: Event) => {
    const isOutside = ![this.list.element, this.panel].some((element) => element?.contains(target as Node));
    if (!isOutside || !this.typedLetters || this.state.isSearchable()) return;
    this.selectIntended();
    this.render();
  };

  private readonly handlePointerMove = ({ target, movementX, movementY }: MouseEvent) => {
    if (!movementX && !movementY) return;
    const id = (target as Element).closest('[role=option]')?.id;
    const item = this.list.itemsList.filteredItems.find(({ htmlId }) => htmlId === id);
    if (!item || item.disabled || item === this.list.itemsList.markedItem) return;
    this.highlightedByPointer = item.value;
    this.list.itemsList.markItem(item);
    this.list.detectChanges();
  };

  /** The pointer may cross the list on its way to the next field, so the previous highlight is restored. */
  private readonly handlePointerLeave = () => {
    if (!this.highlightedByPointer) return;
    this.highlightedByPointer = undefined;
    this.highlight();
    this.list.detectChanges();
  };

  private isSame(a?: BrioOption, b?: BrioOption): boolean {
    return a && b ? this.list.compareWith()(a, b.value) : a === b;
  }

  private get typedText(): string {
    return this.typedLetters || this.list.searchTerm?.trim() || '';
  }

  private findDefault(items: readonly NgOption[]): NgOption | undefined {
    return items.find(({ selected }) => selected) ?? (this.state.hasResults() ? items[0] : undefined);
  }

  /** Whether the list still shows the results of an earlier text, even if an arrow key has highlighted one of them. */
  private get isAwaitingResults(): boolean {
    return !!this.typedText && !this.state.hasResults();
  }

  /**
   * The selected entry stays highlighted unless another one is closer. With several selections, a remote list prefers an entry
   * that isn't selected yet, unless the whole name was typed. Remote hosts keep selected entries among their results, even if
   * these don't match.
   */
  private findMatch(items: readonly NgOption[]): NgOption | undefined {
    if (this.isAwaitingResults) return undefined;
    const distanceOf = ({ value, selected }: NgOption) => {
      const distance = textDistance(this.typedText, value);
      if (!selected) return distance;
      if (this.state.isRemote() && distance === NO_MATCH) return Infinity;
      if (!this.list.multiple()) return distance - 0.5;
      return this.state.isRemote() && distance > EXACT_MATCH ? distance + NO_MATCH : distance;
    };
    return nearest(items, distanceOf, this.state.isSearchable() ? 2 * NO_MATCH : PREFIX_MATCH);
  }

  private handleKey(event: KeyboardEvent): void {
    // Browsers that autofill an address send a key event without a key.
    if (!event.key) return;
    // ng-select would select an entry on a letter, even with Ctrl or while its clear button has the focus.
    if (event.key.length === 1 && event.key !== ' ') event.stopPropagation();
    const isInSearchField = event.target === this.list.searchInput().nativeElement;
    if (!isInSearchField || event.isComposing || this.list.disabled()) return;
    const isOpen = this.list.isOpen();
    const isShortList = !this.state.isSearchable();
    if (event.key === ' ' && (isShortList || !isOpen)) {
      if (!isOpen) return;
      this.stopEvent(event);
      if (this.isTyping) this.typeLetter(' ');
      else this.handleEnter();
    } else if (event.key.length === 1) {
      if (isShortList && !isShortcut(event)) this.typeLetter(event.key);
    } else if (isOpen) this.handleListKey(event);
  }

  private handleListKey(event: KeyboardEvent): void {
    const { key } = event;
    if (key === 'Tab') return this.handleTab(event);
    if (key === 'Enter') this.handleEnter();
    else if (key === 'ArrowDown') this.moveHighlight(() => this.list.itemsList.markNextItem());
    else if (key === 'ArrowUp') this.moveHighlight(() => this.list.itemsList.markPreviousItem());
    else if (key === 'Backspace' && this.typedLetters) this.typeLetter('', this.typedLetters.slice(0, -1));
    // One Backspace too many, while correcting a text, would clear the field.
    else if (key === 'Backspace' && this.hasUsedKeys) return event.stopPropagation();
    else return;
    this.stopEvent(event);
  }

  private stopEvent(event: Event): void {
    event.preventDefault();
    event.stopPropagation();
  }

  private get isTyping(): boolean {
    return !!this.typedLetters && (!this.state.hasOptions() || performance.now() - this.typedAt < TYPING_PAUSE);
  }

  private typeLetter(letter: string, previousLetters = this.isTyping ? this.typedLetters : ''): void {
    this.typedLetters = previousLetters + letter;
    this.typedAt = performance.now();
    this.highlightedByKey = this.highlightedByPointer = undefined;
    this.hasUsedKeys = true;
    this.list.open();
    this.highlight();
    this.showHighlighted();
  }

  private moveHighlight(step: () => void): void {
    step();
    const { markedItem } = this.list.itemsList;
    if (markedItem) this.keepHighlighted(markedItem);
    this.hasUsedKeys = true;
    this.showHighlighted();
  }

  private keepHighlighted(item: NgOption): void {
    this.typedLetters = '';
    this.highlightedByPointer = undefined;
    this.highlightedByKey = item.value;
    this.list.itemsList.markItem(item);
  }

  /** Whether the user has highlighted an entry, rather than the list by default. */
  private get hasUserHighlight(): boolean {
    return !!(this.typedText || this.highlightedByKey || this.highlightedByPointer);
  }

  /**
   * Selects the highlighted entry, or deselects it in a list with several selections. If the list was only opened and highlights
   * nothing new, it just closes.
   */
  private handleEnter(): void {
    const { markedItem } = this.list.itemsList;
    if (!this.hasUserHighlight && (markedItem?.selected ?? true)) return this.list.close();
    if (!markedItem || this.isAwaitingResults) return;
    this.list.toggleItem(markedItem);
    if (!this.list.isOpen()) return;
    if (this.list.searchTerm) this.list.filter('');
    this.keepHighlighted(markedItem);
    this.hasUsedKeys = false;
    this.showHighlighted();
  }

  /**
   * Renders at once, as the next tab stop may be a field that appears with the selection. If the selection leads to a new step,
   * the focus stays at its start.
   */
  private handleTab(event: Event): void {
    this.selectIntended();
    this.render();
    if (![event.target, document.body].includes(document.activeElement)) event.preventDefault();
  }

  private selectIntended(): void {
    const { markedItem } = this.list.itemsList;
    // The typed text may have been deleted again.
    const isIntended = this.hasUsedKeys && this.hasUserHighlight && !this.isAwaitingResults;
    if (isIntended && markedItem && !markedItem.selected) this.list.select(markedItem);
  }

  private showHighlighted(): void {
    this.list.detectChanges();
    const { markedItem } = this.list.itemsList;
    if (markedItem) this.list.dropdownPanel()?.scrollTo(markedItem);
  }
}

import type { NgOption, NgSelectComponent } from '@ng-select/ng-select';

import type { BrioOption } from './select.component';

/** In milliseconds: after a longer pause, letters start a new word. Slow typists need most of a second per letter. */
const PAUSE = 1000;

/** In a list without a search, only options that begin with the typed letters match. */
const BEGINS = 3;
const WHOLE = 1;
const HOLDS_NOTHING = 8;

const stay = (event: Event) => event.stopPropagation();
/** Some letters need AltGr, which counts as both Ctrl and Alt. */
const isShortcut = ({ ctrlKey, metaKey, altKey }: KeyboardEvent) => metaKey || (ctrlKey && !altKey);

/**
 * How far a text is from an option's names. The whole name is closest, then its beginning, the beginning of a word in it, and any
 * other part. `name` comes before `detail` and `alias`.
 */
export function farness(text: string, { name, detail, alias }: Pick<BrioOption, 'name' | 'detail' | 'alias'>): number {
  const sought = text.trim().toLowerCase();
  const steps = [name, detail, alias].map((one, index) => {
    const known = (one ?? '').toLowerCase();
    const words = ` ${known.replace(/[^\p{L}\p{N}]+/gu, ' ')}`;
    const isSo = [known === sought, known.startsWith(sought), words.includes(` ${sought}`), known.includes(sought)];
    const step = known ? isSo.indexOf(true) : -1;
    return step < 0 ? HOLDS_NOTHING : 2 * step + Math.min(index, 1);
  });
  return Math.min(...steps);
}

/** Returns the closest option, the first one if several are equally close. */
export function nearest<T>(options: readonly T[], farnessOf: (option: T) => number, most = HOLDS_NOTHING) {
  const all = options.map((option) => ({ option, far: farnessOf(option) })).filter(({ far }) => far <= most);
  return all.reduce((best, one) => (one.far < best.far ? one : best), all[0])?.option;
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
  private word = '';
  private typedAt = 0;
  /** The entry highlighted by an arrow key or the last selection. */
  private held?: BrioOption;
  /** The entry highlighted by the pointer, until it leaves the list. */
  private pointed?: BrioOption;
  /** Whether something was typed or an arrow key pressed since the last selection. */
  private isMeant = false;
  private marked?: BrioOption;
  private panel?: HTMLElement;

  constructor(
    private readonly list: NgSelectComponent,
    private readonly has: Record<'search' | 'options' | 'host' | 'answer', () => boolean>,
    private readonly draw: () => void,
  ) {
    list.element.addEventListener('keydown', (event) => this.press(event), { capture: true });
  }

  /** Sets the highlight again after ng-select has changed it: when the list was opened or searched, or has new options. */
  mark(): void {
    const { itemsList } = this.list;
    const open = itemsList.filteredItems.filter(({ disabled }) => !disabled);
    const find = (one?: BrioOption) => one && open.find(({ value }) => this.isSame(value, one));
    const [pointed, held] = [find(this.pointed), find(this.held)];
    this.pointed = pointed?.value;
    this.held = held?.value;
    itemsList.markItem((pointed ?? held ?? (this.text ? this.found(open) : this.first(open)))!);
    this.marked = itemsList.markedItem?.value;
  }

  /** Called when the user has typed into the list's search field. */
  search(): void {
    this.held = this.pointed = undefined;
    this.isMeant = true;
    this.mark();
  }

  /**
   * Called when the options may have changed, or the search results have arrived. The scroll position only changes with the
   * search text or the highlighted entry.
   */
  refresh(isSearched: boolean): void {
    if (!this.list.isOpen()) return;
    const { word, marked } = this;
    if (word && this.has.search()) {
      this.word = '';
      this.list.filter(word);
    }
    this.mark();
    if (isSearched || !this.isSame(this.marked, marked)) this.show();
    else this.list.detectChanges();
  }

  closed(): void {
    removeEventListener('mousedown', this.leave, { capture: true });
    this.pointed = undefined;
    this.chosen();
  }

  /** A selection, also by mouse, discards what was typed before. */
  chosen(): void {
    this.word = '';
    this.held = undefined;
    this.isMeant = false;
  }

  /** The pointer highlights what it moves to, but not what moves under it. */
  watch(panel: HTMLElement): void {
    this.panel = panel;
    panel.addEventListener('mouseover', stay, { capture: true });
    panel.addEventListener('mousemove', this.point);
    panel.addEventListener('mouseleave', this.pass);
    // A listener on the window runs before ng-select closes the list.
    addEventListener('mousedown', this.leave, { capture: true });
  }

  /** A click outside a short list selects what the typed letters have highlighted, as in a native dropdown. */
  private readonly leave = ({ target }: Event) => {
    const isBeside = ![this.list.element, this.panel].some((place) => place?.contains(target as Node));
    if (!isBeside || !this.word || this.has.search()) return;
    this.takeMeant();
    this.draw();
  };

  private readonly point = ({ target, movementX, movementY }: MouseEvent) => {
    if (!movementX && !movementY) return;
    const id = (target as Element).closest('[role=option]')?.id;
    const item = this.list.itemsList.filteredItems.find(({ htmlId }) => htmlId === id);
    if (!item || item.disabled || item === this.list.itemsList.markedItem) return;
    this.pointed = item.value;
    this.list.itemsList.markItem(item);
    this.list.detectChanges();
  };

  /** The pointer may cross the list on its way to the next field, so the previous highlight is restored. */
  private readonly pass = () => {
    if (!this.pointed) return;
    this.pointed = undefined;
    this.mark();
    this.list.detectChanges();
  };

  private isSame(one?: BrioOption, other?: BrioOption): boolean {
    return one && other ? this.list.compareWith()(one, other.value) : one === other;
  }

  private get text(): string {
    return this.word || this.list.searchTerm?.trim() || '';
  }

  private first(items: readonly NgOption[]): NgOption | undefined {
    return items.find(({ selected }) => selected) ?? (this.has.answer() ? items[0] : undefined);
  }

  /** Whether the list still shows the results of an earlier text, even if an arrow key has highlighted one of them. */
  private get isAwaited(): boolean {
    return !!this.text && !this.has.answer();
  }

  /**
   * The selected entry stays highlighted unless another one is closer. With several selections, a remote list prefers an entry
   * that isn't selected yet, unless the whole name was typed. Remote hosts keep selected entries among their results, even if
   * these don't match.
   */
  private found(items: readonly NgOption[]): NgOption | undefined {
    if (this.isAwaited) return undefined;
    const far = ({ value, selected }: NgOption) => {
      const steps = farness(this.text, value);
      if (!selected) return steps;
      if (this.has.host() && steps === HOLDS_NOTHING) return Infinity;
      if (!this.list.multiple()) return steps - 0.5;
      return this.has.host() && steps > WHOLE ? steps + HOLDS_NOTHING : steps;
    };
    return nearest(items, far, this.has.search() ? 2 * HOLDS_NOTHING : BEGINS);
  }

  private press(event: KeyboardEvent): void {
    // Browsers that autofill an address send a key event without a key.
    if (!event.key) return;
    // ng-select would select an entry on a letter, even with Ctrl or while its clear button has the focus.
    if (event.key.length === 1 && event.key !== ' ') event.stopPropagation();
    const isHere = event.target === this.list.searchInput().nativeElement;
    if (!isHere || event.isComposing || this.list.disabled()) return;
    const isOpen = this.list.isOpen();
    const isShort = !this.has.search();
    if (event.key === ' ' && (isShort || !isOpen)) {
      if (!isOpen) return;
      this.stop(event);
      if (this.isTyping) this.type(' ');
      else this.enter();
    } else if (event.key.length === 1) {
      if (isShort && !isShortcut(event)) this.type(event.key);
    } else if (isOpen) this.steer(event);
  }

  private steer(event: KeyboardEvent): void {
    const { key } = event;
    if (key === 'Tab') return this.tab(event);
    if (key === 'Enter') this.enter();
    else if (key === 'ArrowDown') this.move(() => this.list.itemsList.markNextItem());
    else if (key === 'ArrowUp') this.move(() => this.list.itemsList.markPreviousItem());
    else if (key === 'Backspace' && this.word) this.type('', this.word.slice(0, -1));
    // One Backspace too many, while correcting a text, would clear the field.
    else if (key === 'Backspace' && this.isMeant) return event.stopPropagation();
    else return;
    this.stop(event);
  }

  private stop(event: Event): void {
    event.preventDefault();
    event.stopPropagation();
  }

  private get isTyping(): boolean {
    return !!this.word && (!this.has.options() || performance.now() - this.typedAt < PAUSE);
  }

  private type(letter: string, before = this.isTyping ? this.word : ''): void {
    this.word = before + letter;
    this.typedAt = performance.now();
    this.held = this.pointed = undefined;
    this.isMeant = true;
    this.list.open();
    this.mark();
    this.show();
  }

  private move(step: () => void): void {
    step();
    const { markedItem } = this.list.itemsList;
    if (markedItem) this.hold(markedItem);
    this.isMeant = true;
    this.show();
  }

  private hold(item: NgOption): void {
    this.word = '';
    this.pointed = undefined;
    this.held = item.value;
    this.list.itemsList.markItem(item);
  }

  /** Whether the user has highlighted an entry, rather than the list by default. */
  private get isAimed(): boolean {
    return !!(this.text || this.held || this.pointed);
  }

  /**
   * Selects the highlighted entry, or deselects it in a list with several selections. If the list was only opened and highlights
   * nothing new, it just closes.
   */
  private enter(): void {
    const { markedItem } = this.list.itemsList;
    if (!this.isAimed && (markedItem?.selected ?? true)) return this.list.close();
    if (!markedItem || this.isAwaited) return;
    this.list.toggleItem(markedItem);
    if (!this.list.isOpen()) return;
    if (this.list.searchTerm) this.list.filter('');
    this.hold(markedItem);
    this.isMeant = false;
    this.show();
  }

  /**
   * Renders at once, as the next tab stop may be a field that appears with the selection. If the selection leads to a new step,
   * the focus stays at its start.
   */
  private tab(event: Event): void {
    this.takeMeant();
    this.draw();
    if (![event.target, document.body].includes(document.activeElement)) event.preventDefault();
  }

  private takeMeant(): void {
    const { markedItem } = this.list.itemsList;
    // The typed text may have been deleted again.
    const isMeant = this.isMeant && this.isAimed && !this.isAwaited;
    if (isMeant && markedItem && !markedItem.selected) this.list.select(markedItem);
  }

  private show(): void {
    this.list.detectChanges();
    const { markedItem } = this.list.itemsList;
    if (markedItem) this.list.dropdownPanel()?.scrollTo(markedItem);
  }
}

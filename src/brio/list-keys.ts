import type { NgOption, NgSelectComponent } from '@ng-select/ng-select';

import type { BrioOption } from './select.component';

/** In milliseconds: letters further apart begin another word. Slow typists need most of a second for one. */
const PAUSE = 1000;

/** Of a list without a search, only what begins with the letters is meant. */
const BEGINS = 3;
const WHOLE = 1;
const HOLDS_NOTHING = 8;

const stay = (event: Event) => event.stopPropagation();
/** Some letters are written with AltGr, which counts as both keys. */
const isShortcut = ({ ctrlKey, metaKey, altKey }: KeyboardEvent) => metaKey || (ctrlKey && !altKey);

/**
 * How far a text is from what an option is called: the whole of a name, its beginning, that of a word in it, and the rest.
 * What is shown as the name comes before the others.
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

/** The first of those that are nearest. */
export function nearest<T>(options: readonly T[], farnessOf: (option: T) => number, most = HOLDS_NOTHING) {
  const all = options.map((option) => ({ option, far: farnessOf(option) })).filter(({ far }) => far <= most);
  return all.reduce((best, one) => (one.far < best.far ? one : best), all[0])?.option;
}

/**
 * What the keys do in a list to choose from. Letters search it, or in a short one mark the entry that begins with them;
 * only Enter and Tab take, and a press beside a short one. The list itself would also take on letters, and mark what merely
 * holds them or slides under a resting pointer. It is therefore read ahead of, and marked anew whenever it has marked by
 * itself.
 */
export class ListKeys {
  /** Typed where there is no field for it: in a short list, or before the options are there. */
  private word = '';
  private typedAt = 0;
  /** What an arrow or the last choice has marked. */
  private held?: BrioOption;
  /** What the pointer has marked, until it leaves the list. */
  private pointed?: BrioOption;
  /** Something was typed or an arrow pressed since the last choice. */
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

  /** The list has marked by itself: it was opened or searched, or has other options. */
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

  /** Something was typed into the field of the list. */
  search(): void {
    this.held = this.pointed = undefined;
    this.isMeant = true;
    this.mark();
  }

  /** There may be other options now, or the answer to what was typed. Who has scrolled on is not taken back. */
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

  /** A choice, also one by the mouse, ends what was typed before it. */
  chosen(): void {
    this.word = '';
    this.held = undefined;
    this.isMeant = false;
  }

  /** The pointer marks what it moves to, not what is moved under it. */
  watch(panel: HTMLElement): void {
    this.panel = panel;
    panel.addEventListener('mouseover', stay, { capture: true });
    panel.addEventListener('mousemove', this.point);
    panel.addEventListener('mouseleave', this.pass);
    // On the window, it comes before the list closes by itself.
    addEventListener('mousedown', this.leave, { capture: true });
  }

  /** A press beside a short list takes what its letters have marked, as in a list of the browser's own. */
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

  /** The way to the next field may lead over the list: what was meant before is marked again. */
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

  /** What is listed answers an older text, also where an arrow has gone to it. */
  private get isAwaited(): boolean {
    return !!this.text && !this.has.answer();
  }

  /**
   * The chosen entry stays where no other is nearer. With several choices another one is sought, unless the whole name was
   * typed. Hosts keep the chosen entries among their answers, also where nothing in them was found.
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
    // Browsers that fill in an address press a key without a name.
    if (!event.key) return;
    // By a letter the list itself would take an entry, also with Ctrl, and at the button that empties the field.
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
    // One too many, while a text is corrected, would empty the field.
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

  /** The mark is more than where the list begins. */
  private get isAimed(): boolean {
    return !!(this.text || this.held || this.pointed);
  }

  /** Takes what is marked. A list that was only opened closes as it was. */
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

  /** The next stop may be a field that comes with the choice. Where that leads to a new step, its start is the next stop. */
  private tab(event: Event): void {
    this.takeMeant();
    this.draw();
    if (![event.target, document.body].includes(document.activeElement)) event.preventDefault();
  }

  private takeMeant(): void {
    const { markedItem } = this.list.itemsList;
    // What was typed may be deleted again.
    const isMeant = this.isMeant && this.isAimed && !this.isAwaited;
    if (isMeant && markedItem && !markedItem.selected) this.list.select(markedItem);
  }

  private show(): void {
    this.list.detectChanges();
    const { markedItem } = this.list.itemsList;
    if (markedItem) this.list.dropdownPanel()?.scrollTo(markedItem);
  }
}

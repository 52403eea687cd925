/*
 * Holds a plain-text note in which colleagues' names become chips. The contenteditable element has
 * the only copy of the text: the text, ids and names are read from its DOM on request. Typing runs
 * `noteInputChanged`, which opens the list at a trailing @, narrows it or ends the mention, and
 * choosing a colleague swaps the typed part for a chip. Changes made by code fire no input event,
 * so those methods emit `textChange` themselves or dispatch the event.
 */
import {
  Component,
  ElementRef,
  afterRenderEffect,
  computed,
  inject,
  input,
  output,
  signal,
  viewChild,
} from '@angular/core';

import type { Operator } from '@app/domain/people/admin.state';
import { Unsaved } from '@brio/unsaved';
import { Colleagues, nameOf } from './colleagues';
import { mentionClasses } from './note-text.component';

/**
 * Shared by all editors, so that each gets its own element ids for the ARIA references.
 */
let count = 0;

/**
 * A growing text field. An @ at the end offers colleagues to mention: more letters narrow the list, and a space or removing the @
 * closes it.
 */
@Component({
  selector: 'app-mention-editor',
  host: { class: 'relative block' },
  template: `
    <div
      #editor
      role="textbox"
      tabindex="0"
      aria-multiline="true"
      aria-autocomplete="list"
      aria-haspopup="listbox"
      contenteditable="plaintext-only"
      class="min-h-control w-full rounded-md border border-line-strong bg-raised px-3 py-[calc((var(--spacing-control)-1lh)/2-1px)] wrap-anywhere whitespace-pre-wrap empty:before:text-ink-faint empty:before:content-[attr(data-prompt)] hover:border-ink focus:outline-2 focus:-outline-offset-1 focus:outline-focus"
      [attr.aria-label]="label()"
      [attr.data-prompt]="prompt()"
      [attr.aria-controls]="mention() ? id : null"
      [attr.aria-activedescendant]="mention() && suggestions()[activeIndex()] ? id + '-' + activeIndex() : null"
      (input)="noteInputChanged()"
      (keydown)="onKeydown($event)"
      (blur)="closeList()"
    ></div>
    @if (mention()) {
      <ul
        #list
        role="listbox"
        aria-label="Colleagues"
        class="br-opened absolute top-full left-0 z-10 max-h-[min(14rem,calc(100dvh-5.5rem))]! w-64 max-w-full p-1.5"
        [id]="id"
      >
        @for (colleague of suggestions(); track colleague.id; let index = $index) {
          <li
            role="option"
            class="br-option cursor-pointer py-2 hover:bg-sunken"
            [id]="id + '-' + index"
            [attr.data-active]="index === activeIndex()"
            [attr.aria-selected]="index === activeIndex()"
            (mousedown)="$event.preventDefault(); mentionUsereSelected(colleague)"
          >
            {{ nameOf(colleague) }}
          </li>
        } @empty {
          <li role="option" aria-disabled="true" aria-selected="false" class="br-option py-2 text-ink-soft">
            {{ colleagues.loading() ? 'Loading colleagues' : 'Nobody with this name' }}
          </li>
        }
      </ul>
    }
  `,
})
export class MentionEditorComponent {
  readonly label = input.required<string>();
  readonly prompt = input('');
  /** Whether the text is being sent, in which case it doesn't count as unsaved. */
  readonly sending = input(false);
  /** Emits the text after each change. */
  readonly textChange = output<string>();

  protected readonly colleagues = inject(Colleagues);
  protected readonly nameOf = nameOf;
  protected readonly id = `mentions-${++count}`;
  private readonly editor = viewChild.required<ElementRef<HTMLElement>>('editor');
  private readonly list = viewChild<ElementRef<HTMLElement>>('list');
  /** Position of the @ that opened the list. */
  private atPosition?: number;
  /**
   * What follows the @, trimmed. When empty it matches every operator, so a lone @ lists them all.
   */
  private readonly mentionSearch = signal('');
  protected readonly mention = signal(false);
  protected readonly activeIndex = signal(0);
  /**
   * Also recomputed when the operators arrive, so a list opened during loading fills itself.
   */
  protected readonly suggestions = computed(() => this.colleagues.matching(this.mentionSearch()));

  constructor() {
    // Tracked here, as the surrounding panel counts as saved once something else in it is.
    Unsaved.register(() => !!this.text() && !this.sending());
    // Runs after rendering because the list and its entries must be in the DOM before they can be
    // scrolled to.
    afterRenderEffect(() => {
      const list = this.list()?.nativeElement;
      // Without suggestions the only child is the message about it, at index 0.
      const entry = list?.children[this.suggestions().length ? this.activeIndex() : 0];
      for (const part of [list, entry]) part?.scrollIntoView({ block: 'nearest' });
    });
  }

  /** The text, with mentions as @ and first name. */
  text(): string {
    return this.editor().nativeElement.textContent ?? '';
  }

  /** Ids of the mentioned colleagues, in order. */
  getAllNotifiedUsersInNote(): number[] {
    // Read from the chips, so deleting a chip also drops its id. A colleague mentioned twice is
    // listed twice.
    return this.mentionElements().map(({ dataset }) => Number(dataset['id']));
  }

  /** First names of the mentioned colleagues, as they appear in the text. */
  mentionedNames(): string[] {
    return [...new Set(this.mentionElements().map(({ textContent }) => textContent!.slice(1)))];
  }

  /** The text and mentions as DOM nodes. */
  content(): Node[] {
    // The nodes themselves, not copies. They are put in an array because `childNodes` changes as
    // nodes move.
    return [...this.editor().nativeElement.childNodes];
  }

  /** Continues with what was typed in another field. */
  resume(content: Node[]): void {
    const editor = this.editor().nativeElement;
    // Moves the nodes, so they leave the field they were typed in.
    editor.replaceChildren(...content);
    // Runs `noteInputChanged`, which emits the text and reopens the list if it ends with an @.
    editor.dispatchEvent(new Event('input', { bubbles: true }));
  }

  clear(): void {
    this.editor().nativeElement.replaceChildren();
    this.endMention();
    this.textChange.emit('');
  }

  /** Removes the saved text, but keeps what was typed after it. */
  removeSaved(saved: string): void {
    if (this.text() === saved) return this.clear();
    // If the saved part itself was changed meanwhile, nothing can be cut off reliably, so the text
    // stays.
    if (!this.text().startsWith(saved)) return;
    const [editor, range] = [this.editor().nativeElement, document.createRange()];
    const texts = document.createTreeWalker(editor, NodeFilter.SHOW_TEXT);
    range.setStart(editor, 0);
    // Extends the range over text nodes until the saved length is used up. With 9 characters saved
    // and nodes of 4, 4 and 6, it takes 4, 4 and then only 1 of the last. The `startsWith` check
    // above guarantees enough nodes.
    for (let remaining = saved.length; remaining > 0;) {
      const text = texts.nextNode() as Text;
      range.setEnd(text, Math.min(remaining, text.length));
      remaining -= text.length;
    }
    range.deleteContents();
    this.textChange.emit(this.text());
  }

  focus(): void {
    this.editor().nativeElement.focus();
  }

  protected noteInputChanged(): void {
    if (this.text() === '\n') this.editor().nativeElement.replaceChildren();
    // An emptied field may keep a line break that nobody typed, and then shows no prompt.
    if (!this.text()) this.editor().nativeElement.replaceChildren();
    const text = this.text();
    this.textChange.emit(text);
    // The optional line break allows for one that the browser keeps at the end of the field.
    if (/@\n?$/.test(text)) {
      this.atPosition = text.lastIndexOf('@');
      this.mention.set(true);
      // Not awaited: the list shows that it is loading, and `load` handles its own failures.
      void this.colleagues.load();
    }
    if (this.atPosition === undefined) return;
    const typed = text.slice(this.atPosition + 1);
    if (text[this.atPosition] !== '@' || (/\s$/.test(typed) && !/@\n$/.test(text))) return this.endMention();
    this.mentionSearch.set(typed.trim());
    // A narrower list could be too short for the old index.
    this.activeIndex.set(0);
  }

  protected onKeydown(event: KeyboardEvent): void {
    if (!this.mention()) return;
    const { length } = this.suggestions();
    const step = { ArrowDown: 1, ArrowUp: -1 }[event.key];
    // Adding the length keeps the index from going negative: with 3 entries, up from 0 gives (0 -
    // 1 + 3) % 3 = 2.
    if (step && length) this.activeIndex.update((index) => (index + step + length) % length);
    else if (['Enter', 'Tab'].includes(event.key) && length)
      this.mentionUsereSelected(this.suggestions()[this.activeIndex()]);
    else if (event.key === 'Escape') this.endMention();
    else return;
    // Reached only if the list used the key. With no suggestions, Enter and Tab keep their normal
    // effect.
    event.preventDefault();
  }

  protected mentionUsereSelected({ id, firstName }: Operator): void {
    const editor = this.editor().nativeElement;
    this.cutAtLastSign(editor);
    const chip = document.createElement('span');
    chip.className = mentionClasses;
    // The browser then treats the chip as one unit, so a name can't be half edited.
    chip.contentEditable = 'false';
    chip.dataset['id'] = `${id}`;
    chip.textContent = `@${firstName}`;
    // The no-break space gives the cursor a place outside the chip and separates the name from the
    // next word when the note is split for display.
    editor.append(chip, '\u00a0');
    this.endMention();
    editor.focus();
    getSelection()?.selectAllChildren(editor);
    getSelection()?.collapseToEnd();
    this.textChange.emit(this.text());
  }

  /**
   * Only hides the list. The position and search stay, but more letters don't show it again;
   * another @ at the end does.
   */
  protected closeList(): void {
    this.mention.set(false);
  }

  private mentionElements(): HTMLElement[] {
    // Finds chips by the first class in `mentionClasses`, so the two must change together.
    return [...this.editor().nativeElement.querySelectorAll<HTMLElement>('.mentionedUser')];
  }

  private endMention(): void {
    this.mention.set(false);
    this.mentionSearch.set('');
    this.atPosition = undefined;
  }

  /** Removes the last @ and everything after it. */
  private cutAtLastSign(editor: HTMLElement): void {
    for (const node of [...editor.childNodes].reverse()) {
      const text = node.nodeType === Node.TEXT_NODE ? node.textContent! : '';
      const atIndex = text.lastIndexOf('@');
      if (atIndex < 0) {
        node.remove();
        continue;
      }
      node.textContent = text.slice(0, atIndex);
      return;
    }
  }
}

import { Component, computed, input } from '@angular/core';

/** The classes of a mention, in the editor and in saved notes. */
export const mentionClasses =
  'mentionedUser rounded-full bg-brand-soft px-2 py-0.5 text-sm font-bold text-brand-strong';

/** Splits a note after each word. Pieces that start with @ are mentions. Because of its comma, "Hi, @Sam" has none. */
export function handleMentionedUser(text = ''): { text: string; isMention: boolean }[] {
  return text
    .split(/(?<=\w)\s/)
    .filter((piece) => piece.trim())
    .map((piece) => {
      const isMention = piece.startsWith('@');
      return { text: isMention ? piece.slice(1) : piece, isMention };
    });
}

/** A note's text with its mentions highlighted. */
@Component({
  selector: 'app-note-text',
  host: { class: 'wrap-anywhere' },
  template: `@for (piece of pieces(); track $index) {
    @if (piece.isMention) {
      <span [class]="mentionClasses">{{ piece.text }}</span>
    } @else {
      <span>{{ piece.text }}</span>
    }
    {{ ' ' }}
  }`,
})
export class NoteTextComponent {
  readonly text = input<string | undefined>('');
  protected readonly pieces = computed(() => handleMentionedUser(this.text()));
  protected readonly mentionClasses = mentionClasses;
}

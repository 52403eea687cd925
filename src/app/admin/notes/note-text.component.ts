import { Component, computed, input } from '@angular/core';

/** How a mention looks, in the editor and in what has been written. */
export const mentionLook = 'mentionedUser rounded-full bg-brand-soft px-2 py-0.5 text-sm font-bold text-brand-strong';

/** The text of a note in pieces: every word that begins with an at sign is a mention. */
export function handleMentionedUser(text = ''): { text: string; isMention: boolean }[] {
  return text
    .split(/(?<=\w)\s/)
    .filter((piece) => piece.trim())
    .map((piece) => {
      const isMention = piece.startsWith('@');
      return { text: isMention ? piece.slice(1) : piece, isMention };
    });
}

/** What an operator has written, with its mentions. */
@Component({
  selector: 'app-note-text',
  host: { class: 'wrap-anywhere' },
  template: `@for (piece of pieces(); track $index) {
    @if (piece.isMention) {
      <span [class]="look">{{ piece.text }}</span>
    } @else {
      <span>{{ piece.text }}</span>
    }
    {{ ' ' }}
  }`,
})
export class NoteTextComponent {
  readonly text = input<string | undefined>('');
  protected readonly pieces = computed(() => handleMentionedUser(this.text()));
  protected readonly look = mentionLook;
}

/*
 * Shows one note with its avatar, author, time, text and small icons for restricted visibility and
 * reminders. The note carries only the id of its author, so the name is looked up in `Colleagues`,
 * which is asked to load on construction. The title is left out when it is "Quick Note", the fixed
 * title that the quick note field gives its notes.
 */
import { Component, computed, inject, input } from '@angular/core';

import { NotificationTime } from '@app/domain/messages/notification-time.pipe';
import type { AdminNote } from '@app/domain/notes/notes.action';
import { BrioAvatarComponent } from '@brio/avatar.component';
import { BrioIconComponent } from '@brio/icon.component';
import { Colleagues } from './colleagues';
import { NoteTextComponent } from './note-text.component';

/** A note with its author and time. */
@Component({
  selector: 'app-written-note',
  imports: [BrioAvatarComponent, BrioIconComponent, NoteTextComponent, NotificationTime],
  host: { class: 'flex items-start gap-3 text-left' },
  template: `
    <br-avatar aria-hidden="true" size="sm" [avatars]="[author()]" />
    <span class="min-w-0 flex-1">
      <span class="flex flex-wrap items-center gap-x-2">
        <b>{{ author() }}</b>
        <span class="text-sm text-ink-soft">{{ note().createdAt | notificationTime }}</span>
        @if (note().settings?.showToAll === false) {
          <br-icon class="size-4! text-ink-soft" name="visibility_off" /><span class="sr-only"
            >Not shown to all colleagues</span
          >
        }
        @if (note().settings?.setReminder) {
          <br-icon class="size-4! text-ink-soft" name="schedule" /><span class="sr-only">With a reminder</span>
        }
      </span>
      @if (note().title && note().title !== 'Quick Note') {
        <b class="block">{{ note().title }}</b>
      }
      <app-note-text class="block" [text]="note().description" />
    </span>
  `,
})
export class WrittenNoteComponent {
  /**
   * Partial, so a note without settings or a title can be shown too. A missing `showToAll` gives
   * no icon, since the template tests for exactly `false`.
   */
  readonly note = input.required<Partial<AdminNote>>();

  private readonly colleagues = inject(Colleagues);
  /**
   * With `||`, an empty name falls back to "A colleague" just as a missing one does.
   */
  protected readonly author = computed(() => this.colleagues.nameOf(this.note().authorUserRecordId) || 'A colleague');

  constructor() {
    // Not awaited, so the note is drawn without waiting for the names.
    void this.colleagues.load();
  }
}

import { Component, inject, input } from '@angular/core';

import { NotificationTime } from '@app/domain/messages/notification-time.pipe';
import type { AdminNote } from '@app/domain/notes/notes.action';
import { NotesModalService } from '@app/domain/notes/notes.modal.service';
import { BrioIconComponent } from '@brio/icon.component';
import { Colleagues } from './colleagues';
import { NoteTextComponent } from './note-text.component';

/** One note in a list. A press opens it with its replies. */
@Component({
  selector: 'app-notes-card',
  imports: [BrioIconComponent, NoteTextComponent, NotificationTime],
  host: { class: 'block' },
  template: `
    <button
      type="button"
      class="w-full rounded-md px-3 py-2.5 text-left transition-colors duration-quick hover:bg-sunken/60"
      (click)="onClicked()"
    >
      <span class="flex items-center gap-2 text-xs text-ink-soft">
        <span class="truncate">{{ colleagues.nameOf(data().authorUserRecordId) || 'A colleague' }}</span>
        @if (data().settings?.showToAll === false) {
          <br-icon class="size-4!" name="visibility_off" /><span class="sr-only">Only you see it</span>
        }
        @if (data().settings?.setReminder) {
          <br-icon class="size-4!" name="schedule" /><span class="sr-only">With a reminder</span>
        }
        <span class="ml-auto whitespace-nowrap">{{ data().createdAt | notificationTime }}</span>
      </span>
      <app-note-text class="mt-0.5 block" [text]="data().description" />
    </button>
  `,
})
export class NotesCardComponent {
  readonly data = input.required<AdminNote>();
  /** The kind of record that the list is of. */
  readonly entity = input.required<string>();

  protected readonly colleagues = inject(Colleagues);
  private readonly panels = inject(NotesModalService);

  constructor() {
    void this.colleagues.load();
  }

  onClicked(): void {
    const note = this.data();
    this.panels.showNotesPopup(this.entity(), `${note.entityId}`, true, note, note.entityReference);
  }
}

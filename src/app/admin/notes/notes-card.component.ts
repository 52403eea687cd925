import { Component, inject, input } from '@angular/core';

import type { AdminNote } from '@app/domain/notes/notes.action';
import { NotesModalService } from '@app/domain/notes/notes.modal.service';
import { WrittenNoteComponent } from './written-note.component';

/** A note in a list. Clicking it opens the note with its replies. */
@Component({
  selector: 'app-notes-card',
  imports: [WrittenNoteComponent],
  host: { class: 'block' },
  template: `
    <button
      type="button"
      class="w-full rounded-md px-3 py-2.5 transition-colors duration-quick hover:bg-sunken/60"
      (click)="onClicked()"
    >
      <app-written-note [note]="data()" />
    </button>
  `,
})
export class NotesCardComponent {
  readonly data = input.required<AdminNote>();
  /** The type of record that the notes are about. */
  readonly entity = input.required<string>();

  private readonly panels = inject(NotesModalService);

  onClicked(): void {
    const note = this.data();
    this.panels.showNotesPopup(this.entity(), `${note.entityId}`, true, note, note.entityReference);
  }
}

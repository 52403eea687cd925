/*
 * Packs a note and its record into the inputs of a shared panel, and keeps the handle of the one
 * opened last.
 */
import { Service, inject } from '@angular/core';

import type { AdminNote } from './notes.action';
import type { PanelHandle } from '@brio/panel.service';
import { SharedPanels } from '@app/core/panels/shared.panels';

/** Opens the panel for an operator's note about any record. */
@Service()
export class NotesModalService {
  bsModalRef?: PanelHandle;
  private readonly panels = inject(SharedPanels);

  showNotesPopup(entity: string, entityId: string, edit: boolean, notes?: AdminNote, entityReference?: string): void {
    // The note itself is passed only for editing; otherwise the panel gets just its id.
    const inputs = { entity, entityId, edit, entityReference, noteId: notes?.id, ...(edit ? { notes } : {}) };
    this.bsModalRef = this.panels.open('AddNotesModalComponent', { inputs });
  }
}

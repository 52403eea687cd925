/*
 * Lists the notes that the signed-in user may see, or a short text if there are none. Notes and
 * user both come from the store, so the list updates itself when either changes, and nothing is
 * requested here.
 */
import { Component, computed, inject, input } from '@angular/core';
import { Store } from '@ngrx/store';

import { getUserProfileData } from '@app/core/session/session.selector';
import { getAdmin } from '@app/domain/people/admin.state';
import { BrioStateComponent } from '@brio/state.component';
import { NotesCardComponent } from '@app/admin/notes/notes-card.component';

/** The notes on the current client, loaded by the host. Notes that aren't shared are visible only to their author. */
@Component({
  selector: 'app-notes',
  imports: [BrioStateComponent, NotesCardComponent],
  host: { class: 'block' },
  template: `
    <ul class="-mx-3">
      @for (note of filteredNotes(); track note.id) {
        <li><app-notes-card [data]="note" [entity]="entity()" /></li>
      }
    </ul>
    @if (!filteredNotes().length) {
      <br-state
        icon="sticky_note_2"
        heading="No notes yet"
        [filtered]="false"
        text="Notes for colleagues appear here."
      />
    }
  `,
})
export class NotesComponent {
  readonly entity = input.required<string>();

  private readonly store = inject(Store);
  private readonly admin = this.store.selectSignal(getAdmin);
  private readonly user = this.store.selectSignal(getUserProfileData);
  /**
   * A note needs showActionSettings in any case, even for its author, and one without settings is
   * left out. After that, showToAll or a matching author is enough: a note by user 7 with
   * showToAll off appears for user 7 but not for user 8.
   */
  readonly filteredNotes = computed(() =>
    this.admin().notes.filter(
      ({ settings, authorUserRecordId }) =>
        settings?.showActionSettings && (settings.showToAll || authorUserRecordId === this.user()?.id),
    ),
  );
}

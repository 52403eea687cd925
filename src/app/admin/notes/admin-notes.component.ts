/*
 * Lists a record's notes and hides private ones from users they aren't meant for. The inputs are
 * passed to a layer of the notes list, which does the loading, and its items are filtered against
 * the logged-in user before display. The total still counts hidden notes, which lets the template
 * tell a record without notes from one whose notes are all private.
 */
import { Component, DestroyRef, booleanAttribute, computed, effect, inject, input, untracked } from '@angular/core';
import { Store } from '@ngrx/store';

import { ListPagesComponent } from '@app/core/lists/list-pages.component';
import { getUserProfileData } from '@app/core/session/session.selector';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { AdminNotesService } from './admin-notes.service';
import { NotesCardComponent } from './notes-card.component';

/** Operators' notes on a record. Private notes are only shown to their author and the colleagues they mention. */
@Component({
  selector: 'app-admin-notes',
  imports: [BrioButtonComponent, BrioSkeletonComponent, BrioStateComponent, ListPagesComponent, NotesCardComponent],
  host: { class: 'block' },
  template: `
    @if (list.failure(); as text) {
      <br-state kind="failed" heading="The notes did not load" [text]="text" (action)="list.refresh()" />
    } @else {
      <ul class="-mx-3">
        @for (note of visibleNotes(); track note.id) {
          <li><app-notes-card [data]="note" [entity]="entity()" /></li>
        }
      </ul>
      @if (!visibleNotes().length) {
        @if (list.loading()) {
          <br-skeleton rows="3" />
        } @else {
          @let isEmpty = !list.total();
          <br-state
            icon="sticky_note_2"
            [heading]="isEmpty ? 'No notes yet' : 'No notes for you'"
            [filtered]="false"
            [text]="isEmpty ? 'Notes for colleagues appear here.' : 'The notes here are private.'"
          />
        }
      }
      @if (!showPrevious()) {
        <app-list-pages class="mt-4" label="notes" [minPageSize]="5" [list]="list" />
      } @else if (list.page() * list.pageSize() < list.total()) {
        <br-button
          class="mt-3"
          variant="secondary"
          label="Show earlier notes"
          [busy]="list.loading()"
          (onClick)="list.loadEarlierNotes(list.page() + 1)"
        />
      }
    }
  `,
})
export class AdminNotesComponent {
  readonly entity = input.required<string>();
  readonly entityId = input.required<number | string | undefined>();
  readonly mode = input<string>();
  /** Includes the notes of earlier records, in a growing list instead of pages. */
  readonly showPrevious = input(false, { transform: booleanAttribute });

  /**
   * The template reads paging straight from this list. With `showPrevious`, at page 2 of 10 notes
   * each and a total of 25, 20 is below 25 and the button loads page 3. Then 30 is no longer below
   * 25, and the button disappears.
   */
  protected readonly list = inject(AdminNotesService);
  private readonly viewer = inject(Store).selectSignal(getUserProfileData);
  /**
   * Only an explicit false makes a note private; missing settings leave it visible. For a private
   * note by user 4 that mentions user 7, the list is [4, 7], so user 7 sees it and user 9 doesn't.
   * A null `tagUserIds` counts as no mentions.
   */
  protected readonly visibleNotes = computed(() =>
    this.list
      .items()
      .filter(
        ({ settings, authorUserRecordId, tagUserIds }) =>
          settings?.showToAll !== false || [authorUserRecordId, ...(tagUserIds ?? [])].includes(this.viewer()?.id),
      ),
  );

  constructor() {
    // Leaving the layer on destruction matters because the list is shared with the notes panel,
    // which adds new notes to it.
    const layer = this.list.addLayer();
    inject(DestroyRef).onDestroy(() => layer.leave());
    effect(() => {
      // All four inputs are read up front, so a change to any of them shows the list anew, even
      // one made while the id was still missing.
      const [entityName, entityId, mode, showPrevious] = [
        this.entity(),
        this.entityId(),
        this.mode(),
        this.showPrevious(),
      ];
      // Until the record has an id, nothing is requested. `untracked` keeps signals read inside
      // `show` from becoming triggers of this effect.
      if (entityId) untracked(() => layer.show({ entityName, entityId, mode, showPrevious }));
    });
  }
}

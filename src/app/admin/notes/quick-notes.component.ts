/*
 * Lets a colleague write a note on one record, mention others in it and choose whether all
 * colleagues can see it. The text lives in the editor child, and `hasText`, `readers` and
 * `noteReadAction` hold what the controls below it show. Submitting reads the editor, sends the
 * note through `saving`, adds the result to the shown list and then tells the mentioned
 * colleagues. When a `HalfTypedNote` is provided, unfinished text is handed to it on destruction
 * and taken back after the next first render for the same record.
 */
import {
  Component,
  DestroyRef,
  afterNextRender,
  effect,
  inject,
  input,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { Store } from '@ngrx/store';

import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { fetchAllRows } from '@app/core/requests/responses';
import { messageOf } from '@app/core/requests/failure';
import { onceOnly } from '@app/core/requests/once.only';
import { getUserProfileData } from '@app/core/session/session.selector';
import { NotesService } from '@app/domain/notes/notes.service';
import { AdminService } from '@app/domain/people/admin.service';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioCheckboxComponent } from '@brio/checkbox.component';
import { AdminNotesService } from './admin-notes.service';
import { HalfTypedNote } from './half.typed.note';
import { MentionEditorComponent } from './mention-editor.component';
import { asResponse, newNoteSettings } from './new.note.settings';

/** A field for a short note, beside the notes on a record. */
@Component({
  selector: 'app-quick-notes',
  imports: [BrioButtonComponent, BrioCheckboxComponent, MentionEditorComponent],
  host: { class: 'block' },
  template: `
    <app-mention-editor
      label="New note"
      prompt="Write a note. @ mentions a colleague."
      [sending]="saving.busy()"
      (textChange)="hasText.set(!!$event); updateReaders()"
    />
    @if (hasText()) {
      <div class="mt-3 flex flex-wrap items-center gap-3">
        <br-checkbox
          class="mr-auto"
          [label]="'Only ' + readers() + ' see it'"
          [checked]="!noteReadAction()"
          (checkedChange)="noteReadAction.set(!$event)"
        />
        <br-button variant="quiet" label="Cancel" [disabled]="saving.busy()" (onClick)="cancel()" />
        <br-button variant="secondary" label="Add note" [busy]="saving.busy()" (onClick)="onSubmit()" />
      </div>
    }
  `,
})
export class QuickNotesComponent {
  /** The record that the note is about. */
  readonly entity = input.required<string>();
  readonly entityId = input.required<number | string>();
  /**
   * Sent along with the note but left out of `recordKey()` and the action key, which go by entity
   * and id.
   */
  readonly entityReference = input<string>();

  private readonly notes = inject(NotesService);
  private readonly list = inject(AdminNotesService);
  private readonly admin = inject(AdminService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private readonly loggedInUser = inject(Store).selectSignal(getUserProfileData);
  /**
   * Can be read only once the view exists, so code that runs during construction has to wait for
   * the first render.
   */
  private readonly editor = viewChild.required(MentionEditorComponent);
  protected readonly saving = onceOnly();
  /**
   * Follows the editor's `textChange` in the template and decides whether the checkbox and buttons
   * are shown.
   */
  protected readonly hasText = signal(false);
  /** Who a private note is for: the mentioned colleagues, who are notified, and the author. */
  protected readonly readers = signal('I');
  /** Whether all colleagues can see the note. Reset once the note is saved or cancelled. */
  protected readonly noteReadAction = signal(true);

  constructor() {
    // Runs when the record changes. `untracked` matters: if `hasText` were a dependency, the first
    // typed character would rerun the effect and clear the field. The first run comes before the
    // draft is put back below, so it doesn't wipe it.
    effect(() => {
      this.entity();
      this.entityId();
      // A draft about one client mustn't be saved for the next.
      untracked(() => this.hasText() && this.cancel());
    });
    // Optional, so where nothing provides it the field still works, but drafts are neither kept
    // nor restored.
    const halfTyped = inject(HalfTypedNote, { optional: true });
    if (!halfTyped) return;
    // The editor is a required view child, and reading it before the first render would throw.
    afterNextRender(() => {
      const draft = halfTyped.take(this.recordKey());
      if (!draft) return;
      this.editor().resume(draft.content);
      this.noteReadAction.set(draft.isForAll);
    });
    inject(DestroyRef).onDestroy(() => {
      // Text that is being sent isn't kept as a draft, otherwise it would come back as unfinished
      // although it may have been saved.
      if (this.hasText() && !this.saving.busy())
        halfTyped.keep(this.recordKey(), this.editor().content(), this.noteReadAction());
    });
  }

  async onSubmit(): Promise<void> {
    // Text, mentions and record are read before the first `await`, because the user can type on or
    // move to another record while the note is being sent. Blank text stops here with a warning,
    // before the loader is touched.
    const description = this.editor().text();
    if (!description) return this.toaster.warning('Note cannot be empty.');
    const userIds = this.editor().getAllNotifiedUsersInNote();
    const authorUserRecordId = this.loggedInUser()!.id;
    const [entity, entityId, entityReference] = [this.entity(), this.entityId(), this.entityReference()];
    // The author is tagged but not notified. With mentions 7 and 9 and author 3, `tagUserIds` is
    // [7, 9, 3], while the notification below goes to [7, 9].
    const note = {
      authorUserRecordId,
      title: 'Quick Note',
      description,
      entity,
      entityId,
      entityReference,
      tagUserIds: [...userIds, authorUserRecordId],
      settings: { ...newNoteSettings(), showToAll: this.noteReadAction() },
    };
    this.loader.setBusy();
    try {
      const { notes } = await this.saving.run({
        actionKey: ['add a note', entity, entityId, description],
        send: () => this.notes.add(note),
        // Looks through the notes already on this record for ones with exactly the same text, and
        // gives them the shape of a response to `add`, so the code after `run` can treat both
        // alike.
        existing: async () => {
          const existingNotes = await fetchAllRows((page) => this.notes.getNotes(entity, entityId, page));
          return existingNotes.filter((existing) => existing.description === description).map(asResponse);
        },
        sent: note,
        message: 'Your note was added.',
      });
      this.list.add(notes);
      // The note is already saved by now, so a failed notification must not look like a failed
      // save. The empty handler also stops RxJS from reporting it as an uncaught error.
      this.admin.notifyMentionedUser({ userIds, noteId: notes.id }).subscribe({ error: () => undefined });
      // The editor now belongs to another record, so its text and visibility are left alone. The
      // `finally` block still runs on this return.
      if (entityId !== this.entityId()) return;
      this.editor().removeSaved(description);
      // If text remains after the saved part is removed, it is a new note in progress and keeps
      // its visibility choice.
      if (!this.hasText()) this.noteReadAction.set(true);
    } catch (failure) {
      this.toaster.error(messageOf(failure));
    } finally {
      this.loader.unsetBusy();
    }
  }

  protected updateReaders(): void {
    this.readers.set(new Intl.ListFormat('en').format([...this.editor().mentionedNames(), 'I']));
  }

  cancel(): void {
    this.editor().clear();
    this.noteReadAction.set(true);
  }

  /**
   * Joins both parts, as the same id can occur under different entities: `company 42` is not `user
   * 42`. Drafts must be kept and taken under the same key.
   */
  private recordKey(): string {
    return `${this.entity()} ${this.entityId()}`;
  }
}

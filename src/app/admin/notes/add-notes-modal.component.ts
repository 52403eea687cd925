/*
 * Runs the panel in which a note is written, read, changed, answered and deleted. The form's
 * signals are separate from `note`, the last known stored version, so edits can be compared,
 * merged or dropped. Writes go through `onceOnly` runners or a fresh read first, since a request
 * may be repeated and colleagues may work on the same note. Results are then dispatched to the
 * store, from which the replies are also read. Failures end up in a toast or, for replies, in the
 * panel itself.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, OnInit, computed, inject, input, linkedSignal, signal, viewChild } from '@angular/core';
import { FormsModule, NgForm } from '@angular/forms';
import { Router } from '@angular/router';
import { Store } from '@ngrx/store';

import { FormatTimePipe } from '@app/core/format/format-time.pipe';
import { readDate } from '@app/core/format/read.date';
import { textAddedSince } from '@app/core/format/text.added.since';
import { mergeChanges } from '@app/core/helpers/changes';
import { isSameId } from '@app/core/lists/by.id';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { fetchAllRows, findRow } from '@app/core/requests/responses';
import { ConflictError, messageOf } from '@app/core/requests/failure';
import { onceOnly } from '@app/core/requests/once.only';
import { type Seen, ensureUnchanged } from '@app/core/requests/seen';
import { getUserProfileData } from '@app/core/session/session.selector';
import { type AdminNote, type AdminNoteSettings, activeThread } from '@app/domain/notes/notes.action';
import { NotesService } from '@app/domain/notes/notes.service';
import { AddNotes, DeleteNotes, UpdateNotes } from '@app/domain/people/admin.action';
import { AdminService } from '@app/domain/people/admin.service';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioButtonDirective } from '@brio/button.directive';
import { BrioConfirmationComponent } from '@brio/confirmation.component';
import { BrioIconComponent } from '@brio/icon.component';
import { BrioInputComponent } from '@brio/input.component';
import { now } from '@brio/now';
import { BrioPanelComponent } from '@brio/panel.component';
import { PanelService } from '@brio/panel.service';
import { BrioStateComponent } from '@brio/state.component';
import { BrioTextareaComponent } from '@brio/textarea.component';
import { AdminNotesService } from './admin-notes.service';
import { Colleagues } from './colleagues';
import { MentionEditorComponent } from './mention-editor.component';
import { asResponse, newNoteSettings } from './new.note.settings';
import { getActiveThreadReplies } from './notes.feature';
import { NotesSettingsComponent } from './notes-settings.component';
import { WrittenNoteComponent } from './written-note.component';

/**
 * Yields milliseconds, because two `Date` objects for the same moment aren't equal under `===`.
 * Missing settings and a missing date are both read as null.
 */
const reminderTimeOf = (settings?: AdminNoteSettings | null) => readDate(settings?.reminderDate ?? null).getTime();

/** A note with its replies and actions, or the form for a new note on a record. */
@Component({
  selector: 'app-add-notes-modal',
  imports: [
    BrioButtonComponent,
    BrioButtonDirective,
    BrioIconComponent,
    BrioInputComponent,
    BrioPanelComponent,
    BrioStateComponent,
    BrioTextareaComponent,
    FormatTimePipe,
    FormsModule,
    MentionEditorComponent,
    NotesSettingsComponent,
    WrittenNoteComponent,
  ],
  templateUrl: './add-notes-modal.component.html',
})
export class AddNotesModalComponent implements OnInit {
  /** Whether an existing note is shown, instead of the form for a new one. */
  readonly edit = input(false);
  readonly entity = input.required<string>();
  readonly entityId = input.required<string>();
  readonly entityReference = input<string>();
  readonly noteId = input<number>();
  readonly notes = input<AdminNote>();

  private readonly panel = inject(DialogRef);
  private readonly router = inject(Router);
  private readonly store = inject(Store);
  private readonly service = inject(NotesService);
  private readonly list = inject(AdminNotesService);
  private readonly colleagues = inject(Colleagues);
  private readonly admin = inject(AdminService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private readonly panels = inject(PanelService);
  protected readonly loggedInUser = this.store.selectSignal(getUserProfileData);
  protected readonly saving = onceOnly();
  protected readonly replying = onceOnly();
  protected readonly deleting = onceOnly();

  protected readonly viewMode = computed(() => this.edit());
  /** The stored note, or the initial values of a new one. */
  protected readonly note = linkedSignal<AdminNote | Omit<AdminNote, 'id'>>(
    () =>
      this.notes() ?? {
        title: '',
        description: '',
        settings: newNoteSettings(),
        entity: this.entity(),
        entityId: this.entityId(),
        entityReference: this.entityReference(),
      },
  );
  /**
   * Starts as the opposite of `edit`: a new note opens in the form, an existing one in reading
   * view. It can be set by hand until `edit` changes.
   */
  protected readonly editing = linkedSignal(() => !this.edit());
  /**
   * Set only after a successful save, just before the panel closes.
   */
  protected readonly isDone = signal(false);
  /** The saved note, if an unfinished reply keeps the panel open. */
  protected readonly saved = signal<object | undefined>(undefined);
  /** The values in the form. */
  protected readonly title = signal('');
  protected readonly description = signal('');
  protected readonly settings = signal<AdminNoteSettings>(newNoteSettings());
  private readonly form = viewChild(NgForm);

  private readonly thread = this.store.selectSignal(getActiveThreadReplies);
  /**
   * The thread in the store is shared, so replies to any other note are filtered out.
   */
  protected readonly replies = computed(() =>
    this.thread().filter(({ parentNoteId }) => isSameId(parentNoteId, this.noteId())),
  );
  protected readonly repliesLoading = signal(false);
  protected readonly repliesFailure = signal('');
  protected readonly showReadAction = signal(false);
  private readonly replyEditor = viewChild(MentionEditorComponent);

  private readonly isOnClient = computed(() => this.entity() === 'user');
  /**
   * Follows `note`, so it is evaluated again when a newer version of the note is put there.
   */
  private readonly isAuthor = computed(() => this.note().authorUserRecordId === this.loggedInUser()?.id);
  private readonly permissions = inject(AppDataService);
  private readonly canWrite = this.permissions.checkIfPermissionExist(CorePermission.writeOnboardingNotes);
  private readonly canSeeClients = this.permissions.checkIfPermissionExist(CorePermission.showOnboarding);
  /** Mentioned colleagues can read a private note, but its settings may still say that all of them can change it. */
  private readonly isColleaguesPrivateNote = computed(
    () => this.note().settings?.showToAll === false && !this.isAuthor(),
  );
  /**
   * Three conditions must hold. Write permission matters only for notes on clients; the user must
   * be the author or the note open to edits by all; and it must not be a colleague's private note.
   * With `allowEditToAll` set but `showToAll` false, a mentioned colleague therefore gets no
   * button.
   */
  protected readonly showEditButton = computed(
    () =>
      (this.canWrite || !this.isOnClient()) &&
      (!!this.note().settings?.allowEditToAll || this.isAuthor()) &&
      !this.isColleaguesPrivateNote(),
  );
  /**
   * Deletion is narrower than editing: whoever can't edit can't delete, a reminder blocks it even
   * for the author, and others also need `allowDeleteToAll`.
   */
  protected readonly showDeleteButton = computed(() => {
    const { setReminder, allowDeleteToAll } = this.note().settings ?? {};
    return this.showEditButton() && !setReminder && (this.isAuthor() || !!allowDeleteToAll);
  });
  protected readonly showGoToButton = computed(
    () =>
      this.canSeeClients &&
      this.isOnClient() &&
      !!this.note().entityReference &&
      this.router.url.includes('/admin/dashboard'),
  );

  /**
   * Inputs aren't bound yet in the constructor, so the note can first be read here. A new note has
   * no thread to open.
   */
  ngOnInit(): void {
    if (!this.edit()) return;
    // The thread is made active before its replies are requested, since `replies` reads the active
    // thread from the store.
    this.store.dispatch(activeThread({ note: this.note() as AdminNote }));
    void this.getReplies();
  }

  protected startEditing(): void {
    const { title = '', description = '', settings } = this.note();
    this.title.set(title);
    this.description.set(description);
    // The defaults come first, so stored settings win and keys missing from an older note still
    // have a value.
    this.settings.set({ ...newNoteSettings(), ...settings });
    this.editing.set(true);
  }

  /**
   * Typed text needn't be reset here, because `startEditing` copies the stored values into the
   * form again.
   */
  protected stopEditing(): void {
    if (this.viewMode()) this.editing.set(false);
    else this.close();
  }

  async submit(): Promise<void> {
    if (this.form()?.invalid) return;
    // The values are captured before the first await, so that later typing can be told apart from
    // what was sent.
    const [title, description, settings] = [this.title(), this.description(), this.settings()];
    // This returns before the loader is set busy, so there is nothing to undo.
    if (this.hasPastReminder(settings)) return this.toaster.error('Reminder time has already past.');
    // Spreading `note` first keeps the fields the form doesn't show, such as the id, the author
    // and the record.
    const note = { ...this.note(), title, description, settings };
    this.loader.setBusy();
    try {
      const stored = await (this.viewMode() ? this.update(note as AdminNote) : this.add(note));
      // The user can go on typing during the request. If the title or description now differs from
      // what was sent, closing would lose that text, so the panel stays open.
      if (this.title() !== title || this.description() !== description) return this.continueEditing(note);
      // Only `update` returns a note. After `add` the value is undefined, and the panel closes.
      if (stored && this.showReadAction()) return this.backToReply(stored);
      this.isDone.set(true);
      this.close();
    } catch (failure) {
      this.toaster.warning(messageOf(failure));
    } finally {
      // Runs after the early returns above as well, so the loader is released on every path out of
      // the try block.
      this.loader.unsetBusy();
    }
  }

  /** Text typed while the note was being saved becomes the next edit, or the next note. */
  private continueEditing(saved: AdminNote | Omit<AdminNote, 'id'>): void {
    // The saved version becomes the new basis for comparison, so the next save doesn't count the
    // changes just stored as new ones. The form itself isn't touched.
    if (this.viewMode()) return this.note.set(saved);
    this.toaster.success('Your note was added.');
    // Only the text added after saving is kept, so the next note doesn't repeat the one just
    // stored.
    this.description.update((typed) => textAddedSince(`${saved.description}`, typed));
  }

  /** Keeps the panel open, so that an unfinished reply isn't lost. */
  private backToReply(note: AdminNote): void {
    // The form closes and the note shows its stored version, while the reply editor keeps its
    // content.
    this.note.set(note);
    this.saved.set(note);
    this.editing.set(false);
  }

  protected confirmDeletion(): void {
    this.panels.openDialog(async () => BrioConfirmationComponent, {
      inputs: {
        heading: 'Delete this note?',
        text: 'Its replies will be deleted too, for all colleagues.',
        confirmLabel: 'Delete note',
        cancelLabel: 'Keep note',
        danger: true,
        // An arrow function keeps `this` bound to the panel when the dialog calls it later.
        action: () => this.deleteNotes(),
      },
    });
  }

  /** A note with a reminder can't be deleted. */
  async deleteNotes(): Promise<void> {
    // The note is captured once, so the check, the request and the dispatch all concern the same
    // version, even if `recheck` replaces the signal's value in between.
    const note = this.note() as AdminNote;
    if (note.settings?.setReminder) return;
    this.loader.setBusy();
    try {
      const { message } = await this.deleting.run({
        record: ['note', note.id],
        // The id to delete reaches `send` through this check rather than directly from the note.
        check: () => this.recheck(note),
        send: (id) => this.service.delete({ id }),
        // If the note can no longer be found, the deletion counts as done, whoever did it. While
        // it is still there, undefined says that it isn't.
        resultIfDoneByAnyone: async () => ((await this.read(note)) ? undefined : { message: 'Note deleted' }),
        message: 'Note deleted',
      });
      this.store.dispatch(DeleteNotes(`${note.id}`));
      this.toaster.success(message);
      this.close();
    } catch (failure) {
      this.toaster.error(messageOf(failure));
      // If a colleague has changed the note, it stays open to be read.
      if (!(failure instanceof ConflictError)) this.close();
    } finally {
      this.loader.unsetBusy();
    }
  }

  /** Posts the reply and notifies the colleagues it mentions. */
  async onSubmit(): Promise<void> {
    const editor = this.replyEditor()!;
    // Text and mentions are read before any await, so both describe the same state of the editor.
    const description = editor.text();
    if (!description) return this.toaster.warning('Note cannot be empty.');
    const userIds = editor.getAllNotifiedUsersInNote();
    const parentNoteId = this.noteId()!;
    // A reply is an ordinary note with a fixed title and a `parentNoteId`. With nobody mentioned,
    // `tagUserIds` is null and not an empty list.
    const reply = {
      authorUserRecordId: this.loggedInUser()!.id,
      title: 'Quick Note',
      description,
      entity: this.entity(),
      entityId: this.entityId(),
      entityReference: this.entityReference(),
      parentNoteId,
      tagUserIds: userIds.length ? userIds : null,
      settings: newNoteSettings(),
    };
    this.loader.setBusy();
    try {
      const { notes } = await this.replying.run({
        actionKey: ['reply to a note', parentNoteId, description],
        send: () => this.service.add(reply),
        // Looks for replies with exactly the same text under this note, so that a repeated attempt
        // can be matched with one already stored.
        existing: async () => {
          const { notesData } = await this.service.getReplies(parentNoteId);
          return notesData.filter((other) => other.description === description).map(asResponse);
        },
        sent: reply,
        message: 'Your reply was posted.',
      });
      // The reply is already stored at this point, so a failed notification is ignored and doesn't
      // make the reply look unsent. Nothing waits for it.
      this.admin.notifyMentionedUser({ userIds, noteId: notes.id }).subscribe({ error: () => undefined });
      // Gets the posted text rather than the current one, since the user may have typed more
      // during the request.
      editor.removeSaved(description);
      // Not awaited: the loader is released without waiting for the replies, which have a loading
      // state of their own.
      void this.getReplies();
    } catch (failure) {
      this.toaster.error(messageOf(failure));
    } finally {
      this.loader.unsetBusy();
    }
  }

  cancel(): void {
    this.replyEditor()!.clear();
  }

  goToProfile(): void {
    // Leaving the page closes the panel, unless the user stays to finish a reply.
    void this.router.navigateByUrl(`/admin/users/business/${this.note().entityReference}`);
  }

  close(): void {
    this.panel.close();
  }

  /**
   * Catches its own failures and shows them in place of the replies, so callers may start it
   * without awaiting it. The old failure is cleared first, so a retry doesn't show it while
   * loading.
   */
  protected async getReplies(): Promise<void> {
    this.repliesFailure.set('');
    this.repliesLoading.set(true);
    try {
      await this.list.getReplies(this.noteId()!);
    } catch (failure) {
      this.repliesFailure.set(messageOf(failure));
    } finally {
      this.repliesLoading.set(false);
    }
  }

  /** Whether a new or changed reminder is in the past. An unchanged one may be. */
  private hasPastReminder(settings: AdminNoteSettings): boolean {
    // A new note has no saved reminder to compare with, so its reminder is always checked.
    const savedSettings = this.viewMode() ? this.note().settings : null;
    const isUntouched = !!savedSettings?.setReminder && reminderTimeOf(savedSettings) === reminderTimeOf(settings);
    // Take a reminder saved for 10:00 when it is now 12:00. Correcting only the title leaves the
    // times equal, so the note can be saved. Moving the reminder to 11:00 makes them differ, and
    // 11:00 is before now, so it is refused.
    return !!settings.setReminder && !isUntouched && reminderTimeOf(settings) < now();
  }

  /** Notes are saved as a whole, and a colleague may have changed another part. */
  private async update(note: AdminNote): Promise<AdminNote> {
    // Read before the first await, this is the version the user's edits started from.
    const shown = this.note() as AdminNote;
    const current = await this.read(shown);
    if (!current) {
      // The note is removed from the store too, so lists don't keep showing it. The error leaves
      // the panel open with the user's text, because `submit` closes it only on success.
      this.store.dispatch(DeleteNotes(`${shown.id}`));
      throw new ConflictError('note', 'A colleague has deleted this note. Copy your text, and add it as a new one.');
    }
    const tagUserIds = await this.colleagues.stillTagged(shown, note.description);
    // Three versions are needed: comparing `note` with `shown` gives the user's changes, and
    // comparing `current` with `shown` gives those of colleagues.
    const { notes } = await this.service.update(mergeChanges(current, shown, { ...note, tagUserIds }));
    this.store.dispatch(UpdateNotes(notes));
    return notes;
  }

  /**
   * Searches the pages of the record's notes for the id. Undefined means it wasn't found, which
   * callers treat as deleted, whereas a failed request rejects and must not be taken for that.
   */
  private read({ id, entity, entityId }: AdminNote): Promise<AdminNote | undefined> {
    return findRow(
      (page) => this.service.getNotes(`${entity}`, `${entityId}`, page),
      (note) => isSameId(note.id, id),
    );
  }

  /** Deleting a note deletes its replies too, so the user must have seen them all. */
  private recheck(note: AdminNote): Promise<Seen<number>> {
    return ensureUnchanged(note.id, {
      recordLabel: 'note',
      shown: { note, replies: this.replies() },
      read: async () => {
        // Note and replies are requested together, so neither waits for the other. If the note is
        // gone, the result is undefined whatever the replies are.
        const [current, { notesData }] = await Promise.all([this.read(note), this.service.getReplies(note.id)]);
        return current && { note: current, replies: notesData };
      },
      // Lists what counts as a change. Note "A" with text "B", no reminder and reply 7 "ok" gives
      // ["A", "B", false, [[7, "ok"]]]. A new reply or a reminder switched on alters this, but a
      // change to who may edit doesn't.
      dependsOn: ({ note: { title, description, settings }, replies }) => [
        ...[title, description, !!settings?.setReminder],
        replies.map((reply) => [reply.id, reply.description]),
      ],
      // Brings the panel up to date with what was read: a vanished note closes it, and a changed
      // one is put on display with its replies, so the user can read it before trying again.
      show: async (current) => {
        if (!current) {
          this.store.dispatch(DeleteNotes(`${note.id}`));
          return this.close();
        }
        this.note.set(current.note);
        this.store.dispatch(UpdateNotes(current.note));
        await this.getReplies();
      },
    });
  }

  private async add(draft: Omit<AdminNote, 'id'>): Promise<void> {
    // The author isn't part of the form's initial values, so it is filled in here from the
    // session.
    const note = { ...draft, authorUserRecordId: this.loggedInUser()!.id };
    const { description } = note;
    // The key combines record and text, and `existing` looks for the same text among all notes of
    // that record, so both identify an attempt in the same way.
    const { notes } = await this.saving.run({
      actionKey: ['add a note', this.entity(), this.entityId(), description],
      send: () => this.service.add(note),
      existing: async () => {
        const existingNotes = await fetchAllRows((page) => this.service.getNotes(this.entity(), this.entityId(), page));
        return existingNotes.filter((existing) => existing.description === description).map(asResponse);
      },
      sent: note,
      message: 'Your note was added.',
    });
    this.store.dispatch(AddNotes(notes));
    // The list service is told separately from the store, after the note has been stored, so a
    // failed save leaves neither with a note that doesn't exist.
    this.list.add(notes);
  }
}

import { Service, computed, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Actions, ofType } from '@ngrx/effects';
import { Store, provideState } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { isSameId } from '@app/core/lists/by.id';
import { LayeredList } from '@app/core/lists/layered.list';
import { ToasterService } from '@app/core/notices/toaster.service';
import { GENERIC_ERROR, messageOf } from '@app/core/requests/failure';
import { openSlices } from '@app/core/state/feature';
import { type AdminNote, activeThreadReplies } from '@app/domain/notes/notes.action';
import { NotesService } from '@app/domain/notes/notes.service';
import { DeleteNotes } from '@app/domain/people/admin.action';
import { addNote, adminNotesFeature, appendNotes, getItems, getNotesByList, setNotes } from './notes.feature';

/** The record whose notes are listed. */
export interface NotesSubject {
  entityName: string;
  entityId: number | string;
  /** With "transactions", `entityId` is also sent as the user's id. */
  mode?: string;
  showPrevious?: boolean;
}

/** Loads the notes of the record on screen, and the replies to the open note, into the store. */
@Service()
export class AdminNotesService extends LayeredList<AdminNote, NotesSubject> {
  private readonly notes = inject(NotesService);
  private readonly store = inject(Store);
  private readonly toaster = inject(ToasterService);
  private latestThreadRequest = 0;
  /** The name of this list in the store; `undefined` for the list of the record on screen. */
  protected readonly listName: string | undefined = undefined;
  private readonly mainNotes = this.store.selectSignal(getItems);
  private readonly notesByList = this.store.selectSignal(getNotesByList);
  readonly items = computed(() => (this.listName ? (this.notesByList()[this.listName] ?? []) : this.mainNotes()));

  constructor() {
    super();
    openSlices(provideState(adminNotesFeature));
    // Deleting a note changes the total, whichever list it was in.
    inject(Actions)
      .pipe(ofType(DeleteNotes), takeUntilDestroyed())
      .subscribe(() => void this.refresh());
  }

  /** Not used by any page yet. */
  setEntity(entityName: string, entityId: number | string): void {
    const { mode, showPrevious } = this.subject() ?? {};
    this.setSubject({ entityName, entityId, mode, showPrevious });
  }

  setMode(mode: string): void {
    if (this.subject()) this.setSubject({ ...this.subject()!, mode });
  }

  /** Not used by any page yet. */
  showPreviousNotes(showPrevious: boolean): void {
    if (this.subject()) this.setSubject({ ...this.subject()!, showPrevious });
  }

  setPage(page: number): Promise<void> {
    return this.show(page);
  }

  setPageSize(pageSize: number): Promise<void> {
    return this.show(1, pageSize);
  }

  /** Appends another page of notes. */
  loadEarlierNotes(page: number): Promise<void> {
    return this.appendPage(page);
  }

  /** Puts a new note first if its record is the one listed here. */
  add(note: AdminNote): void {
    const { entityName, entityId } = this.subject() ?? {};
    if (entityName !== note.entity || !isSameId(entityId, note.entityId)) return;
    this.store.dispatch(addNote({ note, list: this.listName }));
    this.total.update((total) => total + 1);
    this.markChanged();
  }

  transformParameters(): object {
    const { entityName, entityId, mode, showPrevious = false } = this.subject() ?? {};
    return {
      customPageSize: this.pageSize(),
      page: this.page(),
      listAll: false,
      searchQuery: '',
      entityName,
      entityId,
      showPrevious,
      userId: mode === 'transactions' ? entityId : undefined,
    };
  }

  // Notes of several recipients in one list

  /** Not used by any page yet. */
  async getBeneficiaryNotes(query: object): Promise<void> {
    const notes = await this.loadBeneficiaryNotes(query);
    this.store.dispatch(setNotes({ notes: notes ?? [] }));
  }

  /** Not used by any page yet. */
  async loadEarlierBeneficiayNotes(query: object): Promise<void> {
    const notes = await this.loadBeneficiaryNotes(query);
    if (notes) this.store.dispatch(appendNotes({ notes }));
  }

  /** Loads the replies to a note. Stale responses are dropped. */
  async getReplies(noteId: number): Promise<void> {
    const requestNumber = ++this.latestThreadRequest;
    const { notesData } = await this.notes.getReplies(noteId);
    if (requestNumber === this.latestThreadRequest)
      this.store.dispatch(activeThreadReplies({ notes: notesData ?? [] }));
  }

  protected request({ entityName, entityId }: NotesSubject) {
    return firstValueFrom(this.notes.getNotes(entityName, entityId, this.transformParameters()));
  }

  protected setItems(notes: AdminNote[]): void {
    this.store.dispatch(setNotes({ notes, list: this.listName }));
  }

  protected appendItems(notes: AdminNote[]): void {
    this.store.dispatch(appendNotes({ notes, list: this.listName }));
  }

  private async loadBeneficiaryNotes(query: object): Promise<AdminNote[] | undefined> {
    try {
      const { items, metadata } = await firstValueFrom(this.notes.getBeneficiaryNotes(query));
      this.total.set(metadata?.total ?? 0);
      return [...(items ?? [])];
    } catch (failure) {
      this.toaster.error(messageOf(failure, GENERIC_ERROR));
      return undefined;
    }
  }
}

let count = 0;

/** The notes of a record shown beside others, such as a payment's recipient or one of several clients. */
@Service({ autoProvided: false })
export class NotesBesideService extends AdminNotesService {
  protected override readonly listName = `${++count}`;
}

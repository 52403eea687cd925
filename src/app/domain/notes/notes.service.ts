import { Service } from '@angular/core';
import { Observable, firstValueFrom } from 'rxjs';

import type { AdminNote } from './notes.action';
import { environment } from '@env';
import type { Page } from '@app/core/requests/answers';
import { backEndClient } from '@app/core/requests/back.end.client';

/** The operators' notes on a client, an order, a request or a recipient, with their replies. */
@Service()
export class NotesService {
  private readonly api = backEndClient(`${environment.apiUrl}/admin`);

  add(note: Omit<AdminNote, 'id'>): Promise<{ notes: AdminNote }> {
    return firstValueFrom(this.api.post<{ notes: AdminNote }>('/notes/add', note));
  }

  update(note: AdminNote): Promise<{ notes: AdminNote }> {
    return firstValueFrom(this.api.patch<{ notes: AdminNote }>(`/notes/update/${note.id}`, note));
  }

  delete(note: AdminNote): Promise<{ message: string }> {
    return firstValueFrom(this.api.delete<{ message: string }>(`/notes/delete/${note.id}`));
  }

  getNotes(entityName: string, entityId: number | string, query: object = {}): Observable<Page<AdminNote>> {
    return this.api.list(`/notes/${entityName}/${entityId}`, query);
  }

  getReplies(noteId: number): Promise<{ notesData: AdminNote[] }> {
    return firstValueFrom(this.api.list<{ notesData: AdminNote[] }>(`/notes/getReplies/${noteId}`, {}, 'notesData'));
  }

  getBeneficiaryNotes(query: object): Observable<Page<AdminNote>> {
    return this.api.list('/beneficiaries/notes/', query);
  }
}

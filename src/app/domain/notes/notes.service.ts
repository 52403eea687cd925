/*
 * Turns each operation on notes into one back end request and keeps no state, so callers have to
 * update their own lists. Most methods return promises, which send the request at once. The two
 * paged lists return Observables instead, which leaves subscribing to the caller.
 */
import { Service } from '@angular/core';
import { Observable, firstValueFrom } from 'rxjs';

import type { AdminNote } from './notes.action';
import { environment } from '@env';
import type { Page } from '@app/core/requests/responses';
import { backEndClient } from '@app/core/requests/back.end.client';
import { agreedOperatorEndpoints } from '@app/core/requests/operator.endpoints';
import type { Seen } from '@app/core/requests/seen';
import { endpoint } from '@app/core/requests/endpoints';

/** Requests for operators' notes on clients, orders, requests and recipients, and for the replies. */
@Service()
export class NotesService {
  private readonly api = backEndClient(environment.apiUrl);

  add(note: Omit<AdminNote, 'id'>): Promise<{ notes: AdminNote }> {
    return firstValueFrom(this.api.post<{ notes: AdminNote }>(agreedOperatorEndpoints.notes.add, note));
  }

  update(note: AdminNote): Promise<{ notes: AdminNote }> {
    // The id goes into the path, and the whole note, id included, is the body.
    return firstValueFrom(
      this.api.patch<{ notes: AdminNote }>(endpoint(agreedOperatorEndpoints.notes.update, { id: note.id }), note),
    );
  }

  delete(note: { id: Seen<number> }): Promise<{ message: string }> {
    return firstValueFrom(
      this.api.delete<{ message: string }>(endpoint(agreedOperatorEndpoints.notes.delete, { id: note.id })),
    );
  }

  getNotes(entityName: string, entityId: number | string, query: object = {}): Observable<Page<AdminNote>> {
    // The kind and id of the record form the path, while the query is passed on unchanged.
    return this.api.list(endpoint(agreedOperatorEndpoints.notes.about, { entity: entityName, id: entityId }), query);
  }

  getReplies(noteId: number): Promise<{ notesData: AdminNote[] }> {
    return firstValueFrom(
      this.api.list<{ notesData: AdminNote[] }>(
        endpoint(agreedOperatorEndpoints.notes.replies, { id: noteId }),
        {},
        'notesData',
      ),
    );
  }

  getBeneficiaryNotes(query: object): Observable<Page<AdminNote>> {
    return this.api.list(agreedOperatorEndpoints.notes.ofBeneficiaries, query);
  }
}

import { Service } from '@angular/core';
import { Observable, firstValueFrom } from 'rxjs';

import { environment } from '@env';
import type { UserRecord } from '@app/core/session/user.record';
import type { AnyRecord } from '@app/core/requests/answers';
import { backEndClient } from '@app/core/requests/back.end.client';

type Id = number | string;

export interface Officer extends AnyRecord {
  isShareholder?: boolean;
  /** An operator has approved the officer as a beneficial owner. */
  isUBOApproved?: boolean;
}

/** A company's officers (directors, shareholders, beneficial owners) and its supplementary users. */
@Service()
export class SupplementaryUsersService {
  private readonly api = backEndClient(`${environment.apiUrl}/profile`);

  list(token: string): Promise<any> {
    return firstValueFrom(this.api.get(`/supplementary-users/${encodeURIComponent(token)}`));
  }

  listById(): Promise<any> {
    return firstValueFrom(this.api.get('/supplementary-users/'));
  }

  create(token: string): Promise<any> {
    return firstValueFrom(this.api.post(`/supplementary-users/${encodeURIComponent(token)}`, { dummy: 'data' }));
  }

  createById(): Promise<any> {
    return firstValueFrom(this.api.post('/supplementary-users/', { dummy: 'data' }));
  }

  update(user: AnyRecord): Promise<any> {
    return firstValueFrom(this.api.patch(`/supplementary-users/${user.id}`, user));
  }

  destroy(user: AnyRecord): Promise<any> {
    return firstValueFrom(this.api.delete(`/supplementary-users/${user.id}`));
  }

  getOfficerDetail(id: Id): Promise<Officer> {
    return firstValueFrom(this.api.get<Officer>(`/officer/${id}`));
  }

  listOfficers(userRecordId: Id, onlyShareholders = false): Promise<{ items: Officer[] }> {
    return firstValueFrom(this.listDirectors(userRecordId, onlyShareholders));
  }

  listDirectors(userRecordId: Id, onlyShareholders = false): Observable<{ items: Officer[] }> {
    return this.api.post('/officer/', { userRecordId, onlyShareholders });
  }

  addOfficer(officer: Officer): Promise<any> {
    return firstValueFrom(this.api.post('/officer/create', officer));
  }

  updateOfficer(officer: Officer): Promise<{ result: Officer; user?: UserRecord }> {
    return firstValueFrom(
      this.api.patch<{ result: Officer; user?: UserRecord }>(`/officer/update/${officer.id}`, officer),
    );
  }
}

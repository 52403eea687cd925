import { Service } from '@angular/core';
import { Observable, firstValueFrom } from 'rxjs';

import { environment } from '@env';
import type { Address } from '@app/core/session/address';
import type { IdentityChecks, UserRecord } from '@app/core/session/user.record';
import { backEndClient } from '@app/core/requests/back.end.client';
import type { EShareholderType } from './supplementary.user';

type Id = number | string;

/** One who directs or owns a company, or whom its cards can be for. */
export interface Officer {
  id?: number | string;
  ownerType?: EShareholderType;
  userRecordId?: number;
  fullName?: string;
  firstName?: string;
  lastName?: string;
  email?: string;
  countryCode?: string;
  telephone?: string;
  designation?: string;
  dob?: string;
  bvn?: string;
  addressLine1?: string;
  addressLine2?: string;
  city?: string;
  state?: string;
  country?: string;
  zipcode?: string;
  /** As the company register has them. */
  address?: Address[];
  isShareholder?: boolean;
  /** An operator has entered the officer by hand. */
  isManual?: boolean;
  /** An operator has approved the officer as a beneficial owner. */
  isUBOApproved?: boolean;
  kycVendorData?: IdentityChecks;
}

/** One who is known to the company beside its officers. The back end alone knows the other fields. */
interface SupplementaryUser {
  id: number | string;
}

/** A company's officers (directors, shareholders, beneficial owners) and its supplementary users. */
@Service()
export class SupplementaryUsersService {
  private readonly api = backEndClient(`${environment.apiUrl}/profile`);

  list(token: string): Promise<unknown> {
    return firstValueFrom(this.api.get(`/supplementary-users/${encodeURIComponent(token)}`));
  }

  listById(): Promise<unknown> {
    return firstValueFrom(this.api.get('/supplementary-users/'));
  }

  create(token: string): Promise<unknown> {
    return firstValueFrom(this.api.post(`/supplementary-users/${encodeURIComponent(token)}`, { dummy: 'data' }));
  }

  createById(): Promise<unknown> {
    return firstValueFrom(this.api.post('/supplementary-users/', { dummy: 'data' }));
  }

  update(user: SupplementaryUser): Promise<unknown> {
    return firstValueFrom(this.api.patch(`/supplementary-users/${user.id}`, user));
  }

  destroy(user: SupplementaryUser): Promise<unknown> {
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

  addOfficer(officer: Officer): Promise<{ result: Officer }> {
    return firstValueFrom(this.api.post<{ result: Officer }>('/officer/create', officer));
  }

  updateOfficer(officer: Officer): Promise<{ result: Officer; user?: UserRecord }> {
    return firstValueFrom(
      this.api.patch<{ result: Officer; user?: UserRecord }>(`/officer/update/${officer.id}`, officer),
    );
  }
}

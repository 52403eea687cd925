import { Service } from '@angular/core';
import { Observable, firstValueFrom, map } from 'rxjs';

import { environment } from '@env';
import type { Address } from '@app/core/session/address';
import type { IdentityChecks, UserRecord } from '@app/core/session/user.record';
import { normaliseList } from '@app/core/requests/answers';
import { backEndClient } from '@app/core/requests/back.end.client';
import type { Edited, Seen } from '@app/core/requests/seen';
import { agreed, endpoint } from '@app/core/requests/endpoints';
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
  private readonly api = backEndClient(environment.apiUrl);

  list(token: string): Promise<unknown> {
    return firstValueFrom(this.api.get(endpoint(agreed.supplementaryUsers.ofToken, { token })));
  }

  /** No page asks for this yet. */
  listById(): Promise<unknown> {
    return firstValueFrom(this.api.get(agreed.supplementaryUsers.all));
  }

  create(token: string): Promise<unknown> {
    return firstValueFrom(this.api.post(endpoint(agreed.supplementaryUsers.ofToken, { token }), { dummy: 'data' }));
  }

  /** No page asks for this yet. */
  createById(): Promise<unknown> {
    return firstValueFrom(this.api.post(agreed.supplementaryUsers.all, { dummy: 'data' }));
  }

  update(user: SupplementaryUser): Promise<unknown> {
    return firstValueFrom(this.api.patch(endpoint(agreed.supplementaryUsers.one, { id: user.id }), user));
  }

  /** No page asks for this yet. */
  destroy(user: SupplementaryUser): Promise<unknown> {
    return firstValueFrom(this.api.delete(endpoint(agreed.supplementaryUsers.one, { id: user.id })));
  }

  getOfficerDetail(id: Id): Promise<Officer> {
    return firstValueFrom(this.api.get<Officer>(endpoint(agreed.officers.one, { id })));
  }

  listOfficers(userRecordId: Id, onlyShareholders = false): Promise<{ items: Officer[] }> {
    return firstValueFrom(this.listDirectors(userRecordId, onlyShareholders));
  }

  listDirectors(userRecordId: Id, onlyShareholders = false): Observable<{ items: Officer[] }> {
    return this.api
      .post<{ items: Officer[] }>(agreed.officers.all, { userRecordId, onlyShareholders })
      .pipe(map((answer) => normaliseList(answer)));
  }

  /** No page asks for this yet. */
  addOfficer(officer: Officer): Promise<{ result: Officer }> {
    return firstValueFrom(this.api.post<{ result: Officer }>(agreed.officers.create, officer));
  }

  updateOfficer(officer: Edited<Officer, 'isUBOApproved'>): Promise<{ result: Officer; user?: UserRecord }>;
  updateOfficer(officer: Officer & { id: Seen<Id> }): Promise<{ result: Officer; user?: UserRecord }>;
  updateOfficer(officer: Officer): Promise<{ result: Officer; user?: UserRecord }> {
    return firstValueFrom(
      this.api.patch<{ result: Officer; user?: UserRecord }>(
        endpoint(agreed.officers.update, { id: officer.id! }),
        officer,
      ),
    );
  }
}

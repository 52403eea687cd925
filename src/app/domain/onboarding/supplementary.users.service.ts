import { Service } from '@angular/core';
import { Observable, firstValueFrom, map } from 'rxjs';

import { environment } from '@env';
import type { Address } from '@app/core/session/address';
import type { IdentityChecks, UserRecord } from '@app/core/session/user.record';
import { normaliseList } from '@app/core/requests/responses';
import { backEndClient } from '@app/core/requests/back.end.client';
import type { EditWithout, Seen } from '@app/core/requests/seen';
import { agreedEndpoints, endpoint } from '@app/core/requests/endpoints';
import type { EShareholderType } from './shareholder.type';

type Id = number | string;

/** A director, owner or potential cardholder of a company. */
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
  /** As listed in the company register. */
  address?: Address[];
  isShareholder?: boolean;
  /** Whether an operator entered the officer by hand. */
  isManual?: boolean;
  /** Whether an operator approved the officer as a beneficial owner. */
  isUBOApproved?: boolean;
  kycVendorData?: IdentityChecks;
}

/** Someone known to a company besides its officers. Only the back end knows the other fields. */
interface SupplementaryUser {
  id: number | string;
}

/** A company's officers (directors, shareholders, beneficial owners) and its supplementary users. */
@Service()
export class SupplementaryUsersService {
  private readonly api = backEndClient(environment.apiUrl);

  list(token: string): Promise<unknown> {
    return firstValueFrom(this.api.get(endpoint(agreedEndpoints.supplementaryUsers.ofToken, { token })));
  }

  /** Not used by any page yet. */
  listById(): Promise<unknown> {
    return firstValueFrom(this.api.get(agreedEndpoints.supplementaryUsers.all));
  }

  create(token: string): Promise<unknown> {
    return firstValueFrom(
      this.api.post(endpoint(agreedEndpoints.supplementaryUsers.ofToken, { token }), { dummy: 'data' }),
    );
  }

  /** Not used by any page yet. */
  createById(): Promise<unknown> {
    return firstValueFrom(this.api.post(agreedEndpoints.supplementaryUsers.all, { dummy: 'data' }));
  }

  update(user: SupplementaryUser): Promise<unknown> {
    return firstValueFrom(this.api.patch(endpoint(agreedEndpoints.supplementaryUsers.one, { id: user.id }), user));
  }

  /** Not used by any page yet. */
  destroy(user: SupplementaryUser): Promise<unknown> {
    return firstValueFrom(this.api.delete(endpoint(agreedEndpoints.supplementaryUsers.one, { id: user.id })));
  }

  getOfficerDetail(id: Id): Promise<Officer> {
    return firstValueFrom(this.api.get<Officer>(endpoint(agreedEndpoints.officers.one, { id })));
  }

  listOfficers(userRecordId: Id, onlyShareholders = false): Promise<{ items: Officer[] }> {
    return firstValueFrom(this.listDirectors(userRecordId, onlyShareholders));
  }

  listDirectors(userRecordId: Id, onlyShareholders = false): Observable<{ items: Officer[] }> {
    return this.api
      .post<{ items: Officer[] }>(agreedEndpoints.officers.all, { userRecordId, onlyShareholders })
      .pipe(map((response) => normaliseList(response)));
  }

  /** Not used by any page yet. */
  addOfficer(officer: Officer): Promise<{ result: Officer }> {
    return firstValueFrom(this.api.post<{ result: Officer }>(agreedEndpoints.officers.create, officer));
  }

  updateOfficer(officer: EditWithout<Officer, 'isUBOApproved'>): Promise<{ result: Officer; user?: UserRecord }>;
  updateOfficer(officer: Officer & { id: Seen<Id> }): Promise<{ result: Officer; user?: UserRecord }>;
  updateOfficer(officer: Officer): Promise<{ result: Officer; user?: UserRecord }> {
    return firstValueFrom(
      this.api.patch<{ result: Officer; user?: UserRecord }>(
        endpoint(agreedEndpoints.officers.update, { id: officer.id! }),
        officer,
      ),
    );
  }
}

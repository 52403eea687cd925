import { Service } from '@angular/core';
import type { Observable } from 'rxjs';

import type { RolePermission } from '@app/core/permissions/client.team.permissions';
import type { Page } from '@app/core/requests/answers';
import { backEndClient } from '@app/core/requests/back.end.client';
import { endpoint, endpoints } from '@app/core/requests/endpoints';
import type { UserRecord } from '@app/core/session/user.record';
import { environment } from '@env';

/** A role as the back end sends it. */
export interface AvailableRole {
  id: number;
  name: string;
  permissions?: RolePermission[];
  parentRole?: { name: string };
}

const { companies } = endpoints;

/** The team of a company. It stands apart since the first page needs it, and little else that operators use. */
@Service()
export class CompanyTeamService {
  protected readonly api = backEndClient(environment.apiUrl);

  getCompanyPermissions(companyId: number): Observable<{ rolePermissions: RolePermission[] }> {
    return this.api.list(endpoint(companies.permissions, { companyId }), {}, 'rolePermissions');
  }

  getCompanyRoles(companyId: number): Observable<{ roles: AvailableRole[] }> {
    return this.api.list(endpoint(companies.roles, { companyId }), {}, 'roles');
  }

  getClientUsers(query: object, companyId: number): Observable<Page<UserRecord>> {
    return this.api.list(endpoint(companies.users, { companyId }), query);
  }
}

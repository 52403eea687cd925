/*
 * Reads a company's team from the back end: its permissions, its roles and its users in pages.
 * Each method puts the company's ID into an endpoint and passes the path to the one API client,
 * and the service itself keeps no results between calls.
 */
import { Service } from '@angular/core';
import type { Observable } from 'rxjs';

import type { RolePermission } from '@app/core/permissions/client.team.permissions';
import type { Page } from '@app/core/requests/responses';
import { backEndClient } from '@app/core/requests/back.end.client';
import { endpoint, endpoints } from '@app/core/requests/endpoints';
import type { UserRecord } from '@app/core/session/user.record';
import { environment } from '@env';

/** A role as sent by the back end. */
export interface AvailableRole {
  id: number;
  name: string;
  permissions?: RolePermission[];
  parentRole?: { name: string };
}

const { companies } = endpoints;

/** A company's team. Separate from `AdminService`, most of which the first page doesn't need. */
@Service()
export class CompanyTeamService {
  protected readonly api = backEndClient(environment.apiUrl);

  getCompanyPermissions(companyId: number): Observable<{ rolePermissions: RolePermission[] }> {
    // The last argument is the key under which the caller finds the list, so it must match the
    // declared return type.
    return this.api.list(endpoint(companies.permissions, { companyId }), {}, 'rolePermissions');
  }

  getCompanyRoles(companyId: number): Observable<{ roles: AvailableRole[] }> {
    return this.api.list(endpoint(companies.roles, { companyId }), {}, 'roles');
  }

  /**
   * Passes no key, unlike the two methods above, and returns a `Page`.
   */
  getClientUsers(query: object, companyId: number): Observable<Page<UserRecord>> {
    return this.api.list(endpoint(companies.users, { companyId }), query);
  }
}

import { Service } from '@angular/core';
import { Observable } from 'rxjs';

import type { RolePermission } from '@app/store/client-team/client.team.permissions';
import { environment } from '@env';
import { endpoint, endpoints } from '../data/endpoints';
import { backEndClient } from '../utilities/back.end.client';

/** The back-office operations that the client area shares. */
@Service()
export class AdminService {
  private readonly api = backEndClient(environment.apiUrl);

  getCompanyPermissions(companyId: number): Observable<{ rolePermissions: RolePermission[] }> {
    return this.api.get(endpoint(endpoints.companies.permissions, { companyId }));
  }
}

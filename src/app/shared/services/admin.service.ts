import { HttpClient } from '@angular/common/http';
import { Service, inject } from '@angular/core';
import { Observable } from 'rxjs';

import type { RolePermission } from '@app/store/client-team/client.team.permissions';
import { environment } from '@env';
import { endpoint, endpoints } from '../data/endpoints';

/** The back-office operations that the client area shares. */
@Service()
export class AdminService {
  private readonly http = inject(HttpClient);
  private readonly base = environment.apiUrl;

  getCompanyPermissions(companyId: number): Observable<{ rolePermissions: RolePermission[] }> {
    return this.http.get<{ rolePermissions: RolePermission[] }>(
      this.base + endpoint(endpoints.companies.permissions, { companyId }),
    );
  }
}

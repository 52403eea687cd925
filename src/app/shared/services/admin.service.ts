import { Service } from '@angular/core';
import { Observable, firstValueFrom } from 'rxjs';

import type { RolePermission } from '@app/store/client-team/client.team.permissions';
import { environment } from '@env';
import { endpoint, endpoints } from '../data/endpoints';
import { backEndClient, withCode } from '../utilities/back.end.client';

/** The back-office operations that the client area shares. */
@Service()
export class AdminService {
  private readonly api = backEndClient(environment.apiUrl);

  getCompanyPermissions(companyId: number): Observable<{ rolePermissions: RolePermission[] }> {
    return this.api.get(endpoint(endpoints.companies.permissions, { companyId }));
  }

  /** The report is mailed later. */
  getReport({ format, ...report }: { format: { value: string }; otp?: string }): Promise<unknown> {
    return firstValueFrom(this.api.post('/admin/getReport', { ...report, format: format.value }, withCode(report.otp)));
  }
}

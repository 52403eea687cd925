import { inject } from '@angular/core';

import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';

/** Creates a function that returns the path of a company's page, or `null` without a reference or permission to see clients. */
export function clientPages() {
  const canSeeClients = inject(AppDataService).checkIfPermissionExist(CorePermission.showOnboarding);
  return (reference?: string, isNew = false): string[] | null =>
    reference && canSeeClients ? [isNew ? '/admin/v2/users/business' : '/admin/users/business', reference] : null;
}

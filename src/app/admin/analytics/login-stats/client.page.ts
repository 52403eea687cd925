import { inject } from '@angular/core';

import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';

/** Tells where this operator finds a company; nowhere without its reference, or without the right to see clients. */
export function clientPages() {
  const seesClients = inject(AppDataService).checkIfPermissionExist(CorePermission.showOnboarding);
  return (reference?: string, isNew = false): string[] | null =>
    reference && seesClients ? [isNew ? '/admin/v2/users/business' : '/admin/users/business', reference] : null;
}

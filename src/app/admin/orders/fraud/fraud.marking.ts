import { inject } from '@angular/core';

import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import type { FraudMark } from '@app/domain/orders/order.service';
import { OperationsModalService } from '@app/domain/people/operations.modal.service';
import type { BrioMenuEntry } from '@brio/menu.component';

/**
 * Creates the menu entry that marks an order or request as fraud, or removes its mark; `null` if the user may not do
 * that. `changed` is called once the mark has changed, for the caller to reload it.
 */
export function fraudMarking() {
  const panels = inject(OperationsModalService);
  const canMark = inject(AppDataService).checkIfPermissionExist(CorePermission.markAsFraud);
  return (reference: string, mark: FraudMark | null | undefined, changed: () => void): BrioMenuEntry | null =>
    !canMark
      ? null
      : {
          title: mark ? 'Remove fraud mark' : 'Mark as fraud',
          icon: 'gpp_maybe',
          danger: !mark,
          action: () =>
            panels.showFraudSidePanel({
              reference,
              modalType: mark ? 'revert-order-fraud' : 'mark-order-fraud',
              mark,
              changed,
            }),
        };
}

/*
 * The operator role, read from the session, decides both who may raise a case and which panel
 * opens; the interface version only matters for clients.
 */
import { Service, inject } from '@angular/core';
import { Store } from '@ngrx/store';

import { SharedPanels } from '@app/core/panels/shared.panels';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { hasOperatorRole } from '@app/core/session/session.selector';
import { getUIVersion } from '@app/core/state/interface.selector';

/** Opens the panel for raising a case. Operators have their own panel, which names them as the owner of the case. */
@Service()
export class CaseRaising {
  private readonly panels = inject(SharedPanels);
  private readonly permissions = inject(AppDataService);
  private readonly showNewUI = inject(Store).selectSignal(getUIVersion);
  readonly isOperator = inject(Store).selectSignal(hasOperatorRole);

  /**
   * Clients always may, since the permission is looked up for operators alone.
   */
  canRaise(): boolean {
    return !this.isOperator() || this.permissions.checkIfPermissionExist(CorePermission.workOnCases);
  }

  /**
   * The role outranks the interface version: an operator gets `CreateTicketComponent` in either
   * interface, and `clientPanel` then goes unused.
   */
  raise(againstReference: string): void {
    const clientPanel = this.showNewUI() ? 'RaiseTicketComponent' : 'ClassicRaiseTicketComponent';
    this.panels.open(this.isOperator() ? 'CreateTicketComponent' : clientPanel, { inputs: { againstReference } });
  }
}

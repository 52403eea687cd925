/*
 * Opens the request panel on demand, passing its inputs through and keeping a handle to the panel
 * opened last.
 */
import { Service, inject } from '@angular/core';

import type { ClientRequest } from '@app/domain/approvals/client.request';
import { lazy } from '@brio/lazy';
import { type PanelHandle, PanelService } from '@brio/panel.service';

/** Opens a request from the approval queue. */
@Service()
export class TeamRequestOptionsModalService {
  bsModalRef?: PanelHandle;
  private readonly panels = inject(PanelService);

  showTeamRequestDetailsModal(inputs: { clientRequest: ClientRequest; isClassic?: boolean }): void {
    // The dynamic import keeps the panel's code out of the initial load; it's fetched when a
    // request is opened.
    const load = () =>
      lazy(import('./team-request-options-modal.component')).then((m) => m.TeamRequestOptionsModalComponent);
    this.bsModalRef = this.panels.open(load, { inputs }) as PanelHandle;
  }
}

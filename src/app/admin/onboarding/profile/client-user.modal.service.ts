import { Service, inject } from '@angular/core';

import { lazy } from '@brio/lazy';
import { PanelService } from '@brio/panel.service';

/** Opens the panel for adding a client by hand. */
@Service()
export class ClientUserModalService {
  private readonly panels = inject(PanelService);

  /** Calls `refreshApplicants` with `true` once an applicant was added. */
  openAddApplicantModal(refreshApplicants: (isAdded: boolean) => void = () => undefined): void {
    this.panels.open(
      () => lazy(import('./add-client-users-modal.component')).then((m) => m.AddClientUsersModalComponent),
      { outputs: { refreshApplicants: (isAdded) => refreshApplicants(isAdded) } },
    );
  }
}

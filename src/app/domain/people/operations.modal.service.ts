import { Service, inject } from '@angular/core';

import { SharedPanels } from '@app/core/panels/shared.panels';
import type { UserRecord } from '@app/core/session/user.record';
import type { EAdminActionEntity } from './admin.action.request';

export interface FreezingConfig {
  /** The client; unknown where a frozen amount is released. */
  user?: UserRecord | null;
  entityType: EAdminActionEntity;
  entityReference: number | string;
  withdrawalReference?: string;
  /** Releases what is frozen. */
  unfreeze?: boolean;
  walletId?: number;
  /** The whole wallet, in place of an amount. */
  walletDisable?: boolean;
}

/** Opens the side panels in which operators hold back a client's money. */
@Service()
export class OperationsModalService {
  private readonly panels = inject(SharedPanels);
  readonly mayFreeze = this.panels.has('FreezingSidepanelComponent');

  showFreezingSidepanel({ unfreeze, ...config }: FreezingConfig): void {
    this.panels.open('FreezingSidepanelComponent', { inputs: { ...config, isUnfreeze: !!unfreeze } });
  }
}

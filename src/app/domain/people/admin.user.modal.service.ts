import { Service, Signal, inject } from '@angular/core';

import type { PanelHandle } from '@brio/panel.service';
import type { UserRecord } from '@app/core/session/user.record';
import type { TeamRole } from './roles-permissions/roles-permissions.component';
import { SharedPanels } from '@app/core/panels/shared.panels';

export interface UserPanelConfig {
  /** Omitted to add a new person. */
  user?: UserRecord;
  inEditMode?: boolean;
  isAdminAccount?: boolean;
  overrideCompanyId?: number;
  isAdmin?: boolean;
  availableRoles?: TeamRole[] | Signal<TeamRole[]>;
}

const blankUser: Partial<UserRecord> = {
  profile: { firstName: '', lastName: '', telephone: '', countryCode: '+44', email: '', password: '' },
  profileSettings: { overrideTimeout: null },
};

/** Opens the panels for team members and operators. */
@Service()
export class AdminUserModalService {
  bsModalRef?: PanelHandle;
  private readonly panels = inject(SharedPanels);

  show(config: UserPanelConfig): PanelHandle {
    // New people get an ID once their record is saved.
    const inputs = { ...config, user: config.user ?? (blankUser as UserRecord) };
    this.bsModalRef = this.panels.open('AddUserProfileModalComponent', { inputs, size: 'lg' });
    return this.bsModalRef;
  }

  resetPasswordModal(id: number, email: string): void {
    this.bsModalRef = this.panels.open('ResetAdminPasswordComponent', { inputs: { id, email } });
  }

  showUserOptions(inputs: { user: UserRecord; loggedInUser: UserRecord; isAdmin?: boolean }): void {
    this.bsModalRef = this.panels.open('TeamOptionsComponent', { inputs });
  }
}

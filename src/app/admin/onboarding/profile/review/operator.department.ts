/*
 * Looks up which department the signed-in operator belongs to and offers the answer as signals. A
 * change of role name in the auth state triggers an effect, which requests the parent role and
 * stores the name of that role's own parent. Until the answer arrives, or if the request fails,
 * the department is undefined and both manager signals are false.
 */
import { Service, computed, effect, inject, signal, untracked } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import { getAuthData } from '@app/core/session/auth.state';
import { HEAD_ROLE } from '@app/core/session/user.record';
import { AdminService } from '@app/domain/people/admin.service';

/** The signed-in operator's department, which is the grandparent of their role. */
@Service()
export class OperatorDepartment {
  private readonly admin = inject(AdminService);
  private readonly toaster = inject(ToasterService);
  private readonly auth = inject(Store).selectSignal(getAuthData);
  private readonly roleName = computed(() => this.auth().roleName);
  private readonly department = signal<string | undefined>(undefined);

  /**
   * The operator's own role is tested too, so a head is recognised without waiting for the
   * request.
   */
  readonly isSuperAdmin = computed(() => this.roleName() === HEAD_ROLE || this.department() === HEAD_ROLE);
  readonly isAccountManager = computed(() => this.department() === 'Sales & Business Development');
  readonly isComplianceManager = computed(() => this.department() === 'Risk & Compliance');

  constructor() {
    effect(() => {
      const role = this.roleName();
      // Untracked, so that the effect depends on the role name alone and not on signals read while
      // loading.
      untracked(() => void this.loadDepartment(role));
    });
  }

  private async loadDepartment(role: string | null): Promise<void> {
    // Cleared first, so the previous role's department doesn't remain in force during the request.
    this.department.set(undefined);
    if (!role) return;
    try {
      const { parentRole } = await firstValueFrom(this.admin.getParentRole(role));
      // A slow answer for role A is dropped if the role has become B in the meantime; otherwise it
      // would overwrite B's department.
      if (role === this.roleName()) this.department.set(parentRole?.parentRole?.name);
    } catch (failure) {
      this.toaster.error(messageOf(failure));
    }
  }
}

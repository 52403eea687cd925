import { RendererFactory2, Service, TemplateRef, inject } from '@angular/core';
import { NgxPermissionsConfigurationService, NgxPermissionsService } from 'ngx-permissions';

import { FormattedPermission } from '@app/core/session/session';
import { UserRolesUtils } from './user.roles.utils';

const ANONYMOUS = 'ROLE_ANONYMOUS';

/** Loads the signed-in user's permissions, and answers for menus, buttons and guards whether one is held. */
@Service()
export class AppDataService {
  readonly storageKeyForRemainingMFATimeout = 'MFA_AUTH_REMAINING_TIMEOUT';
  readonly storageKeyForTotalMFATimeout = 'MFA_AUTH_TOTAL_TIMEOUT';
  readonly storageKeyForMFAToken = 'MFA_TOKEN';

  private readonly permissions = inject(NgxPermissionsService);

  constructor() {
    const renderer = inject(RendererFactory2).createRenderer(null, null);
    const strategies = inject(NgxPermissionsConfigurationService);
    // The element stands right before the comment that Angular leaves for its template.
    const guarded = (template?: TemplateRef<Comment>) => template?.elementRef.nativeElement.previousElementSibling;
    // "disabled" means nothing on our own components, whose button lies deeper: "inert" stops that too.
    strategies.addPermissionStrategy('disableElement', (template) => {
      for (const name of ['disabled', 'inert']) renderer.setAttribute(guarded(template), name, 'true');
    });
    strategies.addPermissionStrategy('enableElement', (template) => {
      for (const name of ['disabled', 'inert']) renderer.removeAttribute(guarded(template), name);
    });
  }

  loadAnonymousPermission(): void {
    this.permissions.loadPermissions([ANONYMOUS]);
  }

  async basicData(): Promise<void> {
    this.loadAnonymousPermission();
  }

  handleAuthenticationSuccess(permissions: FormattedPermission[]): void {
    this.permissions.flushPermissions();
    UserRolesUtils.cleanFormattedRoles();
    this.permissions.loadPermissions(UserRolesUtils.createUserRolesFromIPermission(permissions));
  }

  /** True when at least one of the names is held. */
  checkIfPermissionExist(names: readonly string[]): boolean {
    return Object.keys(this.permissions.getPermissions()).some((held) => names.includes(held));
  }

  /** Clears what the browser and the page still hold of a session. */
  postLogout(): void {
    const { storageKeyForRemainingMFATimeout, storageKeyForTotalMFATimeout, storageKeyForMFAToken } = this;
    for (const key of [storageKeyForRemainingMFATimeout, storageKeyForTotalMFATimeout, storageKeyForMFAToken, 'token'])
      sessionStorage.removeItem(key);
    this.permissions.flushPermissions();
    UserRolesUtils.cleanFormattedRoles();
    this.loadAnonymousPermission();
  }
}

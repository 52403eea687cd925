import { RendererFactory2, Service, TemplateRef, inject } from '@angular/core';
import { NgxPermissionsConfigurationService, NgxPermissionsService } from 'ngx-permissions';

import { FormattedPermission } from '@app/core/session/session';
import { UserRolesUtils } from './user.roles.utils';

const ANONYMOUS = 'ROLE_ANONYMOUS';

/** Loads the signed-in user's permissions, and checks whether one is held. */
@Service()
export class AppDataService {
  readonly storageKeyForRemainingMFATimeout = 'MFA_AUTH_REMAINING_TIMEOUT';
  readonly storageKeyForTotalMFATimeout = 'MFA_AUTH_TOTAL_TIMEOUT';
  readonly storageKeyForMFAToken = 'MFA_TOKEN';

  private readonly permissions = inject(NgxPermissionsService);

  constructor() {
    const renderer = inject(RendererFactory2).createRenderer(null, null);
    const strategies = inject(NgxPermissionsConfigurationService);
    // The element is right before the comment node that Angular leaves for its template.
    const guardedElement = (template?: TemplateRef<Comment>) =>
      template?.elementRef.nativeElement.previousElementSibling;
    // "disabled" has no effect on our own components, whose button is nested deeper. "inert" blocks that too.
    strategies.addPermissionStrategy('disableElement', (template) => {
      for (const name of ['disabled', 'inert']) renderer.setAttribute(guardedElement(template), name, 'true');
    });
    strategies.addPermissionStrategy('enableElement', (template) => {
      for (const name of ['disabled', 'inert']) renderer.removeAttribute(guardedElement(template), name);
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

  /** Whether the user holds at least one of these permissions. */
  checkIfPermissionExist(names: readonly string[]): boolean {
    return Object.keys(this.permissions.getPermissions()).some((name) => names.includes(name));
  }

  /** Clears the session's codes, token and permissions from the browser. */
  postLogout(): void {
    const { storageKeyForRemainingMFATimeout, storageKeyForTotalMFATimeout, storageKeyForMFAToken } = this;
    for (const key of [storageKeyForRemainingMFATimeout, storageKeyForTotalMFATimeout, storageKeyForMFAToken, 'token'])
      sessionStorage.removeItem(key);
    this.permissions.flushPermissions();
    UserRolesUtils.cleanFormattedRoles();
    this.loadAnonymousPermission();
  }
}

import { inject } from '@angular/core';
import { type CanActivateFn, Router } from '@angular/router';

import { AuthenticatorService } from '@app/core/session/authenticator.service';

/** Allows users with API access to open the developer API. Others are sent to the settings. */
export const ApiPageGuard: CanActivateFn = async () => {
  const session = inject(AuthenticatorService);
  const settingsPage = inject(Router).parseUrl('/profile/settings');
  await session.recovered();
  const response = await session.getWhitelistingApiDetails().catch(() => undefined);
  return response?.apiKeyData?.isApiEnabled === true || settingsPage;
};

import { inject } from '@angular/core';
import { type CanActivateFn, Router } from '@angular/router';

import { AuthenticatorService } from '@app/core/session/authenticator.service';

/** Opens the developer API to those whose access is enabled. */
export const ApiPageGuard: CanActivateFn = async () => {
  const session = inject(AuthenticatorService);
  const elsewhere = inject(Router).parseUrl('/profile/settings');
  await session.recovered();
  const answer = await session.getWhitelistingApiDetails().catch(() => undefined);
  return answer?.apiKeyData?.isApiEnabled === true || elsewhere;
};

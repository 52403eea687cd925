import { inject } from '@angular/core';

import { OtpV2ModalService } from '@app/core/codes/otp.v2.modal.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { onceOnly } from '@app/core/requests/once.only';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import type { ApiAccess } from '@app/core/session/session';

/** Saves the user's API access with a one-time code. */
export function apiAccess() {
  const session = inject(AuthenticatorService);
  const codes = inject(OtpV2ModalService);
  const toaster = inject(ToasterService);
  const once = onceOnly();

  return {
    /** Gives whether it is saved; why not, the user has been told. */
    async save(access: ApiAccess, told: string): Promise<boolean> {
      const ips = access.ips.join();
      const callbackFn = (code: string) =>
        once.run<unknown>({
          what: ['API access', access.id, ips],
          send: () => session.updateWhilistingApi(access, code),
          done: async () => (await session.getWhitelistingApiDetails()).apiKeyData?.ips.join() === ips || undefined,
          told,
        });
      if (!(await codes.open({ callbackFn }))) return false;
      toaster.success(told);
      return true;
    },
  };
}

import { inject } from '@angular/core';

import { OtpV2ModalService } from '@app/core/codes/otp.v2.modal.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { onceOnly } from '@app/core/requests/once.only';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import type { ApiAccess } from '@app/core/session/session';

/** Changes which IP addresses may call the API, after a one-time code. The change is applied to the current record. */
export function apiAccess() {
  const session = inject(AuthenticatorService);
  const codes = inject(OtpV2ModalService);
  const toaster = inject(ToasterService);
  const once = onceOnly();

  return {
    /** Returns the saved record, or `undefined` if the user cancelled or has already been shown an error. */
    async save(
      authorises: string,
      changeIps: (ips: string[]) => string[],
      message: string,
    ): Promise<ApiAccess | undefined> {
      let saved: ApiAccess | undefined;
      const callbackFn = async (code: string) => {
        const { apiKeyData: current } = await session.getWhitelistingApiDetails();
        const ips = changeIps(current?.ips ?? []);
        const access = { ...current, ips } as ApiAccess;
        await once.run<unknown>({
          record: ['API access', access.id],
          send: () => session.updateWhilistingApi(access, code),
          resultIfDoneByAnyone: async () => {
            const { apiKeyData } = await session.getWhitelistingApiDetails();
            return (!!apiKeyData && (apiKeyData.ips ?? []).join() === ips.join()) || undefined;
          },
          message,
        });
        saved = access;
      };
      if (!(await codes.open({ authorises, callbackFn }))) return undefined;
      toaster.success(message);
      return saved;
    },
  };
}

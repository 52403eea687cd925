/*
 * Creates a sender whose `send` requests the email and reports the outcome as a notice, while
 * `busy` lets buttons show that a request is running. Call it in an injection context, such as a
 * field initialiser.
 */
import { inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import { EShareVerificationLinkMode } from '@app/domain/onboarding/onboarding.record';
import { OnboardingService } from '@app/domain/onboarding/onboarding.service';

/** Emails an owner the link for verifying their identity. */
export function verificationLinks() {
  const onboarding = inject(OnboardingService);
  const toaster = inject(ToasterService);
  const action = oneAtATime();
  return {
    busy: action.busy,
    send: (companyId: number | string, shareholderId: number | string) =>
      action.run(async () => {
        const mode = EShareVerificationLinkMode.EMAIL;
        try {
          // Rejects if the request fails or completes without a value; both end in the catch
          // below, so callers needn't handle errors.
          await firstValueFrom(onboarding.shareVerificationLinkToShareholder({ companyId, shareholderId, mode }));
          toaster.success('Verification link sent successfully!');
        } catch (failure) {
          toaster.error(messageOf(failure));
        }
      }),
  };
}

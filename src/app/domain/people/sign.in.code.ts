import { inject } from '@angular/core';

import { ConfirmationModalService } from '@app/core/panels/confirmation.modal.service';
import type { ConfirmationCode } from '@app/core/requests/requests.with.code';
import { UserProfile } from '@app/core/session/user.profile';

/**
 * Asks an operator for a code if a change would redirect a person's codes and links. Returns `null` if the change doesn't, and
 * `undefined` if the operator cancels.
 */
export function signInCode() {
  const confirmation = inject(ConfirmationModalService);
  return async (before: UserProfile = {}, after: UserProfile = {}): Promise<ConfirmationCode | null | undefined> => {
    if (!UserProfile.changesContactDetails(before, after)) return null;
    const { firstName, lastName, email, countryCode, telephone } = { ...before, ...after };
    const destinations = [email, telephone && `${countryCode ?? ''} ${telephone}`.trim()].filter(Boolean).join(' and ');
    return confirmation.codeFor({
      text: 'change how this person signs in',
      summary: `Codes and links for ${[firstName, lastName].filter(Boolean).join(' ')} will then go to ${destinations}.`,
      confirmLabel: 'Save change',
    });
  };
}

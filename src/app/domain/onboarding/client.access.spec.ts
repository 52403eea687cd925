/*
 * Checks the order in which `accessStopOf` weighs its inputs, one table row per case. A row gives
 * the company's status, its verification, the onboarding's status, the percentage completed and
 * the expected stop, where `undefined` means that the client may enter.
 */
import { EClientStatus } from '@app/core/session/company';
import { accessStopOf } from './client.access';
import { EOnboardingState, EOnboardingStatusV4 } from './onboarding.record';

const { ACTIVE, BLOCKED, DELETED, FREEZED, INACTIVE } = EClientStatus;
const { APPROVED, IN_PROGRESS, REJECTED, USER_COMPLETED } = EOnboardingStatusV4;

describe('whether a client may use the platform', () => {
  it.each([
    [ACTIVE, true, APPROVED, 100, undefined],
    [undefined, true, undefined, 100, undefined],
    [FREEZED, true, APPROVED, 100, undefined],
    // The client's own record decides, whatever the onboarding says.
    [ACTIVE, true, REJECTED, 100, undefined],
    [ACTIVE, true, IN_PROGRESS, 40, undefined],
    [BLOCKED, true, APPROVED, 100, 'revoked'],
    [INACTIVE, false, USER_COMPLETED, 100, 'archived'],
    [DELETED, true, APPROVED, 100, 'deleted'],
    [ACTIVE, false, REJECTED, 100, 'rejected'],
    [ACTIVE, false, APPROVED, 100, 'unverified'],
    [ACTIVE, false, USER_COMPLETED, 100, 'unchecked'],
    [ACTIVE, false, USER_COMPLETED, 50, 'unfinished'],
    [ACTIVE, false, IN_PROGRESS, 100, 'unfinished'],
    [ACTIVE, undefined, undefined, 100, 'unfinished'],
  ])(
    '%s, verified: %s, onboarding %s at %i per cent: %s',
    (companyStatus, isKYBDone, onboardingStatus, percentageCompleted, stop) => {
      // One section is enough, since a single one below 100 makes the onboarding unfinished: with
      // `USER_COMPLETED`, 50 gives "unfinished" and 100 gives "unchecked".
      const progress = [{ state: EOnboardingState.COMPANY_DOCUMENTS, percentageCompleted }];
      expect(accessStopOf({ status: companyStatus, isKYBDone }, { status: onboardingStatus, progress })).toBe(stop);
    },
  );
});

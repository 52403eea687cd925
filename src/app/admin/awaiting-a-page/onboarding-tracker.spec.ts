/*
 * Checks the number of completed verification steps for typical combinations of profile and
 * company.
 */
import { statusNumber } from './onboarding-tracker.component';

describe('completed verification steps', () => {
  const email = { isEmailVerified: true };
  const company = { id: 1, isCompanyDetailsApproved: true };
  // Each row holds the test's name, the profile, the company and the expected count. The cast to
  // never lets these partial objects stand in for full records.
  it.each([
    ['KYC done, regardless of the rest', { isKYCDone: true }, undefined, 3],
    ['an approved profile', { ...email, isProfileComplete: true, isUserDetailsApproved: true }, undefined, 2],
    ['an approved company and an incomplete profile', email, company, 1],
    ['a complete profile that is not approved', { ...email, isProfileComplete: true }, company, 0],
    ['no data', undefined, undefined, 0],
  ])('with %s', (_, profile, company, steps) => expect(statusNumber({ profile, company } as never)).toBe(steps));
});

import { statusNumber } from './onboarding-tracker.component';

describe('completed verification steps', () => {
  const email = { isEmailVerified: true };
  const company = { id: 1, isCompanyDetailsApproved: true };
  it.each([
    ['KYC done, whatever else holds', { isKYCDone: true }, undefined, 3],
    ['the profile approved', { ...email, isProfileComplete: true, isUserDetailsApproved: true }, undefined, 2],
    ['the company approved, the profile untouched', email, company, 1],
    ['the profile complete, but not approved', { ...email, isProfileComplete: true }, company, 0],
    ['nothing', undefined, undefined, 0],
  ])('with %s', (_, profile, company, steps) => expect(statusNumber({ profile, company } as never)).toBe(steps));
});

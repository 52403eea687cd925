/*
 * Compares what the classic and the current notices offer for the same profile. Profiles and
 * application statuses are dispatched to the store, and the resulting notice is read from the
 * component instance, so no banner has to be rendered.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { Store } from '@ngrx/store';
import { NgxPermissionsModule } from 'ngx-permissions';

import { SetProfile } from '@app/core/session/auth.action';
import type { UserRecord } from '@app/core/session/user.record';
import { EOnboardingStatusV4, type OnboardingRecord } from '@app/domain/onboarding/onboarding.record';
import { setOnboardingData } from '@app/domain/onboarding/onboarding.v4.action';
import { ProfileNotificationsComponent as Classic } from './classic-profile-notifications.component';
import { ProfileNotificationsComponent as Current } from './profile-notifications.component';

type Fields = Record<string, unknown>;

/**
 * By default a verified, low-risk client who has finished the new onboarding and has due-diligence
 * questions. Values in `company` are merged into the default company, but an entry in `fields`
 * replaces the whole default entry of that name.
 */
const client = (company: Fields, fields: Fields = {}) =>
  ({
    id: 1,
    accessType: 'NORMAL_CLIENT',
    company: { id: 5, isKYBDone: true, risk: 'LOW', ...company },
    companySettings: { triggerEDDQuestions: true },
    onboardingData: { showNewOnboarding: true, onboardingState: 'user_completed', onboardingVersion: 'V3' },
    profile: { userType: 'CLIENT_SUPER_ADMIN' },
    ...fields,
  }) as unknown as UserRecord;

/**
 * Replaces all default onboarding data, so `showNewOnboarding` is gone and the classic notices no
 * longer ask questions. Version V3 still makes the current ones ask for confirmation.
 */
const earlierOnboarding = { onboardingData: { onboardingVersion: 'V3', onboardingState: 'complete' } };
/** The application that a company from the earlier onboarding has to complete. */
const application = (status: EOnboardingStatusV4) =>
  setOnboardingData({ onboardingData: { status } as OnboardingRecord });
/**
 * V4 rules out the request for confirmation, and the missing `showNewOnboarding` rules out the
 * classic questions.
 */
const newOnboarding = { onboardingData: { onboardingVersion: 'V4' } };

// The last two columns are the actions expected from the classic and the current component. The
// first company is also unverified, which proves that its risk takes precedence. The operator's
// company is unverified too, but only normal clients are asked to verify.
it.each([
  [
    'a company that cannot be served',
    client({ risk: 'OUT_OF_RISK_APPETITE', isKYBDone: false }),
    'Contact support',
    'Contact support',
  ],
  ['a company that is not verified', client({ isKYBDone: false }), 'Verify business', 'Verify business'],
  ['a company with open questions', client({}), 'Answer questions', 'Confirm details'],
  [
    'a company that was verified in the earlier onboarding',
    client({}, earlierOnboarding),
    undefined,
    'Confirm details',
  ],
  ['a company with nothing left to do', client({}, newOnboarding), undefined, undefined],
  ['an operator', client({ isKYBDone: false }, { ...newOnboarding, accessType: 'LUMRA_ADMIN' }), undefined, undefined],
])('offers %s the next step, if there is one', (_, profile, classic, current) => {
  TestBed.configureTestingModule({ imports: [NgxPermissionsModule.forRoot()], providers: [provideHttpClient()] });
  TestBed.inject(Store).dispatch(SetProfile(profile));
  // The same open application is set for all rows, so differences between them come from the
  // profile alone.
  TestBed.inject(Store).dispatch(application(EOnboardingStatusV4.IN_PROGRESS));
  const actionOf = (component: typeof Classic | typeof Current) =>
    TestBed.createComponent<Classic | Current>(component).componentInstance.notice()?.action;
  // Undefined stands for no notice at all.
  expect([actionOf(Classic), actionOf(Current)]).toEqual([classic, current]);
});

it('asks to confirm the details of the business only while an application is in progress', () => {
  TestBed.configureTestingModule({ imports: [NgxPermissionsModule.forRoot()], providers: [provideHttpClient()] });
  const store = TestBed.inject(Store);
  store.dispatch(SetProfile(client({}, earlierOnboarding)));
  // The notice is a signal and works without its component, so it can be taken out once and read
  // again after each dispatch.
  const { notice } = TestBed.createComponent(Current).componentInstance;
  const { IN_PROGRESS, USER_COMPLETED } = EOnboardingStatusV4;
  // The order matters because all steps share one store. The undefined step dispatches nothing and
  // shows the state before any application is known, so it has to come first.
  const actions = [undefined, IN_PROGRESS, USER_COMPLETED].map((status) => {
    if (status) store.dispatch(application(status));
    return notice()?.action;
  });
  expect(actions).toEqual([undefined, 'Confirm details', undefined]);
});

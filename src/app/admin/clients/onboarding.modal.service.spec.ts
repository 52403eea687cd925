/*
 * Checks that a client's review opens after loading only if no navigation has begun meanwhile,
 * using stubs that answer without a back end.
 */
import { TestBed } from '@angular/core/testing';
import { type Navigation, Router } from '@angular/router';
import { of } from 'rxjs';

import { SharedPanels } from '@app/core/panels/shared.panels';
import { OnboardingService } from '@app/domain/onboarding/onboarding.service';
import { AdminService } from '@app/domain/people/admin.service';
import { OnboardingModalService } from './onboarding.modal.service';

// Here null means that no navigation is under way.
it.each([
  ['opens a client’s review', null, 1],
  ['opens no review over the next page', {} as Navigation, 0],
])('%s once the client has loaded', async (_, navigation, count) => {
  const open = vi.fn();
  TestBed.configureTestingModule({
    providers: [
      { provide: SharedPanels, useValue: { open } },
      { provide: AdminService, useValue: { getUserDetails: () => of({ user: { id: 1, companyId: 2 } }) } },
      { provide: OnboardingService, useValue: { getCompanyV4: async () => ({ onboardingData: { companyId: 2 } }) } },
    ],
  });
  // Not awaited yet: the navigation must appear after the request has started but before its
  // result is used, so the spy is set in between.
  const opened = TestBed.inject(OnboardingModalService).showSingleClient('1');
  vi.spyOn(TestBed.inject(Router), 'currentNavigation').mockReturnValue(navigation);
  await opened;
  expect(open).toHaveBeenCalledTimes(count);
});

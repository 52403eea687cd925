import { Component, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { Store } from '@ngrx/store';
import { filter, take } from 'rxjs';

import { UserRecord } from '@app/shared/models/client/user.record';
import { getUserProfileData } from '@app/store/index.selector';

/** Sends everybody who has signed in to where they belong. */
@Component({ selector: 'app-landing', template: '<p class="p-gutter" role="status">Signing you in…</p>' })
export class LandingComponent {
  constructor() {
    const router = inject(Router);
    inject(Store)
      .select(getUserProfileData)
      .pipe(
        filter((profile) => !!profile),
        take(1),
        takeUntilDestroyed(),
      )
      .subscribe(({ accessType, company }) => {
        const operator = UserRecord.isLumraAdmin(accessType);
        const client = company?.isKYBDone ? '/platform/dashboard' : '/platform/onboarding';
        void router.navigateByUrl(operator ? '/admin/dashboard' : client);
      });
  }
}

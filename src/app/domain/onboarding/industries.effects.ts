/*
 * Answers a request for the industries by fetching them and dispatching either the list or a
 * failure message. Requests are skipped if the store already has industries, and ignored while an
 * earlier one is running. The service is imported only when it's first needed.
 */
import { inject, injectAsync } from '@angular/core';
import { Actions, createEffect, ofType } from '@ngrx/effects';
import { Store } from '@ngrx/store';
import { catchError, defer, exhaustMap, filter, finalize, map, of, switchMap } from 'rxjs';

import { lazy } from '@brio/lazy';
import {
  getOnboardingIndustries,
  loadOnboardingIndustries,
  loadOnboardingIndustriesFailure,
  setOnboardingIndustries,
} from './industries';
import { LoaderService } from '@app/core/notices/loader.service';
import { messageOf } from '@app/core/requests/failure';

/** Loads the industries unless the store already has them. */
export const loadOnboardingIndustries$ = createEffect(
  (
    actions$ = inject(Actions),
    industries = inject(Store).selectSignal(getOnboardingIndustries),
    onboarding = injectAsync(() => lazy(import('./onboarding.service')).then((m) => m.OnboardingService)),
    loader = inject(LoaderService),
  ) =>
    actions$.pipe(
      ofType(loadOnboardingIndustries),
      filter(() => !industries().length),
      exhaustMap(() => {
        // Paired with `finalize` below, which also runs after a failure. Errors are caught inside
        // this inner stream, because one reaching the outer stream would end it, and a later
        // attempt goes through the same stream.
        loader.setBusy();
        return defer(onboarding).pipe(
          switchMap((service) => service.getAllIndustries()),
          map(({ items }) => setOnboardingIndustries({ industries: items })),
          catchError((failure) => of(loadOnboardingIndustriesFailure({ message: messageOf(failure) }))),
          finalize(() => loader.unsetBusy()),
        );
      }),
    ),
  { functional: true },
);

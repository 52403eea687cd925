/*
 * Answers the load actions of the onboarding store with a request and dispatches either its result
 * or a failure action. All effects share fetch, which obtains the service, shows the loader and
 * handles errors; each effect adds only its request and its failure action.
 */
import { Service, inject, injectAsync } from '@angular/core';
import { Actions, createEffect, ofType } from '@ngrx/effects';
import type { Action, ActionCreator } from '@ngrx/store';
import { type Observable, catchError, defer, finalize, map, of, switchMap, takeUntil } from 'rxjs';

import { lazy } from '@brio/lazy';
import { Logout } from '@app/core/session/auth.action';
import { LoaderService } from '@app/core/notices/loader.service';
import type { OnboardingService } from './onboarding.service';
import * as actions from './onboarding.v4.action';

type FailureAction = ActionCreator<string, (props: { failure: unknown }) => Action>;

/**
 * Loads the data of the onboarding store. A newer request cancels the previous one of its kind. Signing out cancels all, so
 * that no response reaches the next user.
 */
@Service()
export class OnboardingV4Effects {
  private readonly actions$ = inject(Actions);
  private readonly loader = inject(LoaderService);
  /**
   * The service is imported on demand, so the type-only import above must stay one, or its code
   * would load with the effects.
   */
  private readonly onboarding = injectAsync(() =>
    lazy(import('./onboarding.service')).then((m) => m.OnboardingService),
  );

  readonly loadOnboardingData$ = createEffect(() =>
    this.actions$.pipe(
      ofType(actions.loadOnboardingData),
      this.fetch(
        ({ companyId }, service) => service.getOnboardingData({ companyId }).pipe(map(actions.setOnboardingData)),
        actions.loadOnboardingDataFailure,
      ),
    ),
  );

  readonly loadOnboardingQuestions$ = createEffect(() =>
    this.actions$.pipe(
      ofType(actions.loadOnboardingQuestions),
      this.fetch(
        (_, service) => service.listOnboardingQuestions().pipe(map(actions.setOnboardingQuestions)),
        actions.loadOnboardingQuestionsFailure,
      ),
    ),
  );

  /**
   * Loading and refreshing share one effect, so either cancels the other. The action's type is
   * removed, which leaves companyId and token as the query.
   */
  readonly loadDocuments$ = createEffect(() =>
    this.actions$.pipe(
      ofType(actions.loadLocalisedOnboardingDocuments, actions.refreshLocalisedOnboardingDocuments),
      this.fetch(
        ({ type: _, ...query }, service) =>
          service
            .getOnboardingDocuments(query)
            .pipe(map((documents) => actions.setLocalisedOnboardingDocs({ documents }))),
        actions.loadOnboardingDocsFailure,
      ),
    ),
  );

  private fetch<Trigger extends Action>(
    request: (trigger: Trigger, service: OnboardingService) => Observable<Action>,
    failureAction: FailureAction,
  ) {
    // Cancelling unsubscribes from the inner stream, which also runs its finalize.
    return switchMap((trigger: Trigger) => {
      // Clients can continue while the documents are refreshed.
      const isBlocking = trigger.type !== actions.refreshLocalisedOnboardingDocuments.type;
      // Paired with unsetBusy in finalize, which runs on success, failure and cancellation alike.
      if (isBlocking) this.loader.setBusy();
      // Because defer is inside the inner stream, catchError also covers a failed import, and the
      // effect survives to serve later actions.
      return defer(this.onboarding).pipe(
        switchMap((service) => request(trigger, service)),
        catchError((failure) => of(failureAction({ failure }))),
        takeUntil(this.actions$.pipe(ofType(Logout))),
        finalize(() => isBlocking && this.loader.unsetBusy()),
      );
    });
  }
}

/*
 * Waits for the signed-in user's profile in the store, works out where that user belongs and
 * navigates there, showing a pulsing logo meanwhile. Operators get a fixed destination. For normal
 * clients the onboarding data is fetched and stored first, because its status decides between
 * onboarding and the dashboard. Failures of that request travel along as part of the destination,
 * so they can be reported once the navigation is over.
 */
import { Component, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Params, Router } from '@angular/router';
import { Store } from '@ngrx/store';
import { NEVER, Observable, catchError, filter, finalize, map, of, switchMap, tap } from 'rxjs';

import { LogoComponent } from '@app/core/pages/logo.component';
import { MissingCodeComponent } from '@app/core/pages/missing-code.component';
import { UserRecord } from '@app/core/session/user.record';
import { EOnboardingStatusV4 } from '@app/domain/onboarding/onboarding.record';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { LoaderService } from '@app/core/notices/loader.service';
import { OnboardingService } from '@app/domain/onboarding/onboarding.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import { interfaceChoice } from '@app/core/state/interface.choice';
import { getUserProfileData } from '@app/core/session/session.selector';
import { setOnboardingData } from '@app/domain/onboarding/onboarding.v4.action';

interface Destination {
  path: string;
  queryParams?: Params;
  /**
   * Set when the onboarding request failed. The user is still sent to `path`, and `leaveFor` shows
   * this text there.
   */
  problem?: string;
}

/** Sends everyone who has signed in to their start page. */
@Component({
  selector: 'app-landing',
  imports: [LogoComponent, MissingCodeComponent],
  host: { class: 'flex min-h-dvh items-center justify-center bg-raised' },
  template: `
    @if (hasNavigationFailed()) {
      <app-missing-code />
    } @else {
      <div role="status" aria-label="Signing in"><app-logo class="size-16 animate-pulse" /></div>
    }
  `,
})
export class LandingComponent {
  private readonly store = inject(Store);
  private readonly router = inject(Router);
  private readonly session = inject(AuthenticatorService);
  private readonly onboarding = inject(OnboardingService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private readonly chooseInterface = interfaceChoice();

  protected readonly hasNavigationFailed = signal(false);

  constructor() {
    // The store may emit before a profile exists, so empty values are skipped. If another profile
    // arrives while onboarding data is loading, `switchMap` drops the pending request and decides
    // again.
    this.store
      .select(getUserProfileData)
      .pipe(
        filter((profile) => !!profile),
        switchMap((profile) => this.destinationOf(profile)),
        takeUntilDestroyed(),
      )
      .subscribe((destination) => void this.leaveFor(destination));
  }

  private destinationOf(profile: UserRecord): Observable<Destination> {
    const isOperator = UserRecord.isLumraAdmin(profile.accessType);
    // Operators start in the new interface, clients in the classic one.
    this.chooseInterface(isOperator);
    // The variable's name becomes the name of the query parameter, so a first login leads to
    // `/admin/dashboard?User=New`. Renaming it would change the URL.
    const User = this.session.firstTimeLogin ? 'New' : 'Existing';
    if (isOperator) return of({ path: '/admin/dashboard', queryParams: { User } });
    // For any other access type `NEVER` emits no destination, so the page stays as it is until the
    // store emits another profile.
    return UserRecord.isNormalClient(profile.accessType) ? this.destinationOfClient(profile) : NEVER;
  }

  private destinationOfClient({ company }: UserRecord): Observable<Destination> {
    this.loader.setBusy();
    // Errors are caught inside this inner stream, which keeps the subscription to the store alive.
    // `finalize` releases the loader on success, on failure and when the request is dropped.
    return this.onboarding.getOnboardingData({ companyId: `${company?.id}` }).pipe(
      tap((response) => this.store.dispatch(setOnboardingData(response))),
      map(({ onboardingData }) => {
        // Both conditions are needed: a client with `isKYBDone` set goes to the dashboard even if
        // the status is still `IN_PROGRESS`.
        const isOnboarding = !company?.isKYBDone && onboardingData.status === EOnboardingStatusV4.IN_PROGRESS;
        return { path: isOnboarding ? '/platform/onboarding' : '/platform/dashboard' };
      }),
      catchError((failure) => of({ path: '/platform/dashboard', problem: messageOf(failure) })),
      finalize(() => this.loader.unsetBusy()),
    );
  }

  /** Navigating clears all notices, so the problem is shown afterwards. */
  private async leaveFor({ path, queryParams, problem }: Destination): Promise<void> {
    try {
      await this.router.navigate([path], { queryParams });
    } catch (failure) {
      // Replaces the logo with the missing-code notice. Rethrowing skips the message below and, as
      // the constructor discards the promise, leaves the failure to global error handling.
      this.hasNavigationFailed.set(true);
      throw failure;
    }
    if (problem) this.toaster.error(problem);
  }
}

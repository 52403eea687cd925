import { HttpErrorResponse, HttpEvent, HttpInterceptorFn, HttpRequest, HttpResponseBase } from '@angular/common/http';
import { Injector, inject } from '@angular/core';
import { Router } from '@angular/router';
import { NEVER, catchError, finalize, of, switchMap, tap, throwError } from 'rxjs';

import { Constants } from '@app/core/constants';
import { PanelService } from '@brio/panel.service';
import { lazy } from '@brio/lazy';
import { setClock } from '@brio/now';
import { ATPLabels } from './firewall';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { EndedSessions } from '@app/core/session/ended.sessions';
import { LoaderService } from '@app/core/notices/loader.service';
import { MFATrackerService } from '@app/core/session/mfa.tracker.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { isBackEnd, canEndSession } from './back.end';
import { endpoints } from './endpoints';
import { isResponseLost } from './failure';

/**
 * Signs requests to the back end, keeps our clock in step with it, and handles the statuses that concern the whole session.
 * Once a session has ended, its late errors are no longer handled here and the results of its changes are dropped, so that
 * they don't affect the next user.
 */
export const HttpConfigInterceptor: HttpInterceptorFn = (request, next) => {
  const injector = inject(Injector);
  const loader = inject(LoaderService);
  const isOurs = isBackEnd(request.url);
  const isSessionActive = inject(EndedSessions).watch();
  // Signing out ends its own session, but its response still counts.
  const isLogout = request.url.endsWith(endpoints.session.logout);
  const shouldDeliver = () => !isOurs || isLogout || request.method === 'GET' || isSessionActive();
  const start = performance.now();
  const updateClock = (response: unknown) => {
    if (isOurs && response instanceof HttpResponseBase)
      setClock(response.headers.get('Date'), performance.now() - start);
  };
  return next(isOurs ? sign(request, injector) : request).pipe(
    tap<HttpEvent<unknown>>({ next: updateClock, error: updateClock }),
    catchError((failure: unknown) => {
      if (failure instanceof HttpErrorResponse) {
        console.error(failure);
        if (canEndSession(request.url) && isSessionActive()) handleFailure(failure, injector);
      }
      return throwError(() => failure);
    }),
    finalize(() => loader.unsetBusy()),
    switchMap((event) => (shouldDeliver() ? of(event) : NEVER)),
    catchError((failure) => (shouldDeliver() ? throwError(() => failure) : NEVER)),
  );
};

function sign(request: HttpRequest<unknown>, injector: Injector): HttpRequest<unknown> {
  const session = injector.get(AuthenticatorService);
  const token = session.getToken();
  const headers: Record<string, string | null | undefined> = {
    'X-Role-Name': session.user?.roleName,
    Authorization: token && `Bearer ${token}`,
    'X-MFA': session.mfaToken,
    [Constants.LFX_CORRELATION_ID]: sessionStorage.getItem(Constants.LFX_CORRELATION_ID),
    'X-Browser-Version': Constants.VERSION,
  };
  // Headers set by the caller take precedence, such as a one-time code for one operation or the token of a link.
  const missing = Object.entries(headers).filter(([name, value]) => value && !request.headers.get(name));
  return request.clone({ setHeaders: Object.fromEntries(missing) as Record<string, string> });
}

function handleFailure(failure: HttpErrorResponse, injector: Injector): void {
  const loader = injector.get(LoaderService);
  const firewallLabel = failure.headers.get('waf-response-header');
  const hasExpired = failure.status === 500 && `${failure.error?.message}`.includes('You session has expired.');

  // A gateway's 502 says nothing about the session: the response is lost, as without a connection.
  if (failure.status === 401 || hasExpired) {
    if (!hasExpired) loader.unsetBusy();
    endSession(injector);
  } else if (failure.status === 403) {
    // Whoever has just typed a code sees the refusal there: clients, and operators whose code is being checked.
    const isCodeCheck = failure.url?.endsWith(endpoints.authenticator.verify);
    if (!isCodeCheck && injector.get(AuthenticatorService).isAdmin()) injector.get(MFATrackerService).toggle(true);
  } else if (failure.status === 418) {
    injector
      .get(ToasterService)
      .fallbackWarning(
        "You do not have the permission to perform this operation. Ask the admin to check your role's allowed permission or contact the dev team.",
      );
  } else if (failure.status === 423 && firewallLabel === ATPLabels.COMPROMISED_CREDENTIALS) {
    injector
      .get(PanelService)
      .openDialog(
        () =>
          lazy(import('@app/core/session/credentials-compromised-modal.component')).then(
            (m) => m.CredentialsCompromisedModalComponent,
          ),
        { staticBackdrop: true },
      );
    loader.unsetBusy();
  } else if (isResponseLost(failure)) {
    loader.unsetBusy();
  }
}

/** Public pages handle their own refusals, even if there is a session. */
function endSession(injector: Injector): void {
  const router = injector.get(Router);
  const isPublic = /^\/(pay|shareholder-verification|auth\/(?!landing))/.test(router.url);
  if (isPublic || !injector.get(AuthenticatorService).getToken()) return;
  injector.get(AuthenticatorService).sessionEndReason = 'Your session has ended. Please sign in again.';
  void router.navigateByUrl('/auth/logout');
  injector.get(PanelService).closeAll();
}

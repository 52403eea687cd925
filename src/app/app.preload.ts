import { Service, inject } from '@angular/core';
import { PreloadingStrategy, Route } from '@angular/router';
import { EMPTY, Observable, catchError, forkJoin } from 'rxjs';

import { lazy } from '@brio/lazy';
import { AuthenticatorService } from './core/session/authenticator.service';

/** What a client needs first: these routes, and the dashboard with its header and sidebar. */
const firstRoutes = ['landing', 'platform'];
const loadDashboard = () =>
  Promise.all([
    lazy(import('./layout/classic/sidebar/sidebar.component')),
    lazy(import('./layout/classic/header.component')),
    lazy(import('./platform/dashboard/classic/user-dashboard.component')),
  ]);

/** Loads the client area in the background while the user types the one-time code, after the password was accepted. */
@Service()
export class PreloadWhileTyping implements PreloadingStrategy {
  private readonly session = inject(AuthenticatorService);

  preload({ path = '' }: Route, load: () => Observable<unknown>): Observable<unknown> {
    if (!this.session.tempPassword || !firstRoutes.includes(path)) return EMPTY;
    return forkJoin([load(), loadDashboard()]).pipe(catchError(() => EMPTY));
  }
}

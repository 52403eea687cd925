import { Service, inject } from '@angular/core';
import { PreloadingStrategy, Route } from '@angular/router';
import { EMPTY, Observable, catchError, forkJoin } from 'rxjs';

import { lazy } from '@brio/lazy';
import { AuthenticatorService } from './core/session/authenticator.service';

/** What a client sees first: the way there, the area, and the dashboard with the frame around it. */
const first = ['landing', 'platform'];
const page = () =>
  Promise.all([
    lazy(import('./layout/classic/sidebar/sidebar.component')),
    lazy(import('./layout/classic/header.component')),
    lazy(import('./platform/dashboard/classic/user-dashboard.component')),
  ]);

/** Once the password is accepted, the client's area arrives while the code is typed. */
@Service()
export class PreloadWhileTyping implements PreloadingStrategy {
  private readonly session = inject(AuthenticatorService);

  preload({ path = '' }: Route, load: () => Observable<unknown>): Observable<unknown> {
    if (!this.session.tempPassword || !first.includes(path)) return EMPTY;
    return forkJoin([load(), page()]).pipe(catchError(() => EMPTY));
  }
}

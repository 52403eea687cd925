import { Component, DestroyRef, inject, signal } from '@angular/core';
import { Router } from '@angular/router';
import { Store } from '@ngrx/store';

import { LoaderService } from '@app/core/notices/loader.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { SessionTabs } from '@app/core/session/session.tabs';
import { Logout } from '@app/core/session/auth.action';
import { SetPlatformTheme } from '@app/core/state/config.action';
import { PanelService } from '@brio/panel.service';

const PAUSE = 3000;

/** Ends a session on the page: nothing of its user stays behind. */
@Component({
  selector: 'app-logout',
  // Without a line the sign-in page may not have arrived yet.
  host: {
    '(window:online)': 'leave()',
    class: 'flex min-h-dvh flex-col items-center justify-center gap-3 bg-raised px-gutter text-center text-ink-soft',
  },
  template: `
    <p role="status">
      {{ isStuck() ? 'You’re signed out. The sign-in page will open once you’re back online.' : 'Logging out...' }}
    </p>
    @if (isStuck()) {
      <button type="button" class="br-link" (click)="leave()">Try again</button>
    }
  `,
})
export class LogoutComponent {
  private readonly router = inject(Router);
  private readonly page = inject(DestroyRef);
  protected readonly isStuck = signal(false);

  constructor() {
    const session = inject(AuthenticatorService);
    const token = session.getToken();
    if (token) inject(SessionTabs).tell(token);
    session.mfaToken = null;
    session.mfaCreatedAt = null;
    session.isCountriesSet = false;
    session.userLoggedInSubject.next({ loggedIn: false, timeout: 0 });
    inject(AppDataService).postLogout();
    // Without a token this closes the event socket and clears chat, replay and analytics of the user.
    void session.refreshToken();
    inject(LoaderService).forget();
    // One may have been asked for while the session ended.
    inject(PanelService).closeAll();
    const store = inject(Store);
    store.dispatch(Logout());
    // The look was chosen for this browser, whoever signs in next.
    const theme = localStorage.getItem('theme');
    if (theme) store.dispatch(SetPlatformTheme(theme));
    void this.leave();
  }

  protected async leave(isLast = false): Promise<void> {
    try {
      // Who signs in next and goes back does not come by here.
      const hasLeft = await this.router.navigateByUrl('/', { replaceUrl: true });
      // A late refusal of the ended session asks for this page once more, and stops that.
      if (!hasLeft && !isLast && !this.page.destroyed) await this.leave(true);
    } catch {
      this.isStuck.set(true);
      // A line can be back for a moment before it carries anything.
      if (navigator.onLine && !isLast) setTimeout(() => this.page.destroyed || this.leave(true), PAUSE);
    }
  }
}

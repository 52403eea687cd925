import { Component, DestroyRef, inject, signal } from '@angular/core';
import { Router } from '@angular/router';

import { LoaderService } from '@app/core/notices/loader.service';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { SessionTabs } from '@app/core/session/session.tabs';
import { PanelService } from '@brio/panel.service';

const RETRY_DELAY = 3000;

/** Ends the session in the browser and clears its user's data. */
@Component({
  selector: 'app-logout',
  // While the browser was offline, the sign-in page may not have loaded.
  host: {
    '(window:online)': 'leave()',
    class: 'flex min-h-dvh flex-col items-center justify-center gap-3 bg-raised px-gutter text-center text-ink-soft',
  },
  template: `
    <p role="status">
      {{
        hasNavigationFailed()
          ? 'You’re signed out. The sign-in page will open once you’re back online.'
          : 'Logging out...'
      }}
    </p>
    @if (hasNavigationFailed()) {
      <button type="button" class="br-link" (click)="leave()">Try again</button>
    }
  `,
})
export class LogoutComponent {
  private readonly router = inject(Router);
  private readonly destroyRef = inject(DestroyRef);
  protected readonly hasNavigationFailed = signal(false);

  constructor() {
    const session = inject(AuthenticatorService);
    const token = session.getToken();
    if (token) inject(SessionTabs).notify(token);
    session.mfaToken = null;
    session.mfaCreatedAt = null;
    session.isCountriesSet = false;
    session.userLoggedInSubject.next({ loggedIn: false, timeout: 0 });
    // Without a token, this closes the event socket and clears the user from chat, session replay and analytics.
    void session.refreshToken();
    inject(LoaderService).reset();
    // A panel may have been requested while the session was ending.
    inject(PanelService).closeAll();
    session.clearUserData();
    void this.leave();
  }

  protected async leave(isLastAttempt = false): Promise<void> {
    try {
      // Replaces the URL, so that going back after the next sign-in doesn't lead here.
      const hasLeft = await this.router.navigateByUrl('/', { replaceUrl: true });
      // A late error response from the ended session can request this page again, which cancels the navigation.
      if (!hasLeft && !isLastAttempt && !this.destroyRef.destroyed) await this.leave(true);
    } catch {
      this.hasNavigationFailed.set(true);
      // The browser can report being online shortly before requests work again.
      if (navigator.onLine && !isLastAttempt)
        setTimeout(() => this.destroyRef.destroyed || this.leave(true), RETRY_DELAY);
    }
  }
}

import { Service, inject, signal } from '@angular/core';
import { jwtDecode } from 'jwt-decode';
import { BehaviorSubject } from 'rxjs';

import { AuthenticatorService } from './authenticator.service';
import type { SessionClaims } from './session';
import { now } from '@brio/now';

/** Shown if the back end refuses a code without giving a reason. */
export const NOT_ACCEPTED = 'This code was not accepted. Please try the next one.';

/** Synchronises everything that shows or asks for an operator's multi-factor code. `AuthenticatorService` holds the code. */
@Service()
export class MFATrackerService {
  /** Whether the tracker panel is open. */
  readonly actionStream = new BehaviorSubject(false);
  /** Set once a code has been entered: trackers then start counting down, even those created later. */
  readonly reloadStream = new BehaviorSubject(false);
  /** Whether a valid code is held. */
  readonly currentStateStream = new BehaviorSubject(false);
  /** Minutes until the held code expires, rounded up. */
  readonly minutesLeft = signal(0);
  private readonly session = inject(AuthenticatorService);

  /** How long a code stays valid in the current session, in seconds. */
  get tokenWindowInSec(): number {
    const token = this.session.getToken();
    return token ? (jwtDecode<SessionClaims>(token).mfaTimeout ?? 0) * 60 : 0;
  }

  toggle(isOpen: boolean): void {
    this.actionStream.next(isOpen);
  }

  reload(): void {
    this.reloadStream.next(true);
  }

  setState(state: boolean): void {
    this.currentStateStream.next(state);
  }

  /** Keeps the typed code and has it checked. A refused code is dropped, and the error says why. */
  async verify(code: string): Promise<void> {
    const { session } = this;
    if (code !== session.mfaToken) {
      session.mfaToken = code;
      session.mfaCreatedAt = new Date(now());
      // From now on the code is sent with every request, even if the check itself doesn't get through.
      this.reload();
    }
    try {
      const { success, token } = await session.verifyAuthenticatorToken();
      if (!success) throw { status: 403 };
      if (token) await session.refreshLogin({ token });
    } catch (failure) {
      if ((failure as { status?: number }).status === 403) this.clearCode();
      throw failure;
    }
    this.setState(true);
    this.reload();
  }

  clearCode(): void {
    this.session.mfaToken = null;
    this.session.mfaCreatedAt = null;
    this.setState(false);
  }
}

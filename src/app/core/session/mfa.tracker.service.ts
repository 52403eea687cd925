import { Service, inject, signal } from '@angular/core';
import { jwtDecode } from 'jwt-decode';
import { BehaviorSubject } from 'rxjs';

import { AuthenticatorService } from './authenticator.service';
import type { SessionClaims } from './session';
import { now } from '@brio/now';

/** Where a refusal has no words of its own. */
export const NOT_ACCEPTED = 'This code was not accepted. Please try the next one.';

/** Keeps all that shows or asks for an operator's multi-factor code in step. `AuthenticatorService` holds the code. */
@Service()
export class MFATrackerService {
  /** The tracker panel is open. */
  readonly actionStream = new BehaviorSubject(false);
  /** A code was entered: trackers start to count down, also one that is drawn only later. */
  readonly reloadStream = new BehaviorSubject(false);
  /** A valid code is held. */
  readonly currentStateStream = new BehaviorSubject(false);
  /** How long the held code stays valid, in whole minutes. */
  readonly minutesLeft = signal(0);
  private readonly session = inject(AuthenticatorService);

  /** The validity of a code in seconds, as the current session says. */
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

  /** Holds a typed code from now on, and has it checked. One that is refused is dropped; why, the failure says. */
  async verify(code: string): Promise<void> {
    const { session } = this;
    if (code !== session.mfaToken) {
      session.mfaToken = code;
      session.mfaCreatedAt = new Date(now());
      // From now on it goes with every request, also when its check does not get through.
      this.reload();
    }
    try {
      const { success, token } = await session.verifyAuthenticatorToken();
      if (!success) throw { status: 403 };
      if (token) await session.refreshLogin({ token });
    } catch (failure) {
      if ((failure as { status?: number }).status === 403) this.drop();
      throw failure;
    }
    this.setState(true);
    this.reload();
  }

  drop(): void {
    this.session.mfaToken = null;
    this.session.mfaCreatedAt = null;
    this.setState(false);
  }
}

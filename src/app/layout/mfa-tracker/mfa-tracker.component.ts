import { Component, DestroyRef, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { jwtDecode } from 'jwt-decode';
import { filter } from 'rxjs';

import type { SessionClaims } from '@app/core/session/session';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { LoaderService } from '@app/core/notices/loader.service';
import { MFATrackerService } from '@app/core/session/mfa.tracker.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import { PanelHandle, PanelService } from '@brio/panel.service';
import { lazy } from '@brio/lazy';
import type { MfaCodeComponent } from './mfa-code.component';

/** Counts down the validity of an operator's multi-factor code, and opens the panel that takes a fresh one. */
@Component({ selector: 'app-mfa-tracker', template: '' })
export class MfaTrackerComponent {
  private readonly session = inject(AuthenticatorService);
  private readonly tracker = inject(MFATrackerService);
  private readonly panels = inject(PanelService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private panel?: PanelHandle<unknown, MfaCodeComponent>;
  private timer?: ReturnType<typeof setInterval>;
  private isVerifying = false;

  constructor() {
    const { actionStream, reloadStream } = this.tracker;
    actionStream.pipe(takeUntilDestroyed()).subscribe((isOpen) => (isOpen ? this.open() : this.close()));
    reloadStream.pipe(filter(Boolean), takeUntilDestroyed()).subscribe(() => this.startTimer());
    inject(DestroyRef).onDestroy(() => {
      clearInterval(this.timer);
      this.close();
    });
  }

  /** The validity of a code in seconds, as the current session says. */
  get tokenWindowInSec(): number {
    const token = this.session.getToken();
    return token ? (jwtDecode<SessionClaims>(token).mfaTimeout ?? 0) * 60 : 0;
  }

  async authMFA(code: string): Promise<void> {
    if (this.isVerifying) return;
    this.isVerifying = true;
    if (code !== this.session.mfaToken) {
      this.session.mfaToken = code;
      this.session.mfaCreatedAt = new Date();
      // From now on it goes with every request, also when its check does not get through.
      this.tracker.reload();
    }
    this.loader.setBusy();
    this.panel?.set({ busy: true });
    try {
      const { success, token } = await this.session.verifyAuthenticatorToken();
      if (!success) throw { status: 403 };
      if (token) await this.session.refreshLogin({ token });
      this.tracker.setState(true);
      this.tracker.reload();
    } catch (failure) {
      this.toaster.warning(messageOf(failure, 'This code was not accepted. Please try the next one.'));
      if ((failure as { status?: number }).status === 403) this.clear();
    } finally {
      this.isVerifying = false;
      this.panel?.set({ busy: false });
      this.loader.unsetBusy();
    }
  }

  startTimer(): void {
    clearInterval(this.timer);
    this.timer = setInterval(() => this.tick(), 1000);
    this.tick();
  }

  tick(): void {
    const { mfaToken, mfaCreatedAt } = this.session;
    const duration = mfaCreatedAt ? (Date.now() - mfaCreatedAt.getTime()) / 1000 : Infinity;
    const left = this.tokenWindowInSec - duration;
    if (!mfaToken || left <= 0) return this.clear();
    this.tracker.minutesLeft.set(Math.ceil(left / 60));
    this.panel?.set({ code: mfaToken, windowInMinutes: this.tokenWindowInSec / 60 });
  }

  clear(): void {
    clearInterval(this.timer);
    this.session.mfaToken = null;
    this.session.mfaCreatedAt = null;
    this.panel?.set({ code: '' });
    this.tracker.setState(false);
  }

  private open(): void {
    if (this.panel) return;
    const panel = (this.panel = this.panels.openDialog(
      () => lazy(import('./mfa-code.component')).then((m) => m.MfaCodeComponent),
      {
        inputs: { code: this.session.mfaToken ?? '', windowInMinutes: this.tokenWindowInSec / 60 },
        outputs: { verify: (code) => void this.authMFA(code) },
      },
    ));
    panel.closed.subscribe(() => {
      if (this.panel !== panel) return;
      this.panel = undefined;
      this.tracker.toggle(false);
    });
  }

  private close(): void {
    const panel = this.panel;
    this.panel = undefined;
    panel?.close();
  }
}

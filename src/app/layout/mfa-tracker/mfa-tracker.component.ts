/*
 * Renders nothing, and connects the tracker service with a timer and a dialog. The service's
 * streams open or close the dialog and start the countdown, while a code typed in the dialog goes
 * through `authMFA` to the service. Each tick works out the time left from the session, and clears
 * the code when it runs out. Destroying the component stops the timer and closes the dialog but
 * leaves the code alone, so a later instance can go on counting.
 */
import { Component, DestroyRef, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { filter } from 'rxjs';

import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { LoaderService } from '@app/core/notices/loader.service';
import { MFATrackerService, NOT_ACCEPTED } from '@app/core/session/mfa.tracker.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import { now } from '@brio/now';
import { PanelHandle, PanelService } from '@brio/panel.service';
import { lazy } from '@brio/lazy';
import type { MfaCodeComponent } from './mfa-code.component';

/** Counts down the validity of an operator's multi-factor code, and opens the panel to enter a new one. */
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

  async authMFA(code: string): Promise<void> {
    // Drops a second code during a check instead of queueing it. The flag is set before the first
    // `await`, so two calls in a row can't both pass.
    if (this.isVerifying) return;
    this.isVerifying = true;
    this.loader.setBusy();
    this.panel?.set({ busy: true });
    try {
      await this.tracker.verify(code);
    } catch (failure) {
      this.toaster.warning(messageOf(failure, NOT_ACCEPTED));
      // Some failures leave the code in the session, and then its countdown must not be stopped.
      if (!this.session.mfaToken) this.clear();
    } finally {
      this.isVerifying = false;
      this.panel?.set({ busy: false });
      this.loader.unsetBusy();
    }
  }

  startTimer(): void {
    // Otherwise a second start would leave the earlier interval running with nothing left to stop
    // it.
    clearInterval(this.timer);
    this.timer = setInterval(() => this.tick(), 1000);
    // The interval first fires after a second, so this fills in the values at once.
    this.tick();
  }

  tick(): void {
    const { mfaToken, mfaCreatedAt } = this.session;
    // A code without a creation time counts as infinitely old and is cleared below. Reading the
    // clock on each tick keeps late ticks from prolonging a code.
    const age = mfaCreatedAt ? (now() - mfaCreatedAt.getTime()) / 1000 : Infinity;
    const secondsLeft = this.tracker.tokenWindowInSec - age;
    if (!mfaToken || secondsLeft <= 0) return this.clear();
    // Rounds up, so 61 seconds show as 2 minutes and the last second still as 1.
    this.tracker.minutesLeft.set(Math.ceil(secondsLeft / 60));
    this.panel?.set({ code: mfaToken, windowInMinutes: this.tracker.tokenWindowInSec / 60 });
  }

  clear(): void {
    clearInterval(this.timer);
    this.panel?.set({ code: '' });
    this.tracker.clearCode();
  }

  private open(): void {
    if (this.panel) return;
    const panel = (this.panel = this.panels.openDialog(
      () => lazy(import('./mfa-code.component')).then((m) => m.MfaCodeComponent),
      {
        inputs: { code: this.session.mfaToken ?? '', windowInMinutes: this.tracker.tokenWindowInSec / 60 },
        outputs: { verify: (code) => void this.authMFA(code) },
      },
    ));
    panel.closed.subscribe(() => {
      // `close` empties the field before it closes the dialog, so only a dialog closed from
      // elsewhere gets past this line. Without the check, a late event could drop the reference to
      // a newer dialog.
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

import { Service, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import type { PanelHandle } from '@brio/panel.service';
import { messageOf } from '@app/core/requests/failure';
import { EndedSessions } from '@app/core/session/ended.sessions';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { LoaderService } from '@app/core/notices/loader.service';
import { pageLeaveWatcher } from '@app/core/pages/watch.page.leave';
import { SharedPanels } from '@app/core/panels/shared.panels';
import { ToasterService } from '@app/core/notices/toaster.service';

export interface ProtectedAction {
  /** What the code authorises, such as "send 2,500.00 GBP to Harbour & Pine". */
  authorises: string;
  callbackFn: (code: string) => Promise<unknown>;
}

const PAGE_LEFT = 'You left the page before entering the code, so nothing was done.';

/** Requests a new one-time code, and runs a protected action with the code that the user enters. */
@Service()
export class OtpV2ModalService {
  otpModalRef?: PanelHandle;
  private readonly panels = inject(SharedPanels);
  private readonly session = inject(AuthenticatorService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private readonly sessions = inject(EndedSessions);
  private readonly watchPageLeave = pageLeaveWatcher();
  private openRequest?: {
    authorises: string;
    sessionCount: number;
    hasLeftPage: () => boolean;
    result: Promise<boolean>;
  };
  private closeCount = 0;

  constructor() {
    // Loaded early, so that a bad connection doesn't delay the dialog later.
    this.panels.preload('VerifyComponent');
  }

  /**
   * Resolves to whether the action was done, once the dialog has closed. If it failed, the user has been told why.
   * `callbackFn` must pass on the server's error, by which a wrong code is recognised. Opening the dialog for something else
   * closes the previous one.
   */
  open(action: ProtectedAction): Promise<boolean> {
    const { authorises } = action;
    const { count: sessionCount } = this.sessions;
    const current = this.openRequest;
    if (current?.authorises === authorises && current.sessionCount === sessionCount && !current.hasLeftPage())
      return current.result;
    this.close();
    const hasLeftPage = this.watchPageLeave();
    const request = { authorises, sessionCount, hasLeftPage, result: this.requestCode(action, hasLeftPage) };
    this.openRequest = request;
    return request.result.finally(() => this.openRequest === request && (this.openRequest = undefined));
  }

  /** Also cancels a dialog whose code is still being sent. */
  close(): void {
    this.closeCount++;
    this.otpModalRef?.close();
  }

  private async requestCode({ authorises, callbackFn }: ProtectedAction, hasLeftPage: () => boolean): Promise<boolean> {
    const { closeCount } = this;
    const response = await this.sendCode();
    if (!response) return false;
    // On another page, the user no longer sees what the code would authorise.
    if (hasLeftPage()) {
      this.toaster.warning(PAGE_LEFT);
      return false;
    }
    if (closeCount !== this.closeCount) return false;
    const { countryCode = '', telephone = '', email } = this.session.profile?.profile ?? {};
    let isDone = false;
    const callback = async (code: string) => {
      await callbackFn(code);
      isDone = true;
    };
    this.otpModalRef = this.panels.open('VerifyComponent', {
      inputs: {
        mode: response.mode,
        callback,
        authorises,
        mobile: `${countryCode} ${telephone}`,
        email,
        parentModalService: this,
      },
      dialog: true,
    });
    if (this.otpModalRef) await firstValueFrom(this.otpModalRef.closed);
    return isDone;
  }

  private async sendCode() {
    this.loader.setBusy();
    try {
      return await firstValueFrom(this.session.accountResendOTP());
    } catch (failure) {
      return this.toaster.error(messageOf(failure));
    } finally {
      this.loader.unsetBusy();
    }
  }
}

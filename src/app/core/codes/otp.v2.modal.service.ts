import { Service, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import type { PanelHandle } from '@brio/panel.service';
import { messageOf } from '@app/core/requests/failure';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { LoaderService } from '@app/core/notices/loader.service';
import { SharedPanels } from '@app/core/panels/shared.panels';
import { ToasterService } from '@app/core/notices/toaster.service';

/** Has a fresh one-time code sent, and runs a protected action with the code that the user enters. */
@Service()
export class OtpV2ModalService {
  otpModalRef?: PanelHandle;
  private readonly panels = inject(SharedPanels);
  private readonly session = inject(AuthenticatorService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);

  /** The action fails with the server's error when it refuses the code. */
  async open({ callbackFn }: { callbackFn: (code: string) => Promise<unknown> }): Promise<void> {
    const mode = await this.sendCode();
    const { countryCode = '', telephone = '', email } = this.session.profile?.profile ?? {};
    this.otpModalRef = this.panels.open('VerifyComponent', {
      inputs: { mode, callback: callbackFn, mobile: `${countryCode} ${telephone}`, email, parentModalService: this },
      dialog: true,
    });
  }

  close(): void {
    this.otpModalRef?.close();
  }

  private async sendCode() {
    this.loader.setBusy();
    try {
      return (await firstValueFrom(this.session.accountResendOTP())).mode;
    } catch (failure) {
      this.toaster.error(messageOf(failure));
      throw failure;
    } finally {
      this.loader.unsetBusy();
    }
  }
}

import { Service, inject } from '@angular/core';

import type { PanelHandle } from '@brio/panel.service';
import { SharedPanels } from '@app/core/panels/shared.panels';

/** Opens the classic panel for a one-time code. The panel requests the code itself. */
@Service()
export class OtpModalService {
  otpModalRef?: PanelHandle;
  private readonly panels = inject(SharedPanels);
  private isOpen = false;

  constructor() {
    this.panels.preload('TwoStepVerificationModalComponent');
  }

  /** Passes on every code entered. The caller closes the panel once it accepts one. Only one panel is open at a time. */
  openOtpModal(params: {
    authorises: string;
    btnLabel?: string;
    callbackFn: (code: string) => void;
  }): PanelHandle | undefined {
    if (this.isOpen) return this.otpModalRef;
    this.otpModalRef = this.panels.open('TwoStepVerificationModalComponent', {
      inputs: { btnLabel: params.btnLabel || 'verify', authorises: params.authorises },
      outputs: { verifyOTPEvent: params.callbackFn },
    });
    this.isOpen = true;
    this.otpModalRef.closed.subscribe(() => (this.isOpen = false));
    return this.otpModalRef;
  }
}

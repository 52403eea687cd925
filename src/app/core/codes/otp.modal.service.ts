import { Service, inject } from '@angular/core';

import type { PanelHandle } from '@brio/panel.service';
import { SharedPanels } from '@app/core/panels/shared.panels';

/** Opens the classic panel for a one-time code, which sends the code itself. */
@Service()
export class OtpModalService {
  otpModalRef?: PanelHandle;
  private readonly panels = inject(SharedPanels);

  /** Every entered code is handed on; the caller closes the panel once it accepts one. */
  openOtpModal(params: { btnLabel?: string; callbackFn: (code: string) => void }): PanelHandle | undefined {
    this.otpModalRef = this.panels.open('TwoStepVerificationModalComponent', {
      inputs: { btnLabel: params.btnLabel || 'verify' },
      outputs: { verifyOTPEvent: params.callbackFn },
    });
    return this.otpModalRef;
  }
}

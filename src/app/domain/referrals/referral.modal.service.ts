import { Service, inject } from '@angular/core';

import type { PanelHandle } from '@brio/panel.service';
import { SharedPanels } from '@app/core/panels/shared.panels';

/** Opens the panels that invite a business and take feedback. */
@Service()
export class ReferralModalService {
  bsModalRef?: PanelHandle;
  private readonly panels = inject(SharedPanels);

  invite(): void {
    this.bsModalRef = this.panels.open('InviteBusinessComponent', { size: 'md' });
  }

  feedback(isOld = false): void {
    const panel = this.panels.open(isOld ? 'ClassicFeedbackComponent' : 'FeedbackComponent', {
      // After "Cancel" it may stay open, to be sent all the same.
      outputs: { emitCloseEvent: () => panel.close() },
    });
    this.bsModalRef = panel;
  }
}

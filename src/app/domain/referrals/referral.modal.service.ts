import { Service, inject } from '@angular/core';

import type { PanelHandle } from '@brio/panel.service';
import { SharedPanels } from '@app/core/panels/shared.panels';

/** Opens the panels for inviting a business and giving feedback. */
@Service()
export class ReferralModalService {
  bsModalRef?: PanelHandle;
  private readonly panels = inject(SharedPanels);

  invite(): void {
    this.bsModalRef = this.panels.open('InviteBusinessComponent', { size: 'md' });
  }

  feedback(isOld = false): void {
    const panel = this.panels.open(isOld ? 'ClassicFeedbackComponent' : 'FeedbackComponent', {
      // The panel may stay open after "Cancel", and the feedback may still be sent.
      outputs: { emitCloseEvent: () => panel.close() },
    });
    this.bsModalRef = panel;
  }
}

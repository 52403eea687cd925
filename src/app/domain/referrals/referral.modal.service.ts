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
      // Not `onceTrue`: after "Cancel", the user may decide to stay and send the feedback.
      outputs: { emitCloseEvent: () => panel.close() },
    });
    this.bsModalRef = panel;
  }
}

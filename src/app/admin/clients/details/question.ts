import { inject } from '@angular/core';

import { BrioConfirmationComponent } from '@brio/confirmation.component';
import { PanelService } from '@brio/panel.service';

export interface Question {
  heading: string;
  text: string;
  /** What the button does, and what the way out leaves. */
  verb: string;
  wayOut: string;
  /** Runs in the dialog, which stays open when it gives `false`. */
  action?: () => Promise<unknown>;
  danger?: boolean;
}

/** Asks before something is taken from a client. Answers whether it was confirmed, and done where it runs in there. */
export function asking(): (question: Question) => Promise<boolean> {
  const panels = inject(PanelService);
  return (question) =>
    new Promise((resolve) =>
      panels
        .openDialog<BrioConfirmationComponent, boolean>(async () => BrioConfirmationComponent, {
          inputs: { danger: true, action: async () => true, ...question },
        })
        .closed.subscribe((isSure) => resolve(!!isSure)),
    );
}

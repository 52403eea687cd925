import { inject } from '@angular/core';

import type { UserRecord } from '@app/core/session/user.record';
import { BrioConfirmationComponent } from '@brio/confirmation.component';
import { PanelService } from '@brio/panel.service';

export interface Question {
  heading: string;
  text: string;
  /** What the button does, and what the way out leaves. */
  verb: string;
  cancelLabel: string;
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

/** Asked before a client loses the platform with its verification. */
export const unverifying = ({ company }: UserRecord): Question => ({
  heading: 'Withdraw the verification?',
  text: `Everyone at ${company?.companyName ?? 'this client'} will be signed out. They will only see their application until the company is verified again.`,
  verb: 'Withdraw',
  cancelLabel: 'Keep verified',
});

/** Asked before the back end judges a verified client anew. */
export const verifyingAnew = ({ company }: UserRecord): Question => ({
  heading: 'Run the automatic verification?',
  text: `${company?.companyName ?? 'This client'} is verified. If details are missing, it loses its verification. Everyone there will then be signed out, and will only see their application until the company is verified again.`,
  verb: 'Run verification',
  cancelLabel: 'Keep verified',
});

import { inject } from '@angular/core';

import type { UserRecord } from '@app/core/session/user.record';
import { BrioConfirmationComponent } from '@brio/confirmation.component';
import { PanelService } from '@brio/panel.service';

export interface Question {
  heading: string;
  text: string;
  confirmLabel: string;
  cancelLabel: string;
  /** Runs in the dialog, which stays open if this resolves to `false`. */
  action?: () => Promise<unknown>;
  danger?: boolean;
}

/** Asks for confirmation. Resolves to `true` once the user has confirmed and the `action`, if any, has succeeded. */
export function confirmationPrompt(): (question: Question) => Promise<boolean> {
  const panels = inject(PanelService);
  return (question) =>
    new Promise((resolve) =>
      panels
        .openDialog<BrioConfirmationComponent, boolean>(async () => BrioConfirmationComponent, {
          inputs: { danger: true, action: async () => true, ...question },
        })
        .closed.subscribe((isConfirmed) => resolve(!!isConfirmed)),
    );
}

/** Asked before a client's verification is withdrawn, and with it access to the platform. */
export const unverifyQuestion = ({ company }: UserRecord): Question => ({
  heading: 'Withdraw the verification?',
  text: `Everyone at ${company?.companyName ?? 'this client'} will be signed out. They will only see their application until the company is verified again.`,
  confirmLabel: 'Withdraw',
  cancelLabel: 'Keep verified',
});

/** Asked before the automatic verification runs again for a verified client. */
export const reverifyQuestion = ({ company }: UserRecord): Question => ({
  heading: 'Run the automatic verification?',
  text: `${company?.companyName ?? 'This client'} is verified. If details are missing, it loses its verification. Everyone there will then be signed out, and will only see their application until the company is verified again.`,
  confirmLabel: 'Run verification',
  cancelLabel: 'Keep verified',
});

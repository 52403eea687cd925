/*
 * Places the rewards block in a side panel and moves the form's submit button to the panel's
 * footer. That button lies outside the form, so it is tied to it by the form id "invitees", and
 * hideSubmit keeps the form from showing a second one. While invitations are being sent, the
 * rewards block's busy state also disables the Close button.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, inject } from '@angular/core';

import { BrioButtonComponent } from '@brio/button.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { RewardsComponent } from '@app/domain/referrals/rewards.component';

/** The side panel that invites other businesses. */
@Component({
  selector: 'v-invite-business',
  imports: [BrioButtonComponent, BrioPanelComponent, RewardsComponent],
  template: `
    <br-panel heading="Refer a business" [busy]="rewards.busy()">
      <v-rewards hideSubmit #rewards />
      <br-button panelFooter variant="secondary" label="Close" [disabled]="rewards.busy()" (onClick)="close()" />
      <br-button panelFooter type="submit" form="invitees" label="Send invitations" [busy]="rewards.busy()" />
    </br-panel>
  `,
})
export class InviteBusinessComponent {
  private readonly panel = inject(DialogRef);

  protected close(): void {
    this.panel.close();
  }
}

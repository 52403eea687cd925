import { Component } from '@angular/core';

import { BrioPanelComponent } from '@brio/panel.component';
import { SocialLinksButtonsComponent } from '@app/domain/referrals/sharing/social-links-buttons.component';

/** The side panel for inviting a business by link or email. */
@Component({
  selector: 'app-invite-business',
  imports: [BrioPanelComponent, SocialLinksButtonsComponent],
  template: '<br-panel heading="Refer a business"><app-social-links-buttons /></br-panel>',
})
export class InviteBusinessComponent {}

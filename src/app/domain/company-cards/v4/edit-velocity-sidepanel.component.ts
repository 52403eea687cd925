import { Component } from '@angular/core';

import { BrioPanelComponent } from '@brio/panel.component';

/** Where the rules on how often a card may be used will be edited. */
@Component({
  selector: 'v-edit-velocity-sidepanel',
  imports: [BrioPanelComponent],
  template: '<br-panel heading="Velocity" />',
})
export class EditVelocitySidepanelComponent {}

import { Component } from '@angular/core';

import { BrioPanelComponent } from '@brio/panel.component';

/** Placeholder for editing how often a card can be used. */
@Component({
  selector: 'v-edit-velocity-sidepanel',
  imports: [BrioPanelComponent],
  template: '<br-panel heading="Velocity" />',
})
export class EditVelocitySidepanelComponent {}

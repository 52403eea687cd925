import { Component, output } from '@angular/core';

import { BrioButtonComponent } from '@brio/button.component';

/** Shown when a business is in a country that the platform can't serve. */
@Component({
  selector: 'v-user-ineligible',
  imports: [BrioButtonComponent],
  host: { class: 'flex flex-col gap-5' },
  template: `
    <p>Our licences and banking partners do not cover companies from this country yet. Nothing you entered was sent.</p>
    <br-button label="Change country" variant="secondary" (onClick)="onSwitchPage.emit('registration-form')" />
  `,
})
export class UserIneligibleComponent {
  readonly onSwitchPage = output<'registration-form'>();
}

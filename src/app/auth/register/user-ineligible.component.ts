import { Component, output } from '@angular/core';

import { BrioButtonComponent } from '@brio/button.component';

/** Ends the registration of a business from a country that the platform cannot serve. */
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

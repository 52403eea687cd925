import { Component, booleanAttribute, input } from '@angular/core';

import type { UserRecord } from '@app/core/session/user.record';

/** How far a client’s onboarding is. */
@Component({
  selector: 'app-onboarding-details',
  host: { class: 'block' },
  template: '',
})
export class OnboardingDetailsComponent {
  readonly user = input.required<UserRecord>();
  readonly allowEdit = input(false, { transform: booleanAttribute });
}

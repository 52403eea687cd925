import { Component, booleanAttribute, input } from '@angular/core';

import type { UserRecord } from '@app/core/session/user.record';

/** How a client’s exchanges are booked. */
@Component({
  selector: 'app-pre-booking',
  host: { class: 'block' },
  template: '',
})
export class PreBookingComponent {
  readonly user = input.required<UserRecord>();
  readonly allowEdit = input(false, { transform: booleanAttribute });
}

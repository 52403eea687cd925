import { Component, booleanAttribute, input } from '@angular/core';

import type { UserRecord } from '@app/core/session/user.record';

/** The plan of a client’s company, and its change. */
@Component({
  selector: 'app-profile-subscriptions',
  host: { class: 'block' },
  template: '',
})
export class ProfileSubscriptionsComponent {
  readonly activeUser = input.required<UserRecord>();
  readonly allowEdit = input(false, { transform: booleanAttribute });
}

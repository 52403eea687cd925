import { Component, booleanAttribute, input } from '@angular/core';

import type { UserRecord } from '@app/core/session/user.record';

/** What a company has used of its plan, month by month. */
@Component({
  selector: 'app-subscription-usages',
  host: { class: 'block' },
  template: '',
})
export class SubscriptionUsagesComponent {
  readonly activeUser = input.required<UserRecord>();
  readonly allowEdit = input(false, { transform: booleanAttribute });
}

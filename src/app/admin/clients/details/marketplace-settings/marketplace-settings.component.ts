import { Component, booleanAttribute, input } from '@angular/core';

import type { UserRecord } from '@app/core/session/user.record';

/** How much of a client’s trades and offers is locked. */
@Component({
  selector: 'app-marketplace-settings',
  host: { class: 'block' },
  template: '',
})
export class MarketplaceSettingsComponent {
  readonly user = input.required<UserRecord>();
  readonly allowEdit = input(false, { transform: booleanAttribute });
}

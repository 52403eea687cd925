import { Component, booleanAttribute, input } from '@angular/core';

import type { UserRecord } from '@app/core/session/user.record';
import { ClientDetailsComponent } from '../../../../clients/details/client-details.component';
import { allProfilePermissions } from '../../../../clients/details/profile.permissions';

/** What operators know and set about the client under review. Operators' own permissions decide what they can change. */
@Component({
  selector: 'v-user-details-controls',
  imports: [ClientDetailsComponent],
  host: { class: 'block' },
  template: `<app-client-details [permissions]="allPermissions" [adminBeneficiariesView]="adminBeneficiariesView()" />`,
})
export class UserDetailsControlsComponent {
  readonly user = input.required<UserRecord>();
  readonly adminBeneficiariesView = input(false, { transform: booleanAttribute });
  protected readonly allPermissions = allProfilePermissions;
}

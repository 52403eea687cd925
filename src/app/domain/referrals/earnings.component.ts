import { Component } from '@angular/core';

import { BusinessReferralsComponent } from './business-referrals.component';

/** The client's referrals in the profile: the same list as on the referrals page. */
@Component({
  selector: 'v-earnings',
  imports: [BusinessReferralsComponent],
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  template: '<app-business-referrals />',
})
export class EarningsComponent {}

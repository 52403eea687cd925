import { Component } from '@angular/core';

import { BrioStateComponent } from '@brio/state.component';

@Component({
  selector: 'app-no-acc-linked',
  imports: [BrioStateComponent],
  template: `
    <br-state
      icon="account_balance"
      heading="No bank account is linked"
      text="Once one is linked, others can pay into this wallet by bank transfer."
    />
  `,
})
export class NoAccLinkedComponent {}

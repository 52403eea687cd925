import { Component } from '@angular/core';

import { BrioStateComponent } from '@brio/state.component';

@Component({
  selector: 'app-no-acc-linked',
  imports: [BrioStateComponent],
  template: `
    <br-state
      icon="account_balance"
      heading="No bank account is linked"
      text="With one, others can pay into this wallet by bank transfer."
    />
  `,
})
export class NoAccLinkedComponent {}

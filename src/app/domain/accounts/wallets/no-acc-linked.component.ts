import { Component, input } from '@angular/core';

import type { Wallet } from '@app/domain/wallets/wallet';
import { BrioStateComponent } from '@brio/state.component';

/** Shown instead of a wallet's bank accounts if there are none, or only some of a kind that isn't known here. */
@Component({
  selector: 'app-no-acc-linked',
  imports: [BrioStateComponent],
  template: `
    @if (wallet().walletAccounts?.length) {
      <br-state
        icon="account_balance"
        heading="A bank account is linked"
        text="It’s of a kind whose details we can’t show here."
      />
    } @else {
      <br-state
        icon="account_balance"
        heading="No bank account is linked"
        text="Once one is linked, others can pay into this wallet by bank transfer."
      />
    }
  `,
})
export class NoAccLinkedComponent {
  readonly wallet = input.required<Wallet>();
}

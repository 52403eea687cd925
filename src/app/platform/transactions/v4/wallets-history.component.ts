import { Component } from '@angular/core';
import { RouterLink } from '@angular/router';

import { BrioButtonDirective } from '@brio/button.directive';
import { BrioStateComponent } from '@brio/state.component';

/** Leads to the wallets, each of which shows its own transactions. */
@Component({
  selector: 'app-wallets-history',
  imports: [BrioButtonDirective, BrioStateComponent, RouterLink],
  template: `
    <br-state heading="No data available" text="Each wallet shows what has moved in it.">
      <a brButton variant="secondary" routerLink="/platform/e-wallets">Open wallets</a>
    </br-state>
  `,
})
export class WalletsHistoryComponent {}

/*
 * Shows the headings of a table without rows, and below it a message with a link to the accounts,
 * where their payments are found. It requests no data and takes no inputs.
 */
import { Component } from '@angular/core';
import { RouterLink } from '@angular/router';

import { BrioButtonDirective } from '@brio/button.directive';
import { BrioStateComponent } from '@brio/state.component';

/** A placeholder for the accounts' transactions. */
@Component({
  selector: 'app-accounts-history',
  imports: [BrioButtonDirective, BrioStateComponent, RouterLink],
  template: `
    <div class="overflow-x-auto" tabindex="0">
      <table class="w-full text-control whitespace-nowrap" aria-label="Account transactions">
        <thead>
          <tr class="h-9 border-b border-line text-left text-xs text-ink-soft">
            @for (heading of headings; track heading) {
              <th scope="col" class="pr-4 font-bold last:pr-0">{{ heading }}</th>
            }
          </tr>
        </thead>
      </table>
    </div>
    <br-state heading="No data available" text="Payments in and out of an account are in its own details.">
      <a brButton variant="secondary" routerLink="/platform/e-wallets">Open accounts</a>
    </br-state>
  `,
})
export class AccountsHistoryComponent {
  /**
   * The columns from left to right. The template also tracks each heading by its own text, so no
   * two of them should be equal.
   */
  protected readonly headings = ['Order Id & Date', 'Category', 'From', 'To', 'Exchange Rate', 'Status'];
}

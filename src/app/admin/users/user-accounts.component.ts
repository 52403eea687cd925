/*
 * Shows a page of recipients as an accordion, one item per recipient with its bank details inside,
 * or a placeholder when the page has no rows. It loads nothing itself: the rows come in through
 * `accounts`, and items are tracked by `id`, so ids must be unique within a page.
 */
import { Component, input } from '@angular/core';

import { AdminBankInfoComponent } from '@app/domain/banks/admin-bank-info.component';
import { AccountUtils } from '@app/domain/recipients/account.utils';
import type { Recipient } from '@app/domain/wallets/recipient';
import { BrioAccordionItemComponent } from '@brio/accordion-item.component';
import { BrioAccordionComponent } from '@brio/accordion.component';
import { BrioStateComponent } from '@brio/state.component';
import type { PageRows } from '@app/core/requests/responses';

/** A client's recipients, each with its bank account. */
@Component({
  selector: 'app-admin-user-accounts',
  imports: [AdminBankInfoComponent, BrioAccordionComponent, BrioAccordionItemComponent, BrioStateComponent],
  host: { class: 'block' },
  template: `
    <br-accordion>
      @for (account of accounts(); track account.id) {
        <br-accordion-item [heading]="title(account) || 'No name'">
          <app-admin-bank-info [account]="account" />
        </br-accordion-item>
      } @empty {
        <br-state heading="No recipients yet" [filtered]="false" text="Recipients that this client pays appear here." />
      }
    </br-accordion>
  `,
})
export class AdminUserAccountsComponent {
  readonly accounts = input.required<PageRows<Recipient>>();

  /**
   * Held as a bare reference, so the template calls it without `AccountUtils` as its `this`.
   */
  protected readonly title = AccountUtils.getTitle;
}

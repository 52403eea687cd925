/*
 * Lists the accounts it is given, each with its client's company name and review badge, under a
 * heading that names the account they are compared with. It loads nothing itself: the opener
 * passes both inputs, and an empty array leads to a text saying that nobody else pays into the
 * account.
 */
import { Component, input } from '@angular/core';

import { AccountUtils } from '@app/domain/recipients/account.utils';
import type { Recipient } from '@app/domain/wallets/recipient';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioStateComponent } from '@brio/state.component';
import { reviewBadge, reviewName } from './review.status';

/** Other clients that pay to the same account. */
@Component({
  selector: 'app-same-beneficiary',
  imports: [BrioPanelComponent, BrioStateComponent],
  template: `
    <br-panel [heading]="'Others that pay ' + name(account())">
      <ul class="divide-y divide-line">
        @for (other of accounts(); track other.id) {
          <li class="flex items-center gap-3 py-3">
            <div class="mr-auto min-w-0">
              <p class="font-bold wrap-anywhere">{{ other.userRecord?.company?.companyName || name(other) }}</p>
              <p class="text-ink-soft wrap-anywhere">{{ name(other) }}, {{ other.reference }}</p>
            </div>
            <span [class]="reviewBadge(other)">{{ reviewName(other) }}</span>
          </li>
        }
      </ul>
      @if (!accounts().length) {
        <br-state icon="groups" heading="Nobody else" text="No other client pays into this account." />
      }
    </br-panel>
  `,
})
export class SameBeneficiaryComponent {
  readonly account = input.required<Recipient>();
  /**
   * Rows are tracked by `id`, so the ids should be unique. An account without a company name shows
   * its own title in that place.
   */
  readonly accounts = input.required<Recipient[]>();

  /**
   * The template uses it for the heading and for each row, so both name accounts in the same way.
   */
  protected readonly name = AccountUtils.getTitle;
  protected readonly reviewBadge = reviewBadge;
  protected readonly reviewName = reviewName;
}

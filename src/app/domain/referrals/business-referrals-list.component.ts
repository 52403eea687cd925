/*
 * Renders one page of referrals as a table and keeps no state of its own. The host passes in the
 * list with its loading and error state, and gets a request to retry back as an output. Until a
 * query has loaded, the rows are null and not an empty array, so the table can tell "not loaded
 * yet" from "no referrals".
 */
import { Component, input, output } from '@angular/core';

import type { PagedList } from '@app/core/lists/paged.list';
import { MomentComponent } from '@app/core/format/moment.component';
import { BrioColumnDirective } from '@brio/column.directive';
import { BrioTableComponent } from '@brio/table.component';
import type { Referral } from './referral.service';
import { ReferralStatusDirective } from './referral.status.directive';

/** The businesses that the client has referred, and their status. */
@Component({
  selector: 'app-business-referrals-list',
  imports: [BrioColumnDirective, BrioTableComponent, MomentComponent, ReferralStatusDirective],
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  template: `
    @let rows = referrals().loadedQuery ? referrals().items : null;
    <br-table
      flush
      class="min-h-0 flex-1"
      label="Referrals"
      [rows]="rows"
      [filtered]="false"
      [loading]="referrals().loading"
      [failed]="referrals().error"
      [placeholderRows]="referrals().pageSize"
      (retry)="retry.emit()"
    >
      <ng-template brColumn="Business" phone="title" [of]="rows" let-row>
        <span class="block truncate font-bold">{{ row.name || emailOf(row) || '-' }}</span>
      </ng-template>
      <ng-template brColumn="Email address" phone="note" [of]="rows" let-row>{{ emailOf(row) || '-' }}</ng-template>
      <ng-template brColumn="Invited" phone="end" [of]="rows" let-row>
        <app-moment [at]="row.referredAt ?? row.createdAt" />
      </ng-template>
      <ng-template brColumn="Status" phone="end" [of]="rows" let-row>
        @if (row.status === 'pending' || row.status === 'accepted') {
          <span referralStatus [status]="row.status"></span>
        }
      </ng-template>
      <ng-content select="[whenEmpty]" ngProjectAs="[whenEmpty]" />
    </br-table>
  `,
})
export class BusinessReferralsListComponent {
  readonly referrals = input.required<PagedList<Referral>>();
  /**
   * Nothing is reloaded here: the host has to answer by loading the list again.
   */
  readonly retry = output<void>();

  /**
   * The referee's address takes precedence over the one on the referral itself. It also stands in
   * for a missing business name, and the table shows a dash if both addresses are missing.
   */
  protected emailOf({ email, referee }: Referral): string | undefined {
    return referee?.email ?? email;
  }
}

/*
 * Lists withdrawal requests one status at a time in a paged table. The paging state comes from
 * `ClearbankLists`, which calls back here for each page; the callback reads `activeFilter` at that
 * moment, so a new status takes effect with the next request. Choosing a status restarts the list,
 * and opening a row shows a side panel whose closing loads the list again. Helper functions for
 * texts and badges are exposed as fields because the template can only reach members of the
 * component.
 */
import { Component, DestroyRef, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { firstValueFrom } from 'rxjs';

import { BrioAmountComponent } from '@brio/amount.component';
import { BrioColumnDirective } from '@brio/column.directive';
import { BrioPillsComponent } from '@brio/pills.component';
import { BrioStateComponent } from '@brio/state.component';
import { BrioTableComponent } from '@brio/table.component';
import { amountText } from '@app/core/format/amount';
import { ClientLinkComponent } from '@app/admin/clients/client-link.component';
import { ListPagesComponent } from '@app/core/lists/list-pages.component';
import type { WithdrawalRequest } from '@app/domain/banks/bank-request-card/bank-request-card.component';
import type { WithdrawalState } from '@app/domain/banks/bank-request-card/withdrawal.actions';
import { acknowledgedBy, badgeOf, stateText } from '@app/domain/banks/bank-request-card/withdrawal.texts';
import { AdminVendorService } from '@app/domain/banks/vendors.service';
import { OperationsModalService } from '@app/domain/people/operations.modal.service';
import { AccountUtils } from '@app/domain/recipients/account.utils';
import { ClearbankLists } from './clearbank.lists';

/**
 * The pills appear in this order, and a state left out here can't be chosen as a filter.
 */
const states: WithdrawalState[] = ['requested', 'processing', 'completed', 'rejected', 'disputed', 'hold'];

/** Clients' requests to withdraw money from their accounts at ClearBank. */
@Component({
  selector: 'app-clearbank-transfers',
  imports: [
    BrioAmountComponent,
    BrioColumnDirective,
    BrioPillsComponent,
    BrioStateComponent,
    BrioTableComponent,
    ClientLinkComponent,
    ListPagesComponent,
  ],
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  template: `
    @let rows = page.rows();
    <br-pills
      class="-ml-3 px-gutter py-3"
      label="Status"
      [options]="LABELS"
      [value]="activeFilter()"
      (valueChange)="onFiltersChange($event!)"
    />
    <br-table
      flush
      class="min-h-0 flex-1"
      label="Withdrawal requests"
      [rows]="rows"
      [filtered]="false"
      [loading]="page.loading()"
      [placeholderRows]="page.pageSize()"
      [failed]="page.failure()"
      (retry)="page.load()"
      (opened)="selectRequest($event)"
    >
      <ng-template brColumn="Client" phone="title" [of]="rows" let-row>
        <app-client-link
          class="font-bold"
          [name]="row.account?.userRecord?.company?.companyName || row.account?.name"
          [userId]="row.account?.userRecordId"
        />
      </ng-template>
      <ng-template brColumn="Reference" phone="hidden" [of]="rows" let-row>{{ row.reference || '-' }}</ng-template>
      <ng-template brColumn="To" phone="note" [of]="rows" let-row>{{ titleOf(row.recipient) || '-' }}</ng-template>
      <ng-template brColumn="Status" phone="unusual" [of]="rows" let-row>
        <span [class]="'br-badge ' + badgeOf(row.state)">
          <span class="inline-block first-letter:uppercase">{{ stateText(row.state) }}</span>
        </span>
      </ng-template>
      <ng-template brColumn="Acknowledged by" phone="hidden" [of]="rows" let-row>{{
        checkAdminName(row) || '-'
      }}</ng-template>
      <ng-template brColumn="Amount" align="amount" phone="end" [of]="rows" let-row>
        <br-amount [text]="amountText(row.amount)" [code]="row.currency?.currencyName" />
      </ng-template>
      <br-state
        whenEmpty
        icon="account_balance"
        [heading]="'No withdrawal requests: ' + stateText(activeFilter())"
        text="Withdrawals that clients request from their accounts appear here, by status."
      />
    </br-table>
    <app-list-pages class="border-t border-line px-gutter py-3" label="withdrawal requests" [list]="page" />
  `,
})
export class ClearbankTransfersComponent {
  private readonly vendors = inject(AdminVendorService);
  private readonly operations = inject(OperationsModalService);
  private readonly destroyRef = inject(DestroyRef);

  /**
   * Only the first letter is raised, so a text like 'on hold' would become 'On hold'. The badges
   * in the table get the same effect from CSS instead.
   */
  protected readonly LABELS = states.map((value) => ({ name: stateText(value).replace(/^./, upper), value }));
  /**
   * The starting value has to match the one that the last argument of `rows` below treats as
   * unfiltered. If they differed, an untouched list would count as filtered and be dropped on
   * leaving.
   */
  protected readonly activeFilter = signal<WithdrawalState>('requested');
  /**
   * Built in a field initializer because `rows` injects and creates effects, which needs an
   * injection context. The callbacks run later, so they may read the other fields freely.
   */
  protected readonly page = inject(ClearbankLists).rows(
    () => 'clearBankTransfers',
    async ({ page, customPageSize }) => {
      const response$ = this.vendors.listClearbankTransfers(page, this.activeFilter(), customPageSize);
      // The response calls its rows `requests`, while the list expects `items`, hence the
      // renaming.
      const { requests: items, metadata } = await firstValueFrom(response$);
      return { items, metadata };
    },
    () => this.activeFilter() !== 'requested',
  );

  protected readonly amountText = amountText;
  protected readonly stateText = stateText;
  protected readonly badgeOf = badgeOf;
  /**
   * Called through this field, the function gets the component as its `this`, not `AccountUtils`,
   * so it must not depend on `this`.
   */
  protected readonly titleOf = AccountUtils.getTitle;
  protected readonly checkAdminName = acknowledgedBy;

  protected onFiltersChange(filter: WithdrawalState): void {
    // Set before the restart, as the request reads the signal; in the opposite order the old
    // status could be requested again.
    this.activeFilter.set(filter);
    void this.page.restart();
  }

  /** Reloads the list once the panel closes, as the request may have changed there. */
  protected selectRequest(request: WithdrawalRequest): void {
    const panel = this.operations.showCloudCurrencySidepanel({ request });
    // The `DestroyRef` is passed explicitly because this runs from a click, outside an injection
    // context. It drops the subscription if the screen is destroyed while the panel is open, so no
    // list is loaded for a screen that is gone. If no panel is returned, nothing is subscribed.
    panel?.closed.pipe(takeUntilDestroyed(this.destroyRef)).subscribe(() => void this.page.load());
  }
}

/**
 * `replace` also passes the offset and the whole text, which are ignored here. An empty text has
 * no first letter to match and stays empty.
 */
function upper(letter: string): string {
  return letter.toUpperCase();
}

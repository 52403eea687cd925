/*
 * Shows one page of wallet requests in a table and reports what the operator wants through
 * outputs, as the parent owns the list and its filters. Opening a row shows the side panel and
 * marks the request as active in the store. When the panel closes, the row is compared with what
 * it was at opening, and the parent is asked to load again if it may no longer belong in this
 * list.
 */
import { Component, DestroyRef, inject, input, output } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Store } from '@ngrx/store';

import { isFollowUpFilter, emptyFollowUpsText } from '@app/admin/follow-ups/follow.up';
import { moneyText } from '@app/core/format/amount';
import { MomentComponent } from '@app/core/format/moment.component';
import { Company } from '@app/core/session/company';
import { outcomeOf } from '@app/domain/history/outcome';
import { OperationsModalService } from '@app/domain/people/operations.modal.service';
import { AccountUtils } from '@app/domain/recipients/account.utils';
import type { TransferRequest } from '@app/domain/wallets/transfer.request';
import { BrioAmountComponent } from '@brio/amount.component';
import { BrioColumnDirective, BrioRowMenuDirective } from '@brio/column.directive';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioStateComponent } from '@brio/state.component';
import { BrioTableComponent } from '@brio/table.component';
import { NoneAmongComponent } from '../none-among.component';
import { setActiveRequest } from './admin.wallets.feature';
import { getSatus, statusOf, typeOf } from './request.status';
import type { RequestListType } from './transfer.request.filters';

/** The wallet requests on the current page. A click on a row opens the request, and its note icon opens the notes. */
@Component({
  selector: 'app-wallet-transaction-list',
  imports: [
    BrioAmountComponent,
    BrioColumnDirective,
    BrioIconButtonComponent,
    BrioRowMenuDirective,
    BrioStateComponent,
    BrioTableComponent,
    MomentComponent,
    NoneAmongComponent,
  ],
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  template: `
    @let rows = requests();
    <br-table
      flush
      class="min-h-0 flex-1"
      label="Requests"
      [rows]="rows"
      [loading]="loading()"
      [failed]="failed()"
      [filtered]="filtered()"
      [canOpen]="canOpen"
      (retry)="retry.emit()"
      (opened)="selectRequest($event)"
    >
      <ng-template brColumn="Reference" phone="note" [of]="rows" let-row>
        <span class="relative">
          <span class="absolute -inset-y-1 -left-gutter w-1 rounded-r-sm max-md:hidden" [class]="getSatus(row)"></span
          >{{ row.reference }}
        </span>
      </ng-template>
      <ng-template brColumn="Client" phone="title" [of]="rows" let-row>
        <b>{{ row.userRecord?.company?.companyName || '-' }}</b>
      </ng-template>
      <ng-template brColumn="Status" phone="note" [of]="rows" let-row>
        @let status = statusOf(row);
        <span [class]="status.badge">{{ status.name }}</span>
      </ng-template>
      <ng-template brColumn="Type" phone="hidden" [of]="rows" let-row>{{ typeOf(row) }}</ng-template>
      @if (type() === 'wallet-payments') {
        <ng-template brColumn="Recipient" phone="hidden" [of]="rows" let-row>
          {{ (row.account && title(row.account)) || '-' }}
        </ng-template>
      }
      <ng-template brColumn="Amount" align="amount" [of]="rows" let-row>
        <br-amount
          [text]="moneyText('', row.amount)"
          [code]="row.currency.currencyName"
          [struckThrough]="outcomeOf(row).isStruckThrough"
        />
      </ng-template>
      <ng-template brColumn="Requested" phone="hidden" [of]="rows" let-row
        ><app-moment inLine [at]="row.createdAt"
      /></ng-template>
      <ng-template brRowMenu [of]="rows" let-row>
        @if (canOpen(row)) {
          <br-icon-button
            icon="sticky_note_2"
            [label]="'Notes on ' + row.reference"
            (onClick)="selectOrderNotes(row)"
          />
        }
      </ng-template>
      <app-none-among
        whenUnmatched
        itemsLabel="requests"
        [statuses]="statuses()"
        [status]="status()"
        (selected)="statusChange.emit($event)"
        (cleared)="clearFilters.emit()"
      />
      <br-state
        whenEmpty
        icon="account_balance_wallet"
        heading="No requests here"
        [text]="emptyFollowUpsText(status(), 'Requests') ?? 'Clients’ requests appear here, by status.'"
      />
    </br-table>
  `,
})
export class WalletTransactionListComponent {
  /**
   * Comes from `shown` of the list, so it is `null` until the first rows have loaded. It also
   * changes while a panel is open, because the panel updates the same rows in the store.
   */
  readonly requests = input<readonly TransferRequest[] | null>();
  /**
   * Adds the recipient column for `wallet-payments` and is passed on to the side panel.
   */
  readonly type = input.required<RequestListType>();
  readonly loading = input(false);
  /**
   * `null` as long as there is no failure.
   */
  readonly failed = input<string | null>(null);
  readonly filtered = input(false);
  /** The statuses that the list can be filtered by. */
  readonly statuses = input<readonly { name: string; value: string }[]>([]);
  /** The selected status. */
  readonly status = input('');
  /**
   * Emits the status picked in the message for a list without matches. The parent applies it as
   * the `state` filter.
   */
  readonly statusChange = output<string>();
  /**
   * Emits for the table's own retry and also after a panel closes on a changed request. The parent
   * answers both by loading the list.
   */
  readonly retry = output<void>();
  readonly clearFilters = output<void>();

  private readonly store = inject(Store);
  private readonly operations = inject(OperationsModalService);
  /**
   * `open` runs on a click, outside an injection context, where `takeUntilDestroyed` can't find
   * the `DestroyRef` by itself.
   */
  private readonly destroyRef = inject(DestroyRef);
  /**
   * Templates can reach members of the class but not imports, hence this field and the ones that
   * follow.
   */
  protected readonly emptyFollowUpsText = emptyFollowUpsText;
  protected readonly getSatus = getSatus;
  protected readonly outcomeOf = outcomeOf;
  protected readonly statusOf = statusOf;
  protected readonly typeOf = typeOf;
  protected readonly moneyText = moneyText;
  /**
   * The template calls it as a member of this component, so `getTitle` must not rely on `this`
   * being `AccountUtils`.
   */
  protected readonly title = AccountUtils.getTitle;

  /**
   * False for a request without a user record or with a deleted company. An arrow function,
   * because the table receives it as a value and calls it by itself. The notes button and `open`
   * use the same rule, so the three agree.
   */
  protected readonly canOpen = ({ userRecord }: TransferRequest) =>
    !!userRecord && !Company.isDeleted(userRecord.company?.status);

  selectRequest(request: TransferRequest): void {
    this.open(request);
  }

  /**
   * Differs from a click on the row only in `notesView`, which is left undefined there.
   */
  selectOrderNotes(request: TransferRequest): void {
    this.open(request, true);
  }

  private open(request: TransferRequest, notesView?: boolean): void {
    if (!this.canOpen(request)) return;
    // There may be no panel to return. The request is still made active then, but nothing waits
    // for a closing.
    const panel = this.operations.showTransferRequestSidePanel({ notesView }, this.type());
    // Must follow the opening of the panel: the previous panel clears the selection when it closes.
    this.store.dispatch(setActiveRequest({ id: request.id }));
    // With another status or plan, the request may belong to another list.
    panel?.closed.pipe(takeUntilDestroyed(this.destroyRef)).subscribe(() => {
      // `request` is the row as it was clicked, and `current` is the same row now. If a
      // `requested` one was completed in the panel, the states differ and the list reloads. A row
      // that has left the page gives undefined, which differs too, so `current.archive` is read
      // only if the row exists. The double negation makes a missing `archive` equal to `false`.
      // Under a follow-up filter the list reloads whatever the comparison says.
      const current = this.requests()?.find(({ id }) => id === request.id);
      if (
        isFollowUpFilter(this.status()) ||
        current?.state !== request.state ||
        !!current.archive !== !!request.archive
      )
        this.retry.emit();
    });
  }
}

import { Component, inject, input } from '@angular/core';
import { Store } from '@ngrx/store';

import { BrioAmountComponent } from '@brio/amount.component';
import { BrioColumnDirective, BrioRowMenuDirective } from '@brio/column.directive';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioStateComponent } from '@brio/state.component';
import { BrioTableComponent } from '@brio/table.component';
import { moneyText } from '@app/core/format/amount';
import { EnumFormatterPipe } from '@app/core/format/enum-formatter.pipe';
import { MomentComponent } from '@app/core/format/moment.component';
import { SharedPanels } from '@app/core/panels/shared.panels';
import { Company } from '@app/core/session/company';
import { OperationsModalService } from '@app/domain/people/operations.modal.service';
import { AccountUtils } from '@app/domain/recipients/account.utils';
import { getActiveItem, setActiveRequest } from '@app/domain/wallets/admin.wallets';
import type { TransferRequest } from '@app/domain/wallets/transfer.request';
import type { TransferRequestFilters } from './transfer.request.filters';

/** By the edge of the row: its colour, and the badge that says the same. */
const strips = {
  'strip-black': ['bg-ink', 'br-badge-dark'],
  'strip-gray': ['bg-ink-faint', 'br-badge-light'],
  'strip-warning': ['bg-warning', 'br-badge-warning'],
  'strip-success': ['bg-success', 'br-badge-success'],
  'strip-danger': ['bg-error', 'br-badge-error'],
  '': ['', 'br-badge-light'],
};

/** A request without an account waits for more than an operator. */
export function getSatus({ archive, state, account }: TransferRequest): keyof typeof strips {
  if (archive) return 'strip-black';
  if (state === 'requested') return account ? 'strip-warning' : 'strip-gray';
  return state === 'completed' ? 'strip-success' : state === 'disputed' ? 'strip-danger' : '';
}

/** Requests to move the money of wallets. A press opens the request. */
@Component({
  selector: 'app-wallet-transaction-list',
  imports: [
    BrioAmountComponent,
    BrioColumnDirective,
    BrioIconButtonComponent,
    BrioRowMenuDirective,
    BrioStateComponent,
    BrioTableComponent,
    EnumFormatterPipe,
    MomentComponent,
  ],
  host: { class: 'flex min-h-0 flex-col' },
  template: `
    @let list = page();
    <br-table
      flush
      class="min-h-0 flex-1"
      label="Requests"
      [rows]="requests()"
      [loading]="list.loading()"
      [expected]="list.pageSize()"
      [failed]="list.failure()"
      [filtered]="list.isFiltered()"
      [opens]="isOpen"
      (retry)="list.load()"
      (clearFilters)="list.clear()"
      (opened)="selectRequest($event)"
    >
      <ng-template brColumn="Reference" phone="note" [of]="requests()" let-row>
        <span class="relative" [class.font-bold]="row.id === active()?.id">
          <span
            class="absolute -inset-y-1 -left-gutter w-1 rounded-r-sm max-md:hidden"
            [class]="strips[getSatus(row)][0]"
          ></span>
          {{ row.reference }}
        </span>
      </ng-template>
      <ng-template brColumn="Client" phone="title" [of]="requests()" let-row>
        <b>{{ row.userRecord?.company?.companyName || '-' }}</b>
      </ng-template>
      <ng-template brColumn="Status" phone="note" [of]="requests()" let-row>
        <span class="br-badge" [class]="strips[getSatus(row)][1]">
          {{ row.archive ? 'Archived' : (row.state | enumFormatter) }}
        </span>
      </ng-template>
      <ng-template brColumn="Kind" phone="hidden" [of]="requests()" let-row>
        <span class="text-ink-soft">{{ row.type.replaceAll('-', '_') | enumFormatter }}</span>
      </ng-template>
      <ng-template brColumn="To" phone="hidden" [of]="requests()" let-row>{{ receiverOf(row) }}</ng-template>
      <ng-template brColumn="Amount" align="amount" [of]="requests()" let-row>
        <br-amount [text]="moneyText('', row.amount)" [code]="row.currency.currencyName" />
      </ng-template>
      <ng-template brColumn="Requested" phone="hidden" [of]="requests()" let-row>
        <app-moment class="flex! items-baseline gap-2" [at]="row.createdAt" />
      </ng-template>
      @if (hasPanel) {
        <ng-template brRowMenu [of]="requests()" let-row>
          @if (isOpen(row)) {
            <br-icon-button
              size="sm"
              icon="sticky_note_2"
              [label]="'Notes on ' + row.reference"
              (onClick)="selectOrderNotes(row)"
            />
          }
        </ng-template>
      }
      <br-state
        whenEmpty
        icon="account_balance_wallet"
        heading="No requests here"
        text="Requests of clients with this status stand here."
      />
    </br-table>
  `,
})
export class WalletTransactionListComponent {
  /** Nothing until the first answer. */
  readonly requests = input.required<readonly TransferRequest[] | null>();
  readonly page = input.required<TransferRequestFilters>();

  private readonly store = inject(Store);
  private readonly operations = inject(OperationsModalService);
  protected readonly hasPanel = inject(SharedPanels).has('TransferActionSidepanelComponent');
  protected readonly active = this.store.selectSignal(getActiveItem);
  protected readonly strips = strips;
  protected readonly getSatus = getSatus;
  protected readonly moneyText = moneyText;
  protected readonly isOpen = ({ userRecord }: TransferRequest) =>
    this.hasPanel && !!userRecord && !Company.isDeleted(userRecord.company?.status);

  selectRequest(request: TransferRequest): void {
    this.open(request, false);
  }

  selectOrderNotes(request: TransferRequest): void {
    this.open(request, true);
  }

  protected receiverOf({ account, toWallet, wallet }: TransferRequest): string {
    if (account) return AccountUtils.getTitle(account) || '-';
    return (
      toWallet?.userRecord?.company?.companyName ??
      toWallet?.customReferenceLabel ??
      wallet?.customReferenceLabel ??
      'Wallet'
    );
  }

  private open(request: TransferRequest, notesView: boolean): void {
    if (!this.isOpen(request)) return;
    const userId = `${request.userRecord!.id}`;
    this.operations.showTransferRequestSidePanel({ userId, notesView }, this.page().type);
    this.store.dispatch(setActiveRequest({ id: request.id }));
  }
}

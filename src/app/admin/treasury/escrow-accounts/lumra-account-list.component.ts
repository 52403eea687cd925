/*
 * Draws a table of accounts and opens the details of the one that's picked. The parent passes the
 * rows apart from the page object: the table takes loading, failure, page size and retry from the
 * page, while the rows may come from elsewhere, as they do in the escrow accounts page, which
 * sorts them from the store. Filters belong to the parent too, so a request to clear them is
 * passed up.
 */
import { Component, inject, input, output } from '@angular/core';

import { BrioColumnDirective } from '@brio/column.directive';
import { BrioTableComponent } from '@brio/table.component';
import { PanelService } from '@brio/panel.service';
import { lazy } from '@brio/lazy';
import { accountNumberText } from '@app/core/format/bank.text';
import type { RowsPage } from '@app/core/lists/rows.page';
import { AccountUtils } from '@app/domain/recipients/account.utils';
import type { Recipient } from '@app/domain/wallets/recipient';
import { fundTypes } from './fund.types';

/** A table of the platform's accounts that can be opened. */
@Component({
  selector: 'app-lumra-account-list',
  imports: [BrioColumnDirective, BrioTableComponent],
  host: { class: 'flex flex-col' },
  template: `
    @let rows = accounts();
    <br-table
      flush
      class="min-h-0 flex-1"
      label="Escrow accounts"
      [rows]="rows"
      [loading]="page().loading()"
      [placeholderRows]="page().pageSize()"
      [failed]="page().failure()"
      [filtered]="filtered()"
      (retry)="page().load()"
      (clearFilters)="clearFilters.emit()"
      (opened)="selectLumraAccountOptions($event)"
    >
      <ng-template brColumn="Currency" phone="end" [of]="rows" let-row>
        <b>{{ row.currency?.currencyName }}</b>
      </ng-template>
      <ng-template brColumn="Account" phone="title" [of]="rows" let-row>{{
        representativeName(row) || '-'
      }}</ng-template>
      <ng-template brColumn="Bank" phone="hidden" [of]="rows" let-row>{{ row.bankName || '-' }}</ng-template>
      <ng-template brColumn="Number" phone="note" [of]="rows" let-row>{{ numberText(row.accountNumber) }}</ng-template>
      <ng-template brColumn="Takes" phone="note" [of]="rows" let-row>{{ fundTypeOf(row) }}</ng-template>
      <ng-template brColumn="Status" phone="unusual" [of]="rows" let-row>
        <span [class]="'br-badge br-badge-' + (row.isAccountActive === false ? 'secondary' : 'success')">{{
          row.isAccountActive === false ? 'Inactive' : 'Active'
        }}</span>
      </ng-template>
      <ng-content select="[whenEmpty]" ngProjectAs="[whenEmpty]" />
    </br-table>
  `,
})
export class LumraAccountListComponent {
  /**
   * Null stands for rows that haven't loaded yet, as opposed to an empty list.
   */
  readonly accounts = input.required<readonly Recipient[] | null>();
  readonly page = input.required<RowsPage<Recipient>>();
  readonly filtered = input(false);
  readonly clearFilters = output<void>();

  private readonly panels = inject(PanelService);
  /**
   * Called from the template without its class, so `getTitle` can't rely on `this` being
   * `AccountUtils`.
   */
  protected readonly representativeName = AccountUtils.getTitle;
  protected readonly numberText = accountNumberText;

  protected fundTypeOf({ fundType }: Recipient): string {
    // "wallets" gives "Wallets"; a missing or unlisted type gives a dash.
    return fundTypes.find(({ value }) => value === fundType)?.name ?? '-';
  }

  protected selectLumraAccountOptions(account: Recipient): void {
    // The panel's code is loaded when an account is first opened.
    const load = () => lazy(import('./lumra-account-option.component')).then((m) => m.LumraAccountOptionComponent);
    this.panels.open(load, { inputs: { account } });
  }
}

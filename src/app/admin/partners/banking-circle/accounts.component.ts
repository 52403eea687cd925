/*
 * Lists the platform's partner bank accounts in a table. A `RowsPage` holds the rows, the loading
 * flag and the failure that the template reads, and the loader given to it fetches them through
 * `AdminService`. The first load starts on construction, and the table's retry calls the same
 * `load`.
 */
import { Component, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { BrioAmountComponent } from '@brio/amount.component';
import { BrioColumnDirective } from '@brio/column.directive';
import { BrioStateComponent } from '@brio/state.component';
import { BrioTableComponent } from '@brio/table.component';
import { amountText } from '@app/core/format/amount';
import { accountNumberText } from '@app/core/format/bank.text';
import { onOpenedAgain } from '@app/core/lists/opened.again';
import { RowsPage } from '@app/core/lists/rows.page';
import { AdminService } from '@app/domain/people/admin.service';
import type { BankingCircleAccount } from '@app/domain/people/operator.records';

/**
 * An account without a description is titled by its id. Only the exact status "Open" gets the
 * green badge, so a new or differently spelled status shows as secondary.
 */
@Component({
  selector: 'app-accounts',
  imports: [BrioAmountComponent, BrioColumnDirective, BrioStateComponent, BrioTableComponent],
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  template: `
    @let rows = page.rows();
    <br-table
      flush
      class="min-h-0 flex-1"
      label="Accounts"
      rowKey="accountId"
      [rows]="rows"
      [filtered]="false"
      [loading]="page.loading()"
      [failed]="page.failure()"
      (retry)="page.load()"
    >
      <ng-template brColumn="Account" phone="title" [of]="rows" let-row>
        <b>{{ row.accountDescription || row.accountId || '-' }}</b>
      </ng-template>
      <ng-template brColumn="IBAN" phone="note" [of]="rows" let-row>{{ numberText(row.iban) || '-' }}</ng-template>
      <ng-template brColumn="Status" phone="unusual" [of]="rows" let-row>
        <span [class]="'br-badge br-badge-' + (row.status === 'Open' ? 'success' : 'secondary')">{{
          row.status || '-'
        }}</span>
      </ng-template>
      <ng-template brColumn="Balance" align="amount" phone="end" [of]="rows" let-row>
        <br-amount [text]="amountText(row.balance)" [code]="row.currency" />
      </ng-template>
      <br-state
        whenEmpty
        icon="account_balance"
        heading="No accounts yet"
        text="The platform’s accounts at Banking Circle appear here."
      />
    </br-table>
  `,
})
export class AccountsComponent {
  private readonly admin = inject(AdminService);
  /**
   * The response nests the list under `accounts.result`, and it is unwrapped here into the `items`
   * that `RowsPage` expects. A failed request rejects this promise.
   */
  protected readonly page = new RowsPage<BankingCircleAccount>(async () => ({
    items: (await firstValueFrom(this.admin.getBankingCircleAccounts())).accounts.result,
  }));
  /**
   * A template reaches only members of its class, so the imported formatting functions are exposed
   * as fields.
   */
  protected readonly amountText = amountText;
  protected readonly numberText = accountNumberText;

  constructor() {
    void this.page.load();
    // This path uses `reload`, unlike the first fetch and the retry, which use `load`.
    onOpenedAgain(() => void this.page.reload());
  }
}

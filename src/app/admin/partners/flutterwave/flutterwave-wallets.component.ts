/*
 * Shows the balance held in each currency, with a refresh button and a CSV download. All rows come
 * from one request without paging, made on creation and again through `onOpenedAgain`. The table
 * and the download both read the same `RowsPage`, so the file holds what is on screen and needs no
 * request of its own.
 */
import { Component, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { BrioAmountComponent } from '@brio/amount.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioColumnDirective } from '@brio/column.directive';
import { now } from '@brio/now';
import { BrioStateComponent } from '@brio/state.component';
import { BrioTableComponent } from '@brio/table.component';
import { amountText } from '@app/core/format/amount';
import { onOpenedAgain } from '@app/core/lists/opened.again';
import { RowsPage } from '@app/core/lists/rows.page';
import { ToasterService } from '@app/core/notices/toaster.service';
import { CSVUtils } from '@app/domain/exports/csv.utils';
import { AdminService } from '@app/domain/people/admin.service';

/**
 * The table identifies its rows by `currency`, so each currency should occur once in the balances.
 */
@Component({
  selector: 'app-flutterwave-wallets',
  imports: [BrioAmountComponent, BrioButtonComponent, BrioColumnDirective, BrioStateComponent, BrioTableComponent],
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  template: `
    @let rows = page.rows();
    <div class="flex justify-end gap-2 px-gutter py-3">
      <br-button
        variant="secondary"
        icon="refresh"
        label="Refresh"
        [disabled]="page.loading()"
        (onClick)="refreshBalances()"
      />
      <br-button
        variant="secondary"
        icon="download"
        label="Download"
        [disabled]="!rows?.length"
        (onClick)="downloadFile()"
      />
    </div>
    <br-table
      flush
      class="min-h-0 flex-1"
      label="Wallet balances"
      rowKey="currency"
      [rows]="rows"
      [filtered]="false"
      [loading]="page.loading()"
      [failed]="page.failure()"
      (retry)="page.load()"
    >
      <ng-template brColumn="Currency" phone="title" [of]="rows" let-row>
        <b>{{ row.currency }}</b>
      </ng-template>
      <ng-template brColumn="Available balance" align="amount" phone="end" [of]="rows" let-row>
        <br-amount [text]="amountText(row.balance)" [code]="row.currency" />
      </ng-template>
      <br-state whenEmpty heading="No balances yet" text="What the platform holds at Flutterwave appears here." />
    </br-table>
  `,
})
export class FlutterwaveWalletsComponent {
  private readonly admin = inject(AdminService);
  private readonly toaster = inject(ToasterService);
  /**
   * A response without `balances` counts as an empty list, which brings up the empty state instead
   * of an error.
   */
  protected readonly page = new RowsPage<{ currency: string; balance: number }>(async () => ({
    items: (await firstValueFrom(this.admin.getFlutterwaveBalances())).balances ?? [],
  }));
  protected readonly amountText = amountText;

  constructor() {
    void this.page.load();
    onOpenedAgain(() => void this.page.reload());
  }

  /**
   * The outcome is read from `failure()` after the load has settled, so the success message
   * appears only when no failure is recorded. The first load and the table's retry call `load`
   * directly and show no such message.
   */
  protected async refreshBalances(): Promise<void> {
    await this.page.load();
    if (!this.page.failure()) this.toaster.success('Wallet balances successfully updated !!!');
  }

  protected downloadFile(): void {
    // The balance is written as the plain number, not as the formatted text of the table, and the
    // order of the cells must match the two headers below. Without loaded rows the result would be
    // a file with headers alone, but the button is disabled then.
    const rows = [...(this.page.rows() ?? [])].map(({ currency, balance }) => [currency, balance]);
    const name = `Flutterwave Balance Statement ${new Date(now()).toDateString()}.csv`;
    CSVUtils.downloadAsCSV(['Currency Name', 'Available Balance'], rows, name);
  }
}

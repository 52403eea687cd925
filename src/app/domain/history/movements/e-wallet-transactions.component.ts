/*
 * Renders wallet movements as a table in which the parent supplies the rows and the loading,
 * failure and filter state through inputs. Nothing is fetched here: the table's retry and
 * clear-filters events are passed up, and the parent has to act on them and feed new inputs back.
 * The cells compute their text with the pure functions of the movement rules and with `outcomeOf`,
 * so a row needs no preparation. Opening a row hands that same movement to a details panel, whose
 * code is loaded on demand.
 */
import { Component, booleanAttribute, inject, input, output } from '@angular/core';

import { moneyText } from '@app/core/format/amount';
import { MomentComponent } from '@app/core/format/moment.component';
import { BrioAmountComponent } from '@brio/amount.component';
import { BrioColumnDirective } from '@brio/column.directive';
import { lazy } from '@brio/lazy';
import { PanelService } from '@brio/panel.service';
import { BrioStateComponent } from '@brio/state.component';
import { BrioTableComponent } from '@brio/table.component';
import { outcomeOf } from '../outcome';
import {
  currencyOf,
  dealOf,
  directionOf,
  nameOf,
  nameOfKind,
  payerOrPayeeOf,
  shownPurposeOf,
  referenceOf,
} from './movement.rules';
import type { WalletMovement } from './wallet.movement';

/** Wallet movements. Clicking a row opens its details. */
@Component({
  selector: 'app-e-wallet-transactions',
  imports: [BrioAmountComponent, BrioColumnDirective, BrioStateComponent, BrioTableComponent, MomentComponent],
  host: { class: 'flex min-h-0 flex-col' },
  template: `
    <br-table
      class="min-h-0 flex-1"
      label="Transactions"
      [flush]="flush()"
      [rows]="transactions()"
      [loading]="loading()"
      [placeholderRows]="placeholderRows()"
      [failed]="failed()"
      [filtered]="filtered()"
      (retry)="retry.emit()"
      (clearFilters)="clearFilters.emit()"
      (opened)="showDetail($event)"
    >
      <ng-template brColumn="Date" phone="note" [of]="transactions()" let-row>
        <app-moment [at]="row.createdAt" />
      </ng-template>
      <ng-template brColumn="Details" phone="title" [of]="transactions()" let-row>
        @let name = nameOf(row);
        <span class="block truncate font-bold">{{ name.title }}</span>
        <span class="block truncate text-sm text-ink-soft max-md:hidden">{{
          payerOrPayeeOf(row) ? shownPurposeOf(row) : row.wallet?.customReferenceLabel
        }}</span>
      </ng-template>
      <ng-template brColumn="Type" phone="hidden" [of]="transactions()" let-row>{{
        nameOfKind(row) || '-'
      }}</ng-template>
      <ng-template brColumn="Reference" phone="hidden" [of]="transactions()" let-row>
        <span class="text-ink-soft">{{ dealOf(row) || referenceOf(row) || '-' }}</span>
      </ng-template>
      <ng-template brColumn="Status" phone="unusual" [of]="transactions()" let-row>
        @let outcome = outcomeOf(row);
        <span class="br-badge" [class]="'br-badge-' + outcome.kind">{{ outcome.label }}</span>
      </ng-template>
      <ng-template brColumn="Amount" align="amount" [of]="transactions()" let-row>
        <br-amount
          [text]="moneyText('', row.amount)"
          [code]="currencyOf(row)"
          [direction]="directionOf(row)"
          [struckThrough]="outcomeOf(row).isStruckThrough"
        />
      </ng-template>
      <br-state
        whenEmpty
        icon="swap_horiz"
        heading="No transactions yet"
        text="Money that comes into your wallets or leaves them will appear here."
      />
    </br-table>
  `,
})
export class EWalletTransactionsComponent {
  /** `undefined` until the first response. */
  readonly transactions = input<readonly WalletMovement[] | undefined>([]);
  readonly loading = input(false);
  readonly placeholderRows = input(10);
  readonly failed = input<string | null>('');
  readonly filtered = input(false);
  /**
   * `booleanAttribute` lets a parent write the bare attribute `flush`, which counts as true, as
   * well as bind a boolean.
   */
  readonly flush = input(false, { transform: booleanAttribute });
  /**
   * Carries no payload: the parent has to know which request to repeat.
   */
  readonly retry = output();
  readonly clearFilters = output();

  private readonly panels = inject(PanelService);

  /**
   * A template can only reach members of its class, so the imported functions are assigned to
   * fields. They run for the rows during rendering, so they should stay cheap and free of side
   * effects.
   */
  protected readonly moneyText = moneyText;
  protected readonly nameOf = nameOf;
  protected readonly currencyOf = currencyOf;
  /**
   * Tried before `referenceOf`, which is empty for `escrow_to_user`. Such a movement with the
   * transaction ID "OTC-5" and no order shows "OTC-5"; with an `orderId` it shows "-".
   */
  protected readonly dealOf = dealOf;
  protected readonly directionOf = directionOf;
  protected readonly outcomeOf = outcomeOf;
  protected readonly nameOfKind = nameOfKind;
  /**
   * Decides the second line of the details cell. If a party is named, the line tells the purpose;
   * otherwise the title already does, so the wallet's label is shown instead.
   */
  protected readonly payerOrPayeeOf = payerOrPayeeOf;
  protected readonly shownPurposeOf = shownPurposeOf;
  protected readonly referenceOf = referenceOf;

  /**
   * The import sits inside a function, so loading starts when that function is called and not when
   * the table renders. The key `transaction` must match the name of the panel's required input.
   */
  protected showDetail(transaction: WalletMovement): void {
    this.panels.open(
      () => lazy(import('./wallet-transaction-details.component')).then((m) => m.WalletTransactionDetailsComponent),
      { inputs: { transaction } },
    );
  }
}

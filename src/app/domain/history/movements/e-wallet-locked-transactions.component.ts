/*
 * Lists locked amounts with their time, reason and sum, and lets operators start a release. The
 * rows and their loading and error states come from the parent, which also has to reload them when
 * a retry is emitted. Pressing Release doesn't change the list: it opens the side panel of the
 * operations service for that row's wallet and reference.
 */
import { Component, inject, input, output } from '@angular/core';

import { moneyText } from '@app/core/format/amount';
import { MomentComponent } from '@app/core/format/moment.component';
import type { PageRows } from '@app/core/requests/responses';
import { EAdminActionEntity } from '@app/domain/people/admin.action.request';
import { OperationsModalService } from '@app/domain/people/operations.modal.service';
import type { LockedAmount } from '@app/domain/wallets/wallet';
import { BrioAmountComponent } from '@brio/amount.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioColumnDirective, BrioRowMenuDirective } from '@brio/column.directive';
import { BrioStateComponent } from '@brio/state.component';
import { BrioTableComponent } from '@brio/table.component';

/** Amounts that are locked in a wallet. Operators can release them here. */
@Component({
  selector: 'app-e-wallet-locked-transactions',
  imports: [
    BrioAmountComponent,
    BrioButtonComponent,
    BrioColumnDirective,
    BrioRowMenuDirective,
    BrioStateComponent,
    BrioTableComponent,
    MomentComponent,
  ],
  template: `
    <br-table
      label="Locked amounts"
      [rows]="transactions()"
      [filtered]="false"
      [loading]="loading()"
      [failed]="failed()"
      (retry)="retry.emit()"
    >
      <ng-template brColumn="Since" phone="note" [of]="transactions()" let-row>
        <app-moment [at]="row.createdAt" />
      </ng-template>
      <ng-template brColumn="Reason" phone="title" [of]="transactions()" let-row>
        <span class="block truncate font-bold">{{ row.reason || '-' }}</span>
        <span class="block truncate text-sm text-ink-soft max-md:hidden">{{ row.reference }}</span>
      </ng-template>
      <ng-template brColumn="Amount" align="amount" [of]="transactions()" let-row>
        <br-amount [text]="moneyText('', row.amount)" [code]="row.currency?.currencyName" />
      </ng-template>
      @if (isAdmin() && operations.canAct) {
        <ng-template brRowMenu [of]="transactions()" let-row>
          <br-button size="sm" variant="quiet" label="Release" (onClick)="selectActiveTransaction(row)" />
        </ng-template>
      }
      <br-state
        whenEmpty
        icon="lock"
        heading="Nothing is locked"
        text="Amounts held for orders or reviews appear here until they are released."
      />
    </br-table>
  `,
})
export class EWalletLockedTransactionsComponent {
  readonly transactions = input<PageRows<LockedAmount> | undefined>([]);
  /**
   * Not enough on its own to show Release: the operations service must also allow the user to act.
   */
  readonly isAdmin = input(false);
  readonly loading = input(false);
  readonly failed = input<string | null>('');
  /**
   * Passes on the table's retry, as this component doesn't fetch anything itself.
   */
  readonly retry = output();

  /**
   * Protected rather than private because the template reads canAct from it.
   */
  protected readonly operations = inject(OperationsModalService);
  /**
   * Templates can reach only members of the class, so the imported function needs a field. It gets
   * an empty first argument there because the currency is passed to the amount component
   * separately.
   */
  protected readonly moneyText = moneyText;

  /**
   * Checks the role again, apart from the template's condition. A row without a reference opens
   * nothing, since the reference tells the panel which locked amount is meant.
   */
  protected selectActiveTransaction({ walletId, reference }: LockedAmount): void {
    if (!this.isAdmin() || !reference) return;
    // The same panel is opened for releasing by setting unfreeze, and the entity type says that
    // the ID belongs to a wallet.
    this.operations.showFreezingSidepanel({
      walletId,
      entityReference: reference,
      unfreeze: true,
      entityType: EAdminActionEntity.WALLET,
    });
  }
}

/*
 * Shows a client's FX limits in a table whose rows, loading state and failure come from one list,
 * shared with the pager below it. With edit permission, the Add button or a row opens the limit
 * panel, and its `changed` output reloads that list. The surrounding edit panel only lends its
 * heading and tool slot: it isn't given `allowEdit`, so its own Edit button stays hidden.
 */
import { Component, booleanAttribute, inject, input } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { moneyText } from '@app/core/format/amount';
import { ListPagesComponent } from '@app/core/lists/list-pages.component';
import { rowsOf } from '@app/core/lists/rows.page';
import type { UserRecord } from '@app/core/session/user.record';
import { AdminService } from '@app/domain/people/admin.service';
import type { FxLimit } from '@app/domain/people/operator.records';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { BrioAmountComponent } from '@brio/amount.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioColumnDirective } from '@brio/column.directive';
import { PanelService } from '@brio/panel.service';
import { BrioStateComponent } from '@brio/state.component';
import { BrioTableComponent } from '@brio/table.component';
import { EditPanelComponent } from '../edit-panel.component';
import { FxLimitPanelComponent } from './fx-limit-panel.component';

/** A client's own FX limits by currency, which replace the platform's limits. */
@Component({
  selector: 'app-client-fx-limits',
  imports: [
    BrioAmountComponent,
    BrioButtonComponent,
    BrioColumnDirective,
    BrioStateComponent,
    BrioTableComponent,
    EditPanelComponent,
    ListPagesComponent,
  ],
  host: { class: 'block' },
  template: `
    <app-edit-panel heading="FX limits">
      @if (allowEdit()) {
        <br-button editTools size="sm" icon="add" label="Add limits" (onClick)="open()" />
      }
      <br-table
        label="Limits"
        [rows]="list.rows()"
        [filtered]="false"
        [loading]="list.loading()"
        [failed]="list.failure()"
        [placeholderRows]="3"
        [canOpen]="canOpen"
        (retry)="list.load()"
        (opened)="open($event)"
      >
        <ng-template brColumn="Currency" phone="title" [of]="list.rows()" let-row>
          <b>{{ row.currencyName }}</b>
          <span class="text-sm text-ink-soft max-md:block md:hidden">
            {{ textOf(row.minimumTransactionAmount) }} to {{ textOf(row.maximumTransactionAmount) }} per transaction,
            {{ textOf(row.dailyLimit) }} a day
          </span>
        </ng-template>
        <ng-template brColumn="Smallest" align="amount" phone="hidden" [of]="list.rows()" let-row>
          <br-amount [text]="textOf(row.minimumTransactionAmount)" [code]="row.currencyName" />
        </ng-template>
        <ng-template brColumn="Largest" align="amount" phone="hidden" [of]="list.rows()" let-row>
          <br-amount [text]="textOf(row.maximumTransactionAmount)" [code]="row.currencyName" />
        </ng-template>
        <ng-template brColumn="Daily" align="amount" phone="hidden" [of]="list.rows()" let-row>
          <br-amount [text]="textOf(row.dailyLimit)" [code]="row.currencyName" />
        </ng-template>
        <br-state
          whenEmpty
          heading="The platform’s limits apply"
          text="This client’s own limits appear here, one for each currency."
        />
      </br-table>
      <app-list-pages class="mt-4" label="limits" [list]="list" />
    </app-edit-panel>
  `,
})
export class ClientFxLimitsComponent {
  readonly user = input.required<UserRecord>();
  readonly allowEdit = input(false, { transform: booleanAttribute });

  private readonly admin = inject(AdminService);
  private readonly panels = inject(PanelService);
  /**
   * The table receives this function itself, not its result, so the permission is read at the time
   * of the call.
   */
  protected readonly canOpen = () => this.allowEdit();
  /**
   * Limits belong to the company, so the list is keyed on `companyId`, not on the user's ID.
   * `listAll: false` follows the spread and therefore wins over a value of the same name in the
   * query.
   */
  protected readonly list = rowsOf<number, FxLimit>(
    () => this.user().companyId,
    async (id, query) => (await firstValueFrom(this.admin.getCurrenciesLimits(id, { ...query, listAll: false }))).data,
    10,
  );

  constructor() {
    // The result isn't used here. A failure is swallowed because the limits can be listed without
    // it, and it would otherwise surface as an unhandled rejection.
    inject(WalletService)
      .getCurrencies()
      .catch(() => undefined);
  }

  protected textOf(amount: FxLimit['dailyLimit']): string {
    // Compares explicitly instead of testing for a falsy value, because zero is a real limit: `0`
    // is formatted as an amount, while `undefined`, `null` and `''` give a dash.
    return amount === undefined || amount === null || amount === '' ? '-' : moneyText('', amount);
  }

  /**
   * The Add button passes nothing, which makes the panel add limits; a table row passes its own
   * limit, which the panel then edits.
   */
  protected open(limit?: FxLimit): void {
    const { companyId, company } = this.user();
    // The user must have a `companyId` by now, as the assertion checks nothing at runtime.
    // `changed` can arrive while the panel stays open, when it finds that a colleague has changed
    // the limit, so the reload isn't tied to closing.
    this.panels.open(async () => FxLimitPanelComponent, {
      inputs: { companyId: companyId!, company: company?.companyName ?? '', limit },
      outputs: { changed: () => void this.list.load() },
    });
  }
}

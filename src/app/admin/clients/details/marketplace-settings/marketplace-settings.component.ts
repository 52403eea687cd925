/*
 * Shows one company's lock-in rules in a paged table and opens a panel to add or change a rule.
 * The `user` input supplies the company id, which `list` uses as its key when it asks AdminService
 * for rows. Rows, loading state and failure all live in `list`, which the table and the pager
 * share. Nothing is edited here: the panel reports a change through its `changed` output, and the
 * list is then loaded again from the back end.
 */
import { Component, booleanAttribute, inject, input } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { ListPagesComponent } from '@app/core/lists/list-pages.component';
import { rowsOf } from '@app/core/lists/rows.page';
import type { UserRecord } from '@app/core/session/user.record';
import { AdminService } from '@app/domain/people/admin.service';
import type { LockInRule } from '@app/domain/people/operator.records';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioColumnDirective } from '@brio/column.directive';
import { PanelService } from '@brio/panel.service';
import { BrioStateComponent } from '@brio/state.component';
import { BrioTableComponent } from '@brio/table.component';
import { EditPanelComponent } from '../edit-panel.component';
import { LockInRulePanelComponent } from './lock-in-rule-panel.component';

/** A client's own lock-in rules for trades and bids, which replace the usual percentages. */
@Component({
  selector: 'app-marketplace-settings',
  imports: [
    BrioButtonComponent,
    BrioColumnDirective,
    BrioStateComponent,
    BrioTableComponent,
    EditPanelComponent,
    ListPagesComponent,
  ],
  host: { class: 'block' },
  template: `
    <app-edit-panel heading="Lock-in rules">
      @if (allowEdit()) {
        <br-button editTools size="sm" icon="add" label="Add rule" (onClick)="open()" />
      }
      <br-table
        label="Rules"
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
          <b>{{ row.currency?.currencyName }}</b>
          <span class="text-sm text-ink-soft max-md:block md:hidden">
            {{ percentOf(row.tradeLockedPercent) }} of trades, {{ percentOf(row.offerLockedPercent) }} of bids
          </span>
        </ng-template>
        <ng-template brColumn="Locked per trade" align="right" phone="hidden" [of]="list.rows()" let-row>
          {{ percentOf(row.tradeLockedPercent) }}
        </ng-template>
        <ng-template brColumn="Locked per bid" align="right" phone="hidden" [of]="list.rows()" let-row>
          {{ percentOf(row.offerLockedPercent) }}
        </ng-template>
        <ng-template brColumn="Status" phone="unusual" [of]="list.rows()" let-row>
          <span class="br-badge" [class]="row.status === 'active' ? 'br-badge-success' : 'br-badge-neutral'">
            {{ row.status === 'active' ? 'In force' : 'Off' }}
          </span>
        </ng-template>
        <br-state
          whenEmpty
          heading="The usual percentages are locked"
          text="This client’s own rules appear here, one for each currency."
        />
      </br-table>
      <app-list-pages class="mt-4" label="rules" [list]="list" />
    </app-edit-panel>
  `,
})
export class MarketplaceSettingsComponent {
  readonly user = input.required<UserRecord>();
  readonly allowEdit = input(false, { transform: booleanAttribute });

  private readonly admin = inject(AdminService);
  private readonly panels = inject(PanelService);
  /**
   * An arrow property, so the table can call it as a plain function without losing `this`. It
   * reads the input at each call, so rows follow a later change of `allowEdit`.
   */
  protected readonly canOpen = () => this.allowEdit();
  /**
   * The first function gives the key and the second loads rows for it. `listAll: false` comes
   * after the spread, so it wins over a value of that name in the query.
   */
  protected readonly list = rowsOf<number, LockInRule>(
    () => this.user().companyId,
    (id, query) => firstValueFrom(this.admin.getCompanySettingsById(id, { ...query, listAll: false })),
    10,
  );

  /**
   * The result isn't used here, and a failure is swallowed, so the rules still show when the
   * currencies can't be loaded.
   */
  constructor() {
    inject(WalletService)
      .getCurrencies()
      .catch(() => undefined);
  }

  /**
   * Only a missing percentage becomes a dash. Zero is a real rule, so 0 gives "0%", while null and
   * undefined give "-".
   */
  protected percentOf(percent?: number | null): string {
    return percent === undefined || percent === null ? '-' : `${percent}%`;
  }

  /**
   * The "Add rule" button passes nothing, so `rule` is undefined for a new rule; the table passes
   * the opened row.
   */
  protected open(rule?: LockInRule): void {
    this.panels.open(async () => LockInRulePanelComponent, {
      inputs: { user: this.user(), rule },
      outputs: { changed: () => void this.list.load() },
    });
  }
}

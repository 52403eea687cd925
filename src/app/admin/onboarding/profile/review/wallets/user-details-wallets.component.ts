/*
 * Lists one client's wallets in pages below the client's key figures, and opens what an operator
 * can do with them. `list` is the state that everything shares: the table and the pager read it,
 * and it loads again after events that may have changed a wallet. Those events are the closing of
 * a wallet's panel or of the dialog for a new wallet, a movement of money, and an `updateEWallet`
 * action. No handler here patches a row itself, so the figures in the table come from the service.
 */
import { Component, inject, input } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Actions, ofType } from '@ngrx/effects';
import { firstValueFrom } from 'rxjs';

import { moneyText } from '@app/core/format/amount';
import { UserStatsComponent } from '@app/admin/clients/user-stats.component';
import { ListPagesComponent } from '@app/core/lists/list-pages.component';
import { rowsOf } from '@app/core/lists/rows.page';
import { SharedPanels } from '@app/core/panels/shared.panels';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import type { UserRecord } from '@app/core/session/user.record';
import { clientFreezes } from '@app/domain/accounts/wallets/client.freezes';
import { addingWallets } from '@app/domain/wallets/adding.wallets';
import { updateEWallet } from '@app/domain/wallets/e-wallet.actions';
import { onMoneyMoved } from '@app/domain/wallets/money.moved';
import type { Wallet } from '@app/domain/wallets/wallet';
import { nameOfWallet } from '@app/domain/wallets/wallet-dropdown-label.component';
import { WalletModalService } from '@app/domain/wallets/wallet.modal.service';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { WalletTagsComponent } from '@app/domain/wallets/wallet-tags.component';
import { BrioAmountComponent } from '@brio/amount.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioColumnDirective } from '@brio/column.directive';
import { lazy } from '@brio/lazy';
import { PanelService } from '@brio/panel.service';
import { BrioStateComponent } from '@brio/state.component';
import { BrioTableComponent } from '@brio/table.component';
import { canChangeCompany } from '../company.under.review';

const ALL_MODES = 'ALL';

/** A client's key figures and wallets. Clicking a wallet opens what operators can do with it. */
@Component({
  selector: 'v-user-details-wallets',
  imports: [
    BrioAmountComponent,
    BrioButtonComponent,
    BrioColumnDirective,
    BrioStateComponent,
    BrioTableComponent,
    ListPagesComponent,
    UserStatsComponent,
    WalletTagsComponent,
  ],
  host: { class: 'block' },
  template: `
    @let rows = list.rows();
    <div class="mb-4 flex flex-wrap items-start justify-between gap-x-10 gap-y-4">
      <app-user-stats class="text-control" [user]="user()" />
      <div class="flex flex-wrap gap-2">
        @if (canFund) {
          <br-button variant="secondary" label="Add money" (onClick)="addMoney()" />
        }
        @if (canChange) {
          <br-button icon="add" label="Add wallet" [busy]="adding.busy()" (onClick)="adding.addFor(user().id)" />
        }
      </div>
    </div>
    <br-table
      label="Wallets"
      [rows]="rows"
      [filtered]="false"
      [loading]="list.loading()"
      [failed]="list.failure()"
      (retry)="list.load()"
      (opened)="selectWallet($event)"
    >
      <ng-template brColumn="Wallet" phone="title" [of]="rows" let-row>
        <b>{{ nameOfWallet(row) }}</b>
      </ng-template>
      <ng-template brColumn="Kind" phone="note" [of]="rows" let-row>
        <span class="inline-flex flex-wrap gap-1.5">
          <v-wallet-tags [wallet]="row" />
          @if (freezes.of(row).at(0); as freeze) {
            <span class="br-badge br-badge-error">{{ freeze.text }}</span>
          }
        </span>
      </ng-template>
      <ng-template brColumn="Balance" align="amount" phone="end" [of]="rows" let-row>
        <br-amount [text]="moneyText('', row.balance)" [code]="row.currency.currencyName" />
      </ng-template>
      <br-state
        whenEmpty
        icon="account_balance_wallet"
        heading="No wallets yet"
        text="The client holds no money here."
      />
    </br-table>
    <app-list-pages class="mt-4" label="wallets" [list]="list" />
  `,
})
export class UserDetailsWalletsComponent {
  readonly user = input.required<UserRecord>();

  private readonly wallets = inject(WalletService);
  private readonly modals = inject(WalletModalService);
  private readonly panels = inject(PanelService);
  private readonly sharedPanels = inject(SharedPanels);
  /**
   * The callback gets the id that `addFor` was called with. If `user` has changed to another
   * client by the time it runs, the ids differ and nothing opens, so a wallet is not added for a
   * client who is no longer on screen.
   */
  protected readonly adding = addingWallets((wallets, ownerId) => {
    if (ownerId !== this.user().id) return;
    this.modals.addWallet(wallets, `${ownerId}`);
    // This has to follow `addWallet`, so that the reference read is that of the dialog just
    // opened. If there is none, no reload is set up. The result of the dialog is not looked at, so
    // cancelling it also reloads the list.
    this.modals.bsModalRef?.closed.subscribe(() => void this.list.load());
  });
  /**
   * The two rights are separate. This one shows "Add wallet" and is passed on to the wallet's
   * panel as `allowEdit`, while `canFund` only shows "Add money", so an operator may have either
   * without the other.
   */
  protected readonly canChange = canChangeCompany();
  protected readonly canFund = inject(AppDataService).checkIfPermissionExist(CorePermission.addFundsWrite);
  /**
   * Takes the signal itself, not its value. A required input can't be read yet while the fields
   * are initialised, and a value read once would not follow a change of client.
   */
  protected readonly freezes = clientFreezes(this.user);
  protected readonly nameOfWallet = nameOfWallet;
  protected readonly moneyText = moneyText;
  /**
   * The first function gives the id of the client whose wallets are listed, and the second loads
   * one page for that id. The order of the fields matters: `query` can override the ones before
   * it, but `searchQuery` comes last and so wins over one in `query`.
   */
  protected readonly list = rowsOf<number, Wallet>(
    () => this.user().id,
    (userRecordId, query) =>
      firstValueFrom(
        this.wallets.getAllWallets({ userRecordId, walletAccountMode: ALL_MODES, ...query, searchQuery: '' }),
      ),
    10,
  );

  /**
   * Both listeners are set up in the constructor because `inject` and `takeUntilDestroyed()`
   * without an argument need an injection context. The latter also ends the subscription to the
   * actions together with this component.
   */
  constructor() {
    onMoneyMoved(() => void this.list.load());
    // The panel that changes a wallet may stay open longer than the one opened here.
    inject(Actions)
      .pipe(ofType(updateEWallet), takeUntilDestroyed())
      .subscribe(() => void this.list.load());
  }

  /** Opens the panel for adding money on the client's behalf. */
  addMoney(): void {
    // Nothing here waits for this panel to close, unlike in `selectWallet`. New balances reach the
    // table through `onMoneyMoved` in the constructor.
    this.sharedPanels.open('AddMoneyComponent', { inputs: { isAdmin: true, overrideUser: this.user() } });
  }

  /**
   * Opens the panel for one wallet, whose code is fetched by the dynamic import when it is needed.
   * The list reloads however the panel is closed, since it may have changed the wallet before
   * that.
   */
  selectWallet(selectedWallet: Wallet): void {
    this.panels
      .open(
        () =>
          lazy(import('@app/domain/accounts/wallets/e-wallet-options.component')).then(
            (m) => m.EWalletOptionsComponent,
          ),
        { inputs: { selectedWallet, isAdmin: true, allowEdit: this.canChange }, size: 'lg' },
      )
      .closed.subscribe(() => void this.list.load());
  }
}

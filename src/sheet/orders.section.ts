/*
 * Loads the admin order list, lets one order be picked and shows it through a set of tabbed
 * widgets. The list feeds the select's options and the default id. The id drives an effect that
 * fetches the full order, and the client record and the fraud lookup follow from that order. The
 * settlement, fraud and bank account widgets report changes by events, which either put the
 * changed order in place or reload the resource behind the widget. The bank accounts and the card
 * data don't depend on the chosen order.
 */
import { Component, computed, effect, inject, linkedSignal, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { firstValueFrom, from, map } from 'rxjs';

import { isSameId } from '@app/core/lists/by.id';
import { fetchAllRows } from '@app/core/requests/responses';
import type { UserRecord } from '@app/core/session/user.record';
import type { Order } from '@app/domain/orders/order';
import { OrderService } from '@app/domain/orders/order.service';
import type { BankAccount } from '@app/domain/wallets/wallet';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { BrioSelectComponent } from '@brio/select.component';
import { BrioTabDirective } from '@brio/tab.directive';
import { BrioTabsComponent } from '@brio/tabs.component';
import { AdminClearbankAccountCardComponent } from '../app/admin/awaiting-a-page/admin-clearbank-account-card.component';
import { EditAccountComponent } from '../app/admin/accounts/edit-account.component';
import { ClientRiskStatusComponent } from '../app/admin/clients/client-risk-status.component';
import { ExpandableCardComponent } from '../app/admin/awaiting-a-page/expandable-card.component';
import { UserStatsComponent } from '../app/admin/clients/user-stats.component';
import { CaseManagementComponent } from '../app/admin/follow-ups/case-management.component';
import { MarkFraudButtonComponent } from '../app/admin/orders/fraud/mark-fraud-button.component';
import { MarkFraudDetailsBadgeComponent } from '../app/admin/orders/fraud/mark-fraud-details-badge.component';
import { OrderManageOffersComponent } from '../app/admin/orders/offers/order-manage-offers.component';
import { AdminOrderDetailsComponent } from '../app/admin/orders/settlement/admin-order-details.component';
import { CardDetailComponent } from '../app/admin/payments/card-detail.component';
import { TMReportComponent } from '../app/admin/payments/tmreport.component';
import { TransactionBeneficiaryCasesComponent } from '../app/admin/recipients/transaction-beneficiary-cases.component';
import { TransactionBeneficiaryNotesComponent } from '../app/admin/recipients/transaction-beneficiary-notes.component';

/** The widgets that operators use for a single order or account. `?order=` selects the order by its reference. */
@Component({
  selector: 'sheet-orders',
  imports: [
    AdminClearbankAccountCardComponent,
    AdminOrderDetailsComponent,
    BrioSelectComponent,
    BrioTabDirective,
    BrioTabsComponent,
    CardDetailComponent,
    CaseManagementComponent,
    ClientRiskStatusComponent,
    EditAccountComponent,
    ExpandableCardComponent,
    MarkFraudButtonComponent,
    MarkFraudDetailsBadgeComponent,
    OrderManageOffersComponent,
    TMReportComponent,
    TransactionBeneficiaryCasesComponent,
    TransactionBeneficiaryNotesComponent,
    UserStatsComponent,
  ],
  template: `
    <div class="flex min-h-dvh flex-col gap-6 bg-raised px-gutter py-8">
      <h1 class="text-xl font-black">Orders of operators</h1>
      <div class="flex flex-wrap items-end gap-3">
        <br-select
          class="w-100 max-w-full"
          label="Order"
          [options]="options()"
          [loading]="orders.isLoading()"
          [value]="id()"
          (valueChange)="id.set($event)"
        />
        @if (order(); as order) {
          <app-mark-fraud-button
            [reference]="order.reference"
            [fraudOrders]="fraud.value()"
            (onChanged)="fraud.reload()"
          />
          @if (fraud.value(); as fraudOrder) {
            <app-mark-fraud-details-badge class="self-center" [fraudOrder]="fraudOrder" />
          }
        }
      </div>
      @if (order(); as order) {
        <h2 class="text-lg font-bold">{{ client()?.company?.companyName }}</h2>
        <br-tabs label="Widgets">
          @if (order.exchangeLaterStatus) {
            <br-tab heading="Bids">
              <ng-template><app-order-manage-offers [order]="order" [fraudOrder]="fraud.value()" /></ng-template>
            </br-tab>
          } @else {
            <br-tab heading="Settlement">
              <ng-template>
                <app-admin-order-details [order]="order" (onOrderModifiedCallback)="replace($event.order)" />
              </ng-template>
            </br-tab>
          }
          <br-tab heading="Follow-up">
            <ng-template>
              <app-case-management class="max-w-160" entity="order" [entityReference]="order.reference" />
            </ng-template>
          </br-tab>
          <br-tab heading="Recipient">
            <ng-template>
              <app-transaction-beneficiary-cases [order]="order" />
              <app-transaction-beneficiary-notes class="mt-8" [order]="order" />
              @if (order.depositAccount; as account) {
                <app-edit-account
                  class="mt-8 max-w-140"
                  [account]="account"
                  [currency]="order.currencyTo"
                  [reference]="order.reference"
                />
              }
            </ng-template>
          </br-tab>
          <br-tab heading="Client">
            <ng-template>
              @if (client(); as user) {
                <app-client-risk-status [risk]="user.company?.risk" />
                <app-user-stats class="mt-4" [user]="user" />
              }
            </ng-template>
          </br-tab>
          <br-tab heading="Bank accounts">
            <ng-template>
              <div class="flex max-w-200 flex-col gap-3">
                @for (account of accounts.value(); track account.id) {
                  <app-admin-clearbank-account-card
                    [account]="account"
                    [activeAccountID]="openAccount()"
                    (onSelectAccount)="openAccount.set(openAccount() === $event ? null : $event)"
                    (onAccountModification)="accounts.reload()"
                  />
                }
              </div>
            </ng-template>
          </br-tab>
          <br-tab heading="Card payment">
            <ng-template>
              <div class="grid max-w-200 gap-8 md:grid-cols-2">
                <app-card-detail [request]="card" />
                <app-expandable-card highlight><app-tmreport [data]="report" /></app-expandable-card>
              </div>
            </ng-template>
          </br-tab>
        </br-tabs>
      }
    </div>
  `,
})
export class OrdersSectionComponent {
  private readonly service = inject(OrderService);
  private readonly wallets = inject(WalletService);
  protected readonly orders = rxResource({
    // `fetchAllRows` gets a function that asks for one page, and `from` turns its result into the
    // stream that `rxResource` expects. `listAll: false` comes after the spread, so it wins over a
    // `listAll` in `page`.
    stream: () => from(fetchAllRows((page) => this.service.getOrdersForAdmin({ ...page, listAll: false } as object))),
  });
  /**
   * While the list is loading, `value()` is undefined and the select gets an empty array. With the
   * currency names Pound and Euro and the state `A_B`, the detail reads "Pound to Euro, A B".
   */
  protected readonly options = computed(() =>
    (this.orders.value() ?? []).map(({ id, reference, currencyFrom, currencyTo, transactionState }) => ({
      name: reference,
      detail: `${currencyFrom.currencyName} to ${currencyTo.currencyName}, ${transactionState?.replaceAll('_', ' ')}`,
      value: id,
    })),
  );
  /**
   * The snapshot is read once, when the component is created, so a later change of the query
   * parameter doesn't move the selection of the same instance.
   */
  private readonly requestedReference = inject(ActivatedRoute).snapshot.queryParamMap.get('order');
  /**
   * Writable, yet tied to the list: a pick in the select sets the id, and that choice holds until
   * the order list changes and the function runs again. For rows A and B, `?order=B` gives the id
   * of B, while `?order=X` or no parameter gives the id of A. An empty list gives undefined.
   */
  protected readonly id = linkedSignal<Order['id'] | undefined>(() => {
    const requested = (this.orders.value() ?? []).find(({ reference }) => reference === this.requestedReference);
    return requested?.id ?? this.options()[0]?.value;
  });
  /** The order with its bids, which the list doesn't include. */
  protected readonly order = signal<Order | undefined>(undefined);
  protected readonly client = computed(() => this.order()?.userRecord as UserRecord | undefined);
  /**
   * With no order yet, `params` returns undefined, which keeps the resource idle and sends no
   * request. Marking fraud doesn't change the reference, so the template has to call `reload()` to
   * fetch the new state.
   */
  protected readonly fraud = rxResource({
    params: () => this.order()?.reference,
    stream: ({ params }) => this.service.getFraudOrderById(params).pipe(map(({ fraudOrder }) => fraudOrder)),
  });
  /**
   * The user id is fixed, so the tab lists the same accounts whichever order is chosen.
   */
  protected readonly accounts = rxResource({
    stream: () =>
      this.wallets
        .getAllVirtualAccounts({ listAll: true, userId: 101 })
        .pipe(map(({ items }) => items as BankAccount[])),
  });
  /**
   * Holds one account id at most, so choosing another card replaces the first, and choosing the
   * active one clears it. With 7 active, 9 gives 9 and 7 gives null.
   */
  protected readonly openAccount = signal<number | null>(null);

  protected readonly card = {
    bin: '411111',
    hashedCardNumber: '411111XXXXXX1111',
    cardHolder: 'Mara Lindqvist',
    expiry: '08/28',
    amount: 350,
    currency: 'GBP',
    cvvResult: 'M',
    postcodeResult: 'N',
    addressResult: 'NC',
  };
  protected readonly report = { state: 'accepted', riskScore: 12, rulesMatched: 0, checkedBy: 'Automatic' };

  constructor() {
    // An effect tracks only the signals read before its first `await`, so `id()` has to be read at
    // the top for a new choice to start a new fetch.
    effect(async () => {
      const id = this.id();
      // There is no id before the list arrives or when it's empty; `order` then keeps its value.
      if (!id) return;
      const { order } = await firstValueFrom(this.service.getOrderByID(id));
      // The choice may have moved on during the request. If 5 was picked, then 8, and the reply
      // for 5 comes last, the ids differ and that reply is dropped instead of covering order 8.
      if (isSameId(id, this.id())) this.order.set(order);
    });
  }

  /**
   * Takes the changed order from the settlement widget without another fetch. The id check keeps a
   * late change to an earlier order from replacing the one now chosen. `client` follows by itself,
   * as it's computed from `order`.
   */
  protected replace(order: Order): void {
    if (isSameId(order.id, this.id())) this.order.set(order);
  }
}

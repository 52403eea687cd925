/*
 * Shows the wallet, amount and invoice filters of the link list and reports what the user selects.
 * The current values come in through `filters`, and a selection goes out through `filterPyload`;
 * nothing here changes the filters directly. A wallet is reported at once, while amounts and the
 * invoice reference are drafts until their form is submitted. The wallets come from the store,
 * which the constructor asks to load.
 */
import { Component, booleanAttribute, computed, inject, input, linkedSignal, output } from '@angular/core';
import { Store } from '@ngrx/store';

import { loadEWallets } from '@app/domain/wallets/e-wallet.actions';
import { getEWalletItems } from '@app/domain/wallets/e-wallet.feature';
import { WalletDropdownLabelComponent, nameOfWallet } from '@app/domain/wallets/wallet-dropdown-label.component';
import { BrioButtonDirective } from '@brio/button.directive';
import { BrioFilterCardComponent } from '@brio/filter-card.component';
import { BrioFilterComponent } from '@brio/filter.component';
import { BrioInputComponent } from '@brio/input.component';
import { getLinkWallets } from './link.choices';
import type { LinkFilters } from './link.list';

/** Filters the list of payment links by wallet, amount and invoice. */
@Component({
  selector: 'app-payment-link-grid-filters',
  imports: [
    BrioButtonDirective,
    BrioFilterCardComponent,
    BrioFilterComponent,
    BrioInputComponent,
    WalletDropdownLabelComponent,
  ],
  host: { class: 'contents' },
  template: `
    <br-filter
      label="Wallet"
      [options]="wallets()"
      [value]="filters().walletId ?? null"
      (valueChange)="filterPyload.emit({ walletId: $event ?? undefined })"
    >
      <ng-template #option let-option><app-wallet-dropdown-label [item]="option.wallet" /></ng-template>
    </br-filter>
    <br-filter-card
      label="Amount"
      [text]="amountText()"
      (cleared)="filterPyload.emit({ minAmount: undefined, maxAmount: undefined })"
    >
      <form class="flex w-72 max-w-full flex-col gap-4" (submit)="$event.preventDefault(); emitAmounts()">
        <div class="grid grid-cols-2 gap-3">
          <br-input label="From" [figure]="2" [(value)]="minAmount" />
          <br-input label="To" [figure]="2" [(value)]="maxAmount" />
        </div>
        @if (isReversed()) {
          <p class="text-sm text-error" role="alert">The first amount is above the second.</p>
        }
        <button brButton variant="secondary" class="self-start">Show</button>
      </form>
    </br-filter-card>
    <br-filter-card
      label="Invoice"
      [text]="filters().invoiceReferenceId ?? ''"
      (cleared)="filterPyload.emit({ invoiceReferenceId: undefined })"
    >
      <form class="flex w-72 max-w-full flex-col gap-4" (submit)="$event.preventDefault(); emitInvoice()">
        <br-input label="Invoice reference" [(value)]="invoice" />
        <button brButton variant="secondary" class="self-start">Show</button>
      </form>
    </br-filter-card>
  `,
})
export class PaymentLinkGridFiltersComponent {
  /**
   * The filters in force. The labels on the cards read these and not the drafts, so they change
   * only once the parent passes new filters.
   */
  readonly filters = input.required<LinkFilters>();
  /** Whether to offer only the wallets that links can pay into. */
  readonly forCards = input(false, { transform: booleanAttribute });
  /**
   * Carries just the keys that the user changed, to be merged into the current filters. A key with
   * the value undefined clears that filter.
   */
  readonly filterPyload = output<LinkFilters>();

  private readonly store = inject(Store);
  private readonly allWallets = this.store.selectSignal(getEWalletItems);
  private readonly linkWallets = this.store.selectSignal(getLinkWallets);
  /**
   * The whole wallet goes along with the name and id because the option template draws its label
   * from it.
   */
  protected readonly wallets = computed(() =>
    (this.forCards() ? this.linkWallets() : this.allWallets()).map((wallet) => ({
      name: nameOfWallet(wallet),
      detail: wallet.currency.currencyName,
      value: wallet.id,
      wallet,
    })),
  );
  /**
   * The drafts can be typed over, but start again from `filters` whenever that input changes,
   * which also drops text that wasn't submitted.
   */
  protected readonly minAmount = linkedSignal(() => this.filters().minAmount ?? null);
  protected readonly maxAmount = linkedSignal(() => this.filters().maxAmount ?? null);
  protected readonly invoice = linkedSignal(() => this.filters().invoiceReferenceId ?? '');
  /**
   * An empty first amount counts as 0 and an empty second one as infinity, so a range with one
   * open end isn't reversed. 100 to 50 is.
   */
  protected readonly isReversed = computed(() => (this.minAmount() ?? 0) > (this.maxAmount() ?? Infinity));
  protected readonly amountText = computed(() => {
    const { minAmount: from, maxAmount: to } = this.filters();
    // Compares with undefined because 0 is a real limit: a minimum of 0 alone reads "from 0".
    if (from === undefined && to === undefined) return '';
    if (to === undefined) return `from ${from}`;
    return from === undefined ? `up to ${to}` : `${from} to ${to}`;
  });

  constructor() {
    // Asks for all wallets because `getLinkWallets` offers none after a mere search.
    this.store.dispatch(loadEWallets({ listAll: true }));
  }

  protected emitAmounts(): void {
    // An empty field becomes undefined, which removes that limit, and a negative amount becomes 0.
    // NaN passes through `Math.max` unchanged.
    const atLeastZero = (amount: number | null) => (amount === null ? undefined : Math.max(0, amount));
    const [minAmount, maxAmount] = [atLeastZero(this.minAmount()), atLeastZero(this.maxAmount())];
    // NaN needs its own check, since any comparison with it is false and `isReversed` would let it
    // through.
    if (this.isReversed() || Number.isNaN(minAmount) || Number.isNaN(maxAmount)) return;
    this.filterPyload.emit({ minAmount, maxAmount });
  }

  protected emitInvoice(): void {
    // A blank reference clears the filter instead of searching for empty text.
    this.filterPyload.emit({ invoiceReferenceId: this.invoice().trim() || undefined });
  }
}

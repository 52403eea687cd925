/*
 * Loads the platform's balance in one currency and shows it as a row of text, with a second row
 * for the balance at Flutterwave when that is the selected way of paying out. Each row has its own
 * resource, so one can show its figure while the other is still loading. Both are loaded again
 * when money has moved.
 */
import { Component, computed, inject, input } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';

import { amountText } from '@app/core/format/amount';
import type { Currency } from '@app/domain/currencies/currency';
import { AdminService } from '@app/domain/people/admin.service';
import { onMoneyMoved } from '@app/domain/wallets/money.moved';
import { BrioSkeletonComponent } from '@brio/skeleton.component';

const FLUTTERWAVE = 'flutterwave';
const UNKNOWN = '-NA-';

/** How much of a currency the platform holds for the selected way of paying out. */
@Component({
  selector: 'app-escrow-balance',
  imports: [BrioSkeletonComponent],
  host: { class: 'flex flex-col gap-1 text-sm text-ink-soft' },
  template: `
    @for (row of rows(); track row.name) {
      <p class="flex flex-wrap items-center gap-x-1">
        {{ row.name }}
        @if (row.loading) {
          <br-skeleton class="h-3 w-24" />
          <span class="sr-only">Loading</span>
        } @else {
          <span class="whitespace-nowrap">{{ row.value }}</span>
        }
      </p>
    }
  `,
})
export class EscrowBalanceComponent {
  readonly currency = input.required<Currency>();
  /** The payout's `paymentMode`, which may name a vendor. */
  readonly type = input<string | null>(null);

  private readonly admin = inject(AdminService);
  // A change of currency or type clears the figure at once.
  private readonly balance = rxResource({
    // A string such as `3/flutterwave`, or `3/` without a type, compares by value: a new currency
    // object with the same ID causes no request.
    params: () => `${this.currency().id}/${this.type() ?? ''}`,
    stream: () => this.admin.getEscrowBalance(this.currency().id, this.type()),
  });
  private readonly flutterwaveBalance = rxResource({
    // `undefined` keeps the resource idle, so other types send no request.
    params: () => (this.type() === FLUTTERWAVE ? FLUTTERWAVE : undefined),
    stream: () => this.admin.getFlutterwaveNGNBalance(),
  });

  protected readonly rows = computed(() => [
    this.row('Escrow balance', this.balance, this.currency().currencyName),
    ...(this.type() === FLUTTERWAVE ? [this.row('Flutterwave balance', this.flutterwaveBalance, 'NGN')] : []),
  ]);

  constructor() {
    onMoneyMoved(() => {
      this.balance.reload();
      this.flutterwaveBalance.reload();
    });
  }

  private row(name: string, resource: typeof this.balance, currencyCode: string) {
    // `hasValue()` comes first because reading the value of a failed resource can throw. A failure
    // therefore shows as `-NA-`, while a balance of 0 is shown as an amount.
    const balance = resource.hasValue() ? resource.value()?.balance : undefined;
    const value = balance === undefined || balance === null ? UNKNOWN : amountText(balance, currencyCode);
    return { name, value, loading: resource.isLoading() };
  }
}

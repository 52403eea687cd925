/*
 * Shows the incoming payment of an order, either as an open section or, once confirmed, as a
 * button that sums it up and toggles the details. The first transaction supplies the date, the
 * receiving account and the source for the summary, while the list below renders each transaction.
 * The confirmed flag decides both the layout and whether the details start open.
 */
import { Component, booleanAttribute, computed, input, linkedSignal } from '@angular/core';

import { amountText } from '@app/core/format/amount';
import { FormatDatePipe } from '@app/core/format/format-date.pipe';
import type { Order, OrderTransaction } from '@app/domain/orders/order';
import { AccountUtils } from '@app/domain/recipients/account.utils';
import type { Recipient } from '@app/domain/wallets/recipient';
import { BrioAmountComponent } from '@brio/amount.component';
import { headingLevel } from '@brio/heading-level';
import { BrioIconComponent } from '@brio/icon.component';
import { TransactionDetailComponent } from './transaction-detail.component';

/** What the client has paid for an order. Once confirmed, it collapses into one line that can be expanded. */
@Component({
  selector: 'app-money-in',
  imports: [BrioAmountComponent, BrioIconComponent, FormatDatePipe, TransactionDetailComponent],
  host: { class: 'block' },
  template: `
    @if (isConfirmed()) {
      <button
        type="button"
        class="flex min-h-11 w-full flex-wrap items-center gap-x-4 border-y border-line py-2 text-left hover:bg-sunken/50"
        aria-controls="money-in"
        [attr.aria-expanded]="isOpen()"
        (click)="isOpen.set(!isOpen())"
      >
        <b class="text-base">Money in</b>
        <span class="br-badge br-badge-success">Confirmed</span>
        <span class="text-ink-soft">{{ transactions()[0].createdAt | formatDate }}</span>
        <span class="min-w-0 flex-1 truncate max-md:basis-full">
          <b>{{ order().userRecord?.company?.companyName ?? 'The client' }}</b>, {{ source() }}
        </span>
        <br-amount direction="in" [text]="amount()" [code]="order().currencyFrom.currencyName" />
        <br-icon
          name="keyboard_arrow_down"
          class="text-ink-soft transition-transform duration-quick max-md:ml-auto"
          [class.rotate-180]="isOpen()"
        />
      </button>
    } @else {
      <div role="heading" class="text-base font-bold" [attr.aria-level]="level">Money in</div>
      @if (receiver(); as receiver) {
        <p class="mt-1 mb-3 flex flex-wrap items-baseline gap-x-3 text-ink-soft">
          <br-amount size="lg" class="text-ink" [text]="amount()" [code]="order().currencyFrom.currencyName" />
          <span
            >from <b class="text-ink">{{ order().userRecord?.company?.companyName ?? 'the client' }}</b> into
            <b class="text-ink">{{ receiver }}</b></span
          >
        </p>
      }
    }
    <div id="money-in" [hidden]="!isOpen()">
      @for (transaction of transactions(); track $index) {
        <app-transaction-detail
          class="border-b border-line py-2"
          [transaction]="transaction"
          [currency]="order().currencyFrom.currencyName"
          [order]="order()"
        />
      }
    </div>
  `,
})
export class MoneyInComponent {
  readonly order = input.required<Order>();
  /** Must not be empty. */
  readonly transactions = input.required<readonly OrderTransaction[]>();
  /**
   * The transform lets the bare attribute in a template count as true.
   */
  readonly isConfirmed = input(false, { transform: booleanAttribute });

  protected readonly level = headingLevel();
  /**
   * The button can write to it, but a change of isConfirmed sets it anew: false opens the details,
   * true folds them. The unconfirmed layout has no button, so there they stay open.
   */
  protected readonly isOpen = linkedSignal(() => !this.isConfirmed());
  /**
   * The order's own amount, not a sum of the transactions, so the figure is the same however many
   * payments are listed.
   */
  protected readonly amount = computed(() => amountText(this.order().amountFrom));
  /** Lumra's account that the client claims to have paid into. */
  protected readonly receiver = computed(() => {
    // With an empty list, this destructuring throws.
    const { isInitiatedFromWallet, accountTo } = this.transactions()[0];
    // The template treats the empty text as false and leaves out the whole sentence, the amount
    // included.
    if (isInitiatedFromWallet || !accountTo) return '';
    // Blank parts are dropped before joining, so an account without a bank name gives "title,
    // number" with no stray comma.
    return [AccountUtils.getTitle(accountTo as Recipient), accountTo.bankName, accountTo.accountNumber]
      .filter(Boolean)
      .join(', ');
  });
  /**
   * Used only in the collapsed line, after the client's name.
   */
  protected readonly source = computed(() => {
    const { isInitiatedFromWallet, accountTo } = this.transactions()[0];
    // Tested first, so a wallet payment is described as such even if it carries an account with a
    // bank name.
    if (isInitiatedFromWallet) return 'from the wallet';
    return accountTo?.bankName ? `through ${accountTo.bankName}` : 'by bank transfer';
  });
}

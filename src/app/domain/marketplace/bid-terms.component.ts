/*
 * Lets the user edit the amount and the rate of a bid. The typed values aren't kept here but in
 * the `BidTerms` object passed in: the fields show its signals and hand each input back to its
 * methods. From the resulting terms and the order, a hint below the amount works out the other
 * half of the deal, worded for the owner or the bidder.
 */
import { Component, booleanAttribute, computed, input } from '@angular/core';

import { amountText } from '@app/core/format/amount';
import type { Order } from '@app/domain/orders/order';
import { decimalsOf } from '@app/domain/currencies/currency';
import { BrioAmountInputComponent } from '@brio/amount-input.component';
import { BrioInputComponent } from '@brio/input.component';
import { type BidTerms, boughtAmount, feeText, withFee } from './bid.terms';

/** The form for the terms of a bid, which either side can change. */
@Component({
  selector: 'app-bid-terms',
  imports: [BrioAmountInputComponent, BrioInputComponent],
  host: { class: 'flex flex-col gap-5' },
  template: `
    <br-amount-input
      [label]="asOwner() ? 'You get' : 'You pay'"
      [decimals]="decimalsOf(order().currencyTo)"
      [error]="terms().problem()"
      [hint]="otherAmountText()"
      [value]="terms().amount()"
      (valueChange)="terms().enterAmount($event)"
    >
      <span currency class="mt-2 flex h-control items-center font-bold">{{ order().currencyTo.currencyName }}</span>
    </br-amount-input>
    <br-input
      label="Rate"
      figure="rate"
      [prefix]="'1 ' + order().currencyFrom.currencyName + ' ='"
      [suffix]="order().currencyTo.currencyName"
      [value]="terms().rate()"
      (valueChange)="terms().enterRate($event)"
    />
    @if (mustDiffer() && !terms().isFormChanged() && !terms().problem()) {
      <p class="text-sm text-ink-soft">Change the amount or the rate, then you can send your offer.</p>
    }
  `,
})
export class BidTermsComponent {
  readonly terms = input.required<BidTerms>();
  readonly order = input.required<Order>();
  /** Whether the owner of the order is editing, not the bidder. */
  readonly asOwner = input(false, { transform: booleanAttribute });
  /**
   * Templates reach only members of their class, so the imported function needs a field.
   */
  protected readonly decimalsOf = decimalsOf;

  /** Whether the terms must be changed first, as accepting them unchanged is a separate action. */
  readonly mustDiffer = input(true, { transform: booleanAttribute });

  protected readonly otherAmountText = computed(() => {
    const [terms, order] = [this.terms().current(), this.order()];
    // A missing or unreadable value is `NaN` in `current()`. Every comparison with it is false, so
    // the negated test catches it along with 0 and negative numbers.
    if (!(terms.amount > 0 && terms.rate > 0)) return '';
    // For example, 11,720 at a rate of 1.172 buys 10,000. With a fee of 3.49, the owner pays
    // 10,003.49, while the bidder still gets 10,000.
    const [sold, code] = [boughtAmount(terms, order), order.currencyFrom.currencyName];
    return this.asOwner()
      ? `You pay ${amountText(withFee(order, sold), code)}${feeText(order, code)}.`
      : `You get ${amountText(sold, code)}.`;
  });
}

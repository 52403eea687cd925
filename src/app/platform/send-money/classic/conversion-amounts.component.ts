/*
 * Draws two amount fields, each with a currency selector, and a row between them that shows the
 * state of the rate. Everything displayed is read from the signals of the `PanelConversion` passed
 * in, and nothing is written back from here: typing, selecting, swapping and asking for a rate are
 * only emitted. The parent has to apply each event to that same conversion, whose signals then
 * update the fields. The middle row shows the projected content at a custom rate, and otherwise a
 * rate with its countdown, a loading text or an offer to try again, in that order.
 */
import { Component, booleanAttribute, input, output } from '@angular/core';

import { type Currency, decimalsOf } from '@app/domain/currencies/currency';
import { CurrencySelectorComponent } from '@app/domain/currencies/currency-selector/currency-selector.component';
import { rateFigure } from '@app/domain/currencies/rate.text';
import { BrioAmountInputComponent } from '@brio/amount-input.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import type { PanelConversion } from './panel.conversion';

/** The sold and bought amounts, with the rate between them. The field for the client's own rate is passed as content. */
@Component({
  selector: 'app-conversion-amounts',
  imports: [BrioAmountInputComponent, BrioButtonComponent, BrioIconButtonComponent, CurrencySelectorComponent],
  host: { class: 'block rounded-lg border border-line-strong' },
  template: `
    @let utils = conversion().utils;
    @let from = utils.currencyFrom();
    @let to = utils.currencyTo();
    <br-amount-input
      borderless
      initialFocus
      required
      [label]="sellLabel()"
      [decimals]="decimalsOf(utils.currencyFrom())"
      [error]="utils.amountFromInvalidFormat() || conversion().limitError() || error() || requiredError"
      [value]="utils.order().amountFrom"
      (valueChange)="sellAmountChange.emit($event)"
    >
      <app-currency-selector
        currency
        isTransparent
        class="mt-2"
        [activeCurrency]="from ?? undefined"
        [currencies]="conversion().selectableCurrencies('from', allCurrencies())"
        [disableCurrencySelectors]="utils.disableCurrencySelectors()"
        (onClick)="currencyFromSelected.emit($event)"
      />
    </br-amount-input>
    <div
      class="flex min-h-11 items-center gap-2 border-y border-line bg-sunken/60 pr-2 text-sm"
      [class]="utils.customRate() ? '' : 'py-1 pl-4'"
    >
      @if (utils.customRate()) {
        <ng-content />
      } @else if (utils.lumraRate(); as rate) {
        <span class="font-bold" [class.text-ink-faint]="conversion().lfxTokenExpired()"
          >1 {{ from?.currencyName }} = {{ rateFigure(rate) }} {{ to?.currencyName }}</span
        >
        @if (conversion().lfxTokenExpired()) {
          <br-button
            class="ml-auto"
            size="sm"
            variant="secondary"
            label="Get a new rate"
            (onClick)="newRateRequested.emit()"
          />
        } @else {
          <span class="ml-auto text-ink-soft" role="timer">Valid for {{ conversion().secondsLeft() }} s</span>
        }
      } @else if (utils.disableCurrencySelectors() || conversion().isLoading()) {
        <span class="text-ink-soft">Getting the rate</span>
      } @else {
        <span class="text-ink-soft">There is no rate</span>
        <br-button
          class="ml-auto"
          size="sm"
          variant="secondary"
          label="Try again"
          (onClick)="newRateRequested.emit()"
        />
      }
      @if (allCurrencies() || utils.shouldShowReverseIcon()) {
        <br-icon-button
          size="sm"
          icon="swap_vert"
          label="Swap currencies"
          [class.ml-auto]="utils.customRate()"
          [disabled]="utils.disableCurrencySelectors()"
          (onClick)="swapped.emit()"
        />
      }
    </div>
    <br-amount-input
      borderless
      required
      [label]="buyLabel()"
      [decimals]="decimalsOf(utils.currencyTo())"
      [error]="utils.amountToInvalidFormat() || requiredError"
      [value]="utils.order().amountTo"
      (valueChange)="buyAmountChange.emit($event)"
    >
      <app-currency-selector
        currency
        isTransparent
        class="mt-2"
        [activeCurrency]="to ?? undefined"
        [currencies]="conversion().selectableCurrencies('to', allCurrencies())"
        [disableCurrencySelectors]="utils.disableCurrencySelectors()"
        (onClick)="currencyToSelected.emit($event)"
      />
    </br-amount-input>
  `,
})
export class ConversionAmountsComponent {
  /**
   * Shared with the parent, not copied. Its `limitError` is shown at the sold amount only, after a
   * format error but before the parent's `error`, because the first truthy value of the `||` chain
   * wins.
   */
  readonly conversion = input.required<PanelConversion>();
  readonly sellLabel = input('You send');
  readonly buyLabel = input('You get');
  /** Error for the sold amount. */
  readonly error = input('');
  /** Whether to include currencies that can't be paid in or out. */
  readonly allCurrencies = input(false, { transform: booleanAttribute });
  /**
   * An object is always truthy, so this has to stay last in each `||` chain. Placed earlier, it
   * would hide the messages after it.
   */
  protected readonly requiredError = { required: 'Enter an amount.' };
  /**
   * Templates can only reach members of the class, so the imported functions are exposed as
   * fields.
   */
  protected readonly decimalsOf = decimalsOf;
  protected readonly rateFigure = rateFigure;

  /**
   * Carries the text from the field, not a number, so that the parent can keep unfinished input.
   * `PanelConversion.sell` and `buy` take the same kind of string.
   */
  readonly sellAmountChange = output<string>();
  readonly buyAmountChange = output<string>();
  /**
   * Emitted by the selector inside the sold field. The selection shown doesn't change until the
   * conversion's `currencyFrom` does.
   */
  readonly currencyFromSelected = output<Currency>();
  readonly currencyToSelected = output<Currency>();
  /**
   * Comes from an icon button that is shown if `allCurrencies` is set or the conversion asks for
   * it, and that is disabled together with the currency selectors.
   */
  readonly swapped = output<void>();
  /**
   * Emitted by two buttons: "Get a new rate" when the displayed quote has expired, and "Try again"
   * when there is no rate and none is loading. Neither appears at a custom rate.
   */
  readonly newRateRequested = output<void>();
}

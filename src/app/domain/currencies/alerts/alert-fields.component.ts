/*
 * Edits a draft that the parent owns through two-way binding. Every field, and the swap button
 * too, goes through change(), which clears the range error and puts a merged copy in place of the
 * draft. The warning about equal currencies is derived from the draft and appears at once, while
 * the range error is stored, because it has to wait until focus leaves a field. Whether the draft
 * can be sent isn't decided here.
 */
import { Component, computed, inject, input, model, signal } from '@angular/core';
import { Store } from '@ngrx/store';

import { getCurrencyData } from '@app/domain/currencies/currencies.selector';
import type { Currency } from '@app/domain/currencies/currency';
import { CurrencyDropdownComponent } from '@app/domain/currencies/currency-dropdown.component';
import { rateInverter } from '@app/domain/currencies/rate.text';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioSelectComponent } from '@brio/select.component';
import { type AlertDraft, alertFrequencies } from './alert.draft';

/** The fields of a rate alert: its pair, the range it watches, and its frequency. */
@Component({
  selector: 'app-alert-fields',
  imports: [BrioIconButtonComponent, BrioInputComponent, BrioSelectComponent, CurrencyDropdownComponent],
  host: { class: 'flex flex-col gap-5', '(focusout)': 'checkRange()' },
  template: `
    <div class="flex items-start gap-2">
      <app-currency-dropdown
        class="min-w-0 flex-1"
        label="From"
        requiredError="Choose a currency."
        [currencies]="offered()"
        [selectedCurrency]="draft().currencyFrom"
        [setDefault]="false"
        (onCurrencySelect)="change({ currencyFrom: $event })"
      />
      <br-icon-button
        class="mt-6.5"
        label="Swap currencies"
        icon="swap_horiz"
        [disabled]="!draft().currencyFrom && !draft().currencyTo"
        (onClick)="interchange()"
      />
      <app-currency-dropdown
        class="min-w-0 flex-1"
        label="To"
        requiredError="Choose a currency."
        [currencies]="offered()"
        [selectedCurrency]="draft().currencyTo"
        [setDefault]="false"
        (onCurrencySelect)="change({ currencyTo: $event })"
      />
    </div>
    @if (isSameCurrency()) {
      <p role="alert" class="-mt-3 text-sm text-error">Choose two different currencies.</p>
    }
    <div class="grid grid-cols-2 gap-3">
      <br-input
        required
        label="Low rate"
        figure="rate"
        autocomplete="off"
        placeholder="0.0000"
        [value]="draft().low"
        [error]="error() || { required: 'Enter the low rate.' }"
        (valueChange)="change({ low: $event })"
      />
      <br-input
        required
        label="High rate"
        [error]="{ required: 'Enter the high rate.' }"
        figure="rate"
        autocomplete="off"
        placeholder="0.0000"
        [value]="draft().high"
        (valueChange)="change({ high: $event })"
      />
    </div>
    <br-select
      required
      label="How often"
      [error]="{ required: 'Choose how often we contact you.' }"
      [options]="frequencies"
      [value]="draft().frequency"
      (valueChange)="change({ frequency: $event })"
    />
  `,
})
export class AlertFieldsComponent {
  readonly draft = model.required<AlertDraft>();
  /** Defaults to all currencies of the platform. */
  readonly currencies = input<readonly Currency[]>();

  private readonly allCurrencies = inject(Store).selectSignal(getCurrencyData);
  /**
   * An empty list from the host is kept and offers nothing. Only an undefined one falls back to
   * the platform's currencies.
   */
  protected readonly offered = computed(() => this.currencies() ?? this.allCurrencies());
  protected readonly frequencies = alertFrequencies;
  private readonly invert = rateInverter();
  /**
   * While this is empty, the low rate field falls back to its message for a required value.
   */
  protected readonly error = signal('');
  protected readonly isSameCurrency = computed(() => {
    const { currencyFrom, currencyTo } = this.draft();
    // Without the first test, two unselected currencies would count as equal, as both ids would be
    // undefined. Ids are compared because the same currency may come as different objects.
    return !!currencyFrom && currencyFrom.id === currencyTo?.id;
  });

  protected change(fields: Partial<AlertDraft>): void {
    this.error.set('');
    // Makes a new object, since a signal doesn't notify when it's given the same one. A key that
    // is present but undefined overwrites the old value, which lets a swap with one empty side
    // move the gap across.
    this.draft.update((draft) => ({ ...draft, ...fields }));
  }

  /** Swaps the currencies and inverts the rates, so that the range stays the same. */
  protected interchange(): void {
    const { currencyFrom, currencyTo, low, high } = this.draft();
    // Inverting reverses the order, so each bound comes from the opposite one: 0.5 to 0.8 becomes
    // 1.25 to 2. A rate that is null or 0 is passed on as it is, which avoids a division by zero.
    const range = { low: high && this.invert(high), high: low && this.invert(low) };
    this.change({ currencyFrom: currencyTo, currencyTo: currencyFrom, ...range });
  }

  /** Runs when a field loses focus, as a rate that's still being typed isn't an error yet. */
  protected checkRange(): void {
    const { low, high } = this.draft();
    // Compares only when both rates are filled in and not zero. Equal rates pass, so 1.2 and 1.2
    // is a valid range, while 1.3 and 1.2 isn't. A valid range also clears an earlier error.
    this.error.set(low && high && low > high ? 'This is above the high rate.' : '');
  }
}

import {
  Component,
  booleanAttribute,
  computed,
  effect,
  inject,
  input,
  linkedSignal,
  output,
  untracked,
} from '@angular/core';
import { Store } from '@ngrx/store';

import { getCurrencyData } from '@app/domain/currencies/currencies.selector';
import { BrioAmountInputComponent } from '@brio/amount-input.component';
import type { Currency } from '@app/domain/currencies/currency';
import { numberOf } from '@app/core/format/amount';
import { CurrencySelectorComponent as CurrencyPickerComponent } from '@app/domain/currencies/currency-selector/currency-selector.component';

/** An amount and its currency. What they mean together is the host's affair. */
@Component({
  selector: 'v-currency-selector',
  imports: [BrioAmountInputComponent, CurrencyPickerComponent],
  host: { class: 'block' },
  template: `
    <br-amount-input
      [bare]="bare()"
      [initial]="initial()"
      [decimals]="selected()?.isDecimal === false ? 0 : 2"
      [disabled]="disabled()"
      [error]="error()"
      [label]="label()"
      [placeholder]="placeholder()"
      [value]="text()"
      (valueChange)="amountEntered($event)"
    >
      <app-currency-selector
        currency
        isTransparent
        class="mt-2"
        [activeCurrency]="selected()"
        [currencies]="offered()"
        [disableCurrencySelectors]="disabled() || currencyFixed()"
        (onClick)="selectCurrency($event)"
      />
    </br-amount-input>
  `,
})
export class CurrencySelectorComponent {
  readonly label = input.required<string>();
  readonly amount = input<number | string>('');
  /** The code that is chosen at first, and anew whenever it changes. */
  readonly defaultCurrency = input('GBP');
  readonly placeholder = input('0.00');
  readonly error = input('');
  readonly disabled = input(false);
  readonly currencyFixed = input(false);
  /** Where not empty, the only codes to choose from. */
  readonly whitelistedCurrencies = input<readonly string[]>([]);
  /** Without a border, to stand in the frame of its host. */
  readonly bare = input(false, { transform: booleanAttribute });
  /** Takes the cursor when its panel opens. */
  readonly initial = input(false, { transform: booleanAttribute });
  readonly onAmountInput = output<string>();
  readonly isInputValid = output<boolean>();
  readonly onCurrencySelected = output<Currency['id']>();
  readonly onCurrencyNameSelected = output<string>();

  private readonly currencies = inject(Store).selectSignal(getCurrencyData);
  protected readonly offered = computed(() => {
    const allowed = this.whitelistedCurrencies();
    return this.currencies().filter(({ currencyName }) => !allowed.length || allowed.includes(currencyName));
  });
  protected readonly selected = linkedSignal(() => this.entryOf(this.defaultCurrency()));
  protected readonly text = linkedSignal(() => `${this.amount() || ''}`);

  constructor() {
    // The host learns at once what is chosen, also when the list of currencies has only now arrived.
    effect(() => {
      const entry = this.entryOf(this.defaultCurrency());
      if (entry) untracked(() => this.report(entry));
    });
  }

  /** Shows a currency that the host has changed itself. */
  updateSelectedCurrencyWithoutEmit(code = this.defaultCurrency()): void {
    this.selected.set(this.entryOf(code));
  }

  protected amountEntered(text: string): void {
    this.text.set(text);
    this.onAmountInput.emit(text);
    this.isInputValid.emit((numberOf(text) ?? 0) > 0);
  }

  protected selectCurrency(currency: Currency): void {
    this.selected.set(currency);
    this.report(currency);
  }

  private report({ id, currencyName }: Currency): void {
    this.onCurrencySelected.emit(id);
    this.onCurrencyNameSelected.emit(currencyName);
  }

  private entryOf(code: string): Currency | undefined {
    return this.offered().find(({ currencyName }) => currencyName === (code || 'GBP'));
  }
}

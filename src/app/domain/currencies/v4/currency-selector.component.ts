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
import { type Currency, decimalsOf } from '@app/domain/currencies/currency';
import { moneyText, readTypedAmount } from '@app/core/format/amount';
import { CurrencySelectorComponent as CurrencyPickerComponent } from '@app/domain/currencies/currency-selector/currency-selector.component';

/** An amount and its currency. What they mean is up to the host. */
@Component({
  selector: 'v-currency-selector',
  imports: [BrioAmountInputComponent, CurrencyPickerComponent],
  host: { class: 'block' },
  template: `
    <br-amount-input
      [borderless]="borderless()"
      [initialFocus]="initialFocus()"
      [decimals]="decimalsOf(selected())"
      [disabled]="disabled()"
      [error]="error() || (requiredError() ? { required: requiredError() } : '')"
      [required]="!!requiredError()"
      [inputId]="inputId()"
      [label]="label()"
      [state]="shownState()"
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
  /** Code of the currency that is selected at first. */
  readonly defaultCurrency = input('GBP');
  /** Whether a new `amount` counts as typed. Turn this off if the host sets amounts in response to typing. */
  readonly handleAmountChanges = input(true, { transform: booleanAttribute });
  /** Whether a new `defaultCurrency` is selected and emitted. */
  readonly handleCurrencyChanges = input(true, { transform: booleanAttribute });
  /** Whether amounts set by the host are formatted, such as "1,234.50". */
  readonly formattedAmount = input(false, { transform: booleanAttribute });
  /** ID of the input element. */
  readonly inputId = input('');
  readonly state = input<'DEFAULT' | 'ERROR'>('DEFAULT');
  readonly placeholder = input<string>();
  readonly error = input('');
  /** The error shown if the main button is clicked before an amount is entered. */
  readonly requiredError = input('');
  readonly disabled = input(false);
  readonly currencyFixed = input(false);
  /** If not empty, only these codes are offered. */
  readonly whitelistedCurrencies = input<readonly string[]>([]);
  /** Removes the border, for use inside a frame of the host. */
  readonly borderless = input(false, { transform: booleanAttribute });
  /** Gets the focus when its panel opens. */
  readonly initialFocus = input(false, { transform: booleanAttribute });
  readonly onAmountInput = output<string>();
  readonly isInputValid = output<boolean>();
  readonly onCurrencySelected = output<Currency['id']>();
  readonly onCurrencyNameSelected = output<string>();
  protected readonly decimalsOf = decimalsOf;

  private readonly currencies = inject(Store).selectSignal(getCurrencyData);
  protected readonly offered = computed(() => {
    const allowed = this.whitelistedCurrencies();
    return this.currencies().filter(({ currencyName }) => !allowed.length || allowed.includes(currencyName));
  });
  /** Compared by ID, so that reloading the currencies changes no selection. */
  private readonly initialCurrency = computed(() => this.findOffered(this.defaultCurrency()), {
    equal: (a, b) => a?.id === b?.id,
  });
  protected readonly selected = linkedSignal<Currency | undefined, Currency | undefined>({
    source: this.initialCurrency,
    computation: (currency, previous) => (this.handleCurrencyChanges() ? currency : (previous?.value ?? currency)),
  });
  protected readonly text = linkedSignal(() => {
    const amount = `${this.amount() || ''}`;
    return amount && this.formattedAmount() ? moneyText('', amount) : amount;
  });
  private readonly isValid = computed(() => (readTypedAmount(this.text()) ?? 0) > 0);
  /** The state set by the host, until there's an amount to validate. */
  protected readonly shownState = computed(() => {
    if (!this.text()) return this.state();
    return this.isValid() ? 'DEFAULT' : 'ERROR';
  });

  constructor() {
    let hasReported = false;
    // Tell the host at once what is selected, even if the currencies have only just loaded.
    effect(() => {
      const currency = this.initialCurrency();
      if (!currency || (hasReported && !untracked(this.handleCurrencyChanges))) return;
      hasReported = true;
      untracked(() => this.report(currency));
    });
    effect(() => {
      if (this.amount()) untracked(() => this.handleAmountChanges() && this.amountEntered(this.text()));
    });
  }

  updateSelectedCurrency(code?: string): void {
    this.updateSelectedCurrencyWithoutEmit(code);
    const currency = this.selected();
    if (currency) this.report(currency);
  }

  /** Shows a currency that the host has changed itself. */
  updateSelectedCurrencyWithoutEmit(code = this.defaultCurrency()): void {
    this.selected.set(this.findOffered(code));
  }

  protected amountEntered(text: string): void {
    this.text.set(text);
    this.onAmountInput.emit(text);
    this.isInputValid.emit(this.isValid());
  }

  protected selectCurrency(currency: Currency): void {
    this.selected.set(currency);
    this.report(currency);
  }

  private report({ id, currencyName }: Currency): void {
    this.onCurrencySelected.emit(id);
    this.onCurrencyNameSelected.emit(currencyName);
  }

  private findOffered(code: string): Currency | undefined {
    return this.offered().find(({ currencyName }) => currencyName === (code || 'GBP'));
  }
}

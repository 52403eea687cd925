import { Component, effect, inject, input, output, signal, untracked } from '@angular/core';
import { Store } from '@ngrx/store';

import { getCurrencyData } from './currencies.selector';
import type { Currency } from './currency';
import { CurrencySelectorComponent } from './currency-selector/currency-selector.component';
import { BrioNeededComponent } from '@brio/needed.component';

/** A labelled currency dropdown. It offers the host's own list, or all currencies of the platform. */
@Component({
  selector: 'app-currency-dropdown',
  imports: [BrioNeededComponent, CurrencySelectorComponent],
  host: { class: 'block', role: 'group', '[attr.aria-label]': 'label()' },
  template: `
    <p class="mb-1.5 text-sm font-bold">{{ label() }}</p>
    <br-needed [missing]="!!requiredError() && !selected()" [text]="requiredError()">
      <app-currency-selector
        insideSidepanel
        [currencies]="currencies() ?? allCurrencies()"
        [activeCurrency]="selected()"
        (onClick)="selectCurrency($event)"
      />
    </br-needed>
  `,
})
export class CurrencyDropdownComponent {
  readonly label = input('Currency');
  readonly currencies = input<readonly Currency[]>();
  readonly selectedCurrency = input<Currency>();
  /** The error shown if the main button is clicked before a currency is selected. */
  readonly requiredError = input('');
  /** Whether to preselect a currency: the first of the host's own list, otherwise GBP. */
  readonly setDefault = input(true);
  /** Also emits what the component selects itself from the platform's list. */
  readonly onCurrencySelect = output<Currency | undefined>();

  protected readonly allCurrencies = inject(Store).selectSignal(getCurrencyData);
  protected readonly selected = signal<Currency | undefined>(undefined);

  constructor() {
    effect(() => {
      const [hostCurrencies, requested, allCurrencies, setDefault] = [
        this.currencies(),
        this.selectedCurrency(),
        this.allCurrencies(),
        this.setDefault(),
      ];
      if (hostCurrencies) return this.selected.set(requested ?? (setDefault ? hostCurrencies[0] : undefined));
      if (!allCurrencies.length) return;
      const fallback = setDefault
        ? allCurrencies.find(({ currencyName }) => currencyName === 'GBP')
        : untracked(this.selected);
      const currency = requested ? allCurrencies.find(({ id }) => id === requested.id) : fallback;
      untracked(() => this.selectCurrency(currency));
    });
  }

  protected selectCurrency(currency?: Currency): void {
    this.selected.set(currency);
    this.onCurrencySelect.emit(currency);
  }
}

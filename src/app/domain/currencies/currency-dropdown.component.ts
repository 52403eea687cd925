import { Component, effect, inject, input, output, signal, untracked } from '@angular/core';
import { Store } from '@ngrx/store';

import { getCurrencyData } from './currencies.selector';
import type { Currency } from './currency';
import { CurrencySelectorComponent } from './currency-selector/currency-selector.component';
import { BrioNeededComponent } from '@brio/needed.component';

/** One currency under a label: of the host's own list, or of all that the platform knows. */
@Component({
  selector: 'app-currency-dropdown',
  imports: [BrioNeededComponent, CurrencySelectorComponent],
  host: { class: 'block', role: 'group', '[attr.aria-label]': 'label()' },
  template: `
    <p class="mb-1.5 text-sm font-bold">{{ label() }}</p>
    <br-needed [missing]="!!needed() && !selected()" [text]="needed()">
      <app-currency-selector
        insideSidepanel
        [currencies]="currencies() ?? all()"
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
  /** Says that one has to be chosen, where the main button asks for it. */
  readonly needed = input('');
  /** Where nothing is chosen, the first of the host's list is, or GBP. */
  readonly setDefault = input(true);
  /** Also tells what it has chosen by itself from the platform's list. */
  readonly onCurrencySelect = output<Currency | undefined>();

  protected readonly all = inject(Store).selectSignal(getCurrencyData);
  protected readonly selected = signal<Currency | undefined>(undefined);

  constructor() {
    effect(() => {
      const [own, wanted, all, setDefault] = [
        this.currencies(),
        this.selectedCurrency(),
        this.all(),
        this.setDefault(),
      ];
      if (own) return this.selected.set(wanted ?? (setDefault ? own[0] : undefined));
      if (!all.length) return;
      const fallback = setDefault ? all.find(({ currencyName }) => currencyName === 'GBP') : untracked(this.selected);
      const chosen = wanted ? all.find(({ id }) => id === wanted.id) : fallback;
      untracked(() => this.selectCurrency(chosen));
    });
  }

  protected selectCurrency(currency?: Currency): void {
    this.selected.set(currency);
    this.onCurrencySelect.emit(currency);
  }
}

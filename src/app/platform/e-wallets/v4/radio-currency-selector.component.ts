import { Component, computed, input, model, output } from '@angular/core';

import type { Currency } from '@app/domain/currencies/currency';
import { findCurrencies, nameOfCurrency } from '@app/domain/currencies/currency.name';
import { BrioInputComponent } from '@brio/input.component';

/** A searchable list to select a currency from. */
@Component({
  selector: 'v-radio-currency-selector',
  imports: [BrioInputComponent],
  host: { class: 'flex min-h-0 flex-col gap-2' },
  template: `
    <br-input label="Currency" type="search" placeholder="Search by name, country or code" [(value)]="searchText" />
    <div role="radiogroup" aria-label="Currency" class="flex flex-col gap-0.5">
      @for (currency of filteredCurrencies(); track currency.id) {
        <label
          class="flex cursor-pointer items-center gap-3 rounded-md px-3 py-2 has-focus-visible:outline-2 has-focus-visible:outline-focus"
          [class]="currency.id === activeCurrency()?.id ? 'bg-brand-soft' : 'hover:bg-sunken/60'"
        >
          <input
            type="radio"
            class="sr-only"
            name="currency"
            [checked]="currency.id === activeCurrency()?.id"
            [disabled]="disableCurrencySelectors()"
            (change)="onClick.emit(currency)"
          />
          <span
            aria-hidden="true"
            class="inline-flex size-9 shrink-0 items-center justify-center rounded-full bg-sunken font-black text-ink-soft"
            >{{ currency.currencySymbol }}</span
          >
          <span>
            <span class="block font-bold">{{ currency.currencyName }}</span>
            <span class="block text-sm text-ink-soft">{{ nameOf(currency) }}</span>
          </span>
        </label>
      } @empty {
        <p class="px-3 py-4 text-ink-soft">No currency matches.</p>
      }
    </div>
  `,
})
export class RadioCurrencySelectorComponent {
  readonly currencies = input<readonly Currency[]>([]);
  readonly activeCurrency = input<Currency>();
  readonly disableCurrencySelectors = input(false);
  readonly searchText = model('');
  readonly onClick = output<Currency>();

  protected readonly filteredCurrencies = computed(() => findCurrencies(this.currencies(), this.searchText()));
  protected readonly nameOf = nameOfCurrency;
}

import { CdkConnectedOverlay, CdkOverlayOrigin } from '@angular/cdk/overlay';
import {
  Component,
  ElementRef,
  booleanAttribute,
  computed,
  input,
  linkedSignal,
  output,
  signal,
  viewChild,
} from '@angular/core';

import { BrioIconComponent } from '@brio/icon.component';
import { BrioSearchListComponent } from '@brio/search-list.component';
import { environment } from '@env';
import type { Currency } from '@app/domain/currencies/currency';
import { findCurrencies, nameOfCurrency } from '@app/domain/currencies/currency.name';
import { CurrencyMarkComponent } from './currency-mark.component';

/** A currency to choose from a searchable list. The host keeps the choice and hands it back as `activeCurrency`. */
@Component({
  selector: 'app-currency-selector',
  imports: [BrioIconComponent, BrioSearchListComponent, CdkConnectedOverlay, CdkOverlayOrigin, CurrencyMarkComponent],
  host: {
    class: 'inline-block',
    '[class]': "noBottomMargin() ? 'align-top' : 'align-middle'",
    '[class.w-full]': 'insideSidepanel()',
    '[class.max-md:w-full]': 'mobileDeviceClass()',
  },
  templateUrl: './currency-selector.component.html',
})
export class CurrencySelectorComponent {
  readonly currencies = input<readonly Currency[]>();
  readonly activeCurrency = input<Currency>();
  readonly disableCurrencySelectors = input(false, { transform: booleanAttribute });
  /** The element in which the list opens, as a selector: for a field inside one that covers the page. */
  readonly container = input('');
  readonly showSymbol = input(true, { transform: booleanAttribute });
  /** Flags are none of our look: in the list, the round mark stands for them. */
  readonly showFlag = input(true, { transform: booleanAttribute });
  /** Without a border, to stand inside another field. */
  readonly isTransparent = input(false, { transform: booleanAttribute });
  /** As wide as the fields around it. */
  readonly insideSidepanel = input(false, { transform: booleanAttribute });
  /** As wide as a narrow screen. */
  readonly mobileDeviceClass = input(false, { transform: booleanAttribute });
  /** No room is left below it, as a line of text has. */
  readonly noBottomMargin = input(false, { transform: booleanAttribute });
  readonly onClick = output<Currency>();

  protected readonly isOpen = signal(false);
  protected readonly place = computed(() => {
    const element = this.container() && document.querySelector(this.container());
    return element ? { type: 'parent' as const, element } : null;
  });
  /** Each time it opens, it offers all. */
  protected readonly searchText = linkedSignal({ source: this.isOpen, computation: () => '' });
  readonly filteredCurrencies = computed(() => findCurrencies(this.currencies() ?? [], this.searchText()));
  protected readonly nameOf = nameOfCurrency;
  protected readonly namesOf = (currency: Currency) => ({
    name: currency.currencyName,
    detail: nameOfCurrency(currency),
    alias: currency.countryName,
  });
  /** There, the keyboard would cover the list. */
  protected readonly isMobileApp = environment.IS_MOBILE_APP;

  private readonly toggle = viewChild.required<ElementRef<HTMLButtonElement>>('toggle');

  setCurrency(currency: Currency): void {
    this.onClick.emit(currency);
    this.close();
  }

  protected close(): void {
    this.isOpen.set(false);
    this.toggle().nativeElement.focus();
  }
}

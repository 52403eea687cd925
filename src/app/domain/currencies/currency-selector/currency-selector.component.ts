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

/** A searchable dropdown of currencies. The host keeps the selection and passes it back as `activeCurrency`. */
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
  /** Selector of the element in which the list opens, for fields inside an element that covers the page. */
  readonly container = input('');
  readonly showSymbol = input(true, { transform: booleanAttribute });
  /** Whether the list shows the round currency symbols, which our design uses instead of flags. */
  readonly showFlag = input(true, { transform: booleanAttribute });
  /** Removes the border, for use inside another field. */
  readonly isTransparent = input(false, { transform: booleanAttribute });
  /** Takes the full width, like the fields around it. */
  readonly insideSidepanel = input(false, { transform: booleanAttribute });
  /** Takes the full width on narrow screens. */
  readonly mobileDeviceClass = input(false, { transform: booleanAttribute });
  /** Removes the gap below it that a line of text would leave. */
  readonly noBottomMargin = input(false, { transform: booleanAttribute });
  readonly onClick = output<Currency>();

  protected readonly isOpen = signal(false);
  protected readonly popoverParent = computed(() => {
    const element = this.container() && document.querySelector(this.container());
    return element ? { type: 'parent' as const, element } : null;
  });
  /** Cleared each time the list opens. */
  protected readonly searchText = linkedSignal({ source: this.isOpen, computation: () => '' });
  readonly filteredCurrencies = computed(() => findCurrencies(this.currencies() ?? [], this.searchText()));
  protected readonly nameOf = nameOfCurrency;
  protected readonly namesOf = (currency: Currency) => ({
    name: currency.currencyName,
    detail: nameOfCurrency(currency),
    alias: currency.countryName,
  });
  /** In the app, focusing the search field first would open the keyboard, which covers the list. */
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

/*
 * Shows the favourite currencies as pills or as a compact filter, and emits the one the user
 * picks. Loading runs in order: the currencies, then the favourite names, then the order counts,
 * as each step reads what the previous one left in the signals. Favourites are held as names and
 * joined with the store's currencies for display. The edit panel hands back a new list of names,
 * which replaces the old one and triggers a new count.
 */
import { Component, computed, inject, output, signal } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { BrioFilterComponent } from '@brio/filter.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { lazy } from '@brio/lazy';
import { PanelService } from '@brio/panel.service';
import { BrioPillsComponent } from '@brio/pills.component';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { ToasterService } from '@app/core/notices/toaster.service';
import { watchPageLeave } from '@app/core/pages/watch.page.leave';
import { getCurrencyData } from '@app/domain/currencies/currencies.selector';
import type { Currency } from '@app/domain/currencies/currency';
import { nameOfCurrency } from '@app/domain/currencies/currency.name';
import { MarketplaceConstants } from '@app/domain/marketplace/marketplace.constants';
import { onMoneyMoved } from '@app/domain/wallets/money.moved';
import { WalletService } from '@app/domain/wallets/wallet.service';

const { DEFAULT_FAV_CURRENCIES, DISABLED_CURRENCY } = MarketplaceConstants;

/** How many open orders buy a currency, and how many sell it. */
export interface OrderCount {
  currencyName: string;
  buy: number;
  sell: number;
}

/** The currency to filter trades by; empty for all currencies. */
export interface CurrencyChoice {
  currencyId?: number;
  buyCount?: number;
  sellCount?: number;
}

/** The client's favourite currencies, each with its number of open orders. */
@Component({
  selector: 'v-currencies-header',
  imports: [BrioFilterComponent, BrioIconButtonComponent, BrioPillsComponent],
  host: { class: 'flex min-w-0 items-center gap-2' },
  template: `
    <br-pills
      class="max-md:hidden"
      label="Currency"
      [options]="pills()"
      [value]="currencyId()"
      (onChange)="changeCurrentCurrency($event.value)"
    />
    <br-filter
      class="md:hidden"
      label="Currency"
      [all]="undefined"
      [options]="choices()"
      [value]="currencyId()"
      (valueChange)="changeCurrentCurrency($event)"
    />
    <br-icon-button label="Choose your currencies" icon="tune" [busy]="loading.busy()" (onClick)="showEdit()" />
  `,
})
export class CurrenciesHeader {
  readonly changeCurrencyEvent = output<CurrencyChoice>();

  private readonly wallets = inject(WalletService);
  private readonly panels = inject(PanelService);
  private readonly currencies = inject(Store).selectSignal(getCurrencyData);

  private readonly toaster = inject(ToasterService);
  private readonly hasLeftPage = watchPageLeave();
  protected readonly loading = oneAtATime();

  /**
   * True only after the favourites were fetched and the store holds currencies. Until then the
   * pills may show defaults, which showEdit must not offer as the client's own choice.
   */
  private areFavouritesKnown = false;
  private readonly favCurrencies = signal<readonly string[]>([]);
  private readonly orderCount = signal<readonly OrderCount[]>([]);
  protected readonly currencyId = signal<number | undefined>(undefined);
  /**
   * Keeps the order of the favourites and drops names the store doesn't have: with EUR and USD as
   * favourites and only USD in the store, the list is just USD. It stays empty until the store has
   * currencies.
   */
  private readonly displayCurrencyList = computed(() =>
    this.favCurrencies().flatMap((name) => this.currencies().find(({ currencyName }) => currencyName === name) ?? []),
  );
  protected readonly choices = computed(() =>
    this.displayCurrencyList().map((currency) => ({ name: nameOfCurrency(currency), value: currency.id })),
  );
  protected readonly pills = computed(() => [
    { name: 'All', value: undefined },
    ...this.displayCurrencyList().map(({ id, currencyName }) => {
      const count = this.getCountData(currencyName);
      // Without a count the badge is undefined. Counts of 3 and 0 give "3 buy, 0 sell", so zeros
      // are still shown.
      return { name: currencyName, value: id, badge: count && `${count.buy} buy, ${count.sell} sell` };
    }),
  ]);

  constructor() {
    void this.load();
    onMoneyMoved(() => void this.countOrders());
  }

  /** Selects all currencies if no ID is given. */
  changeCurrentCurrency(currencyId?: number): void {
    this.currencyId.set(currencyId);
    const name = this.displayCurrencyList().find(({ id }) => id === currencyId)?.currencyName;
    const count = this.getCountData(name);
    // The counts are those known at this moment. A later recount updates the badges but emits
    // nothing. Without a matching favourite an empty choice is emitted, which means all
    // currencies.
    this.changeCurrencyEvent.emit(name ? { currencyId, buyCount: count?.buy, sellCount: count?.sell } : {});
  }

  /** Loads favourites that are still unknown first, as saving the others would replace them. */
  protected async showEdit(): Promise<void> {
    if (!this.areFavouritesKnown) await this.load();
    // The user may have left while the favourites were loading, and then neither the error nor the
    // panel should appear.
    if (this.hasLeftPage()) return;
    if (!this.areFavouritesKnown) return this.toaster.error('Your currencies could not be loaded. Please try again.');
    this.panels.open(() => lazy(import('./edit-currency.component')).then((m) => m.EditCurrencyComponent), {
      inputs: { selectedCurrencies: this.displayCurrencyList() },
      outputs: { changeFavCurrencies: (names) => this.setFavourites(names) },
    });
  }

  private async load(): Promise<void> {
    await this.loading.run(async () => {
      // A failure is swallowed so that the favourites are still fetched. fetchFavCurrencies then
      // checks the store itself to see whether there are currencies.
      await this.wallets.getCurrencies().catch(() => undefined);
      await this.fetchFavCurrencies();
    });
    // Runs after loading because countOrders does nothing while the list is empty, and outside the
    // run so that the edit button isn't kept busy by it.
    void this.countOrders();
  }

  private async fetchFavCurrencies(): Promise<void> {
    // A failed request becomes undefined, which keeps it apart from a response that has no
    // favourites.
    const response = await firstValueFrom(this.wallets.getFavCurrencies()).catch(() => undefined);
    this.areFavouritesKnown = !!response && !!this.currencies().length;
    const stored = response?.favCurrencies?.filter((name) => !DISABLED_CURRENCY.includes(name));
    // Defaults stand in if the request failed or the response has no list, but only in the second
    // case are they saved below. A list that is present but empty stays empty, since ?? replaces
    // only null and undefined.
    this.favCurrencies.set(stored ?? DEFAULT_FAV_CURRENCIES);
    // Stores the default currencies for clients without favourites.
    if (response && !stored)
      await firstValueFrom(this.wallets.updateFavCurrencies([...DEFAULT_FAV_CURRENCIES])).catch(() => undefined);
  }

  /** The selected currency stays selected only if it's the first of the new favourites. */
  private setFavourites(names: string[]): void {
    if (!names.length) return;
    this.favCurrencies.set(names);
    // The favourites must be set before this line, as the displayed list derives from them. If the
    // new list starts with ID 4 and ID 9 is selected, the selection goes back to all. If all
    // currencies were selected already, undefined differs from 4 too, and the empty choice is
    // emitted again.
    if (this.currencyId() !== this.displayCurrencyList()[0]?.id) this.changeCurrentCurrency();
    void this.countOrders();
  }

  private async countOrders(): Promise<void> {
    const favourites = this.displayCurrencyList().map(({ id, currencyName }: Currency) => ({
      currencyId: id,
      currencyName,
    }));
    if (!favourites.length) return;
    const response = await firstValueFrom(this.wallets.getFavCurrencyOrderCount(favourites)).catch(() => undefined);
    // Takes the first entry of each inner list and skips empty ones: [[a], [], [b, c]] becomes [a,
    // b]. A failed request clears the counts, so the badges disappear instead of showing old
    // numbers.
    this.orderCount.set(response?.countData?.flatMap(([first]) => first ?? []) ?? []);
  }

  private getCountData(name?: string): OrderCount | undefined {
    return this.orderCount().find(({ currencyName }) => currencyName === name);
  }
}

/*
 * Keeps the pair of currencies chosen on the page and starts what can be done with it: saving it
 * as a favourite, converting it or creating an alert. The methods here change the pair through
 * `selectPair`, which writes both currencies and the trend together. Favourite and popular pairs
 * live in the store: the constructor asks for them and the signals pick up the results. The alert
 * panels are imported only when they're opened.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { Store } from '@ngrx/store';

import { Mparticle } from '@app/core/analytics/mparticle';
import { Page, UserJourney, UserSubJourney } from '@app/core/analytics/mparticle.events';
import { TitleService } from '@app/core/pages/title.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { isCompanyKYBApproved } from '@app/core/session/session.selector';
import { getCurrencyData } from '@app/domain/currencies/currencies.selector';
import type { Currency } from '@app/domain/currencies/currency';
import { CurrencyDropdownComponent } from '@app/domain/currencies/currency-dropdown.component';
import type { CurrencyTrend } from '@app/domain/currencies/currency.trends.service';
import { FavouriteFilters } from '@app/domain/currencies/favourite.filters';
import { PairsStateComponent } from '@app/domain/currencies/pairs-state.component';
import { WalletModalService } from '@app/domain/wallets/wallet.modal.service';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { lazy } from '@brio/lazy';
import { PanelService } from '@brio/panel.service';
import { isPhone } from '@brio/phone';
import { FavouritesComponent } from './favourites.component';
import { PopularPairingComponent } from './popular-pairing.component';
import { type SelectedPair, TrendChartComponent } from './trend-chart.component';
import { addFavourites, deleteFavourites, loadFavourites, loadPopular } from './trends.action';
import { getFavourites, getPopular } from './trends.feature';

/** A currency pair's rates over time, next to the client's favourite pairs and the popular ones. */
@Component({
  selector: 'v-currency-trends',
  imports: [
    BrioButtonComponent,
    BrioIconButtonComponent,
    CurrencyDropdownComponent,
    FavouritesComponent,
    PairsStateComponent,
    PopularPairingComponent,
    TrendChartComponent,
  ],
  host: { class: 'flex flex-1 flex-col md:min-h-0' },
  templateUrl: './currency-trends.component.html',
})
export class CurrencyTrendsComponent {
  private readonly store = inject(Store);
  private readonly panels = inject(PanelService);
  private readonly walletPanels = inject(WalletModalService);
  private readonly permissions = inject(AppDataService);

  protected readonly isPhone = isPhone();
  protected readonly currencies = this.store.selectSignal(getCurrencyData);
  protected readonly favourites = this.store.selectSignal(getFavourites);
  protected readonly popular = this.store.selectSignal(getPopular);
  private readonly isApproved = this.store.selectSignal(isCompanyKYBApproved);
  /**
   * The permission is looked up only once the company is approved, because `&&` stops at the first
   * false value.
   */
  protected readonly canConvert = computed(
    () => this.isApproved() && this.permissions.checkIfPermissionExist(CorePermission.writeExchangeNowMenu),
  );
  /**
   * Takes this page's own action creators, which is what ties the general favourites class to this
   * feature.
   */
  protected readonly favouriteActions = new FavouriteFilters(
    { load: loadFavourites, add: addFavourites, remove: deleteFavourites },
    10,
  );

  protected readonly currencyFrom = signal<Currency | undefined>(undefined);
  protected readonly currencyTo = signal<Currency | undefined>(undefined);
  /**
   * Has the id, rate and data of a list row when the pair was picked from a list, but just the two
   * currencies when it was put together by `setCurrencyFrom`, `setCurrencyTo` or `interchange`.
   */
  protected readonly currencyTrend = signal<SelectedPair | undefined>(undefined);
  protected readonly isPairSelected = computed(() => !!this.currencyFrom() && !!this.currencyTo());
  /**
   * The `!` marks hold because `isPairSelected` is true only when both currencies are set. With
   * EUR and USD the title begins "Convert EUR to USD"; with one of them missing it names neither.
   */
  protected readonly getButtonTitle = computed(() =>
    this.isPairSelected()
      ? `Convert ${this.currencyFrom()!.currencyName} to ${this.currencyTo()!.currencyName} with Lumra`
      : 'Convert with Lumra',
  );

  constructor() {
    const titles = inject(TitleService);
    titles.set('Currency trends');
    titles.setDashboardHeader('Currency trends');
    // The result isn't used here, since the currencies are read from the store. The `catch` keeps
    // a failed request from becoming an unhandled rejection, and the rest of the page still loads.
    inject(WalletService)
      .getCurrencies()
      .catch(() => undefined);
    this.refreshPopularCurrencies();
    this.refreshFavouriteCurrencies();
  }

  protected refreshPopularCurrencies(): void {
    this.store.dispatch(loadPopular({ listAll: false, page: 1, customPageSize: 5 }));
  }

  protected refreshFavouriteCurrencies(): void {
    this.favouriteActions.refresh();
  }

  /** Selecting the same currency again keeps the pair and its rates. */
  protected setCurrencyFrom(currency?: Currency): void {
    // An empty choice is ignored as well, so a currency can be replaced here but not cleared. Ids
    // are compared, so another object for the same currency doesn't count as a change.
    if (!currency || currency.id === this.currencyFrom()?.id) return;
    // The new pair has no rate or data, so those of the previous pair are dropped at once: EUR to
    // USD with rate 1.08 becomes GBP to USD without a rate.
    this.selectPair({ currencyFrom: currency, currencyTo: this.currencyTo() });
  }

  protected setCurrencyTo(currency?: Currency): void {
    if (!currency || currency.id === this.currencyTo()?.id) return;
    this.selectPair({ currencyFrom: this.currencyFrom(), currencyTo: currency });
  }

  protected interchange(): void {
    // Both currencies are read before `selectPair` writes either of them, so neither is lost. The
    // old rate is dropped, not inverted. With only one currency chosen, it moves to the other
    // side.
    this.selectPair({ currencyFrom: this.currencyTo(), currencyTo: this.currencyFrom() });
  }

  protected selectedCurrencyPair(pair: CurrencyTrend): void {
    this.selectPair(pair);
  }

  protected newCurrencyPairAdded(): void {
    // The pair comes from this component's own signals, not from an argument, and an incomplete
    // pair is ignored.
    const [from, to] = [this.currencyFrom(), this.currencyTo()];
    if (from && to) void this.favouriteActions.add({ currencyFromId: from.id, currencyToId: to.id });
  }

  protected removeFavouritePair({ id }: CurrencyTrend): void {
    void this.favouriteActions.remove(id);
  }

  protected order(): void {
    void Mparticle.track(
      UserJourney.FX_CONVERSIONS,
      UserSubJourney.EN_VIA_CURRENCY_TRENDS,
      Page.CURRENCY_TRENDS,
      'INITIATED_EN_FROM_CURRENCY_TRENDS_PAGE',
    );
    // Currencies are passed by name, and either may be undefined, so a conversion can also start
    // without a chosen pair.
    this.walletPanels.sendMoneyV4({
      name: 'new-send-money',
      currencyFrom: this.currencyFrom()?.currencyName,
      currencyTo: this.currencyTo()?.currencyName,
    });
  }

  protected createAlerts(): void {
    // Without a trend all three values are undefined and the panel starts empty. Otherwise the
    // rate of the picked list row fills both limits: 1.08 gives a low and a high of 1.08, for the
    // user to move apart. A pair chosen currency by currency has no rate to pass on.
    const { currencyFrom, currencyTo, rate } = this.currencyTrend() ?? {};
    this.panels.open(() => lazy(import('./create-alert.component')).then((m) => m.CreateAlertComponent), {
      inputs: { currencyFrom, currencyTo, lowRate: rate, highRate: rate },
    });
  }

  protected manageAlerts(): void {
    this.panels.open(() => lazy(import('./manage-alerts.component')).then((m) => m.ManageAlertsComponent));
  }

  /**
   * Sets all three signals in one synchronous step. Effects run later, so they see the new pair as
   * a whole and not a mix of old and new currencies.
   */
  private selectPair(pair: SelectedPair): void {
    this.currencyFrom.set(pair.currencyFrom);
    this.currencyTo.set(pair.currencyTo);
    this.currencyTrend.set(pair);
  }
}

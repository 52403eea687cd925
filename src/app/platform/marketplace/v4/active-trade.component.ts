/*
 * Lists open trades page by page, optionally narrowed to one currency and to the side that buys or
 * sells it. The header reports a currency choice, which sets the signals that the list's query
 * reads; the pills then switch sides. Setting these signals doesn't load anything by itself: each
 * handler asks the list for its first page afterwards. The counts on the pills are fetched on
 * their own and may arrive after the rows.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { BrioButtonComponent } from '@brio/button.component';
import { BrioPillsComponent } from '@brio/pills.component';
import { BrioStateComponent } from '@brio/state.component';
import { isSameId } from '@app/core/lists/by.id';
import { getCurrencyData } from '@app/domain/currencies/currencies.selector';
import { onMoneyMoved } from '@app/domain/wallets/money.moved';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { type CurrencyChoice, CurrenciesHeader } from './currencies-header.component';
import { TradePanels } from './trade.panels';
import { TradeTableComponent } from './trade-table.component';
import { tradeList } from './trade.list';

/**
 * `all` stands for no selected currency; the pills offer only the other two.
 */
type Side = 'buy' | 'sell' | 'all';

/** The open trades of all businesses, in any currency or a selected one. */
@Component({
  selector: 'v-active-trade',
  imports: [BrioButtonComponent, BrioPillsComponent, BrioStateComponent, CurrenciesHeader, TradeTableComponent],
  host: { class: 'flex flex-col gap-4' },
  template: `
    <div class="flex flex-wrap items-center gap-x-6 gap-y-2">
      <v-currencies-header #header (changeCurrencyEvent)="changeCurrencyEvent($event)" />
      @if (type() !== 'all' && currencyId()) {
        <br-pills label="Side" [options]="sides()" [value]="type()" (onChange)="filterOrder($event.value)" />
      }
    </div>
    <v-trade-table
      label="Active trades"
      [filtered]="type() !== 'all' && !!currencyId()"
      [list]="list"
      (clearFilters)="header.changeCurrentCurrency()"
      (selectOrder)="panels.open($event, refresh)"
    >
      <br-state whenEmpty icon="handshake" heading="No active trades" text="Post the first one, at your own rate.">
        @if (panels.canPost) {
          <br-button variant="secondary" icon="add" label="Post a trade" (onClick)="panels.post(true)" />
        }
      </br-state>
    </v-trade-table>
  `,
})
export class ActiveTradeComponent {
  protected readonly panels = inject(TradePanels);
  private readonly wallets = inject(WalletService);
  private readonly currencies = inject(Store).selectSignal(getCurrencyData);

  /**
   * Starts as `buy`, yet without a currency id the query has no side and so covers all currencies.
   */
  protected readonly type = signal<Side>('buy');
  protected readonly currencyId = signal<number | undefined>(undefined);
  private readonly counts = signal({ buy: 0, sell: 0 });
  /**
   * Empty while no currency is selected or the list of currencies hasn't loaded; it fills in by
   * itself once that arrives.
   */
  private readonly currencyName = computed(
    () => this.currencies().find(({ id }) => isSameId(id, this.currencyId()))?.currencyName ?? '',
  );
  protected readonly sides = computed(() => [
    { name: `Buying ${this.currencyName()}`, value: 'buy' as Side, badge: `${this.counts().buy}` },
    { name: `Selling ${this.currencyName()}`, value: 'sell' as Side, badge: `${this.counts().sell}` },
  ]);

  /**
   * Buying means that the trade's owner gets the currency. With GBP as id 3, `buy` asks for
   * `currencyToId: 3` and `sell` for `currencyFromId: 3`. With `all` or no id, the spread adds
   * nothing and only `expired: false` remains.
   */
  protected readonly list = tradeList(() => {
    const [type, id] = [this.type(), this.currencyId()];
    const side = type === 'buy' ? { currencyToId: id } : { currencyFromId: id };
    return { expired: false, ...(type !== 'all' && id && side) };
  });
  /**
   * An arrow function, because the template hands it to the panels as a callback and it must keep
   * its `this`.
   */
  protected readonly refresh = () => void this.list.load();

  constructor() {
    this.refresh();
    onMoneyMoved(() => void this.refreshOrdersCount());
  }

  /**
   * Without a currency id the choice is cleared. The old id then stays in its signal, but `all`
   * keeps it out of the query and hides the pills.
   */
  protected changeCurrencyEvent({ currencyId, buyCount, sellCount }: CurrencyChoice): void {
    this.type.set(currencyId ? 'buy' : 'all');
    if (currencyId) {
      this.currencyId.set(currencyId);
      // Shows the header's numbers right away, until the request below brings current ones.
      this.counts.set({ buy: buyCount ?? 0, sell: sellCount ?? 0 });
      void this.refreshOrdersCount();
    }
    // Back to the first page, since the new selection may have fewer pages than the one being
    // viewed.
    void this.list.show(1);
  }

  protected filterOrder(type: Side): void {
    this.type.set(type);
    void this.list.show(1);
  }

  /** The list doesn't wait for the counts. */
  private async refreshOrdersCount(): Promise<void> {
    // Both are read before the wait, so that the reply can be matched to the currency it was
    // requested for.
    const [currencyId, currencyName] = [this.currencyId(), this.currencyName()];
    if (!currencyId) return;
    const response = await firstValueFrom(this.wallets.getFavCurrencyOrderCount([{ currencyId, currencyName }])).catch(
      () => undefined,
    );
    const count = response?.countData?.[0]?.[0];
    // Drops a reply for a currency that has been swapped for another in the meantime. A failed or
    // empty one leaves the previous counts in place.
    if (count && this.currencyId() === currencyId) this.counts.set({ buy: count.buy, sell: count.sell });
  }
}

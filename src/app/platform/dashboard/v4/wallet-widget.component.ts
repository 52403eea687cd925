/*
 * Lists the company's wallets page by page and keeps their balances current. `loadData` appends a
 * page and `reload` fetches again what is already listed; both go through `loadWallets`, which
 * numbers its requests so that only the latest one may change the state. The template shows the
 * wallets as soon as there is a first one, so a failure appears only while none is listed.
 * Reaching the end of the list calls `onScroll`, which loads more until `isComplete` is set.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { Store } from '@ngrx/store';

import { moneyText } from '@app/core/format/amount';
import { messageOf } from '@app/core/requests/failure';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { getCurrencyData } from '@app/domain/currencies/currencies.selector';
import { nameOfCurrency } from '@app/domain/currencies/currency.name';
import { onMoneyMoved } from '@app/domain/wallets/money.moved';
import type { Wallet } from '@app/domain/wallets/wallet';
import { nameOfWallet } from '@app/domain/wallets/wallet-dropdown-label.component';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { trackDashboard } from '@app/platform/dashboard/dashboard.actions';
import { NoWalletsComponent } from '@app/domain/wallets/no-wallets.component';
import { WalletLineComponent } from '@app/platform/dashboard/wallet-line.component';
import { WidgetComponent } from '@app/platform/dashboard/widget.component';
import { BrioAmountComponent } from '@brio/amount.component';
import { AtEndDirective } from '@app/core/lists/at-end.directive';
import type { PageRows } from '@app/core/requests/responses';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';

/**
 * Takes the type of a wallet from what `fetchWalletsv2` resolves to, so it follows the service. It
 * differs from `Wallet`, whose `currency` is an object.
 */
type ListedWallet = Awaited<ReturnType<WalletService['fetchWalletsv2']>>['items'] extends PageRows<infer T> ? T : never;

/**
 * Also the threshold for a short page, which is how the end of the list is recognised.
 */
const PAGE_SIZE = 10;

/** The company's wallets. The first one is shown large, and more load on scrolling. */
@Component({
  selector: 'wallet-widget',
  imports: [
    BrioAmountComponent,
    AtEndDirective,
    BrioSkeletonComponent,
    BrioStateComponent,
    NoWalletsComponent,
    WalletLineComponent,
    WidgetComponent,
  ],
  host: { class: 'block' },
  template: `
    <app-widget heading="Wallets" link="All wallets" path="/platform/e-wallets" (linkClicked)="mParticle()">
      @let list = wallets();
      @if (firstWallet(); as first) {
        <p class="text-sm text-ink-soft">{{ nameOfWallet(first) }}, {{ nameOfCurrency(first.currency) }}</p>
        <br-amount size="headline" [text]="moneyText('', first.balance)" [code]="first.currency.currencyName" />
        <ul
          tabindex="0"
          aria-label="Other wallets"
          class="mt-5 rounded-sm empty:hidden md:overflow-y-auto"
          [class]="isScrollable() ? 'md:max-h-124 md:pb-8 md:[mask-image:linear-gradient(black_88%,transparent)]' : ''"
        >
          @for (wallet of list.slice(1); track wallet.id) {
            <li><app-wallet-line [wallet]="wallet" /></li>
          }
          @if (!isComplete()) {
            @for (count of [list.length]; track count) {
              <li aria-hidden="true" (appAtEnd)="onScroll()"></li>
            }
          }
        </ul>
      } @else if (failure(); as reason) {
        <br-state kind="failed" heading="Your wallets did not load" [text]="reason" (action)="loadData()" />
      } @else if (isComplete()) {
        <app-no-wallets (done)="reload()" />
      } @else {
        <br-skeleton class="h-10 w-60" />
        <br-skeleton class="mt-5" [rows]="6" />
      }
    </app-widget>
  `,
})
export class WalletWidgetComponent {
  private readonly walletService = inject(WalletService);
  private readonly session = inject(AuthenticatorService);
  private readonly currencies = inject(Store).selectSignal(getCurrencyData);

  private readonly listedWallets = signal<ListedWallet[]>([]);
  protected readonly isComplete = signal(false);
  protected readonly failure = signal('');
  private readonly loading = signal(false);
  /**
   * Number of the newest request. It is a plain field, as nothing on the page depends on it.
   */
  private latestRequest = 0;
  /** In these wallets, `currency` is only a code. The rest comes from the platform's list of currencies. */
  protected readonly wallets = computed(() =>
    this.listedWallets().map((wallet): Wallet => {
      // Reads the currencies as a signal, so wallets that were listed before the currencies
      // arrived are completed later.
      const currency = this.currencies().find(({ currencyName }) => currencyName === wallet.currency);
      // Until the currency is found, the wallet's own ID and code stand in, so the template can
      // read `currency.currencyName` from the start.
      return { ...wallet, currency: currency ?? { id: wallet.currencyId, currencyName: wallet.currency } };
    }),
  );

  /** The wallet whose balance is shown large. */
  readonly firstWallet = computed(() => this.wallets().at(0));

  /** Whether the list scrolls within the widget, its last line fading out, so that the page keeps its layout. */
  protected readonly isScrollable = computed(() => !this.isComplete() || this.listedWallets().length > PAGE_SIZE);
  protected readonly moneyText = moneyText;
  protected readonly nameOfWallet = nameOfWallet;
  protected readonly nameOfCurrency = nameOfCurrency;

  constructor() {
    // The wallets can be shown without this list, so a failure is dropped here instead of being
    // reported as a failure of the widget.
    this.walletService.getCurrencies().catch(() => undefined);
    void this.loadData();
    // Reloads rather than appends, since the balances of wallets already listed may have changed.
    onMoneyMoved(() => void this.reload());
  }

  /** Appends the next page. */
  protected async loadData(): Promise<void> {
    // The number of wallets listed so far is the offset of the next page.
    const loadedCount = this.listedWallets().length;
    const items = await this.loadWallets(PAGE_SIZE, loadedCount);
    // Undefined means that the request failed or was overtaken by a newer one. An empty array is
    // truthy and passes, which is how the end can be reached.
    if (!items) return;
    this.listedWallets.update((wallets) => [...wallets, ...items]);
    // With exactly 10 wallets, the first page is full and the list counts as incomplete. The next
    // page brings 0, and 0 < 10 completes it.
    this.isComplete.set(items.length < PAGE_SIZE);
  }

  protected onScroll(): void {
    // Keeps scrolling from overtaking a request under way, which would discard its result, be it a
    // page or a reload.
    if (!this.loading()) void this.loadData();
  }

  protected mParticle(): void {
    trackDashboard('VIEW_WALLET');
  }

  /** Reloads all listed wallets with their current balances. */
  protected async reload(): Promise<void> {
    // Asks for at least one page, and for as many wallets as are listed, so that a user who has
    // scrolled to 30 does not fall back to 10.
    const items = await this.loadWallets(Math.max(PAGE_SIZE, this.listedWallets().length), 0);
    // Replaces the list in one step. After a failure the old wallets stay.
    if (items) this.listedWallets.set(items);
  }

  private async loadWallets(count: number, offset: number): Promise<ListedWallet[] | undefined> {
    // Taking a number makes every earlier request outdated. It is not cancelled, but its result,
    // its error and its end are ignored below.
    const request = ++this.latestRequest;
    this.loading.set(true);
    this.failure.set('');
    try {
      const company = this.session.profile!.company!.id;
      const rows: ListedWallet[] = [];
      // For 25 wallets with at most 10 returned at once, this asks for 25, then 15 at offset 10,
      // then 5 at offset 20. It stops when enough rows are in or a batch comes up short.
      for (let isLast = false; !isLast && rows.length < count;) {
        const missingCount = count - rows.length;
        const { items } = await this.walletService.fetchWalletsv2(company, missingCount, offset + rows.length);
        rows.push(...items);
        // If asked for many wallets, the back end may return fewer at once.
        isLast = items.length < Math.min(PAGE_SIZE, missingCount);
      }
      return request === this.latestRequest ? rows : undefined;
    } catch (failure) {
      if (request === this.latestRequest) this.failure.set(messageOf(failure));
      return undefined;
    } finally {
      // An outdated request must not clear the flag while a newer one is still running.
      if (request === this.latestRequest) this.loading.set(false);
    }
  }
}

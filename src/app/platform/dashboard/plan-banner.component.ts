/*
 * Decides which plan warning to show and keeps the paying wallet up to date for it. The
 * subscription's status comes first: an overdue payment settles the banner at once, while other
 * known statuses lead to a check of the wallet's balance. That check repeats when money moves or
 * when the listed wallets or the currency change. The result goes into `bannerToShow`, which the
 * template reads through `showBanner`.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { Actions, ofType } from '@ngrx/effects';
import { Store } from '@ngrx/store';
import { EMPTY, debounceTime, from, map, of, startWith, switchMap, tap } from 'rxjs';

import { readAmount } from '@app/core/format/amount';
import { Constants } from '@app/core/constants';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { getUsdCurrency } from '@app/domain/currencies/currencies.selector';
import { TransactionHistoryService } from '@app/domain/history/transaction-history.service';
import { PlanPaymentComponent } from '@app/domain/subscriptions/plan-payment.component';
import {
  getCurrentLumraUserSubscription,
  getLumraPricingFeatureEnabled,
} from '@app/domain/subscriptions/subscriptions.feature';
import { getEWalletItems } from '@app/domain/wallets/e-wallet.feature';
import { moneyMoved } from '@app/domain/wallets/money.moved';
import type { Wallet } from '@app/domain/wallets/wallet';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { BrioBannerComponent } from '@brio/banner.component';
import { planActions } from './dashboard.actions';

export enum BannerType {
  none = 'none',
  negativeBalance = 'negativeBalance',
  paymentPastDue = 'paymentPastDue',
}

/**
 * Milliseconds without a further change before the balance is read, so a burst of store updates
 * causes one request.
 */
const DEBOUNCE_TIME = 200;

/** Warns if the plan's payment is overdue, or if the wallet that pays for it is below zero. */
@Component({
  selector: 'plan-banner',
  imports: [BrioBannerComponent, PlanPaymentComponent],
  host: { class: 'block' },
  template: `
    @if (showBanner(types.paymentPastDue)) {
      <app-plan-payment />
    } @else if (showBanner(types.negativeBalance)) {
      <br-banner
        kind="warning"
        [action]="canAddFunds ? 'Add money' : ''"
        [text]="'Your ' + walletCurrency + ' wallet is below zero. Your plan is paid from it.'"
        (onAction)="planActions.addMoney(selectedWallet())"
      />
    }
  `,
})
export class PlanBannerComponent {
  private readonly store = inject(Store);
  private readonly history = inject(TransactionHistoryService);
  private readonly wallets = inject(WalletService);
  protected readonly planActions = planActions();
  protected readonly canAddFunds = inject(AppDataService).checkIfPermissionExist(CorePermission.addFunds);
  protected readonly types = BannerType;
  protected readonly walletCurrency = Constants.PRICING_PLAN_CURRENCY;

  /** The wallet that pays for the plan, with its latest balance. */
  protected readonly selectedWallet = signal<Wallet | undefined>(undefined);
  /**
   * Holds a single type, so the two warnings can't show together.
   */
  readonly bannerToShow = signal(BannerType.none);

  private readonly listedWallets = this.store.selectSignal(getEWalletItems);
  private readonly currency = this.store.selectSignal(getUsdCurrency);
  private readonly isPricingOn = this.store.selectSignal(getLumraPricingFeatureEnabled);
  private readonly subscription = this.store.selectSignal(getCurrentLumraUserSubscription);
  /**
   * Pricing switched off gives `none`, which clears the banner. Undefined means that the
   * subscription isn't known yet.
   */
  private readonly status = computed(() => (this.isPricingOn() ? this.subscription()?.status : BannerType.none));

  constructor() {
    // `startWith` triggers the first balance check without waiting for money to move.
    const moneyMovements = inject(Actions).pipe(ofType(moneyMoved), startWith(null));
    // Created here because `toObservable` needs an injection context. It replays its latest value
    // to new subscribers, so a money movement leads to a fresh read even if the store hasn't
    // changed.
    const walletChanges = toObservable(computed(() => ({ items: this.listedWallets(), currency: this.currency() })));
    // Responses for an earlier plan status are dropped.
    toObservable(this.status)
      .pipe(
        switchMap((status) => {
          // Emits nothing, so the banner stays as it was until a status is known.
          if (!status) return EMPTY;
          if (status === BannerType.none) return of(BannerType.none);
          if (status === 'pastDue') return of(BannerType.paymentPastDue);
          // Each `switchMap` drops the work before it, so a slow response can't overwrite a newer
          // one. A balance of "-3.50" gives `negativeBalance`, "0" gives `none`. The wallet is set
          // before the banner, so "Add money" already has it when the warning appears.
          return moneyMovements.pipe(
            switchMap(() => walletChanges),
            debounceTime(DEBOUNCE_TIME),
            switchMap(() => from(this.readWallet())),
            tap((payingWallet) => this.selectedWallet.set(payingWallet)),
            map((payingWallet) =>
              readAmount(payingWallet?.balance) < 0 ? BannerType.negativeBalance : BannerType.none,
            ),
          );
        }),
        takeUntilDestroyed(),
      )
      .subscribe((banner) => this.bannerToShow.set(banner));
  }

  protected showBanner(type: BannerType): boolean {
    return this.bannerToShow() === type;
  }

  /** The store may not hold the wallet yet; it's then looked up by its currency. */
  private async readWallet(): Promise<Wallet | undefined> {
    // The first listed wallet in the plan's currency is taken.
    const wallet = this.listedWallets().find(({ currency }) => currency.currencyName === this.walletCurrency);
    const currency = this.currency();
    try {
      // Gives undefined if the currency isn't loaded either; its arrival triggers another read.
      // The `await` matters: without it, a rejected request would bypass the `catch` below.
      if (!wallet) return currency && (await this.wallets.getWalletDetailsWithBalance(currency.id));
      const { balance } = await this.history.getWalletBalances(wallet.id, { companyId: wallet.companyId });
      // Compared explicitly, so that a balance of 0 counts as a value and doesn't fall back to the
      // listed one.
      if (balance === undefined || balance === null) return wallet;
      // A copy, which leaves the store's wallet untouched. The number becomes text: -12.5 is
      // stored as "-12.5" in both fields.
      return { ...wallet, balance: `${balance}`, ledgerBalance: `${balance}` };
    } catch (failure) {
      console.error(failure);
      // Falls back to the listed wallet, or undefined if there's none. A rejection passed on would
      // end the subscription in the constructor, and the banner would stop updating.
      return wallet;
    }
  }
}

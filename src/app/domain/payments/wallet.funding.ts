import { DialogRef } from '@angular/cdk/dialog';
import {
  DestroyRef,
  Directive,
  Signal,
  computed,
  effect,
  inject,
  input,
  linkedSignal,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { GA_CATEGORY, GA_EVENTS, GA_LABEL } from '@app/core/analytics/ga.tracker';
import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { add, amountText, fixed, moneyText, readTypedAmount } from '@app/core/format/amount';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { ToasterService } from '@app/core/notices/toaster.service';
import { GENERIC_ERROR, messageOf } from '@app/core/requests/failure';
import { moneyActions } from '@app/domain/wallets/money.action';
import { getUserProfileData } from '@app/core/session/session.selector';
import type { UserRecord } from '@app/core/session/user.record';
import { cardCapWarning, exceedsCardCap } from '@app/domain/cards/card.cap';
import { openCharge } from '@app/domain/cards/open.charge';
import { acquiredSupportedCurrencies } from '@app/domain/cards/card.supported.currencies';
import { HOW_TO_MAKE_ROOM, cardsInCurrency, isCardLimitReached } from '@app/domain/cards/saved.card.limit';
import { loadSavedCards } from '@app/domain/cards/saved.cards.action';
import { getSavedCards } from '@app/domain/cards/saved.cards.feature';
import type { AcquirerResponse, FailedPayment } from '@app/domain/cards/show-hosted-payment-page.component';
import { getUsdCurrency } from '@app/domain/currencies/currencies.selector';
import { FixerService } from '@app/domain/orders/fixer.service';
import { AdminService } from '@app/domain/people/admin.service';
import { openAccounts } from '@app/domain/wallets/account.status';
import { moneyMoved } from '@app/domain/wallets/money.moved';
import type { TransferRequest } from '@app/domain/wallets/transfer.request';
import type { Wallet } from '@app/domain/wallets/wallet';
import type { FundRequest } from '@app/domain/wallets/wallet.payments';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { decimalsOf } from '@app/domain/currencies/currency';
import { NoticesService } from '@brio/notices.service';
import { newTransfers } from './new.transfers';
import { CHARGE_UNKNOWN, NOT_ARRIVED } from './payment-info.component';
import { PurposeOfPaymentComponent } from './purpose-of-payment.component';
import { TransferRequestService } from './transfer.request.service';

type PaymentType = 'account' | 'card';

const CHECK_INTERVAL = 4000;

/**
 * Adds money to a wallet: first a request, then a bank transfer or a card payment for it. The panels of both interfaces extend
 * this class, each with its own layout and order of steps.
 */
@Directive()
export abstract class WalletFunding {
  readonly activeWallet = input<Wallet>();
  /** An earlier request to continue with. */
  readonly previousRequest = input<TransferRequest>();
  readonly isAdmin = input(false);
  /** The client for whom an operator acts. */
  readonly overrideUser = input<UserRecord>();

  protected readonly panel = inject(DialogRef);
  protected readonly store = inject(Store);
  protected readonly wallets = inject(WalletService);
  private readonly requests = inject(TransferRequestService);
  private readonly admin = inject(AdminService);
  private readonly rates = inject(FixerService);
  private readonly analytics = inject(GoogleAnalytics);
  protected readonly toaster = inject(ToasterService);
  private readonly notices = inject(NoticesService);
  private readonly action = oneAtATime();
  private readonly placing = moneyActions();
  private readonly destroyRef = inject(DestroyRef);
  private readonly signedInUser = this.store.selectSignal(getUserProfileData);
  /** The user who owns the money. */
  protected readonly user = computed(() => (this.isAdmin() ? this.overrideUser() : this.signedInUser()));
  private readonly usd = this.store.selectSignal(getUsdCurrency);
  private readonly purpose = viewChild(PurposeOfPaymentComponent);

  protected readonly busy = signal(false);
  protected readonly sending = this.action.busy;
  protected readonly wallet = linkedSignal<Wallet | undefined>(() => this.activeWallet());
  /** The wallet has a reference for payments to our accounts, but none of our accounts takes them. */
  protected readonly isAccountless = linkedSignal({
    source: computed(() => this.wallet()?.id),
    computation: () => false,
  });
  protected readonly hasAccounts = computed(() => {
    const wallet = this.wallet();
    return !this.isAccountless() && !!wallet && (!!openAccounts(wallet).length || !!wallet.smartWalletRef);
  });
  /** Wallets that have their own accounts, or a reference for payments to ours, need no request. */
  protected readonly showLinkedAccounts = linkedSignal(() => this.hasAccounts());

  // Payment method
  protected readonly showCardTopUpOptn = computed(
    () =>
      // The saved cards belong to the signed-in user, not to the operator's client.
      !this.isAdmin() &&
      !!this.user()?.companySettings?.allowTopupViaCard &&
      acquiredSupportedCurrencies.includes(this.wallet()?.currency.currencyName ?? ''),
  );
  private readonly savedCards = this.store.selectSignal(getSavedCards);
  /** Why no card could pay, shown before a request is placed. */
  protected readonly cardObstacle = computed(() => {
    const cards = this.savedCards() ?? [];
    const isPossible = !isCardLimitReached(cards) || cardsInCurrency(this.wallet()?.currencyId, cards).length;
    return isPossible ? '' : `Your saved cards are all in other currencies. ${HOW_TO_MAKE_ROOM}`;
  });
  protected readonly paymentType = linkedSignal<unknown, PaymentType>({
    source: computed(() => [this.wallet()?.id, this.showCardTopUpOptn(), this.cardObstacle()].join()),
    computation: () => 'account',
  });
  protected readonly decimals = computed(() => decimalsOf(this.wallet()?.currency));
  protected readonly amount = linkedSignal(() => {
    const previous = this.previousRequest();
    return previous ? fixed(previous.amount, decimalsOf(previous.currency)) : '';
  });
  /** Dollars per unit of the wallet's currency; `undefined` until loaded. */
  private readonly lumraRate = signal<number | undefined>(undefined);
  /** Whether the card for an earlier request may have been charged just before its panel was closed. */
  protected readonly mayChargeBePending = computed(() => {
    const previous = this.previousRequest();
    return previous?.state === 'requested' && !previous.archive && openCharge.remainingTime(previous.id) > 0;
  });
  protected readonly request = linkedSignal((): TransferRequest | undefined => {
    const previous = this.previousRequest();
    return previous && this.mayChargeBePending() ? { ...previous, state: 'disputed' } : previous;
  });
  protected readonly isCard = computed(() =>
    this.request() ? this.request()!.type === 'card_to_wallet' : this.paymentType() === 'card',
  );
  protected readonly fee = computed(() =>
    this.wallets.calculateCardTopUpFee(readTypedAmount(this.amount()) ?? 0, this.wallet()?.currency),
  );
  protected readonly capWarning = computed(() => {
    const [rate, wallet] = [this.lumraRate(), this.wallet()];
    const exceedsCap = this.isCard() && exceedsCardCap(readTypedAmount(this.amount()), rate);
    return exceedsCap ? cardCapWarning(rate!, wallet!.currency) : '';
  });
  protected readonly disableAddMoney = computed(() => !this.wallet() || !!this.capWarning());
  protected readonly outcome = linkedSignal((): FailedPayment =>
    this.mayChargeBePending() ? { transactionResponse: {}, mayBeCharged: true } : {},
  );
  /** Whether the card may have been charged. Another charge is offered once the request is known to be unpaid. */
  protected readonly mayBeCharged = computed(() => !!this.outcome().mayBeCharged);
  /** The request that was placed last, with the form values it was created from. */
  private lastPlaced?: { form: string; request: TransferRequest };

  constructor() {
    // Tracked however the panel is closed.
    this.destroyRef.onDestroy(() => this.trackGA(GA_CATEGORY.CLOSE_ADD_MONEY_TO_E_WALLET_SIDE_PANEL, GA_EVENTS.CLOSE));
    const cardCurrencyId = computed(() => (this.showCardTopUpOptn() ? this.wallet()?.currencyId : undefined));
    effect(() => {
      cardCurrencyId();
      untracked(() => void this.getLiveRate());
    });
    effect(() => {
      if (this.showCardTopUpOptn()) this.store.dispatch(loadSavedCards());
    });
  }

  protected async addFunds(): Promise<void> {
    const purposeId = this.purpose()?.paymentPurpose();
    if (this.disableAddMoney()) return;
    this.trackGA(GA_CATEGORY.ADD_MONEY, GA_EVENTS.CLICK);
    if (this.user()?.company && !this.user()!.company!.isKYBDone)
      return this.toaster.warning(
        this.isAdmin()
          ? 'This client is not verified, so no money can be added.'
          : 'Please complete your KYC and profile to use LumraFX platform',
      );
    if (!purposeId) return this.toaster.warning('Please select purpose of adding funds');
    if (!readTypedAmount(this.amount())) return this.toaster.warning('Amount should be greater than 0');
    await this.action.run(async () => {
      try {
        this.onRequestPlaced(await this.place(purposeId));
        this.trackGA(GA_CATEGORY.ADD_MONEY, GA_EVENTS.SUCCESS);
      } catch (failure) {
        this.trackGA(GA_CATEGORY.ADD_MONEY, GA_EVENTS.FAILURE);
        this.toaster.warning(messageOf(failure));
      }
    });
  }

  /** Called once the request has been placed and is waiting for its payment. */
  protected abstract onRequestPlaced(request: TransferRequest): void;

  protected onSuccessfulTransaction(transactionResponse: AcquirerResponse): void {
    this.outcome.set({ transactionResponse });
    const request = this.request();
    if (request && request.state !== 'completed') {
      // The back end may not have heard of the payment yet.
      openCharge.begin(request.id);
      this.request.set({ ...request, state: 'completed' });
      // "Add more" continues with this wallet.
      this.wallet.update((wallet) => wallet && { ...wallet, balance: add(wallet.balance, request.amount) });
    }
    this.store.dispatch(moneyMoved());
  }

  /** Without a response from the acquirer nothing was paid, so the card page can be tried again. */
  protected onFailedTransaction(outcome: FailedPayment): void {
    this.outcome.set(outcome);
    if (outcome.mayBeCharged) openCharge.begin(this.request()!.id);
    if (outcome.transactionResponse) this.request.update((request) => request && { ...request, state: 'disputed' });
  }

  /** Returns to the choice of card after a payment that was refused or couldn't start. */
  protected tryAgain(): void {
    this.outcome.set({});
    this.request.update((request) => request && { ...request, state: 'requested' });
  }

  protected balanceAfterTopup(): string {
    return moneyText('', this.wallet()?.balance ?? 0);
  }

  /** Checks the request regularly, as the acquirer's page may lose the response to its own payment. */
  protected watchCharge(isPaying: Signal<boolean>, leaveCardPage: () => void): void {
    const isChargeOpen = computed(() => isPaying() || this.mayBeCharged());
    const checkRequest = async () => {
      const request = await this.reloadRequest();
      if (!request || this.destroyRef.destroyed || !isChargeOpen()) return;
      if (request.state === 'completed') {
        const isOnCardPage = isPaying();
        this.onSuccessfulTransaction(this.outcome().transactionResponse ?? {});
        if (isOnCardPage) leaveCardPage();
      } else if (this.mayBeCharged() && openCharge.remainingTime(request.id) <= 0) this.endCharge(request);
    };
    effect((onCleanup) => {
      if (!isChargeOpen()) return;
      untracked(() => {
        // Another tab may have charged a card since this panel was opened.
        if (this.mayBeCharged() || openCharge.remainingTime(this.request()!.id) <= 0) return;
        this.outcome.set({ transactionResponse: {}, mayBeCharged: true });
        this.request.update((request) => request && { ...request, state: 'disputed' });
        leaveCardPage();
      });
      const timer = setInterval(() => void checkRequest(), CHECK_INTERVAL);
      onCleanup(() => {
        clearInterval(timer);
        if (this.destroyRef.destroyed) void this.keepChecking();
      });
    });
  }

  /** Called once no charge is under way any more. Operators may have disputed or deleted the request in the meantime. */
  private endCharge(current: TransferRequest): void {
    if (current.state === 'requested' && !current.archive)
      return this.outcome.update((outcome) => ({ ...outcome, mayBeCharged: false }));
    this.request.update((request) => ({ ...request, ...current, currency: current.currency ?? request!.currency }));
    this.outcome.set({});
  }

  /** Keeps checking after the panel is closed, as the card may have been charged just before. */
  private async keepChecking(): Promise<void> {
    const payerId = this.signedInUser()?.id;
    const { amount, currency } = this.request()!;
    const notice = this.mayBeCharged()
      ? this.notices.show({
          kind: 'info',
          text: `${CHARGE_UNKNOWN} Please do not pay again while we check.`,
          duration: Infinity,
        })
      : undefined;
    try {
      for (let checksLeft = 15; checksLeft; checksLeft--) {
        await new Promise((resolve) => setTimeout(resolve, CHECK_INTERVAL));
        if (this.signedInUser()?.id !== payerId) return;
        if (!(await this.isPaid())) continue;
        this.store.dispatch(moneyMoved());
        return void this.toaster.success(`${amountText(amount, currency.currencyName)} is in your wallet.`);
      }
      if (notice) this.toaster.warning(NOT_ARRIVED);
    } finally {
      if (notice) this.notices.close(notice);
    }
  }

  protected readonly isPaid = async (): Promise<boolean> => (await this.reloadRequest())?.state === 'completed';

  private async reloadRequest(): Promise<TransferRequest | undefined> {
    const response = await firstValueFrom(this.requests.getRequestById(this.request()!.id)).catch(() => undefined);
    return response?.request;
  }

  protected close(): void {
    this.panel.close();
  }

  /** Submitting the same form again places no second request, but reads the existing one again. */
  private async place(purposeId: number): Promise<TransferRequest> {
    const { currencyId, id: walletId, currency } = this.wallet()!;
    const [amount, modeOfPayment] = [readTypedAmount(this.amount())!, this.paymentType()];
    const key = await this.purpose()!.documentKey();
    const fundRequest: FundRequest = { currencyId, amount, purposeId, key, modeOfPayment, walletId };
    const form = JSON.stringify(fundRequest);
    if (this.lastPlaced?.form !== form) {
      const request = await this.placing.run({
        actionKey: ['fund a wallet', walletId, amount, modeOfPayment],
        send: async (_, sendMoneyRequest) =>
          (await sendMoneyRequest(this.requests.createFundRequest(fundRequest))).request,
        existing: newTransfers(this.requestList(), { type: `${modeOfPayment}_to_wallet`, walletId, amount }),
        sent: fundRequest,
        message: ({ reference }) =>
          this.isAdmin()
            ? `The request ${reference} was placed. You’ll find it under "Add funds".`
            : `Your request ${reference} was placed. You’ll find it under "Pending requests".`,
      });
      this.lastPlaced = { form, request };
    }
    const { request } = this.lastPlaced!;
    const loaded = await firstValueFrom(this.requests.getRequestById(request.id)).catch((failure) => {
      // Nobody can pay a request without its reference.
      if (!request.reference) throw failure;
      return { request };
    });
    return { ...loaded.request, currency: loaded.request.currency ?? currency };
  }

  /** Operators can't read a client's own list, but have one for all clients. */
  private requestList(): Pick<TransferRequestService, 'getRequestsByUser'> {
    if (!this.isAdmin()) return this.requests;
    return { getRequestsByUser: (query) => this.admin.getTransferRequests({ type: 'add-funds', ...query }) };
  }

  /** Loads the rate to the dollar, the currency of the cap on card payments. */
  private async getLiveRate(): Promise<void> {
    this.lumraRate.set(undefined);
    const wallet = this.wallet();
    if (!wallet || !this.showCardTopUpOptn()) return;
    if (wallet.currency.currencyName === 'USD') return this.lumraRate.set(1);
    try {
      if (!this.usd()) await this.wallets.getCurrencies();
      const usd = this.usd();
      if (!usd) return;
      const { rateAfterSpread } = await this.rates.getLiveRate(wallet.currency, usd);
      if (this.wallet()?.currencyId === wallet.currencyId) this.lumraRate.set(Number(rateAfterSpread));
    } catch (failure) {
      if (this.wallet()?.currencyId === wallet.currencyId) this.toaster.error(messageOf(failure, GENERIC_ERROR));
    }
  }

  private trackGA(category: string, action: string): void {
    this.analytics.trackEvent(category, action, GA_LABEL.ADD_MONEY_SIDE_PANEL);
  }
}

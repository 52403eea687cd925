import { DialogRef } from '@angular/cdk/dialog';
import { Component, computed, effect, inject, input, linkedSignal, signal, untracked, viewChild } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { PurposeOfPaymentComponent } from '@app/domain/payments/purpose-of-payment.component';
import {
  type AcquirerResponse,
  type FailedPayment,
  ShowHostedPaymentPageComponent,
} from '@app/domain/cards/show-hosted-payment-page.component';
import { acquiredSupportedCurrencies } from '@app/domain/cards/card.supported.currencies';
import { GA_CATEGORY, GA_EVENTS, GA_LABEL } from '@app/core/analytics/ga.tracker';
import type { TransferRequest } from '@app/domain/wallets/transfer.request';
import type { UserRecord } from '@app/core/session/user.record';
import { Page, UserJourney, UserSubJourney } from '@app/core/analytics/mparticle.events';
import { type Wallet, WalletType } from '@app/domain/wallets/wallet';
import { FixerService } from '@app/domain/orders/fixer.service';
import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { ToasterService } from '@app/core/notices/toaster.service';
import { TransferRequestService } from '@app/domain/payments/transfer.request.service';
import { type FileUpload, UploadService } from '@app/domain/documents/upload.service';
import { WalletModalService } from '@app/domain/wallets/wallet.modal.service';
import { WalletSelectComponent } from '@app/domain/wallets/wallet-select.component';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { add, moneyText, numberOf } from '@app/core/format/amount';
import { SORRY, messageOf } from '@app/core/requests/failure';
import { Mparticle } from '@app/core/analytics/mparticle';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { moneyMoved } from '@app/domain/wallets/money.moved';
import { selectedCurrencyId } from '@app/domain/wallets/e-wallet.feature';
import { getUsdCurrency } from '@app/domain/currencies/currencies.selector';
import { getUserProfileData } from '@app/core/session/session.selector';
import { BrioAmountInputComponent } from '@brio/amount-input.component';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioRadioComponent } from '@brio/radio.component';
import { BrioRadioGroupComponent } from '@brio/radio-group.component';
import { type BrioStep, BrioStepperComponent } from '@brio/stepper.component';
import { WalletAccountDetailsComponent } from '@app/platform/e-wallets/v4/wallet-account-details.component';
import { cardCapWarning, exceedsCardCap } from './card.cap';
import { PaymentInfoComponent } from './payment-info.component';
import { RequestAddMoneyComponent } from './request-add-money.component';
import { RequestTrackComponent } from './request-track.component';
import { ShowCardFeeComponent } from './show-card-fee.component';
import { type CardChoice, TopupViaCardComponent } from './topup-via-card.component';

type PaymentType = 'account' | 'card';
const stepsOf: Record<PaymentType, string[]> = {
  account: ['Place request', 'Payment options', 'Track request'],
  card: ['Place request', 'Add money', 'Enter card details', 'Track request'],
};

/** Puts money into a wallet: a request first, then a bank transfer or a card payment for it. */
@Component({
  selector: 'v-add-funds-to-wallet',
  imports: [
    BrioAmountInputComponent,
    BrioBannerComponent,
    BrioButtonComponent,
    BrioPanelComponent,
    BrioRadioComponent,
    BrioRadioGroupComponent,
    BrioStepperComponent,
    PaymentInfoComponent,
    PurposeOfPaymentComponent,
    RequestAddMoneyComponent,
    RequestTrackComponent,
    ShowCardFeeComponent,
    ShowHostedPaymentPageComponent,
    TopupViaCardComponent,
    WalletAccountDetailsComponent,
    WalletSelectComponent,
  ],
  templateUrl: './add-funds-to-wallet.component.html',
})
export class AddFundsToWalletComponent {
  readonly activeWallet = input<Wallet>();
  /** The currency whose wallets are offered, where no wallet is given. */
  readonly selectedCurrencyId = input<number | string | null>();
  /** An earlier request to go on with. */
  readonly previousRequest = input<TransferRequest>();
  readonly isAdmin = input(false);
  /** The client for whom an operator acts. */
  readonly overrideUser = input<UserRecord>();

  private readonly panel = inject(DialogRef);
  private readonly store = inject(Store);
  private readonly wallets = inject(WalletService);
  private readonly requests = inject(TransferRequestService);
  private readonly rates = inject(FixerService);
  private readonly uploads = inject(UploadService);
  private readonly panels = inject(WalletModalService);
  private readonly analytics = inject(GoogleAnalytics);
  private readonly toaster = inject(ToasterService);
  private readonly action = oneAtATime();
  private readonly user = this.store.selectSignal(getUserProfileData);
  private readonly usd = this.store.selectSignal(getUsdCurrency);
  private readonly shownCurrency = this.store.selectSignal(selectedCurrencyId);
  private readonly purpose = viewChild(PurposeOfPaymentComponent);
  private readonly currencyId = computed(() => this.selectedCurrencyId() ?? this.shownCurrency().currencyId ?? '');

  protected readonly busy = signal(false);
  protected readonly sending = this.action.busy;
  protected readonly moneyText = moneyText;

  // The wallet
  protected readonly found = signal<Wallet[]>([]);
  protected readonly searching = signal(false);
  protected readonly wallet = linkedSignal<Wallet | undefined>(() => this.activeWallet());
  /** A wallet with accounts of its own needs no request. */
  protected readonly showLinkedAccounts = linkedSignal(() => !!this.wallet()?.walletAccounts?.length);

  // The way to pay
  protected readonly showCardTopUpOptn = computed(
    () =>
      !!this.user()?.companySettings?.allowTopupViaCard &&
      acquiredSupportedCurrencies.includes(this.wallet()?.currency.currencyName ?? ''),
  );
  protected readonly paymentType = linkedSignal<unknown, PaymentType>({
    source: () => [this.wallet()?.id, this.showCardTopUpOptn()].join(),
    computation: () => 'account',
  });
  protected readonly amount = linkedSignal(() => `${this.previousRequest()?.amount ?? ''}`);
  /** Dollars for one unit of the wallet's currency; unknown until it has arrived. */
  private readonly lumraRate = signal<number | undefined>(undefined);
  protected readonly isCard = computed(() =>
    this.request() ? this.request()!.type === 'card_to_wallet' : this.paymentType() === 'card',
  );
  protected readonly fee = computed(() => this.wallets.calculateCardTopUpFee(numberOf(this.amount()) ?? 0));
  protected readonly capWarning = computed(() => {
    const [rate, wallet] = [this.lumraRate(), this.wallet()];
    const isOver = this.isCard() && exceedsCardCap(numberOf(this.amount()), rate);
    return isOver ? cardCapWarning(rate!, wallet!.currency.currencyName) : '';
  });
  protected readonly disableAddMoney = computed(
    () => !this.wallet() || !!this.capWarning() || (this.isCard() && !this.lumraRate()),
  );

  // The request and its steps
  protected readonly request = linkedSignal<TransferRequest | undefined>(() => this.previousRequest());
  protected readonly position = linkedSignal((): number => {
    const previous = this.previousRequest();
    if (!previous) return 0;
    if (previous.type === 'card_to_wallet') return previous.state === 'requested' ? 1 : 3;
    return previous.transaction || previous.state !== 'requested' ? 2 : 1;
  });
  protected readonly steps = computed((): BrioStep[] =>
    stepsOf[this.isCard() ? 'card' : 'account'].map((title, index, all) => ({
      id: index,
      title,
      active: index === this.position(),
      completed: index < this.position() || (index === all.length - 1 && this.request()?.state === 'completed'),
    })),
  );
  protected readonly step = computed(() => this.steps()[this.position()].title);
  protected readonly cardBillingData = signal<CardChoice | undefined>(undefined);
  protected readonly outcome = signal<FailedPayment>({});
  private upload?: FileUpload;
  private latestSearch = '';

  constructor() {
    effect(() => {
      const currencyId = this.currencyId();
      if (!this.previousRequest()) untracked(() => void this.search('', currencyId));
    });
    const rated = computed(() => (this.showCardTopUpOptn() ? this.wallet()?.currencyId : undefined));
    effect(() => {
      rated();
      untracked(() => void this.getLiveRate());
    });
  }

  protected async search(
    searchQuery: string,
    currencyId: number | string = searchQuery ? '' : this.currencyId(),
  ): Promise<void> {
    this.latestSearch = searchQuery;
    this.searching.set(true);
    const query = {
      customPageSize: 20,
      page: 1,
      listAll: false,
      searchQuery,
      walletAccountMode: 'ALL',
      currencyId,
      includeBalances: true,
      ...(this.isAdmin() && { userRecordId: this.overrideUser()?.id }),
    };
    const answer = await firstValueFrom(this.wallets.getAllWallets(query)).catch(() => undefined);
    if (searchQuery !== this.latestSearch) return;
    this.searching.set(false);
    this.found.set((answer?.items ?? []).filter(({ type }) => type !== WalletType.FX_BALANCE));
    if (!this.wallet() && !searchQuery && this.found().length === 1) this.wallet.set(this.found()[0]);
  }

  protected async addFunds(): Promise<void> {
    const purposeId = this.purpose()?.paymentPurpose();
    if (this.disableAddMoney()) return;
    this.trackGA(GA_CATEGORY.ADD_MONEY, GA_EVENTS.CLICK);
    void Mparticle.track(
      UserJourney.ADD_WALLET_AND_FUNDS,
      UserSubJourney.ADDING_FUNDS,
      Page.COLLECT_AND_HOLD,
      'STEP_1_ADD_FUNDS',
    );
    if (this.user()?.company && !this.user()!.company!.isKYBDone)
      return this.toaster.warning('Please complete your KYC and profile to use LumraFX platform');
    if (!purposeId) return this.toaster.warning('Please select purpose of adding funds');
    if (!numberOf(this.amount())) return this.toaster.warning('Amount should be greater than 0');
    await this.action.run(async () => {
      try {
        const { currencyId, id: walletId } = this.wallet()!;
        const placed = await firstValueFrom(
          this.requests.createFundRequest({
            currencyId,
            amount: numberOf(this.amount()),
            purposeId,
            key: await this.documentKey(),
            modeOfPayment: this.paymentType(),
            walletId,
          }),
        );
        // It is placed, whether or not its record can be read now.
        const { request } = await firstValueFrom(this.requests.getRequestById(placed.request.id)).catch(() => placed);
        this.proceed({ ...request, currency: request.currency ?? this.wallet()!.currency });
        this.trackGA(GA_CATEGORY.ADD_MONEY, GA_EVENTS.SUCCESS);
      } catch (failure) {
        this.trackGA(GA_CATEGORY.ADD_MONEY, GA_EVENTS.FAILURE);
        this.toaster.warning(messageOf(failure));
      }
    });
  }

  /** A step is done. */
  protected proceed(request = this.request()): void {
    this.request.set(request);
    this.position.update((position) => position + 1);
  }

  protected onSuccessfulTransaction(transactionResponse: AcquirerResponse): void {
    this.outcome.set({ transactionResponse });
    this.request.update((request) => request && { ...request, state: 'completed' });
    this.store.dispatch(moneyMoved());
  }

  /** Without an answer of the acquirer nothing was paid, so the step stays for another try. */
  protected onFailedTransaction(outcome: FailedPayment): void {
    this.outcome.set(outcome);
    if (outcome.transactionResponse) this.request.update((request) => request && { ...request, state: 'disputed' });
  }

  /** Back to the choice of card, after a payment that was refused or could not begin. */
  protected tryAgain(): void {
    this.outcome.set({});
    this.request.update((request) => request && { ...request, state: 'requested' });
    this.position.set(1);
  }

  protected balanceAfterTopup(): string {
    const { balance = 0 } = this.wallet() ?? {};
    // What was paid earlier is in it already.
    return moneyText(
      '',
      this.previousRequest()?.state === 'completed' ? balance : add(balance, this.request()?.amount),
    );
  }

  protected navigateNextTo(next: 'add-funds' | 'send-money' | '' = ''): void {
    const wallet = this.wallet();
    const currencyFrom = this.request()?.currency.currencyName;
    this.close();
    if (next === 'add-funds') this.panels.addMoney({ activeWallet: wallet });
    if (next === 'send-money')
      this.panels.sendMoneyV4({ name: 'new-send-money', currencyFrom, fromWallet: true, wallet });
  }

  protected close(): void {
    this.trackGA(GA_CATEGORY.CLOSE_ADD_MONEY_TO_E_WALLET_SIDE_PANEL, GA_EVENTS.CLOSE);
    this.panel.close();
  }

  /** The document goes once, however often the request is tried. */
  private async documentKey(): Promise<string | null> {
    const file = this.purpose()?.purposeDocument();
    if (!file) return null;
    if (this.upload?.file !== file) this.upload = this.uploads.take(file);
    return (await this.upload.send()) ?? null;
  }

  /** The cap on cards is in dollars. */
  private async getLiveRate(): Promise<void> {
    this.lumraRate.set(undefined);
    const wallet = this.wallet();
    if (!wallet || !this.showCardTopUpOptn()) return;
    if (wallet.currency.currencyName === 'USD') return this.lumraRate.set(1);
    try {
      if (!this.usd()) await this.wallets.getCurrencies();
      const { rateAfterSpread } = await this.rates.getLiveRate(wallet.currency, this.usd()!);
      if (this.wallet()?.currencyId === wallet.currencyId) this.lumraRate.set(Number(rateAfterSpread));
    } catch (failure) {
      if (this.wallet()?.currencyId === wallet.currencyId) this.toaster.error(messageOf(failure, SORRY));
    }
  }

  private trackGA(category: string, action: string): void {
    this.analytics.trackEvent(category, action, GA_LABEL.ADD_MONEY_SIDE_PANEL);
  }
}

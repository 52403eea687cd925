/*
 * Leads the user from choosing a wallet and placing a request, through paying by bank transfer or
 * card, to tracking the result. A new request starts with a wallet search that may preselect one,
 * while an earlier request skips the search and starts at the step that fits its state. The
 * position signal is the single source for the current step: the stepper and the step title are
 * derived from it, and proceed(), openCardPage() and tryAgain() move it. The wallet and the
 * request are shared with the WalletFunding base class.
 */
import { Component, computed, effect, inject, input, linkedSignal, signal, untracked, viewChild } from '@angular/core';

import { PurposeOfPaymentComponent } from '@app/domain/payments/purpose-of-payment.component';
import { ShowHostedPaymentPageComponent } from '@app/domain/cards/show-hosted-payment-page.component';
import type { TransferRequest } from '@app/domain/wallets/transfer.request';
import { Page, UserJourney, UserSubJourney } from '@app/core/analytics/mparticle.events';
import { type Wallet, WalletType } from '@app/domain/wallets/wallet';
import { WalletModalService } from '@app/domain/wallets/wallet.modal.service';
import { NoWalletsComponent } from '@app/domain/wallets/no-wallets.component';
import { WalletSelectComponent } from '@app/domain/wallets/wallet-select.component';
import { Mparticle } from '@app/core/analytics/mparticle';
import { fetchAllRows } from '@app/core/requests/responses';
import { selectedCurrencyId } from '@app/domain/wallets/e-wallet.feature';
import { defaultOf } from '@app/platform/send-money/choose-amount/wallet.choice';
import { BrioAmountInputComponent } from '@brio/amount-input.component';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioRadioComponent } from '@brio/radio.component';
import { BrioRadioGroupComponent } from '@brio/radio-group.component';
import { type BrioStep, BrioStepperComponent } from '@brio/stepper.component';
import { WalletAccountDetailsComponent } from '@app/platform/e-wallets/v4/wallet-account-details.component';
import { PaymentInfoComponent } from '@app/domain/payments/payment-info.component';
import { RequestAddMoneyComponent } from '@app/domain/payments/request-add-money.component';
import { ShowCardFeeComponent } from '@app/domain/cards/show-card-fee.component';
import { type CardChoice, TopupViaCardComponent } from '@app/domain/cards/topup-via-card.component';
import { WalletFunding } from '@app/domain/payments/wallet.funding';
import { RequestTrackComponent } from './request-track.component';

/**
 * The titles also serve as keys: the code below compares the current one with "Add money" and
 * "Enter card details", so a changed text must be changed there as well. Index 1 is the payment
 * step in both lists, and the last index is tracking.
 */
const stepTitles = {
  account: ['Place request', 'Payment options', 'Track request'],
  card: ['Place request', 'Add money', 'Enter card details', 'Track request'],
};

/** Adds money to a wallet: first a request, then a bank transfer or card payment for it. */
@Component({
  selector: 'v-add-funds-to-wallet',
  imports: [
    NoWalletsComponent,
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
export class AddFundsToWalletComponent extends WalletFunding {
  /** The currency whose wallets are offered before a search. Defaults to the one selected in the store. */
  readonly selectedCurrencyId = input<number | string | null>();

  private readonly panels = inject(WalletModalService);
  private readonly shownCurrency = this.store.selectSignal(selectedCurrencyId);
  protected readonly transfer = viewChild(RequestAddMoneyComponent);
  protected readonly cards = viewChild(TopupViaCardComponent);
  /**
   * Only null and undefined fall through to the store, so an empty string passed as input is kept
   * and means no particular currency.
   */
  protected readonly currencyId = computed(() => this.selectedCurrencyId() ?? this.shownCurrency().currencyId ?? '');

  protected readonly foundWallets = signal<Wallet[]>([]);
  protected readonly searching = signal(false);
  protected readonly hasSearchFailed = signal(false);
  protected readonly hasNoWallets = signal(false);

  /**
   * Starts from the earlier request and can then be moved by hand. It is worked out again when a
   * signal read here changes, which discards such moves.
   */
  protected readonly position = linkedSignal((): number => {
    const previous = this.previousRequest();
    if (!previous) return 0;
    // Payment is offered again only for a request that is still open and has no charge that may be
    // pending, so that the user isn't led to pay twice.
    const isOpen = previous.state === 'requested' && !previous.archive && !this.mayChargeBePending();
    // An open card request resumes at 1, "Add money", and any other at 3, "Track request". A bank
    // transfer goes to 1 only while it has no transaction, and otherwise to 2, its own tracking
    // step.
    if (previous.type === 'card_to_wallet') return isOpen ? 1 : 3;
    return isOpen && !previous.transaction ? 1 : 2;
  });
  protected readonly steps = computed((): BrioStep[] =>
    stepTitles[this.isCard() ? 'card' : 'account'].map((title, index, titles) => ({
      id: index,
      title,
      active: index === this.position(),
      completed: index < this.position() || (index === titles.length - 1 && this.request()?.state === 'completed'),
    })),
  );
  /**
   * The position must stay within the chosen list of titles, or reading the title throws.
   */
  protected readonly step = computed(() => this.steps()[this.position()].title);
  protected readonly cardBillingData = signal<CardChoice | undefined>(undefined);
  private latestSearch = '';

  constructor() {
    super();
    effect(() => {
      const currencyId = this.currencyId();
      // Runs again when the currency changes. The search is untracked because it reads other
      // signals, such as the overridden user, which would otherwise start it again too.
      if (!this.previousRequest()) untracked(() => void this.search('', currencyId));
    });
    const isPaying = computed(() => this.step() === 'Enter card details');
    this.watchCharge(isPaying, () => this.proceed());
  }

  /**
   * A typed search looks through the wallets of all currencies unless one is passed, while an
   * empty one keeps to the current currency.
   */
  protected async search(
    searchQuery: string,
    currencyId: number | string = searchQuery ? '' : this.currencyId(),
  ): Promise<void> {
    this.latestSearch = searchQuery;
    this.searching.set(true);
    const query = {
      listAll: false,
      searchQuery,
      walletAccountMode: 'ALL',
      currencyId,
      includeBalances: true,
      ...(this.isAdmin() && { userRecordId: this.overrideUser()?.id }),
    };
    // A failure becomes undefined, which keeps it apart from a successful answer with no wallets.
    const wallets = await fetchAllRows((page) => this.wallets.getAllWallets({ ...page, ...query })).catch(
      () => undefined,
    );
    if (searchQuery !== this.latestSearch) return;
    this.searching.set(false);
    this.hasSearchFailed.set(!wallets);
    // Must be set before the lines below, which count the wallets left after the FX balances are
    // removed.
    this.foundWallets.set((wallets ?? []).filter(({ type }) => type !== WalletType.FX_BALANCE));
    // Fruitless search text or a failed call does not mean that the user has no wallets, so
    // neither sets this.
    this.hasNoWallets.set(!!wallets && !searchQuery && !this.wallet() && !this.foundWallets().length);
    // With no currency given and three wallets found, the choice is left to the user; a single
    // wallet is preselected even then. A wallet already chosen is not replaced.
    const canPreselect = !!currencyId || this.foundWallets().length === 1;
    if (!this.wallet() && !searchQuery && canPreselect) this.wallet.set(defaultOf(this.foundWallets()));
  }

  protected override async addFunds(): Promise<void> {
    // Checked before tracking, so that a blocked attempt isn't counted as a started one.
    if (this.disableAddMoney()) return;
    void Mparticle.track(
      UserJourney.ADD_WALLET_AND_FUNDS,
      UserSubJourney.ADDING_FUNDS,
      Page.COLLECT_AND_HOLD,
      'STEP_1_ADD_FUNDS',
    );
    await super.addFunds();
  }

  protected onRequestPlaced(request: TransferRequest): void {
    this.proceed(request);
  }

  protected proceed(request = this.request()): void {
    this.request.set(request);
    this.position.update((position) => position + 1);
  }

  /** Ignores a second click before the next step is shown. */
  protected openCardPage(choice: CardChoice): void {
    // The first click moves the position from 1 to 2 at once, so a second one finds "Enter card
    // details" here and stops. Without this it would go on to 3 and skip the card form.
    if (this.step() !== 'Add money') return;
    this.cardBillingData.set(choice);
    this.proceed();
  }

  protected override tryAgain(): void {
    super.tryAgain();
    // Returns to the payment step rather than to 0, where a new request would be placed.
    this.position.set(1);
  }

  protected navigateNextTo(next: 'add-funds' | 'send-money' | '' = ''): void {
    // Both values are read before closing, so what the next panel receives doesn't depend on what
    // closing does to this one.
    const wallet = this.wallet();
    const currencyFrom = this.request()?.currency.currencyName;
    this.close();
    if (next === 'add-funds') this.panels.addMoney({ activeWallet: wallet });
    if (next === 'send-money')
      this.panels.sendMoneyV4({ name: 'new-send-money', title: 'Send money', currencyFrom, fromWallet: true, wallet });
  }
}

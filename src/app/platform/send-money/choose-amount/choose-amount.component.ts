/*
 * Keeps a currency pair, the wallets on both sides and two amounts in step with each other, then
 * passes on or books the payment. The first currencies in the store trigger `start`, which sets
 * the pair and calls `pairChanged`; that clears the amounts and loads rate, limits and wallets.
 * Each change of the pair or of the type takes the same path, and a new rate comes back through
 * `recalculate`. Most of the page's state is computed from these signals. `continue` then splits
 * three ways: it emits a same-currency amount, transfers after a code, or books a conversion.
 */
import { NgTemplateOutlet } from '@angular/common';
import { DialogRef } from '@angular/cdk/dialog';
import {
  Component,
  DestroyRef,
  OnInit,
  computed,
  effect,
  inject,
  input,
  model,
  output,
  signal,
  untracked,
  viewChild,
  viewChildren,
} from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { CurrencySelectorComponent } from '@app/domain/currencies/v4/currency-selector.component';
import { CorePermission } from '@app/core/permissions/core.permissions';
import type { Recipient } from '@app/domain/wallets/recipient';
import type { Currency } from '@app/domain/currencies/currency';
import { rateFigure } from '@app/domain/currencies/rate.text';
import type { Order } from '@app/domain/orders/order';
import { Page, UserJourney, UserSubJourney } from '@app/core/analytics/mparticle.events';
import { type Wallet, WalletType } from '@app/domain/wallets/wallet';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { OtpV2ModalService } from '@app/core/codes/otp.v2.modal.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { MissingWalletComponent } from '@app/domain/wallets/missing-wallet.component';
import { nameOfWallet } from '@app/domain/wallets/wallet-dropdown-label.component';
import { WalletModalService } from '@app/domain/wallets/wallet.modal.service';
import { WalletSelectComponent } from '@app/domain/wallets/wallet-select.component';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { onMoneyMoved } from '@app/domain/wallets/money.moved';
import { amountText, moneyText, readAmount, subtract } from '@app/core/format/amount';
import { GENERIC_ERROR, messageOf } from '@app/core/requests/failure';
import { Mparticle } from '@app/core/analytics/mparticle';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { onSearch } from '@app/core/lists/on.search';
import { fetchAllRows } from '@app/core/requests/responses';
import { getUserProfileData } from '@app/core/session/session.selector';
import { getCurrencyData } from '@app/domain/currencies/currencies.selector';
import { BrioBannerComponent } from '@brio/banner.component';
import type { Workflow } from '@app/domain/wallets/send.workflow';
import { BrioButtonComponent } from '@brio/button.component';
import { PanelService } from '@brio/panel.service';
import { BrioRadioComponent } from '@brio/radio.component';
import { BrioRadioGroupComponent } from '@brio/radio-group.component';
import { lazy } from '@brio/lazy';
import {
  ConversionSourceType,
  FundSource,
  SameCurrencyPayload,
  SendStep,
  UnifiedRequestPayload,
} from '@app/platform/send-money/send.types';
import { recipientOptions } from '@app/platform/send-money/select-recipient/recipient.options';
import { checkForWarnings, receivedAmount, sentAmount } from './amount.rules';
import { liveQuote } from './live.quote';
import { Conversion, orderBooking } from './order.booking';
import { conversionTargets, keepOrDefault, sourcesOf, transferTargets } from './wallet.choice';

/** Asks how much to send and from which wallet, at a live rate. */
@Component({
  selector: 'v-choose-amount',
  imports: [
    BrioBannerComponent,
    BrioButtonComponent,
    BrioRadioComponent,
    BrioRadioGroupComponent,
    CurrencySelectorComponent,
    MissingWalletComponent,
    NgTemplateOutlet,
    WalletSelectComponent,
  ],
  host: { class: 'flex flex-col gap-6', '[inert]': 'booking.busy()' },
  templateUrl: './choose-amount.component.html',
})
export class ChooseAmountComponent extends SendStep implements OnInit {
  readonly workflow = input.required<Workflow>();
  readonly isFromWallet = input(false);
  /** Currency codes to start with. */
  readonly currencyFrom = input<string>();
  readonly currencyTo = input<string>();
  /** The amount to start with: the received one if `isTargetTyped`, otherwise the sent one. */
  readonly amount = input<number | string>();
  /** Whether the received amount was typed last. It then stays, and the sent amount follows the rate. */
  readonly isTargetTyped = model(false);
  /** The client can select another. */
  readonly initialWallet = input<Wallet | null>();
  readonly beneficiary = input<Recipient>();
  /** The paying wallet, if the client started from it. It can't be changed. */
  readonly sourceWallet = input<Wallet>();
  /** Whether the money goes into another of the client's own wallets. */
  readonly walletFX = input(false);
  /**
   * Switches `isConversion` off: the target follows the source currency, the rate is 1, and
   * `continue` emits the amount without booking anything.
   */
  readonly isSameCurrency = input(false);
  /**
   * Applied to search results. An empty list lets every currency through.
   */
  readonly whitelistedCurrencies = input<readonly string[]>([]);
  /**
   * Emitted at the start of a booking, before its first request, so the parent knows the paying
   * wallet before it gets an order.
   */
  readonly updateSourceType = output<FundSource>();
  readonly onSelectSameCurrencyAmount = output<SameCurrencyPayload>();
  /**
   * Emitted for a conversion paid from a wallet whose money doesn't go to another of the client's
   * wallets. It comes before `onUpdateOrder`, so the parent has the payment details when the order
   * arrives.
   */
  readonly updateFxRequestPayload = output<UnifiedRequestPayload>();
  readonly onUpdateOrder = output<Order>();

  private readonly destroyRef = inject(DestroyRef);
  private readonly wallets = inject(WalletService);
  private readonly walletPanels = inject(WalletModalService);
  private readonly codes = inject(OtpV2ModalService);
  private readonly toaster = inject(ToasterService);
  private readonly panelService = inject(PanelService);
  private readonly appData = inject(AppDataService);
  private readonly canConvert = this.appData.checkIfPermissionExist(CorePermission.writeExchangeNowMenu);
  private readonly store = inject(Store);
  private readonly currencies = this.store.selectSignal(getCurrencyData);
  private readonly user = this.store.selectSignal(getUserProfileData);
  private readonly fields = viewChildren(CurrencySelectorComponent);
  /**
   * The callback recalculates the amount that wasn't typed, so a new rate leaves the typed one as
   * it is.
   */
  private readonly quote = liveQuote(() => this.recalculate());
  /**
   * Null when the step isn't shown in a dialog.
   */
  protected readonly panel = inject(DialogRef, { optional: true });
  protected readonly booking = orderBooking();
  /**
   * Covers the time in which the code for a transfer is asked for, when `booking` may not be busy
   * yet. `continue` checks both.
   */
  private readonly codeRequest = oneAtATime();
  override readonly busy = computed(() => this.booking.busy());

  // The currency pair
  private readonly fromId = signal<number | undefined>(undefined);
  /** The currency to convert into, which stays selected while the client looks at transfers. */
  private readonly targetId = signal<number | undefined>(undefined);
  /**
   * Without conversion both sides have the same currency. For GBP to EUR, a look at transfers
   * makes this GBP, and `targetId` still holds EUR for the way back.
   */
  private readonly toId = computed(() => (this.isConversion() ? this.targetId() : this.fromId()));
  /** Currencies with their current limits, by ID. */
  private readonly currencyDetails = signal<Record<number, Currency>>({});
  protected readonly from = computed(() => this.currencyOf(this.fromId()));
  protected readonly to = computed(() => this.currencyOf(this.toId()));
  /** Whether the target currency is fixed by the recipient. */
  protected readonly disableCurrencyTo = computed(
    () => this.workflow().name === 'new-beneficiary' && !!this.currencyTo(),
  );

  // The wallets
  protected readonly sourceTypes = ConversionSourceType;
  protected readonly sourceType = signal(ConversionSourceType.Wallet);
  protected readonly ccy1Wallet = signal<Wallet | undefined>(undefined);
  protected readonly ccy2Wallet = signal<Wallet | undefined>(undefined);
  /** The wallet selected for the other type, conversion or transfer. It returns with that type. */
  private otherTarget?: Wallet;
  /**
   * Filled by `loadWallets` with the wallets of the pair and by `searchSources` with matches in
   * other currencies as well, so an entry need not be in the selected currency.
   */
  protected readonly fromWalletList = signal<readonly Wallet[]>([]);
  protected readonly toWalletList = signal<readonly Wallet[]>([]);
  protected readonly fromWalletInput = signal('');
  protected readonly isTyping = onSearch(this.fromWalletInput, (text) => void this.searchSources(text));
  /**
   * Compared when a search returns, so that a slow response to an older text is dropped.
   */
  private latestSearch = '';
  protected readonly hasSearchFailed = signal(false);
  protected readonly isWalletLoading = signal(false);
  /**
   * Stored with its wallet ID, so the amount locked in one wallet isn't subtracted from the next
   * one while that is loading.
   */
  private readonly locked = signal<{ walletId: number; amount: number } | undefined>(undefined);
  /** What the wallet can spend; `undefined` until the locked amount is known. */
  private readonly availableBalance = computed(() => {
    // A balance of 1000 with 250 locked leaves 750. If more is locked than the wallet holds, the
    // result is 0 and not negative.
    const [wallet, locked] = [this.ccy1Wallet(), this.locked()];
    return wallet && locked?.walletId === wallet.id ? Math.max(0, subtract(wallet.balance, locked.amount)) : undefined;
  });
  protected readonly availableText = computed(() =>
    this.availableBalance() === undefined ? '' : moneyText('', this.availableBalance()),
  );
  protected readonly showBankOutOption = computed(
    () => ['new-send-money', 'existing-fx'].includes(this.workflow().name) && !this.isFromWallet(),
  );
  /** Whether the client has another wallet in the same currency, so that money can move without conversion. */
  protected readonly transferWithinWalletsEnabled = signal(false);
  protected readonly isTransferWithinWallets = signal(false);
  /**
   * Decides whether there is a second currency, a quote and a rate other than 1. Most differences
   * between the three kinds of payment follow from it.
   */
  protected readonly isConversion = computed(() => !this.isSameCurrency() && !this.isTransferWithinWallets());
  /**
   * Compared strictly: without a beneficiary, or with one that doesn't say, the money doesn't
   * count as going to others.
   */
  private readonly isToOthers = computed(() => this.beneficiary()?.isSelfAccount === false);

  /**
   * Cleared by `pairChanged` and set again at the end of `loadWallets`. If that load fails it
   * stays false, so a failed request isn't shown as a missing wallet.
   */
  protected readonly areWalletsLoaded = signal(false);
  protected readonly canAddFunds = this.appData.checkIfPermissionExist(CorePermission.addFunds);
  protected readonly canAddWallets = this.appData.checkIfPermissionExist(CorePermission.addWallets);
  /**
   * The paying side comes first: if wallets are missing on both sides, the source currency is
   * reported until it has one.
   */
  protected readonly currencyWithoutWallet = computed(() => {
    if (!this.areWalletsLoaded()) return undefined;
    if (this.isPaidFromWallet() && !this.ccy1Wallet()) return this.from();
    return this.walletFX() && !this.toWalletList().length ? this.to() : undefined;
  });

  /** Where the money can go, which is checked before anything is booked. */
  private readonly recipientOptions = computed(() =>
    this.walletFX() || !this.isPaidFromWallet()
      ? []
      : this.optionsFor(!this.isSameCurrency(), this.ccy1Wallet()?.type === WalletType.FX_BALANCE),
  );
  /** This workflow always converts. Clients who already hold the recipient's currency can pay another way. */
  protected readonly canPayWithoutConversion = computed(
    () => this.workflow().name === 'new-send-money' && this.optionsFor(false).some(({ obstacle }) => !obstacle),
  );
  /** Why the money can't go anywhere, or not to the recipient that the client started from. */
  protected readonly obstacle = computed(() => {
    // The list is empty for own wallets and bank transfers. Both names are then undefined, and
    // there is no obstacle.
    const [account, other] = this.recipientOptions();
    // With a given recipient, an obstacle to bank accounts is enough to stop. Otherwise the second
    // destination must be blocked too, since the client could still use that one.
    return this.beneficiary() || other?.obstacle ? account?.obstacle : undefined;
  });
  /** The only destination left to clients who can't pay bank accounts; otherwise empty. */
  protected readonly onlyDestination = computed(() => {
    const [account, other] = this.recipientOptions();
    // Past this line the bank account is blocked and the other destination is open, so `other` can
    // be read without a check.
    if (!account?.obstacle || this.obstacle()) return '';
    return other.kind === 'wallet' ? 'your own wallet' : 'another business on Lumra';
  });
  /** Money paid by bank transfer, or barred from bank accounts, can only go to the client's own wallet. */
  protected readonly isToOwnWallet = computed(
    () => this.isConversion() && !this.walletFX() && (!this.isPaidFromWallet() || !!this.onlyDestination()),
  );
  private readonly missingWallet = viewChild(MissingWalletComponent);

  // The amounts
  protected readonly ccy1Amount = signal('');
  protected readonly ccy2Amount = signal('');
  protected readonly secondsLeft = this.quote.secondsLeft;
  /**
   * A missing or zero rate becomes `undefined`, which leaves the calculated amount empty instead
   * of showing 0.
   */
  protected readonly rateAfterSpread = computed(() =>
    this.isConversion() ? readAmount(this.quote.current()?.rateAfterSpread) || undefined : 1,
  );
  /**
   * False while the first rate is still loading, so that waiting isn't shown as an expired rate.
   */
  protected readonly fxRateExpired = computed(() => !!this.quote.current() && !this.quote.isValid());
  protected readonly rateFigure = rateFigure;
  protected readonly unitSpread = computed(() => this.quote.current()?.unitSpread);
  /**
   * The balance is left out for bank transfers, where no wallet has to cover the amount.
   */
  protected readonly warnings = computed(() =>
    checkForWarnings({
      amountFrom: this.ccy1Amount(),
      amountTo: this.ccy2Amount(),
      currencyFrom: this.from(),
      currencyTo: this.to(),
      balance: this.isPaidFromWallet() ? this.ccy1Wallet()?.balance : undefined,
      isSameCurrency: this.isSameCurrency(),
    }),
  );
  protected readonly ccy1Error = computed(() => {
    const { ccy1Error, ccy2Error, insufficientFunds } = this.warnings();
    const { balance, currency } = this.ccy1Wallet() ?? {};
    // An error of the sent amount itself goes before missing funds. A transfer shows the error of
    // the received amount here as well.
    if (ccy1Error || !insufficientFunds) return ccy1Error || (this.isTransferWithinWallets() ? ccy2Error : '');
    return this.availableBalance() === undefined
      ? `This wallet holds ${amountText(balance, currency?.currencyName)}.`
      : `This wallet has ${amountText(this.availableBalance(), currency?.currencyName)} available.`;
  });
  /**
   * Empty unless both limits are known and the maximum isn't zero.
   */
  protected readonly limitsText = computed(() => {
    const { minimumTransactionAmount: minimum, maximumTransactionAmount: maximum, currencyName } = this.from() ?? {};
    return minimum && readAmount(maximum) ? `${moneyText('', minimum)} to ${amountText(maximum, currencyName)}` : '';
  });
  /** The wallet's balance after the payment; empty if it can't cover the amount. */
  protected readonly balanceAfter = computed(() => {
    // With 1000 in the wallet and 250 locked, 600 can be paid and 400 is shown; 800 shows nothing.
    // The locked part limits the payment but still counts in the remaining balance. Until it is
    // known, the whole balance is the limit.
    const [wallet, amount] = [this.ccy1Wallet(), readAmount(this.ccy1Amount())];
    const isShown =
      this.isPaidFromWallet() &&
      wallet &&
      amount > 0 &&
      amount <= (this.availableBalance() ?? readAmount(wallet.balance));
    return isShown ? moneyText('', subtract(wallet.balance, amount)) : '';
  });
  /** The reason is on the page. A missing amount doesn't disable the button: clicking it asks for the amount. */
  protected readonly isDisabled = computed(() => {
    // The view child is undefined while its notice isn't on the page, which counts as no wallet
    // missing.
    if (!this.fromId() || !this.toId() || this.obstacle() || this.missingWallet()?.isMissing()) return true;
    // The previous pair's wallets stay selected until those of the new pair have loaded.
    const hasSource = !this.isPaidFromWallet() || this.ccy1Wallet()?.currencyId === this.fromId();
    // The target wallet matters only if the money goes to an own wallet; other payments have none
    // here.
    const hasWallets = hasSource && (!this.walletFX() || this.ccy2Wallet()?.currencyId === this.toId());
    const hasRate = !this.ccy1Amount() || !this.isConversion() || this.quote.isValid();
    // The permission to convert is required for conversions between own wallets. Transfers in one
    // currency don't need it.
    const isAllowed = !this.walletFX() || !this.isConversion() || this.canConvert;
    const hasWarning = !!this.ccy1Error() || (!this.isSameCurrency() && !!this.warnings().ccy2Error);
    return !isAllowed || !hasWallets || !hasRate || hasWarning;
  });
  /**
   * Stricter than the button: both amounts must be above zero. `continue` relies on this, since
   * the button stays enabled while an amount is missing.
   */
  private readonly canContinue = computed(
    () => !this.isDisabled() && [this.ccy1Amount(), this.ccy2Amount()].every((amount) => readAmount(amount) > 0),
  );
  protected readonly isPaidFromWallet = computed(() => this.sourceType() === ConversionSourceType.Wallet);
  protected readonly failure = signal('');
  /**
   * Lets the effect below start the step once, and tells `load` whether a retry concerns the
   * currencies or the wallets.
   */
  private isStarted = false;

  constructor() {
    super();
    effect(() => {
      // `untracked` keeps the signals read by `start` from becoming dependencies of this effect.
      if (this.currencies().length && !this.isStarted) untracked(() => void this.start());
    });
    effect(() => {
      // Depends on the wallet signal, not just the ID, so a freshly loaded object for the same
      // wallet also refreshes its locked amount.
      const id = this.ccy1Wallet()?.id;
      if (id) untracked(() => void this.loadLocked(id));
    });
    onMoneyMoved(() => void this.loadWallets());
  }

  ngOnInit(): void {
    void this.load();
  }

  /** Loads the currencies, or the wallets if the currencies are already there. */
  protected async load(): Promise<void> {
    this.failure.set('');
    // Once the step has started, a retry fetches the wallets. Before that, the currencies arriving
    // in the store set off the effect in the constructor.
    if (this.isStarted) return this.loadWallets();
    await this.wallets.getCurrencies().catch((failure) => this.failure.set(messageOf(failure, GENERIC_ERROR)));
  }

  protected async currencyFromChanged(id: number): Promise<void> {
    if (id === this.fromId()) return;
    // Selecting the target currency as the source swaps the two: GBP to USD becomes USD to GBP.
    // The check uses `targetId` and not `toId`, so the hidden target of a transfer is swapped as
    // well and the pair stays different when converting resumes.
    if (id === this.targetId()) {
      if (this.disableCurrencyTo()) return this.rejectCurrencyChange();
      this.targetId.set(this.fromId());
    }
    this.fromId.set(id);
    await this.pairChanged();
  }

  protected async currencyToChanged(id: number): Promise<void> {
    // Without conversion the target follows the source and can't be selected by itself.
    if (id === this.toId() || !this.isConversion()) return;
    if (id === this.fromId()) {
      // A swap would change the source currency, which a given paying wallet doesn't allow.
      if (this.sourceWallet()) return this.rejectCurrencyChange();
      this.fromId.set(this.toId());
    }
    this.targetId.set(id);
    await this.pairChanged();
  }

  /** Selecting a wallet also selects its currency. */
  protected async setSource(wallet: Wallet): Promise<void> {
    // Set before the currency changes, so that `loadWallets` finds it selected and keeps it if it
    // is among the loaded wallets.
    this.ccy1Wallet.set(wallet);
    if (wallet.currencyId !== this.fromId()) await this.currencyFromChanged(wallet.currencyId);
    else if (this.isTransferWithinWallets()) await this.loadWallets();
  }

  protected async setWalletTransactionType(type: 'transfer' | 'conversion'): Promise<void> {
    // Call this when the type changes, not to repeat it: each call exchanges the selected target
    // with the remembered one. A client who chose EUR wallet 4, looks at transfers and returns
    // gets wallet 4 back.
    this.isTransferWithinWallets.set(type === 'transfer');
    const target = this.otherTarget;
    this.otherTarget = this.ccy2Wallet();
    this.ccy2Wallet.set(target);
    await this.pairChanged();
  }

  /** Runs for each typed character. */
  protected trackTyping(): void {
    const { FX_CONVERSIONS } = UserJourney;
    void Mparticle.track(FX_CONVERSIONS, UserSubJourney.EN_FROM_ACCOUNT, Page.CONVERT_AND_PAY, 'CHOOSE_AMOUNT_WALLET');
  }

  protected amountFromChanged(amount: string): void {
    this.isTargetTyped.set(false);
    this.ccy1Amount.set(amount);
    // Without a rate this is empty, and `recalculate` fills it when the rate arrives. 1,000 at
    // 1.25 gives 1250.00.
    this.ccy2Amount.set(receivedAmount(amount, this.rateAfterSpread(), this.to()));
  }

  protected amountToChanged(amount: string): void {
    this.isTargetTyped.set(true);
    this.ccy2Amount.set(amount);
    // The reverse direction: 25,000.00 to be received at 1.25 needs 20000.00.
    this.ccy1Amount.set(sentAmount(amount, this.rateAfterSpread(), this.from()));
  }

  protected getContinueLabel(): string {
    return this.isPaidFromWallet() ? 'Continue' : 'Continue without payout';
  }

  protected async continue(): Promise<void> {
    // Clicks are ignored while a booking or a code request runs, so a second click doesn't move
    // the money twice.
    if (this.booking.busy() || this.codeRequest.busy() || !this.canContinue()) return;
    const { PAYMENTS } = UserJourney;
    if (this.isPaidFromWallet())
      void Mparticle.track(PAYMENTS, UserSubJourney.PAY_NOW_ACTIONS, Page.PAY_NOW, 'CHOOSE_AMOUNT_CONTINUE');
    if (this.isSameCurrency()) {
      const [amount, wallet] = [this.ccy1Amount().replaceAll(',', ''), this.ccy1Wallet()];
      return this.onSelectSameCurrencyAmount.emit({ amount, currency: this.from()?.currencyName, wallet });
    }
    if (this.isTransferWithinWallets()) return this.codeRequest.run(() => this.transfer());
    // Takes a copy of the amounts and the quote, so a rate that arrives during the booking doesn't
    // change what is booked. The IDs and the quote are present here, because `canContinue`
    // requires them for a conversion.
    await this.submit({
      currencyFrom: this.fromId()!,
      currencyTo: this.toId()!,
      amountFrom: this.ccy1Amount().replaceAll(',', ''),
      amountTo: this.ccy2Amount().replaceAll(',', ''),
      quote: this.quote.current()!,
    });
  }

  protected topup(): void {
    this.walletPanels.addMoney({ activeWallet: this.ccy1Wallet() });
  }

  protected addWallet(): void {
    this.walletPanels.addWallet([], null, this.currencyWithoutWallet()?.id);
    // Reloads the list when the modal closes, so a wallet just added can be selected and the
    // notice about the missing one goes away.
    this.walletPanels.bsModalRef?.closed.subscribe(() => void this.loadWallets());
  }

  protected payWithoutConversion(): void {
    // The received amount is in the currency that the new payment uses, so it can be taken along.
    // A typed sent amount is in the other currency and is dropped.
    const amount = this.isTargetTyped() ? this.ccy2Amount() : undefined;
    this.panel?.close();
    this.walletPanels.sendMoneyV4({ name: 'new-wallet', currency: this.to()?.currencyName, amount });
  }

  protected selectPaymentLink(): void {
    const load = () => lazy(import('./additional-help.component')).then((m) => m.AdditionalHelpComponent);
    this.panelService.open(load, { size: 'sm' });
  }

  /**
   * Called from computed signals, so the destinations follow the user's company settings.
   */
  private optionsFor(isConversion: boolean, isFromFxBalance = false) {
    return recipientOptions(isConversion, {
      settings: this.user()?.companySettings,
      isFromFxBalance,
      hasPermission: (permissions) => this.appData.checkIfPermissionExist(permissions),
    });
  }

  private async start(): Promise<void> {
    this.isStarted = true;
    const to = this.currencyTo();
    // The two sides need different currencies. The source is GBP by default, but USD if the
    // recipient's currency is fixed to GBP. With nothing given, the pair is GBP to USD.
    const from = this.currencyFrom() || (this.disableCurrencyTo() && to === 'GBP' ? 'USD' : 'GBP');
    this.fromId.set(this.idOf(from));
    this.targetId.set(this.idOf(to ?? (from === 'USD' ? 'GBP' : 'USD')));
    this.ccy1Wallet.set(this.initialWallet() ?? undefined);
    // `pairChanged` clears the amounts, so an amount that was typed or passed in is set again.
    const typed = this.typedAmount() || `${this.amount() ?? ''}`;
    // Not awaited yet: `pairChanged` clears the amounts before it first waits, so the amount can
    // be put back straight away. Doing that after the load would overwrite what the client typed
    // meanwhile.
    const loaded = this.pairChanged();
    this.recalculate(typed);
    await loaded;
  }

  /** Clears the previous pair's amounts, and loads the rate, limits and wallets of the new one. */
  private async pairChanged(): Promise<void> {
    const [fromId, toId] = [this.fromId(), this.toId()];
    // A code that isn't among the currencies has no ID. Nothing is loaded then, and the button
    // stays disabled.
    if (!fromId || !toId) return;
    this.ccy1Amount.set('');
    this.ccy2Amount.set('');
    this.areWalletsLoaded.set(false);
    // Not awaited, because the rate reports back through the callback of `liveQuote`. Without
    // conversion the quote of the previous pair is stopped.
    if (this.isConversion()) void this.quote.start(fromId, toId);
    else this.quote.stop();
    // The set avoids loading the same details twice when both sides share a currency.
    await Promise.all([...[...new Set([fromId, toId])].map((id) => this.loadDetails(id)), this.loadWallets()]);
  }

  private typedAmount(): string {
    return this.isTargetTyped() ? this.ccy2Amount() : this.ccy1Amount();
  }

  private recalculate(typed = this.typedAmount()): void {
    if (this.isTargetTyped()) this.amountToChanged(typed);
    else this.amountFromChanged(typed);
  }

  private rejectCurrencyChange(): void {
    this.toaster.warning('Please select a different currency.');
    const shown = [this.from(), this.to()];
    // The field already shows the refused currency, so both fields are put back to the current
    // pair. This is done without an event, which would otherwise run the change handlers again.
    // The order of `shown` must match the order of the fields on the page.
    this.fields().forEach((field, index) => field.updateSelectedCurrencyWithoutEmit(shown[index]?.currencyName));
  }

  private async loadWallets(): Promise<void> {
    // Remembered for the comparison after the requests: if the pair has changed by then, the
    // result is dropped and the load for the new pair fills the lists.
    const [fromId, toId] = [this.fromId(), this.toId()];
    try {
      const fixedWallet = this.sourceWallet();
      // Target wallets are loaded for conversions between own wallets. A transfer picks its target
      // from the source list.
      const [fromWallets, toWallets] = await Promise.all([
        this.walletsIn(fromId),
        this.walletFX() && this.isConversion() ? this.walletsIn(toId) : [],
      ]);
      if (fromId !== this.fromId() || toId !== this.toId()) return;
      // The given wallet may be out of date, so the loaded one is preferred.
      const sources = fixedWallet
        ? [fromWallets.find(({ id }) => id === fixedWallet.id) ?? fixedWallet]
        : sourcesOf(fromWallets, this.isToOthers());
      this.fromWalletList.set(sources);
      this.ccy1Wallet.update((selected) => keepOrDefault(selected, sources));
      // Runs after the source is set, because the targets of a transfer depend on it.
      this.selectTarget(fromWallets, toWallets);
      // If no other wallet can take the money, go back to converting and load the wallets of the new pair.
      if (this.isTransferWithinWallets() && !this.transferWithinWalletsEnabled()) return this.convertAgain();
      // Set last, when both lists and selections belong to the same pair. Going back to converting
      // leaves this to its own load.
      this.areWalletsLoaded.set(true);
      this.failure.set('');
    } catch (failure) {
      this.failure.set(messageOf(failure, GENERIC_ERROR));
    }
  }

  private async convertAgain(): Promise<void> {
    // Changing the type clears the amounts, so the sent one is kept and set again before the load
    // is awaited. A typed 250 stays 250 and is converted once the rate is there.
    const typed = this.ccy1Amount();
    const loaded = this.setWalletTransactionType('conversion');
    this.amountFromChanged(typed);
    await loaded;
  }

  private selectTarget(fromWallets: readonly Wallet[], toWallets: readonly Wallet[]): void {
    if (!this.walletFX()) return;
    // Money can move out of an FX balance without conversion, but never into one.
    const source = fromWallets.find((wallet) => transferTargets(fromWallets, wallet).length);
    // A given paying wallet can't be exchanged, so it must have a target itself. Otherwise one
    // suitable wallet in the list is enough.
    this.transferWithinWalletsEnabled.set(
      this.isFromWallet() && !!(this.sourceWallet() ? this.hasTarget(fromWallets) : source),
    );
    // The selected wallet may have no target while another has. With one ordinary wallet and one
    // FX balance, only the FX balance can pay, into the ordinary wallet, so it becomes the source.
    if (this.isTransferWithinWallets() && !this.sourceWallet() && !this.hasTarget(fromWallets))
      this.ccy1Wallet.set(source);
    // Read after the source may have been replaced above, so the source and its targets fit
    // together.
    const targets = this.isTransferWithinWallets()
      ? transferTargets(fromWallets, this.ccy1Wallet())
      : conversionTargets(toWallets);
    this.toWalletList.set(targets);
    this.ccy2Wallet.update((selected) => keepOrDefault(selected, targets));
  }

  private hasTarget(wallets: readonly Wallet[]): boolean {
    return !!transferTargets(wallets, this.ccy1Wallet()).length;
  }

  private async walletsIn(currencyId?: number): Promise<Wallet[]> {
    const code = this.currencyOf(currencyId)?.currencyName;
    // The code is sent as a search text, which may match more than the currency, so the result is
    // filtered by ID.
    return (await this.getWalletList(code)).filter((wallet) => wallet.currencyId === currencyId);
  }

  private getWalletList(searchQuery = ''): Promise<Wallet[]> {
    // A search text replaces the currency filter, so that matches in other currencies are found.
    // Without a text the selected source currency limits the list.
    const query = {
      listAll: false,
      searchQuery,
      walletAccountMode: 'ALL',
      currencyId: searchQuery ? '' : (this.fromId() ?? ''),
      includeBalances: true,
    };
    return fetchAllRows((page) => this.wallets.getAllWallets({ ...page, ...query }));
  }

  /** Searches the wallets of all currencies. An empty text lists those of the selected currency. */
  private async searchSources(text: string): Promise<void> {
    // The source list of a given paying wallet holds that wallet alone and must not be replaced by
    // results.
    if (this.sourceWallet()) return;
    this.latestSearch = text;
    this.isWalletLoading.set(true);
    // `undefined` stands for a failed search and an empty list for one without matches.
    // `hasSearchFailed` relies on the difference.
    const matches = await this.getWalletList(text).catch(() => undefined);
    if (text !== this.latestSearch) return;
    this.isWalletLoading.set(false);
    this.hasSearchFailed.set(!matches);
    const allowedCurrencies = this.whitelistedCurrencies();
    // With a fixed target currency, its wallets are left out as sources: selecting one would ask
    // for the same currency on both sides, which `currencyFromChanged` rejects.
    const isSelectable = ({ currencyId, currency }: Wallet) =>
      (!allowedCurrencies.length || allowedCurrencies.includes(currency.currencyName!)) &&
      (!this.disableCurrencyTo() || currencyId !== this.toId());
    this.fromWalletList.set(sourcesOf(matches ?? [], this.isToOthers()).filter(isSelectable));
  }

  private async loadLocked(walletId: number): Promise<void> {
    try {
      const { lockedBalance } = await this.wallets.getLockedWalletBalance(walletId);
      // No entry for a locked balance counts as 0. After a failure the signal isn't changed, so a
      // newly selected wallet has no available balance and the page falls back to its full one.
      this.locked.set({ walletId, amount: readAmount(lockedBalance?.[0]?.amount) || 0 });
    } catch (failure) {
      this.toaster.error(messageOf(failure, GENERIC_ERROR));
    }
  }

  private async loadDetails(id: number): Promise<void> {
    const response = await firstValueFrom(this.wallets.getCurrencyDetails(id)).catch(() => undefined);
    // A failure is ignored, since `currencyOf` falls back to the entry in the store. Merging into
    // the latest record lets the two loads of a pair finish in either order.
    if (response?.currency) this.currencyDetails.update((details) => ({ ...details, [id]: response.currency }));
  }

  /** Books the conversion and passes on the order. After a failure, the form keeps its values for another attempt. */
  private async submit(conversion: Conversion): Promise<void> {
    try {
      const order = await this.book(conversion);
      // Stopped after success only, so that after a failure the rate keeps running for the next
      // attempt.
      this.quote.stop();
      this.emitOrder(order);
    } catch (failure) {
      // The wallet may hold less than shown.
      void this.loadWallets();
      const message = messageOf(failure, GENERIC_ERROR);
      if (message.includes('Daily')) this.toaster.info(message);
      else this.toaster.error(message);
      // Another attempt needs a new quote, as the booked one is no longer accepted.
      if (message.includes('FX Rate has expired')) void this.quote.renew(this.fromId()!, this.toId()!);
    }
  }

  /** Passes on the order. Users who have left the page get a notice instead. */
  private emitOrder(order: Order): void {
    // Emitting from an output of a destroyed component throws, and a booking can finish after the
    // client has left.
    if (!this.destroyRef.destroyed) this.onUpdateOrder.emit(order);
  }

  private async book(conversion: Conversion): Promise<Order> {
    const hasNextStep = this.walletFX() || !this.isPaidFromWallet();
    // Read before the first wait, so the conversion at the end is paid from the wallet that was
    // selected when the booking began.
    const sourceWallet = this.ccy1Wallet();
    // The next step pays from this wallet, even if the list of wallets changes.
    this.updateSourceType.emit({ sourceType: this.sourceType(), sourceWallet });
    const booking = await this.booking.book(conversion, !this.walletFX(), hasNextStep);
    // A token that comes with the booking has priority over the one of the quote that the client
    // saw.
    const { order, lfx_token = conversion.quote.lfx_token } = booking;
    if (!this.isPaidFromWallet()) return this.booking.deliverToWallet(order);
    // Built from the copied conversion and not from the fields, which may follow a newer rate by
    // now: 100 booked at 1.25 stays 125.
    const payment: UnifiedRequestPayload = {
      sourceAmount: readAmount(conversion.amountFrom),
      targetAmount: readAmount(conversion.amountTo),
      purposeId: order.paymentPurposeId!,
      lfxToken: lfx_token,
      customPaymentReference: null,
    };
    // For a payment to someone else the details go to the parent, and the order is returned for
    // `submit` to emit. Between own wallets the conversion is carried out here.
    if (!this.walletFX()) {
      if (!this.destroyRef.destroyed) this.updateFxRequestPayload.emit(payment);
      return order;
    }
    return this.booking.convert(order, payment, sourceWallet!, this.ccy2Wallet()!);
  }

  private async transfer(): Promise<void> {
    const [source, target, amount] = [this.ccy1Wallet()!, this.ccy2Wallet()!, this.ccy1Amount().replaceAll(',', '')];
    if (source.id === target.id) return this.toaster.error('Source and destination wallets cannot be the same.');
    // Runs with the code that the client enters. The wallets and the amount were read before the
    // dialog opened, so they match the text it shows.
    const callbackFn = async (otp: string) => {
      try {
        this.emitOrder(await this.booking.transfer(source, target, amount, otp));
      } catch (failure) {
        void this.loadWallets();
        // Thrown again so that the code dialog learns of the failure. The wallets are reloaded
        // first, as their balances may have changed.
        throw failure;
      }
    };
    const formattedAmount = amountText(amount, source.currency.currencyName);
    await this.codes.open({
      authorises: `move ${formattedAmount} from ${nameOfWallet(source)} to ${nameOfWallet(target)}`,
      callbackFn,
    });
  }

  private currencyOf(id?: number): Currency | undefined {
    // Loaded details carry the current limits and go before the entry in the store. Until they
    // arrive, or if they fail, the store's entry is used.
    return id ? (this.currencyDetails()[id] ?? this.currencies().find((currency) => currency.id === id)) : undefined;
  }

  private idOf(code: string): number | undefined {
    return this.currencies().find(({ currencyName }) => currencyName === code)?.id;
  }
}

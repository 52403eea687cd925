import { DialogRef } from '@angular/cdk/dialog';
import { Component, computed, effect, inject, signal, untracked } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ReactiveFormsModule } from '@angular/forms';
import { Store } from '@ngrx/store';
import { Subject, catchError, distinctUntilChanged, firstValueFrom, map, merge, of, switchMap } from 'rxjs';

import { BrioAccordionItemComponent } from '@brio/accordion-item.component';
import { BrioAccordionComponent } from '@brio/accordion.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioDateComponent } from '@brio/date.component';
import { BrioIconComponent } from '@brio/icon.component';
import { today } from '@brio/now';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioRadioGroupComponent } from '@brio/radio-group.component';
import { BrioRadioComponent } from '@brio/radio.component';
import { BrioSelectComponent } from '@brio/select.component';
import { BrioTextareaComponent } from '@brio/textarea.component';
import { amountText, readTypedAmount } from '@app/core/format/amount';
import { DateUtils } from '@app/core/format/date.utils';
import { FormatDatePipe } from '@app/core/format/format-date.pipe';
import { FormHandler } from '@app/core/forms/form.handler';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { messageOf } from '@app/core/requests/failure';
import { matchesSent } from '@app/core/requests/find.created';
import { type Seen, duplicateCheck } from '@app/core/requests/seen';
import { getCurrencyData } from '@app/domain/currencies/currencies.selector';
import { rateFigure } from '@app/domain/currencies/rate.text';
import { CurrencySelectorComponent } from '@app/domain/currencies/v4/currency-selector.component';
import { OtcService } from '@app/domain/marketplace/otc.service';
import type { OtcAmount, OtcDeal } from '@app/domain/marketplace/otc.state';
import { OTCStoreUtility } from '@app/domain/marketplace/otc.store.utility';
import { FixerService } from '@app/domain/orders/fixer.service';
import { AdminService, CustomerType } from '@app/domain/people/admin.service';
import { moneyActions } from '@app/domain/wallets/money.action';
import type { Recipient } from '@app/domain/wallets/recipient';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { CUSTOM_DATE, type DealForm, dealOf, dealSchema } from './deal.form';
import { DealReader } from './deal.reader';
import { isFarFromMarket, settlementDay, displayRate, tenors } from './deal.rules';

type AmountKind = 'SELL_AMOUNT' | 'BUY_AMOUNT' | 'TRADE_AMOUNT' | 'MARKET_AMOUNT';

const formFields = { SELL_AMOUNT: 'sell', BUY_AMOUNT: 'buy', TRADE_AMOUNT: 'trade', MARKET_AMOUNT: 'market' } as const;

/** Creates a deal for a client, who then accepts or rejects it. */
@Component({
  selector: 'v-otc-deals-create',
  imports: [
    BrioAccordionComponent,
    BrioAccordionItemComponent,
    BrioButtonComponent,
    BrioDateComponent,
    BrioIconComponent,
    BrioPanelComponent,
    BrioRadioComponent,
    BrioRadioGroupComponent,
    BrioSelectComponent,
    BrioTextareaComponent,
    CurrencySelectorComponent,
    ReactiveFormsModule,
  ],
  templateUrl: './otc-deals-create.component.html',
})
export class OtcDealsCreateComponent {
  private readonly panel = inject(DialogRef);
  private readonly admin = inject(AdminService);
  private readonly deals = inject(OtcService);
  private readonly reader = inject(DealReader);
  private readonly slice = inject(OTCStoreUtility);
  private readonly fixer = inject(FixerService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private readonly currencies = inject(Store).selectSignal(getCurrencyData);
  protected readonly allowPermission = inject(AppDataService).checkIfPermissionExist(
    CorePermission.writeExchangeLaterMenu,
  );
  protected readonly money = moneyActions();
  private readonly checkDuplicates = duplicateCheck();
  protected readonly submitted = signal(false);

  protected readonly form = FormHandler.formControlsV2<DealForm>({
    companyId: null,
    sell: { currency: '', amount: 0 },
    buy: { currency: '', amount: 0 },
    trade: { currency: '', amount: 0 },
    market: { currency: '', amount: 0 },
    pnlComments: '',
    expirationPeriodMins: null,
    inward: null,
    inwardDay: null,
    outward: null,
    outwardDay: null,
    lumraAccountId: null,
    comments: '',
  });
  private readonly value = toSignal(this.form.valueChanges.pipe(map(() => this.form.getRawValue() as DealForm)), {
    initialValue: this.form.getRawValue() as DealForm,
  });
  protected readonly sell = computed(() => this.value().sell);
  protected readonly buy = computed(() => this.value().buy);

  protected readonly today = today;
  private readonly tenors = tenors(DateUtils.convertToUTCISO(today()));
  protected readonly settlementOptions = [
    ...this.tenors.map(({ name: value, date }) => {
      const day = new FormatDatePipe().transform(settlementDay(date));
      return { name: `${value}, ${day}`, value, day };
    }),
    { name: CUSTOM_DATE, value: CUSTOM_DATE, day: '' },
  ];
  protected readonly custom = CUSTOM_DATE;
  protected readonly expirationOptions = [15, 30, 45, 60, 75, 90, 180, 270, 540].map((value) => ({
    name: `${value} Min`,
    value,
  }));

  // Companies

  protected readonly typed = new Subject<string>();
  /** Companies matching the latest search: `null` while searching, `undefined` if the search has failed. */
  protected readonly matchingCompanies = toSignal(
    this.typed.pipe(
      distinctUntilChanged(),
      switchMap((searchQuery) =>
        merge(
          of(null),
          this.admin.getRegisteredCompanies({ searchQuery }).pipe(
            map(({ items }) => items),
            catchError(() => of(undefined)),
          ),
        ),
      ),
    ),
    { initialValue: [] },
  );
  protected readonly isSearching = computed(() => this.matchingCompanies() === null);
  protected readonly companies = computed(() => {
    const matches = [...(this.matchingCompanies() ?? [])].map((company) => ({
      name: company.companyName ?? '',
      value: `${company.id}`,
      detail: company.reference,
    }));
    const selected = this.company();
    return selected && !matches.some(({ value }) => value === selected.value) ? [selected, ...matches] : matches;
  });
  protected readonly company = signal<{ name: string; value: string; detail?: string } | null>(null);
  protected readonly pricingHints = signal<{ expectedSalePricing?: string; salePricingNotes?: string } | null>(null);

  // The deal's rate and the market rate

  protected readonly rate = computed(() => displayRate(this.sell().amount, this.buy().amount));
  protected readonly rateText = computed(() => {
    const [rate, from, to] = [this.rate(), this.sell().currency, this.buy().currency];
    if (!rate || from === to) return '';
    const [base, quote] = rate.isInverse ? [to, from] : [from, to];
    return `1 ${base} = ${rateFigure(rate.rate)} ${quote}`;
  });
  private readonly pair = computed(() => [this.sell().currency, this.buy().currency].join());
  private readonly market = signal<{ pair: string; rate: number } | null>(null);
  protected readonly marketRate = computed(() => (this.market()?.pair === this.pair() ? this.market()!.rate : null));
  /** The market rate in the same direction as the deal's rate. */
  protected readonly marketText = computed(() => {
    const rate = this.marketRate();
    return rate ? rateFigure(this.rate()?.isInverse ? 1 / rate : rate) : '';
  });
  protected readonly rateWarning = computed(() => {
    const [rate, sold, bought] = [this.marketRate(), this.sell().amount, this.buy().amount];
    return !!rate && !!sold && !!bought && isFarFromMarket(sold, bought, rate);
  });
  private requestedPair = '';

  // The platform's account

  protected readonly accounts = signal<Recipient[]>([]);
  protected readonly accountsLoading = signal(false);
  protected readonly lumraAccountOptions = computed(() =>
    this.accounts().map((account) => ({
      name: account.bankName ?? '',
      value: `${account.id}`,
      detail: [account.beneficiaryCompanyName, account.accountNumber].filter(Boolean).join(', '),
    })),
  );

  protected readonly accountName = computed(
    () => this.lumraAccountOptions().find(({ value }) => value === this.value().lumraAccountId)?.name ?? '',
  );
  protected readonly profitText = computed(() => {
    const { trade, market } = this.value();
    const texts = [trade, market].map(({ amount, currency }) => (amount ? amountText(amount, currency) : ''));
    return texts.filter(Boolean).join(', ');
  });

  constructor() {
    this.form.setValidators(FormHandler.validate(dealSchema));
    this.form.updateValueAndValidity();
    void inject(WalletService).getCurrencies();
    // Loads the market rate if there's none for this pair. After a failure, the next change tries again.
    effect(() => {
      if (this.rate() && this.marketRate() === null) untracked(() => void this.loadMarketRate());
    });
  }

  protected amountChange(kind: AmountKind, text: string): void {
    this.change(kind, { amount: readTypedAmount(text) ?? 0 });
  }

  protected currencySellected(kind: AmountKind, currency: string): void {
    if (!currency) return;
    const isSellCurrencyChanged = kind === 'SELL_AMOUNT' && this.sell().currency !== currency;
    this.change(kind, { currency });
    if (!isSellCurrencyChanged) return;
    this.accounts.set([]);
    this.form.controls.lumraAccountId.setValue(null);
  }

  protected problemOf(kind: 'sell' | 'buy'): string {
    return this.submitted() ? (this.form.controls[kind].errors?.['errors'] ?? '') : '';
  }

  protected async onCompanySelect(id: string | null): Promise<void> {
    const company = this.companies().find(({ value }) => value === id) ?? null;
    this.company.set(company);
    this.pricingHints.set(null);
    if (!company) return;
    this.loader.setBusy();
    try {
      const { result } = await firstValueFrom(this.admin.getClientByReference(`${company.detail}`));
      if (this.company() !== company) return;
      const { expectedPricing, salePricingNotes } = result.companySettings ?? {};
      this.pricingHints.set({ expectedSalePricing: expectedPricing, salePricingNotes });
    } catch (failure) {
      this.toaster.error(messageOf(failure));
    } finally {
      this.loader.unsetBusy();
    }
  }

  protected async loadLumraAccounts(): Promise<void> {
    const searchQuery = this.sell().currency;
    if (this.accounts().length) return;
    this.accountsLoading.set(true);
    const query = { searchQuery, listAll: true, customerType: CustomerType.lumraCust };
    const response = await firstValueFrom(this.admin.getAdminAccounts(query)).catch(() => null);
    if (searchQuery !== this.sell().currency) return;
    this.accountsLoading.set(false);
    // The search also matches names, such as "Eurobank".
    if (response)
      this.accounts.set([...response.items].filter(({ currency }) => currency?.currencyName === searchQuery));
  }

  protected async onSubmit(): Promise<void> {
    this.submitted.set(true);
    if (this.form.invalid || !this.allowPermission) return;
    const dates = Object.fromEntries(this.tenors.map(({ name, date }) => [name, date]));
    const deal = dealOf(this.form.getRawValue() as DealForm, dates);
    const { companyId, sellAmount, buyAmount } = deal;
    const readDeals = () => this.reader.dealsOf(companyId);
    this.loader.setBusy();
    try {
      const created = await this.money.run<OtcDeal, Seen<typeof deal>>({
        actionKey: ['create a deal', deal],
        check: () =>
          this.checkDuplicates(deal, {
            recordLabel: 'deal',
            findSimilar: async () =>
              (await readDeals()).filter((existing) => matchesSent(existing, { sellAmount, buyAmount })),
            keyOf: ({ id }) => id,
            dateOf: ({ createdAt }) => createdAt,
            describe: ({ referenceId }) => `The same deal was made for this client, ${referenceId},`,
          }),
        send: (seen, sendMoneyRequest) => sendMoneyRequest(this.deals.createOtcDeal(seen)),
        existing: readDeals,
        sent: deal,
        identifyBy: 'id',
        message: 'OTC Deal Created',
      });
      const { name: companyName, detail: companyReference } = this.company() ?? {};
      this.slice.setOTCResponse({ ...created, companyName, companyReference });
      this.close();
      this.toaster.success('OTC Deal Created');
    } catch (failure) {
      // With code 200, the back end says that the deal mustn't be tried again.
      if ((failure as { error?: { code?: number } }).error?.code !== 200) return this.toaster.error(messageOf(failure));
      this.close();
      this.toaster.warning(messageOf(failure));
    } finally {
      this.loader.unsetBusy();
    }
  }

  protected close(): void {
    this.panel.close();
  }

  private change(kind: AmountKind, changes: Partial<OtcAmount>): void {
    const control = this.form.controls[formFields[kind]];
    control.setValue({ ...control.value!, ...changes });
  }

  private async loadMarketRate(): Promise<void> {
    const pair = this.pair();
    const [from, to] = [this.sell(), this.buy()].map(({ currency }) =>
      this.currencies().find(({ currencyName }) => currencyName === currency),
    );
    if (!from || !to || from === to || this.requestedPair === pair) return;
    this.requestedPair = pair;
    const quote = await this.fixer.getLiveRate(from, to).catch(() => null);
    if (this.requestedPair === pair) this.requestedPair = '';
    if (quote && pair === this.pair()) this.market.set({ pair, rate: Number(quote.rate) });
  }
}

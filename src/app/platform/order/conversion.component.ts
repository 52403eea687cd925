import { Component, OnInit, computed, inject, input, model, signal, viewChild } from '@angular/core';
import { Router } from '@angular/router';
import { Store } from '@ngrx/store';
import { addDays, endOfDay, startOfTomorrow } from 'date-fns';

import { GA_CATEGORY, GA_EVENTS, GA_LABEL } from '@app/core/analytics/ga.tracker';
import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { readDate } from '@app/core/format/read.date';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { hasLeft } from '@app/core/pages/has.left';
import { ToasterService } from '@app/core/notices/toaster.service';
import { ConfirmationModalService } from '@app/core/panels/confirmation.modal.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { SetAdditionalHelpContent, ToggleAdditionalHelpNav } from '@app/core/state/config.action';
import type { AdditionalHelp } from '@app/core/state/config.state';
import type { Currency } from '@app/domain/currencies/currency';
import type { Order } from '@app/domain/orders/order';
import { ConversionAmountsComponent } from '@app/platform/send-money/classic/conversion-amounts.component';
import { PanelConversion } from '@app/platform/send-money/classic/panel.conversion';
import { WalletOnlyComponent } from '@app/platform/send-money/classic/wallet-only.component';
import { BrioAmountInputComponent } from '@brio/amount-input.component';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioDateComponent } from '@brio/date.component';
import { BrioSwitchComponent } from '@brio/switch.component';

/** What a client goes back with to change an order, its currencies by code. */
export interface OrderDraft extends Partial<Pick<Order, 'id' | 'amountFrom' | 'isLiveRate' | 'rate' | 'expiry'>> {
  currencyFrom?: string;
  currencyTo?: string;
}

/** Converts now at the live rate, or later at the client's own. */
@Component({
  selector: 'app-conversion',
  imports: [
    BrioAmountInputComponent,
    BrioBannerComponent,
    BrioButtonComponent,
    BrioDateComponent,
    BrioSwitchComponent,
    ConversionAmountsComponent,
    WalletOnlyComponent,
  ],
  host: { class: 'flex flex-col gap-5' },
  templateUrl: './conversion.component.html',
})
export class ConversionComponent implements OnInit {
  /** The order is placed at the client's own rate. */
  readonly customRate = model(false);
  readonly draft = input<OrderDraft>({});
  /** From the address: currencies by id, and the account that will pay. */
  readonly currencyFrom = input<string>();
  readonly amountFrom = input<string>();
  readonly currencyTo = input<string>();
  readonly accountId = input<string>();

  private readonly store = inject(Store);
  private readonly isLeft = hasLeft();
  private readonly router = inject(Router);
  private readonly toaster = inject(ToasterService);
  private readonly analytics = inject(GoogleAnalytics);
  private readonly session = inject(AuthenticatorService);
  private readonly confirmation = inject(ConfirmationModalService);
  private readonly permissions = inject(AppDataService);

  private readonly asking = oneAtATime();
  protected readonly busy = this.asking.busy;
  protected readonly conversion = new PanelConversion();
  protected readonly utils = this.conversion.utils;
  protected readonly tomorrow = startOfTomorrow();
  protected readonly conversionDate = signal<Date | null>(null);
  protected readonly submitted = signal(false);
  protected readonly rateText = computed(() => (Number(this.utils.order().rate) ? `${this.utils.order().rate}` : ''));
  protected readonly dateError = computed(() =>
    this.submitted() && !this.isDateValid() ? 'Choose the last day on which this order may be converted.' : '',
  );
  protected readonly allowPermission = computed(() => {
    const { writeExchangeNowMenu, writeExchangeLaterMenu } = CorePermission;
    return this.permissions.checkIfPermissionExist(this.customRate() ? writeExchangeLaterMenu : writeExchangeNowMenu);
  });
  private readonly walletOnly = viewChild(WalletOnlyComponent);
  protected readonly canSubmit = computed(() => {
    if (this.walletOnly()?.isClosed()) return false;
    const isPossible = this.customRate() ? !this.utils.disableExchangeButton() : this.conversion.canBook();
    return isPossible && this.conversion.hasAmounts() && this.allowPermission();
  });

  ngOnInit(): void {
    const draft = this.draft();
    if (draft.isLiveRate === false) this.customRate.set(true);
    this.utils.customRate.set(this.customRate());
    if (draft.expiry && this.customRate()) this.conversionDate.set(readDate(draft.expiry));
    if (draft.id) this.utils.order.update((order) => ({ ...order, id: draft.id }));
    if (this.accountId()) this.utils.setAccountTo(this.accountId()!);
    void this.conversion.open(() => this.begin(draft));
  }

  protected switchRate(isOwn: boolean): void {
    this.customRate.set(isOwn);
    this.utils.customRate.set(isOwn);
    if (!isOwn) this.utils.resetCustomRate();
    this.utils.calculateSpread();
  }

  protected setRate(text: string): void {
    this.utils.order.update((order) => ({ ...order, rate: text.replaceAll(',', '') }));
    this.utils.calculateSpread();
  }

  protected async setCurrencyFrom(currency: Currency): Promise<void> {
    await this.conversion.quoted(this.utils.setCurrencyFrom(currency));
  }

  protected async setCurrencyTo(currency: Currency): Promise<void> {
    await this.conversion.quoted(this.utils.setCurrencyTo(currency));
  }

  protected async interchange(): Promise<void> {
    await this.conversion.quoted(this.utils.interchangeCurrencies());
  }

  protected showAdditionalHelp(topic: AdditionalHelp): void {
    this.store.dispatch(ToggleAdditionalHelpNav(true));
    this.store.dispatch(SetAdditionalHelpContent(topic));
  }

  protected showModal(): Promise<void> {
    this.submitted.set(true);
    return this.asking.run(async () => {
      await this.keepOwnRate();
      if (!this.mayBook()) return;
      const stake = { ...this.conversion.stake(), ...(this.draft().id && { verb: 'Save order' }) };
      this.confirmation.show('confirm this transaction', () => this.onSubmit(), null, false, undefined, stake);
    });
  }

  /** Nothing is placed without the day's rate, yet an own rate neither waits for it nor ends with it. */
  private async keepOwnRate(): Promise<void> {
    const isGone = !this.utils.lfx_token() || this.conversion.lfxTokenExpired();
    if (this.customRate() && isGone) await this.conversion.getLiveRate();
  }

  /** Told before the question, so that nobody confirms what cannot be done. */
  private mayBook(): boolean {
    if (this.conversion.lfxTokenExpired()) {
      this.toaster.warning('Please try again, Fx-Rate expired within 30 seconds');
      void this.conversion.getLiveRate();
      return false;
    }
    if (this.isDateValid() && this.utils.lfx_token()) return true;
    this.toaster.warning(
      this.isDateValid() ? 'Please enter conversion amount' : "Conversion Date can not be today's date",
    );
    return false;
  }

  private async onSubmit(): Promise<void> {
    // The question may have stood for longer than the rate holds.
    await this.keepOwnRate();
    if (!this.mayBook()) return;
    this.analytics.trackEvent(GA_CATEGORY.EXCHANGE_NOW, GA_EVENTS.CLICK, GA_LABEL.EXCHANGE_NOW);
    this.utils.setOrderExpiry(this.customRate() ? endOfDay(this.conversionDate()!) : addDays(new Date(), 7));
    const answer = await this.utils.submit();
    if (!answer) return;
    if (this.isLeft())
      return this.toaster.success(`Your order ${answer.order.reference} is placed. You find it in your history.`);
    const { EXCHANGE_LATER_ORDER_PLACED, EXCHANGE_NOW_ORDER_PLACED } = GA_CATEGORY;
    this.analytics.trackEvent(
      this.customRate() ? EXCHANGE_LATER_ORDER_PLACED : EXCHANGE_NOW_ORDER_PLACED,
      GA_EVENTS.CLICK,
      this.session.firstTimeLogin ? GA_LABEL.NEW_USER : GA_LABEL.EXISTING_USER,
    );
    void this.router.navigate(['/platform/orders', answer.order.id]);
  }

  private isDateValid(): boolean {
    return !this.customRate() || (this.conversionDate() ?? 0) >= this.tomorrow;
  }

  private async begin({ currencyFrom, currencyTo, amountFrom, rate }: OrderDraft): Promise<void> {
    const find = (wanted?: string) =>
      this.utils.currencies()?.find(({ id, currencyName }) => `${id}` === wanted || currencyName === wanted);
    // A currency without an amount says too little.
    const amount = amountFrom ?? this.amountFrom();
    const from = find(currencyFrom ?? (amount ? this.currencyFrom() : undefined));
    const to = find(currencyTo ?? this.currencyTo());
    if (from) await this.utils.setCurrencyFrom(from, false);
    if (to) await this.utils.setCurrencyTo(to, false);
    if (amount && from) this.utils.setSellAmount(amount);
    if (this.customRate()) this.utils.setRate(rate);
  }
}

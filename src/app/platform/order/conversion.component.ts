/*
 * Holds the form that places or changes a currency order. `PanelConversion` and its `utils` keep
 * the currencies, amounts, rate and quote, while this class adds the choice between live and own
 * rate, the expiry date, the permissions and the confirmation. On opening, the draft and the URL
 * fill the form. On submitting, the quote and the date are checked before the question and again
 * after it, and a changed order is also compared with its current version. `openedOrder` is the
 * baseline for that comparison and moves on when a newer version is merged in.
 */
import { Component, OnInit, computed, inject, input, linkedSignal, model, signal, viewChild } from '@angular/core';
import { Router } from '@angular/router';
import { Store } from '@ngrx/store';
import { addDays, endOfDay, isSameDay } from 'date-fns';
import { firstValueFrom } from 'rxjs';

import { GA_CATEGORY, GA_EVENTS, GA_LABEL } from '@app/core/analytics/ga.tracker';
import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { amountText, readTypedAmount } from '@app/core/format/amount';
import { readDate } from '@app/core/format/read.date';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { mergeChanges } from '@app/core/helpers/changes';
import { watchPageLeave } from '@app/core/pages/watch.page.leave';
import { ToasterService } from '@app/core/notices/toaster.service';
import { ConfirmationModalService, type ConfirmationTexts } from '@app/core/panels/confirmation.modal.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { messageOf } from '@app/core/requests/failure';
import { ensureUnchanged } from '@app/core/requests/seen';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { SetAdditionalHelpContent, ToggleAdditionalHelpNav } from '@app/core/state/config.action';
import type { AdditionalHelp } from '@app/core/state/config.state';
import type { Currency } from '@app/domain/currencies/currency';
import { rateFigure } from '@app/domain/currencies/rate.text';
import { type OrderDraft, draftOf } from '@app/domain/orders/order.draft';
import { OrderService } from '@app/domain/orders/order.service';
import { ConversionAmountsComponent } from '@app/platform/send-money/classic/conversion-amounts.component';
import { PanelConversion } from '@app/platform/send-money/classic/panel.conversion';
import { WalletOnlyComponent } from '@app/platform/send-money/classic/wallet-only.component';
import { BrioAmountInputComponent } from '@brio/amount-input.component';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioDateComponent } from '@brio/date.component';
import { now, today } from '@brio/now';
import { BrioSwitchComponent } from '@brio/switch.component';
import { companyPaymentObstacle } from '@app/domain/payments/company.switches';

/** Converts now at the live rate, or later at the client's own rate. */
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
  host: { class: 'flex flex-col gap-5', '[inert]': 'busy()' },
  templateUrl: './conversion.component.html',
})
export class ConversionComponent implements OnInit {
  /** Whether the order uses the client's own rate. */
  readonly customRate = model(false);
  /**
   * With an `id` the form changes that order, otherwise it places a new one from whatever values
   * are given. It fills the form once, in `ngOnInit`, so another draft needs a new instance of
   * this component.
   */
  readonly draft = input<OrderDraft>({});
  /** From the URL: currencies by ID, and the account to pay. */
  readonly currencyFrom = input<string>();
  readonly amountFrom = input<string>();
  readonly currencyTo = input<string>();
  readonly accountId = input<string>();

  private readonly store = inject(Store);
  /**
   * Asked after waiting, as the client may have gone to another page by then.
   */
  private readonly hasLeftPage = watchPageLeave();
  private readonly router = inject(Router);
  private readonly toaster = inject(ToasterService);
  private readonly analytics = inject(GoogleAnalytics);
  private readonly session = inject(AuthenticatorService);
  private readonly confirmation = inject(ConfirmationModalService);
  private readonly permissions = inject(AppDataService);
  private readonly orders = inject(OrderService);

  /** The order being changed, as it was last read. */
  private readonly openedOrder = linkedSignal(() => this.draft());
  private readonly submission = oneAtATime();
  protected readonly busy = this.submission.busy;
  protected readonly conversion = new PanelConversion();
  protected readonly utils = this.conversion.utils;
  protected readonly rateFigure = rateFigure;
  /**
   * The earliest expiry that `isDateValid` accepts, worked out once when the form is created.
   */
  protected readonly tomorrow = addDays(today(), 1);
  protected readonly conversionDate = signal<Date | null>(null);
  protected readonly submitted = signal(false);
  /**
   * Stays empty until the first attempt to submit, so that an untouched form shows no error.
   */
  protected readonly dateError = computed(() =>
    this.submitted() && !this.isDateValid() ? 'Choose an expiry date.' : '',
  );
  /**
   * The two kinds of order have separate permissions, so flipping the switch can enable or disable
   * the button.
   */
  protected readonly allowPermission = computed(() => {
    const { writeExchangeNowMenu, writeExchangeLaterMenu } = CorePermission;
    return this.permissions.checkIfPermissionExist(this.customRate() ? writeExchangeLaterMenu : writeExchangeNowMenu);
  });
  private readonly tradeObstacle = companyPaymentObstacle('byTrade', 'Trades');
  /**
   * A live-rate order isn't held up by this obstacle.
   */
  protected readonly obstacle = computed(() => (this.customRate() ? this.tradeObstacle() : undefined));
  private readonly walletOnly = viewChild(WalletOnlyComponent);
  /** The page shows why the button is disabled. A missing amount is pointed out on click instead. */
  protected readonly isDisabled = computed(() => {
    // These reasons apply to both kinds of order, so they come before the rules that differ.
    if (this.walletOnly()?.hasNoDestination() || this.obstacle() || !this.allowPermission()) return true;
    if (!this.customRate()) return this.conversion.isDisabled();
    // With an own rate and no amounts yet, this is false and the button can be clicked.
    return this.conversion.hasAmounts() && !!this.utils.disableExchangeButton();
  });

  /**
   * The kind of rate and the date are set at once by `prepareForm`. The currencies and amounts
   * wait in the function it returns, which `open` receives.
   */
  ngOnInit(): void {
    if (this.accountId()) this.utils.setAccountTo(this.accountId()!);
    const fillForm = this.prepareForm(this.draft());
    void this.conversion.open(fillForm);
  }

  /**
   * The choice is kept twice, in the model for the host and in `utils` for the calculation, and
   * both must agree. The recalculation comes last so that it uses the rate just set or reset.
   */
  protected switchRate(isOwnRate: boolean): void {
    this.customRate.set(isOwnRate);
    this.utils.customRate.set(isOwnRate);
    if (isOwnRate) this.utils.setRate(this.utils.ownRate());
    else this.utils.resetCustomRate();
    this.conversion.recalculate();
  }

  /**
   * Like the two methods below, passes the running change on to `awaitQuote` instead of waiting
   * for it first.
   */
  protected async setCurrencyFrom(currency: Currency): Promise<void> {
    await this.conversion.awaitQuote(this.utils.setCurrencyFrom(currency));
  }

  protected async setCurrencyTo(currency: Currency): Promise<void> {
    await this.conversion.awaitQuote(this.utils.setCurrencyTo(currency));
  }

  protected async interchange(): Promise<void> {
    await this.conversion.awaitQuote(this.utils.interchangeCurrencies());
  }

  /**
   * The form and the help panel share only the store: the first action opens the panel, the second
   * picks its text.
   */
  protected showAdditionalHelp(topic: AdditionalHelp): void {
    this.store.dispatch(ToggleAdditionalHelpNav(true));
    this.store.dispatch(SetAdditionalHelpContent(topic));
  }

  /**
   * Asks for confirmation but doesn't place the order itself. That happens in `onSubmit`, once the
   * client agrees.
   */
  protected showModal(): Promise<void> {
    // Set before any check, so that a missing date is marked in the form even if the question
    // never opens.
    this.submitted.set(true);
    return this.submission.run(async () => {
      await this.renewQuoteForOwnRate();
      // Renewing the quote may take a while, and the question must not open over another page.
      if (this.hasLeftPage() || !this.canBook()) return;
      const texts = this.draft().id ? this.changeTexts() : this.conversion.confirmationTexts();
      this.confirmation.show('confirm this transaction', () => this.onSubmit(), null, false, undefined, texts);
    });
  }

  /** Names the order that is replaced, and its previous terms. */
  private changeTexts(): ConfirmationTexts {
    // Reads `openedOrder` rather than the draft, so that after a merge the question quotes the
    // newer terms and not those the form was opened with.
    const { reference, amountFrom, amountTo, currencyFrom, currencyTo, rate } = this.openedOrder();
    const [sold, bought] = [amountText(amountFrom, currencyFrom), amountText(amountTo, currencyTo)];
    return {
      heading: `Change order ${reference}?`,
      summary: `${this.conversion.confirmationTexts().summary} The order currently gives ${bought} for ${sold}, at ${rateFigure(rate)}.`,
      confirmLabel: 'Save order',
      cancelLabel: 'Keep order',
    };
  }

  /** Placing an order needs a live rate even if the client sets their own, so an expired one is renewed here. */
  private async renewQuoteForOwnRate(): Promise<void> {
    // A missing quote counts as expired. With a live rate nothing is renewed here: `canBook` then
    // warns, fetches a rate and stops, so the client has to click again.
    const isExpired = !this.utils.lfx_token() || this.conversion.lfxTokenExpired();
    if (this.customRate() && isExpired) await this.conversion.getLiveRate();
  }

  /** Also checked before the question, so that nobody confirms what can't be done. */
  private canBook(): boolean {
    // Comes first, as an expired quote would otherwise pass the check for a token below.
    if (this.conversion.lfxTokenExpired()) {
      this.toaster.warning('Please try again, Fx-Rate expired within 30 seconds');
      // Not awaited: this attempt has already failed, and the new rate is for the next click.
      void this.conversion.getLiveRate();
      return false;
    }
    // The token stands for a quote. With a valid date, getting past this line means that there's
    // none, which the message below puts down to a missing amount.
    if (this.isDateValid() && this.utils.lfx_token()) return true;
    this.toaster.warning(
      this.isDateValid() ? 'Please enter conversion amount' : "Conversion Date can not be today's date",
    );
    return false;
  }

  private async onSubmit(): Promise<void> {
    // The question may have been open for longer than the rate is valid.
    await this.renewQuoteForOwnRate();
    // Conditions may have changed since the question opened, so passing the check in `showModal`
    // isn't enough.
    if (!this.canBook()) return;
    this.analytics.trackEvent(GA_CATEGORY.EXCHANGE_NOW, GA_EVENTS.CLICK, GA_LABEL.EXCHANGE_NOW);
    // Done just before submitting, to keep the time in which someone else could change the order
    // short.
    if (this.draft().id && !(await this.isOrderUnchanged())) return;
    // An own-rate order has a date by now, as `canBook` rejects it otherwise. A live-rate order
    // expires seven days from now.
    this.utils.setOrderExpiry(this.customRate() ? this.ownExpiry() : addDays(now(), 7));
    const response = await this.utils.submit();
    if (!response) return;
    // The order exists at this point, so a client who has moved on gets a notice instead of being
    // pulled to the order's page.
    if (this.hasLeftPage())
      return this.toaster.success(
        `Your order ${response.order.reference} has been placed. You’ll find it in your history.`,
      );
    const { EXCHANGE_LATER_ORDER_PLACED, EXCHANGE_NOW_ORDER_PLACED } = GA_CATEGORY;
    this.analytics.trackEvent(
      this.customRate() ? EXCHANGE_LATER_ORDER_PLACED : EXCHANGE_NOW_ORDER_PLACED,
      GA_EVENTS.CLICK,
      this.session.firstTimeLogin ? GA_LABEL.NEW_USER : GA_LABEL.EXISTING_USER,
    );
    void this.router.navigate(['/platform/orders', response.order.id]);
  }

  /** The end of the chosen day, unless the order to change already expires on that day. */
  private ownExpiry(): Date {
    // If an own-rate order expires on 5 March at 14:00 and 5 March is still chosen, 14:00 is kept.
    // Choosing 6 March gives the last moment of that day. The expiry of a live-rate order is
    // ignored.
    const [{ isLiveRate, expiry }, day] = [this.openedOrder(), this.conversionDate()!];
    const current = readDate(expiry);
    return !isLiveRate && isSameDay(day, current) ? current : endOfDay(day);
  }

  private isDateValid(): boolean {
    // A missing date counts as 0, which is in 1970 and therefore too early. Live-rate orders need
    // no date.
    return !this.customRate() || (this.conversionDate() ?? 0) >= this.tomorrow;
  }

  /** Someone else may have changed the order in the meantime. */
  private async isOrderUnchanged(): Promise<boolean> {
    // The version the client has been looking at. It's read once, as `mergeIntoCurrent` may
    // replace `openedOrder` during the check.
    const shown = this.openedOrder();
    try {
      const id = await ensureUnchanged(shown.id!, {
        recordLabel: 'order',
        shown,
        // Converted by `draftOf` so that the current version can be compared field by field with
        // the shown one.
        read: async () => draftOf((await firstValueFrom(this.orders.getOrderByID(shown.id!))).order),
        dependsOn: (order) => [
          ...[order.status, order.archive, order.isLiveRate, order.currencyFrom, order.currencyTo],
          ...[order.amountFrom, order.rate, order.expiry],
        ],
        show: (current) => this.mergeIntoCurrent(current),
      });
      // Must happen before `onSubmit` goes on to `utils.submit`.
      this.utils.order.update((order) => ({ ...order, id }));
      return true;
    } catch (failure) {
      // A failed read ends here as well. Returning false stops `onSubmit`, so nothing is submitted
      // on an unverified order.
      this.toaster.warning(messageOf(failure));
      return false;
    }
  }

  /** Merges what was typed into the current order, or opens the order's page if it can no longer be changed. */
  private async mergeIntoCurrent(current?: OrderDraft): Promise<void> {
    // Three versions meet here: the one shown, the current one and the one typed.
    const shown = this.openedOrder();
    // An order that is gone, archived or in another status can't take the typed values, so the
    // form is left.
    if (!current || current.status !== shown.status || current.archive) {
      await this.router.navigate(['/platform/orders', shown.id]);
      return;
    }
    // Must run before `openedOrder` is replaced, because `typedOrder` takes untouched fields from
    // it. Otherwise, someone else's changes would look as if the client had typed them.
    const fillForm = this.prepareForm(mergeChanges(current, shown, this.typedOrder()));
    this.openedOrder.set(current);
    // The live rate depends on the currencies, so it's requested only after the form is filled.
    await this.conversion.awaitQuote(fillForm().then(() => this.utils.getLiveRate()));
  }

  /** The order as entered in the form. */
  private typedOrder(): OrderDraft {
    // Starts from the shown order, so fields that the form doesn't cover count as unchanged. With
    // a live rate, this includes the rate and expiry.
    const [shown, order, day] = [this.openedOrder(), this.utils.order(), this.conversionDate()];
    // The date field is compared by day. If the day is the same or missing, the original text is
    // kept, as a different time alone would look like a change.
    const isSameDate = !day || (shown.expiry && isSameDay(day, readDate(shown.expiry)));
    return {
      ...shown,
      isLiveRate: !this.customRate(),
      amountFrom: readTypedAmount(order.amountFrom),
      currencyFrom: this.utils.currencyFrom()?.currencyName,
      currencyTo: this.utils.currencyTo()?.currencyName,
      ...(this.customRate() && {
        rate: Number(order.rate),
        expiry: isSameDate ? shown.expiry : day.toISOString(),
      }),
    };
  }

  /** Returns a function that fills in the currencies and amounts, to call once the currencies are known. */
  private prepareForm(draft: OrderDraft): () => Promise<void> {
    // An empty draft has no `isLiveRate`, and the host's choice in `customRate` then stands.
    if (draft.isLiveRate !== undefined) this.customRate.set(!draft.isLiveRate);
    this.utils.customRate.set(this.customRate());
    if (draft.expiry && this.customRate()) this.conversionDate.set(readDate(draft.expiry));
    return () => this.fillForm(draft);
  }

  private async fillForm({ currencyFrom, currencyTo, amountFrom, rate }: OrderDraft): Promise<void> {
    // The URL has IDs such as `1`, drafts have codes such as `GBP`, and either finds the currency.
    const findCurrency = (idOrCode?: string) =>
      this.utils.currencies()?.find(({ id, currencyName }) => `${id}` === idOrCode || currencyName === idOrCode);
    // The currency to sell is only taken from the URL together with an amount.
    const amount = amountFrom ?? this.amountFrom();
    // The draft goes before the URL. A link with `currencyFrom=1` but no amount leaves the
    // currency to sell as it is.
    const from = findCurrency(currencyFrom ?? (amount ? this.currencyFrom() : undefined));
    const to = findCurrency(currencyTo ?? this.currencyTo());
    if (from) await this.utils.setCurrencyFrom(from, false);
    if (to) await this.utils.setCurrencyTo(to, false);
    // Skipped if the currency wasn't found, so that the amount isn't applied to a different one.
    if (amount && from) this.utils.setSellAmount(amount);
    if (this.customRate()) this.utils.setRate(rate);
  }
}

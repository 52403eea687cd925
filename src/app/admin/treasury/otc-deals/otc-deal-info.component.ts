/*
 * Shows one deal and runs the operator's actions on it: accepting for the client, settling either
 * side, recording profit and loss, cancelling and duplicating. Each action goes through `run`,
 * with a `recheck` that compares the shown deal with the stored one, and a way to find out whether
 * a request without a response worked. Results go through `showDeal`, which updates both this
 * panel and the list; duplicating adds a new deal to the list instead. Accepting and settling
 * leave the panel open for the next step, while the other actions close it on success.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, OnInit, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { BrioButtonComponent } from '@brio/button.component';
import { lazy } from '@brio/lazy';
import { BrioPanelComponent } from '@brio/panel.component';
import { PanelService } from '@brio/panel.service';
import { BrioTextareaComponent } from '@brio/textarea.component';
import { amountText, readTypedAmount } from '@app/core/format/amount';
import { FormatDatePipe } from '@app/core/format/format-date.pipe';
import { FormatTimePipe } from '@app/core/format/format-time.pipe';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { ConfirmationModalService } from '@app/core/panels/confirmation.modal.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import type { ConfirmationCode } from '@app/core/requests/requests.with.code';
import { connectionErrorOr, isForbidden, messageOf } from '@app/core/requests/failure';
import { matchesSent } from '@app/core/requests/find.created';
import type { Seen } from '@app/core/requests/seen';
import type { CompanySettings } from '@app/core/session/user.record';
import { rateFigure } from '@app/domain/currencies/rate.text';
import { CurrencySelectorComponent } from '@app/domain/currencies/v4/currency-selector.component';
import { breakString, dealExpired, dealRate, minutesLeft } from '@app/domain/marketplace/deal.text';
import { outcomeOf } from '@app/domain/history/outcome';
import { OtcService } from '@app/domain/marketplace/otc.service';
import type { OtcDeal } from '@app/domain/marketplace/otc.state';
import { OTCStoreUtility } from '@app/domain/marketplace/otc.store.utility';
import { AdminService } from '@app/domain/people/admin.service';
import { DetailRowsComponent } from '@app/domain/wallets/detail-rows.component';
import { type MoneyAction, moneyActions } from '@app/domain/wallets/money.action';
import { DealReader } from './deal.reader';
import {
  type Side,
  isAccepted,
  isCancellable,
  hasFallenThrough,
  awaitsSettlement,
  isPaid,
  isPnlMissing,
  settlementDateStatus,
  settlementDay,
} from './deal.rules';

type DealAction = MoneyAction<OtcDeal, Seen<OtcDeal['id']>>;

/**
 * Compared with the whole error message. With any other wording, the operator gets a plain error
 * instead of the panel for a forced debit.
 */
const NO_FUNDS = 'The target wallet did not have enough funds to debit, aborting inward attempt';
const FAILED = 'Error occurred';
const badges = { Paid: 'success', Due: 'info', 'Not Paid': 'warning' };
/**
 * The client pays what it sells and gets what it buys, so inward is the sell amount and outward
 * the buy amount.
 */
const amountOf = ({ sellAmount, buyAmount }: OtcDeal, side: Side) => {
  const { amount, currency } = side === 'inward' ? sellAmount : buyAmount;
  return amountText(amount, currency);
};

const rateOf = (deal: OtcDeal) =>
  `1 ${deal.sellAmount.currency} = ${rateFigure(dealRate(deal))} ${deal.buyAmount.currency}`;

/** A deal, with the actions that operators take until both sides are paid. */
@Component({
  selector: 'v-otc-deal-info',
  imports: [
    BrioButtonComponent,
    BrioPanelComponent,
    BrioTextareaComponent,
    CurrencySelectorComponent,
    DetailRowsComponent,
    FormatDatePipe,
  ],
  templateUrl: './otc-deal-info.component.html',
})
export class OtcDealInfoComponent implements OnInit {
  readonly otcDealData = input.required<OtcDeal>();

  private readonly panel = inject(DialogRef);
  private readonly panels = inject(PanelService);
  private readonly admin = inject(AdminService);
  private readonly deals = inject(OtcService);
  private readonly reader = inject(DealReader);
  private readonly slice = inject(OTCStoreUtility);
  private readonly confirmation = inject(ConfirmationModalService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  protected readonly canWrite = inject(AppDataService).checkIfPermissionExist(CorePermission.writeOtc);
  protected readonly money = moneyActions();
  /** The action whose button shows a spinner. */
  protected readonly runningAction = signal('');
  protected readonly isDone = signal(false);

  /**
   * Starts from the input and is replaced by `showDeal` after an action. A new input value resets
   * it.
   */
  protected readonly deal = linkedSignal(() => this.otcDealData());
  /** The client's settings, as set by operators. */
  private readonly settings = signal<CompanySettings | undefined>(undefined);
  /** Uses the currency that the client buys, until another one is selected. */
  protected readonly pnlBody = linkedSignal(() => {
    // Read from the input rather than `deal()`. Otherwise, each deal that `showDeal` sets would
    // clear the amounts being typed. Both amounts can share this object, as `changePnl` copies it
    // instead of changing it.
    const zero = { currency: this.otcDealData().buyAmount.currency, amount: 0 };
    return { tradeAmount: zero, marketAmount: zero, comments: '' };
  });

  /** Which amounts were entered. As they're recorded only once, 0 is accepted, but not an empty field. */
  protected readonly hasAmount = signal({ TRADE_AMOUNT: false, MARKET_AMOUNT: false });
  /**
   * Set by the first attempt to record, even one that stops because an amount is empty.
   */
  protected readonly isSubmitted = signal(false);

  protected readonly settlements = computed(() =>
    (['inward', 'outward'] as const).map((side) => {
      // An accepted deal can be settled on both sides. Once the status is `inwardSettlementDone`,
      // the inward side is "Paid" and only the outward side has `canSettle`.
      const deal = this.deal();
      const settlementTime = deal[`${side}SettlementTime`];
      const status = settlementDateStatus(settlementTime?.date, isPaid(deal, side));
      return {
        side,
        title: side === 'inward' ? 'Client pays' : 'Client is paid',
        amount: amountOf(deal, side),
        day: settlementDay(settlementTime?.date),
        hint: settlementTime?.hint,
        status,
        badge: `br-badge br-badge-${badges[status]}`,
        settleLabel: `${side === 'inward' ? 'Debit' : 'Pay out'} ${amountOf(deal, side)}`,
        canSettle: this.canWrite && awaitsSettlement(deal, side),
      };
    }),
  );
  /**
   * Inward comes first in the list, so an accepted deal gives `inward`, and one that the client
   * has paid gives `outward`. It's undefined when both sides are paid or the operator can't write.
   */
  protected readonly nextSide = computed(() => this.settlements().find(({ canSettle }) => canSettle)?.side);
  private readonly isAwaitingClient = computed(() => this.deal().status === 'awaitingClientResponse');
  /**
   * Stays false until `offlineAccept` has loaded the settings, and also if that fails. The
   * client's settings must allow it, and the offer must still be open.
   */
  protected readonly canAccept = computed(
    () =>
      this.canWrite && !!this.settings()?.otcOfflineAccept && this.isAwaitingClient() && minutesLeft(this.deal()) > 0,
  );
  protected readonly canCancel = computed(() => this.canWrite && isCancellable(this.deal()));
  protected readonly canRecord = computed(() => this.canWrite && isPnlMissing(this.deal()));
  protected readonly rows = computed(() => {
    const deal = this.deal();
    const { createdAt, lumraAccountId, comments } = deal;
    return [
      { key: 'Reference', value: deal.referenceId, isCopyable: true },
      { key: 'Rate', value: rateOf(deal) },
      { key: 'Offered', value: new FormatTimePipe().transform(createdAt, 'day') },
      ...(this.isAwaitingClient() ? [{ key: 'Expiry', value: dealExpired(deal) }] : []),
      ...(lumraAccountId ? [{ key: 'Lumra account', value: lumraAccountId }] : []),
      ...(comments ? [{ key: 'Comments', value: comments }] : []),
    ];
  });
  protected readonly pnlRows = computed(() => {
    // Without recorded figures, the three rows remain, with empty values.
    const { tradeAmount, marketAmount, comments = '' } = this.deal().pnl ?? {};
    return [
      { key: 'Trade amount', value: tradeAmount ? amountText(tradeAmount.amount, tradeAmount.currency) : '' },
      { key: 'Market amount', value: marketAmount ? amountText(marketAmount.amount, marketAmount.currency) : '' },
      { key: 'Comments', value: comments },
    ];
  });
  /**
   * Templates can only use members of the class, so the imported functions are made available
   * here.
   */
  protected readonly breakString = breakString;
  protected readonly outcomeOf = outcomeOf;
  protected readonly hasFallenThrough = hasFallenThrough;

  ngOnInit(): void {
    // Not called in the constructor, because a required input can't be read there yet. It isn't
    // awaited, so the deal appears before the settings arrive.
    void this.offlineAccept();
  }

  protected amountChange(kind: 'TRADE_AMOUNT' | 'MARKET_AMOUNT', text: string): void {
    // The text decides, not the number: "0" counts as entered, an empty field doesn't.
    this.hasAmount.update((hasAmount) => ({ ...hasAmount, [kind]: !!text }));
    this.changePnl(kind, { amount: readTypedAmount(text) ?? 0 });
  }

  protected currencySellected(kind: 'TRADE_AMOUNT' | 'MARKET_AMOUNT', currency: string): void {
    this.changePnl(kind, { currency });
  }

  protected async updatePnL(): Promise<void> {
    const { TRADE_AMOUNT, MARKET_AMOUNT } = this.hasAmount();
    this.isSubmitted.set(true);
    if (!TRADE_AMOUNT || !MARKET_AMOUNT) return;
    // Takes the figures once, so that those sent are also those that `resultIfDone` compares, even
    // if the fields change during the request.
    const [{ id }, pnl] = [this.deal(), this.pnlBody()];
    await this.runAndClose('pnl', {
      record: ['deal', id],
      check: () => this.recheck(),
      send: (seen) => firstValueFrom(this.deals.recordPnL(seen, pnl)),
      // Compares the figures, as a colleague may have recorded others.
      resultIfDone: () =>
        this.reader.readIf(this.deal(), (deal) => !!deal.isPnlRecorded && matchesSent(deal.pnl ?? {}, pnl)),
      message: 'PnL Recorded',
    });
  }

  protected async settle(side: Side): Promise<void> {
    // Stops before the question, so that nobody is asked for a code while another action is
    // running.
    if (this.money.busy()) return;
    const deal = this.deal();
    // Only the outward text uses `isUnpaid`. An accepted deal may be paid out before the client
    // has paid, so the operator is told about it first.
    const [client, isUnpaid] = [deal.companyName || 'The client', !isPaid(deal, 'inward')];
    const code = await this.confirmation.codeFor(
      side === 'inward'
        ? {
            text: 'debit this client',
            summary: `${client} pays ${amountOf(deal, 'inward')} for deal ${deal.referenceId}.`,
            confirmLabel: `Debit ${amountOf(deal, 'inward')}`,
          }
        : {
            text: 'pay out this deal',
            summary: `${client} gets ${amountOf(deal, 'outward')} for deal ${deal.referenceId}${
              isUnpaid ? `, but has not paid its ${amountOf(deal, 'inward')} yet` : ''
            }.`,
            confirmLabel: `Pay out ${amountOf(deal, 'outward')}`,
          },
    );
    // Without a code, nothing is sent.
    if (code === undefined) return;
    await (side === 'inward' ? this.markInwardSettlement(code) : this.markOutwardSettlement(code));
  }

  protected cancelOrder(): void {
    const deal = this.deal();
    this.confirmation.confirm({
      text: 'cancel this deal',
      summary: `${deal.companyName || 'The client'} will no longer get ${amountOf(deal, 'outward')} for ${amountOf(deal, 'inward')}.`,
      cancelLabel: 'Keep deal',
      callback: () =>
        this.runAndClose('cancel', {
          record: ['deal', deal.id],
          check: () => this.recheck(),
          send: (id) => this.deals.archiveOrder(id),
          // A cancelled deal is recognised by the status `expired`, so that is what to look for if
          // the response was lost.
          resultIfDone: () => this.reader.readIf(deal, ({ status }) => status === 'expired'),
          message: 'Order Cancelled',
        }),
    });
  }

  /** The client can accept the copy immediately, so the question states its terms, which are no longer current. */
  protected duplicateOrder(): void {
    // The question and the request use this same deal, even if `deal()` changes while the question
    // is open.
    const deal = this.deal();
    const client = deal.companyName || 'The client';
    this.confirmation.confirm({
      text: 'duplicate this deal',
      summary: [
        `${client} will be offered ${amountOf(deal, 'outward')} for ${amountOf(deal, 'inward')} again,`,
        `at the rate of ${new FormatDatePipe().transform(deal.createdAt)}: ${rateOf(deal)}.`,
      ].join(' '),
      confirmLabel: 'Offer it again',
      callback: () => this.offerAgain(deal),
    });
  }

  /**
   * Unlike the other actions, this one creates a deal whose ID isn't known beforehand. So it can't
   * look up one deal to learn whether it worked, and passes the client's deals and the terms of
   * the copy instead. The names are taken from the original deal for the new row in the list.
   */
  private async offerAgain(deal: OtcDeal): Promise<void> {
    const { id, companyId, companyName, companyReference, sellAmount, buyAmount, sellToBuyFxRate } = deal;
    try {
      const created = await this.run('duplicate', {
        actionKey: ['duplicate a deal', id],
        check: () => this.recheck(),
        send: () => this.deals.duplicateOrder(id),
        // Reads all deals of this client, not only those that the list has loaded.
        existing: () => this.reader.dealsOf(companyId),
        sent: { sellAmount, buyAmount, sellToBuyFxRate },
        identifyBy: 'id',
        message: 'Order Duplicated',
      });
      // Puts the copy at the top of the list, so that nobody offers it twice.
      this.slice.setOTCResponse({ ...created, companyName, companyReference });
      this.closeWith('Order Duplicated');
    } catch (failure) {
      this.toaster.error(messageOf(failure));
    }
  }

  protected async acceptDealOnClientBehalf(): Promise<void> {
    if (this.money.busy()) return;
    const deal = this.deal();
    const code = await this.confirmation.codeFor({
      text: 'accept this deal',
      summary: `${deal.companyName || 'The client'} pays ${amountOf(deal, 'inward')} and gets ${amountOf(deal, 'outward')}.`,
      confirmLabel: 'Accept for client',
    });
    if (code === undefined) return;
    // Both handlers are passed to one `then`, so the second reports only failures of the action,
    // not errors from `showDeal`. The panel stays open, as the accepted deal still has to be
    // settled.
    await this.run('accept', {
      record: ['deal', deal.id],
      check: () => this.recheck(),
      send: (id, sendMoneyRequest) => sendMoneyRequest(this.deals.respondToDeal(id, { accept: true }, code)),
      // Also true for deals that have been settled on one or both sides since, as they must have
      // been accepted first.
      resultIfDone: () => this.reader.readIf(deal, isAccepted),
      message: 'OTC deal is accepted',
    }).then(
      (updated) => this.showDeal(updated, 'OTC deal is accepted'),
      // A rejected confirmation code is reported as such.
      (failure) => this.toaster.error(isForbidden(failure) ? messageOf(failure) : connectionErrorOr(failure, FAILED)),
    );
  }

  protected showOTCLogs(): void {
    // The logs are loaded only when an operator opens them.
    const load = () => lazy(import('./otc-logs.component')).then((m) => m.OtcLogsComponent);
    this.panels.open(load, { inputs: { otcDealData: this.deal() } });
  }

  private async markInwardSettlement(code: ConfirmationCode): Promise<void> {
    const deal = this.deal();
    await this.run('inward', {
      record: ['deal', deal.id],
      check: () => this.recheck(),
      // The first attempt never forces the debit. If the wallet has too little money, the failure
      // handler below offers that as a separate step.
      send: (id, sendMoneyRequest) => sendMoneyRequest(this.deals.markInwardSettle(id, { forceDebit: false }, code)),
      resultIfDone: () => this.reader.readIf(deal, (current) => isPaid(current, 'inward')),
      message: 'Inward Settlement Complete',
    }).then(
      (updated) => this.showDeal(updated, 'Inward Settlement Complete'),
      (failure) => {
        // Passes the code on, so that the next panel can use it without asking again.
        if (messageOf(failure) === NO_FUNDS) this.showForceDeal(code);
        else this.toaster.error(messageOf(failure));
      },
    );
  }

  private async markOutwardSettlement(code: ConfirmationCode): Promise<void> {
    const deal = this.deal();
    await this.run('outward', {
      record: ['deal', deal.id],
      check: () => this.recheck(),
      send: (id, sendMoneyRequest) => sendMoneyRequest(this.deals.markOutwardSettle(id, deal, code)),
      // `settled` counts too, as the client may have paid in the meantime, which completes the
      // deal.
      resultIfDone: () => this.reader.readIf(deal, (current) => isPaid(current, 'outward')),
      message: 'Outward Settlement Complete',
    }).then(
      (updated) => this.showDeal(updated, 'Outward Settlement Complete'),
      (failure) => this.toaster.error(messageOf(failure)),
    );
  }

  /** The wallet doesn't have enough money, but operators may debit it anyway. */
  private showForceDeal(code: ConfirmationCode): void {
    const load = () => lazy(import('./otc-force-deal.component')).then((m) => m.OtcForceDealComponent);
    // The other panel reports the settled deal through its output. `showDeal` gets no message
    // here, so it shows no notice.
    this.panels.open(load, {
      inputs: { otcDealData: this.deal(), code },
      outputs: { settled: (deal) => this.showDeal(deal) },
    });
  }

  private async offlineAccept(): Promise<void> {
    try {
      const { policy } = await firstValueFrom(this.admin.getPoliciesByCompanyId(Number(this.deal().companyId)));
      // Without a policy, the settings stay undefined and `canAccept` stays false.
      this.settings.set(policy?.companySettings);
    } catch (failure) {
      this.toaster.error(connectionErrorOr(failure, FAILED));
    }
  }

  /** Runs an action, and closes the panel if it succeeds. */
  private async runAndClose(name: string, action: DealAction & { message: string }): Promise<void> {
    try {
      // The list is updated before the panel closes. No message is passed here, because
      // `closeWith` shows it, and it would otherwise appear twice.
      this.showDeal(await this.run(name, action));
      this.closeWith(action.message);
    } catch (failure) {
      // The panel stays open after a failure, so that the operator can try again.
      this.toaster.error(messageOf(failure));
    }
  }

  private recheck(): Promise<Seen<OtcDeal['id']>> {
    // Compares with the deal shown at the time of the call. If it has changed, the newer one is
    // shown, and the next attempt is compared with that.
    return this.reader.recheck(this.deal(), (current) => this.showDeal(current));
  }

  private async run(name: string, action: DealAction): Promise<OtcDeal> {
    this.runningAction.set(name);
    this.loader.setBusy();
    try {
      // The `await` matters: without it, `finally` would unset the busy state while the request is
      // still running. Failures go on to the caller, which reports them.
      return await this.money.run(action);
    } finally {
      this.loader.unsetBusy();
    }
  }

  /** Shows the returned deal here and in the list. */
  private showDeal(updated: OtcDeal, message?: string): void {
    // The names come from the deal already shown and replace those of the response, so the list
    // keeps them even if the response has none.
    const { companyName, companyReference } = this.deal();
    const deal = { ...updated, companyName, companyReference };
    this.deal.set(deal);
    this.slice.updateOTCResponse(deal.id, deal);
    // Given only by actions that leave the panel open.
    if (message) this.toaster.success(message);
  }

  private closeWith(message: string): void {
    this.isDone.set(true);
    this.panel.close();
    this.toaster.success(message);
  }

  private changePnl(kind: 'TRADE_AMOUNT' | 'MARKET_AMOUNT', changes: object): void {
    // Recorded figures are final, so later input is ignored.
    if (this.deal().isPnlRecorded) return;
    const name = kind === 'TRADE_AMOUNT' ? 'tradeAmount' : 'marketAmount';
    // Changes one property of one amount: selecting another currency keeps the number typed, and
    // typing a number keeps the currency.
    this.pnlBody.update((pnl) => ({ ...pnl, [name]: { ...pnl[name], ...changes } }));
  }
}

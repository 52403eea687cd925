/*
 * Shows one OTC deal in a panel and lets a permitted user accept or reject it while its rate still
 * holds. The deal input seeds the shown signal, and the status, rows and buttons are derived from
 * that signal, so putting a fresher copy into it updates them together. Both answers pass through
 * a confirmation dialog to respond, which checks that the deal is unchanged, sends the answer,
 * stores the returned deal in shown and emits answered. An accepted deal also gets two settlement
 * rows and a receipt, whose link and wallet names are read separately and appear when they arrive.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, DestroyRef, OnInit, computed, inject, input, linkedSignal, output, signal } from '@angular/core';
import { Store } from '@ngrx/store';

import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioButtonDirective } from '@brio/button.directive';
import { BrioConfirmationComponent } from '@brio/confirmation.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { PanelService } from '@brio/panel.service';
import { amountText } from '@app/core/format/amount';
import { FormatDatePipe } from '@app/core/format/format-date.pipe';
import { FormatTimePipe } from '@app/core/format/format-time.pipe';
import { dayOf } from '@app/core/format/read.date';
import { isSameId } from '@app/core/lists/by.id';
import { ToasterService } from '@app/core/notices/toaster.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { ConflictError, messageOf } from '@app/core/requests/failure';
import { type Seen, ensureUnchanged } from '@app/core/requests/seen';
import type { UserRecord } from '@app/core/session/user.record';
import { LOOKING_INTO_IT } from '@app/domain/marketplace/bid.actions';
import { rateFigure } from '@app/domain/currencies/rate.text';
import { OtcService } from '@app/domain/marketplace/otc.service';
import type { OtcAmount, OtcDeal, OtcDealStatus, SettlementTime } from '@app/domain/marketplace/otc.state';
import { getCurrencyData } from '@app/domain/currencies/currencies.selector';
import { companyPaymentObstacle } from '@app/domain/payments/company.switches';
import { MissingWalletComponent } from '@app/domain/wallets/missing-wallet.component';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { DetailRowsComponent } from '@app/domain/wallets/detail-rows.component';
import { moneyActions } from '@app/domain/wallets/money.action';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { findRow } from '@app/core/requests/responses';
import { breakString, dealExpired, dealRate } from '@app/domain/marketplace/deal.text';
import { outcomeOf } from '@app/domain/history/outcome';

/** The outcome of each status. Only accepted deals have a receipt. */
const outcomes = {
  awaitingClientResponse: 'not answered yet',
  clientAccepted: 'accepted',
  inwardSettlementDone: 'accepted',
  outwardSettlementDone: 'accepted',
  settled: 'accepted',
  clientRejected: 'rejected',
  expired: 'expired',
} satisfies Record<OtcDealStatus, string>;

/** The statuses in which the company has paid (`inward`), and in which it has been paid (`outward`). */
const paidStatuses: Record<'inward' | 'outward', OtcDealStatus[]> = {
  inward: ['inwardSettlementDone', 'settled'],
  outward: ['outwardSettlementDone', 'settled'],
};

/** Settlement dates are given as midnight UTC. */
const dayText = (date: string) => new FormatDatePipe().transform(dayOf(date));

/** One deal offered by the treasury desk, to accept or reject, and its receipt. */
@Component({
  selector: 'v-view-otc',
  imports: [
    BrioBannerComponent,
    BrioButtonComponent,
    BrioButtonDirective,
    BrioPanelComponent,
    DetailRowsComponent,
    MissingWalletComponent,
  ],
  template: `
    <br-panel heading="Deal" [busy]="money.busy()">
      <span panelStatus [class]="'br-badge capitalize br-badge-' + outcomeOf(shown()).kind">{{
        breakString(shown().status)
      }}</span>
      <app-detail-rows [rows]="rows()" />
      @if (needsWallet() && boughtCurrency(); as currency) {
        <app-missing-wallet [currency]="currency" />
      }
      @if (isOpen()) {
        @if (canAnswer() && paymentObstacle(); as text) {
          <br-banner kind="warning" [text]="text" />
        }
        <br-banner kind="warning" [text]="dealExpired(shown()) + '. The rate is fixed until then.'" />
        @if (!canAnswer()) {
          <p class="text-ink-soft">Colleagues who may exchange money can accept or reject it.</p>
        }
      } @else if (isExpired()) {
        <br-banner text="This offer has expired. Its rate is no longer valid." />
      }
      @if (hasReceipt()) {
        <div class="flex flex-wrap gap-3">
          @if (dealRecipietLink(); as link) {
            <a brButton variant="secondary" target="_blank" rel="noopener" [href]="link">Download receipt</a>
          }
          <br-button
            variant="secondary"
            icon="mail"
            label="Email trade confirmation"
            [busy]="sending.busy()"
            (onClick)="emailTradeConfirmation()"
          />
        </div>
      }
      <ng-container panelFooter>
        @if (canAnswer()) {
          <br-button
            variant="quiet-danger"
            class="mr-auto"
            label="Reject deal"
            [disabled]="money.busy()"
            (onClick)="reject()"
          />
          <br-button label="Accept deal" [busy]="money.busy()" [disabled]="!!paymentObstacle()" (onClick)="accept()" />
        }
      </ng-container>
    </br-panel>
  `,
})
export class ViewOtcComponent implements OnInit {
  readonly deal = input.required<OtcDeal>();
  readonly user = input.required<UserRecord | null>();
  /** Emitted when the list behind the panel is out of date. */
  readonly answered = output<void>();

  private readonly panel = inject(DialogRef);
  private readonly panels = inject(PanelService);
  private readonly deals = inject(OtcService);
  private readonly toaster = inject(ToasterService);
  private readonly wallets = inject(WalletService);
  private readonly destroyRef = inject(DestroyRef);
  /**
   * Read once when the panel is created and not a signal, so canAnswer recomputes only through
   * isOpen.
   */
  private readonly canWrite = inject(AppDataService).checkIfPermissionExist(CorePermission.writeExchangeNowMenu);
  protected readonly paymentObstacle = companyPaymentObstacle('byDeal', 'Deals');
  protected readonly money = moneyActions();
  protected readonly sending = oneAtATime();

  /**
   * A writable copy of the input. respond overwrites it with what the back end returns, and a new
   * value of the deal input resets it.
   */
  protected readonly shown = linkedSignal(() => this.deal());
  /**
   * An empty link hides the download button. Both getReceiptDeal and emailTradeConfirmation fill
   * it in.
   */
  protected readonly dealRecipietLink = signal('');
  /**
   * Goes by the outcome, so a deal keeps its receipt through all settlement stages, from
   * clientAccepted to settled.
   */
  protected readonly hasReceipt = computed(() => outcomes[this.shown().status] === 'accepted');
  /**
   * Expiry is recognised by the exact text that dealExpired returns. If that wording changes, this
   * comparison has to change with it, or expired deals would still count as open.
   */
  protected readonly isExpired = computed(() => dealExpired(this.shown()) === 'Expired');
  /**
   * An offer can run out while its status is still awaitingClientResponse, so the status alone
   * doesn't tell whether it can be answered.
   */
  protected readonly isOpen = computed(() => this.shown().status === 'awaitingClientResponse' && !this.isExpired());
  protected readonly canAnswer = computed(() => this.canWrite && this.isOpen());
  /** Whether the bought currency is still to arrive and needs a wallet, even after the deal is accepted. */
  protected readonly needsWallet = computed(
    () => this.canAnswer() || (this.hasReceipt() && !paidStatuses.outward.includes(this.shown().status)),
  );
  private readonly currencies = inject(Store).selectSignal(getCurrencyData);
  /**
   * Undefined while the currency isn't in the store. The template then leaves out the wallet
   * notice, even if needsWallet is true.
   */
  protected readonly boughtCurrency = computed(() =>
    this.currencies().find(({ currencyName }) => currencyName === this.shown().buyAmount.currency),
  );
  /**
   * Templates reach only members of the class, so the imported functions are repeated as fields.
   */
  protected readonly breakString = breakString;
  protected readonly dealExpired = dealExpired;
  protected readonly outcomeOf = outcomeOf;

  /**
   * The settlement rows come last, and only for accepted deals. That field is declared further
   * down, which works because a computed runs when it's first read, after all fields have been
   * initialised.
   */
  protected readonly rows = computed(() => {
    const { referenceId, sellAmount, buyAmount, createdAt } = this.shown();
    return [
      { key: 'Reference', value: referenceId },
      { key: 'You sell', value: amountText(sellAmount.amount, sellAmount.currency) },
      { key: 'You get', value: amountText(buyAmount.amount, buyAmount.currency) },
      { key: 'Rate', value: `1 ${sellAmount.currency} = ${rateFigure(dealRate(this.shown()))} ${buyAmount.currency}` },
      { key: 'Offered', value: new FormatTimePipe().transform(createdAt, 'day') },
      ...this.settlement(),
    ];
  });
  /** For accepted deals: which wallets pay and receive the money, and when. */
  private readonly settlement = computed(() => {
    const { status, inwardSettlementTime, outwardSettlementTime, sellAmount, buyAmount } = this.shown();
    // Unanswered, rejected and expired deals get no settlement rows, so their list ends with the
    // day of the offer.
    if (outcomes[status] !== 'accepted') return [];
    const dayOrDash = (date?: string) => (date ? dayText(date) : '-');
    // Until readWallets has found a name, or if the wallet has none, the text is for example "your
    // EUR wallet". Reading the signal here makes the rows update when a name arrives.
    const walletNameOf = (code: string) => this.walletNames()[code] ?? `your ${code} wallet`;
    // The two sides settle independently. With outwardSettlementDone, isPaid is false and
    // isPaidOut is true, so the first row still gives a day and a wallet while the second says
    // "Paid". With settled both are true, with clientAccepted neither.
    const [isPaid, isPaidOut] = [paidStatuses.inward, paidStatuses.outward].map((statuses) =>
      statuses.includes(status),
    );
    return [
      {
        key: 'You pay',
        value: isPaid
          ? 'Paid'
          : `On ${dayOrDash(inwardSettlementTime?.date)}, out of ${walletNameOf(sellAmount.currency)}`,
      },
      {
        key: 'You are paid',
        value: isPaidOut
          ? 'Paid'
          : `On ${dayOrDash(outwardSettlementTime?.date)}, into ${walletNameOf(buyAmount.currency)}`,
      },
    ];
  });
  /** By currency, for wallets that have a name. */
  private readonly walletNames = signal<Record<string, string>>({});

  /**
   * The inputs can't be read before this hook. Neither read is awaited, so the panel shows the
   * deal at once and adds names and link later.
   */
  ngOnInit(): void {
    void this.readWallets();
    // Covers deals that were accepted before the panel was opened. For one accepted here, respond
    // asks for the receipt itself.
    if (this.hasReceipt()) void this.getReceiptDeal();
  }

  /** Accepting commits the company to both amounts, so the question states them with their dates. */
  protected accept(): void {
    const { sellAmount, buyAmount, inwardSettlementTime, outwardSettlementTime } = this.shown();
    // Leaves out the day if the deal has no settlement date for that side, so the question then
    // states only the amount.
    const sideText = ({ amount, currency }: OtcAmount, time?: SettlementTime) =>
      `${amountText(amount, currency)}${time?.date ? ` on ${dayText(time.date)}` : ''}`;
    const [sold, bought] = [sideText(sellAmount, inwardSettlementTime), sideText(buyAmount, outwardSettlementTime)];
    this.panels.openDialog(async () => BrioConfirmationComponent, {
      inputs: {
        heading: 'Accept this deal?',
        text: `You pay ${sold}, and get ${bought}. It is binding as soon as you accept it.`,
        confirmLabel: 'Accept deal',
        cancelLabel: 'Not yet',
        action: () => this.respond(true),
      },
    });
  }

  /**
   * Stays possible when paymentObstacle blocks accepting, as the template disables this button
   * only while a money request is busy. The question quotes the rate that would be lost, without
   * settlement dates.
   */
  protected reject(): void {
    const { sellAmount, buyAmount } = this.shown();
    const [sold, bought] = [sellAmount, buyAmount].map(({ amount, currency }) => amountText(amount, currency));
    const rate = rateFigure(dealRate(this.shown()));
    this.panels.openDialog(async () => BrioConfirmationComponent, {
      inputs: {
        heading: 'Reject this deal?',
        text: `You get ${bought} for ${sold}, at ${rate}. Once you reject it, this rate is gone.`,
        confirmLabel: 'Reject deal',
        cancelLabel: 'Keep deal',
        danger: true,
        action: () => this.respond(false),
      },
    });
  }

  /** A colleague may have answered in the meantime; the actual outcome is then shown. Returns whether the question can close. */
  protected async respond(accept: boolean): Promise<boolean> {
    // Taken once, so that the check compares against the deal as it was when the user confirmed,
    // even if shown is replaced during the request.
    const shown = this.shown();
    const { id, referenceId, companyId } = shown;
    // Narrows the list by company and reference, then picks the row by its ID. Both the check
    // before sending and the lookup in resultIfDone use it.
    const read = () =>
      findRow(
        (_, rowRange) => this.deals.getClientOtcDeals({ ...rowRange, companyId, referenceId }),
        (deal) => isSameId(deal.id, id),
      );
    try {
      const response = await this.money.run<OtcDeal, Seen<OtcDeal['id']>>({
        record: ['deal', id],
        check: () =>
          ensureUnchanged(id, {
            recordLabel: 'deal',
            shown,
            read,
            // These values decide whether it's still the same offer: a colleague's answer shows in
            // the status, and changed terms show in the amounts.
            dependsOn: ({ status, sellAmount, buyAmount }) => [status, sellAmount, buyAmount],
            show: (current) => {
              // If the deal can't be found any more, the panel keeps the copy it has, but the list
              // behind it is still told to refresh.
              if (current) this.shown.set(current);
              // The request can outlast the panel, and Angular throws an error when an output of a
              // destroyed component emits.
              if (!this.destroyRef.destroyed) this.answered.emit();
            },
          }),
        // The answer is sent with the value that came out of the check, not with the plain ID.
        send: (seen, sendMoneyRequest) => sendMoneyRequest(this.deals.respondToDeal(seen, { accept })),
        // Undefined means that no answer is known, which covers a deal still waiting as well as
        // one that isn't found. An expired deal is returned, because its status has moved on.
        resultIfDone: async () => {
          const current = await read();
          // Any answer counts as done, and its actual outcome is shown.
          return current?.status === 'awaitingClientResponse' ? undefined : current;
        },
      });
      // The returned deal, not the requested answer, decides what is shown and done from here on.
      this.shown.set(response);
      if (!this.destroyRef.destroyed) this.answered.emit();
      const outcome = outcomes[response.status];
      // Success is reported only if the outcome is what the user asked for. Accepting a deal that
      // comes back as clientRejected gives the warning "OTC deal is rejected".
      if (outcome === (accept ? 'accepted' : 'rejected')) this.toaster.success(`OTC deal is ${outcome}`);
      else this.toaster.warning(`OTC deal is ${outcome}`);
      // An accepted deal stays open to show its receipt, even if the user meant to reject it.
      // Otherwise a rejection closes the panel, while a failed attempt to accept leaves it open
      // with the actual status.
      if (outcome === 'accepted') void this.getReceiptDeal();
      else if (!accept) this.panel.close();
      return true;
    } catch (failure) {
      this.toaster.error(messageOf(failure, LOOKING_INTO_IT));
      // After a conflict the question closes, since it no longer fits the deal. Other failures
      // return false and keep it open, so the user can try again.
      return failure instanceof ConflictError;
    }
  }

  protected emailTradeConfirmation(): Promise<void> {
    // Has its own busy state, apart from money, so sending an email doesn't put the whole panel
    // into its busy state.
    return this.sending.run(async () => {
      const email = this.user()?.profile?.email ?? '';
      try {
        // The call that sends the email also returns the link, so the download button can appear
        // here even if getReceiptDeal got none.
        this.dealRecipietLink.set((await this.deals.dealReceipt(this.shown().id, { email })).link);
        this.toaster.success(`Trade confirmation email has been sent to ${email}`);
      } catch (failure) {
        this.toaster.error(messageOf(failure, LOOKING_INTO_IT));
      }
    });
  }

  /** Reads the names of the wallets that the deal is paid from and into. */
  private async readWallets(): Promise<void> {
    // Comes first because the loop needs the currency IDs from the store. If it fails, the loop
    // goes on with whatever the store already holds.
    await this.wallets.getCurrencies().catch(() => undefined);
    const { sellAmount, buyAmount } = this.shown();
    for (const code of [sellAmount.currency, buyAmount.currency]) {
      const currency = this.currencies().find(({ currencyName }) => currencyName === code);
      // A failed read only costs this wallet its name. The loop continues, and the row keeps its
      // fallback text.
      const wallet = currency && (await this.wallets.getWalletDetailsWithBalance(currency.id).catch(() => undefined));
      const name = wallet?.customReferenceLabel;
      // Makes a new object so that the signal notifies its readers, and keeps the name found
      // earlier. A wallet labelled Main in EUR is shown as "Main, EUR".
      if (name) this.walletNames.update((names) => ({ ...names, [code]: `${name}, ${code}` }));
    }
  }

  /** Without a link, the receipt can still be emailed. */
  private async getReceiptDeal(): Promise<void> {
    // Without an email address in the request, this only asks for the link. A failure is not
    // reported to the user.
    const receipt = await this.deals.dealReceipt(this.shown().id, {}).catch(() => undefined);
    this.dealRecipietLink.set(receipt?.link ?? '');
  }
}

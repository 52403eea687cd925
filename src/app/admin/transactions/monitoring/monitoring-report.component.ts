/*
 * Shows a monitored transaction, which carries either an order or a request, as amounts, a sender
 * and a recipient above the monitoring's report. Both kinds are reduced to the same shapes, so the
 * template needs no branch for them. For an order, the payments are loaded separately, and the
 * sender is filled in from them once they arrive.
 */
import { Component, computed, inject, input, output } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { of } from 'rxjs';

import { TMReportComponent } from '@app/admin/payments/tmreport.component';
import { moneyText } from '@app/core/format/amount';
import { accountNumberText } from '@app/core/format/bank.text';
import { recipientAccountOf } from '@app/domain/orders/order';
import { fxAmount } from '@app/domain/orders/order.amounts';
import { OrderService } from '@app/domain/orders/order.service';
import type { MonitoredTransaction } from '@app/domain/people/operator.records';
import { AccountUtils } from '@app/domain/recipients/account.utils';
import type { Recipient } from '@app/domain/wallets/recipient';
import type { TransferWallet } from '@app/domain/wallets/transfer.request';
import { BrioAmountComponent } from '@brio/amount.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioPanelComponent } from '@brio/panel.component';

/**
 * Loose on purpose, as the sides below are built from accounts that may be missing or incomplete.
 */
type Account = Partial<Recipient> | null | undefined;

interface Side {
  /**
   * Also the key by which the template tracks a side, so the two sides of a transaction need
   * different headings.
   */
  heading: string;
  /** The name, then where the account is held. */
  lines: string[];
}

/**
 * A given name takes precedence over the account's title, and an empty one counts as none. Empty
 * lines are dropped, so without a name or title the bank's name moves up to first place, which the
 * template shows in bold.
 */
const sideOf = (heading: string, account: Account, name = ''): Side => {
  const title = name || AccountUtils.getTitle(account as Recipient);
  return {
    heading,
    lines: [title, account?.bankName, accountNumberText(account?.accountNumber)].filter(
      (text): text is string => !!text,
    ),
  };
};
/**
 * The owner defaults to the wallet's own user if the argument is omitted or `undefined`. An empty
 * label gives way to the currency, so a GBP wallet without a label reads "GBP" under the company's
 * name.
 */
const walletSide = (heading: string, wallet?: TransferWallet, owner = wallet?.userRecord): Side => ({
  heading,
  lines: [owner?.company?.companyName, wallet?.customReferenceLabel || wallet?.currency?.currencyName].filter(
    (text): text is string => !!text,
  ),
});

/** A transaction that the monitoring has not accepted: first the money, its sender and its recipient, then the reason. */
@Component({
  selector: 'app-monitoring-report',
  imports: [BrioAmountComponent, BrioButtonComponent, BrioPanelComponent, TMReportComponent],
  template: `
    @let shown = transaction();
    <br-panel [heading]="(shown.order ?? shown.request)?.userRecord?.company?.companyName || shown.reference">
      <span panelStatus class="text-ink-soft">{{ kind() }} {{ shown.reference }}</span>
      <div class="grid grid-cols-2 gap-x-8 gap-y-5">
        @for (amount of amounts(); track amount.heading) {
          <dl class="min-w-0" [class.col-span-2]="amounts().length === 1">
            <dt class="text-ink-soft">{{ amount.heading }}</dt>
            <dd class="mt-1"><br-amount size="lg" [text]="moneyText('', amount.sum)" [code]="amount.code" /></dd>
          </dl>
        }
        @for (side of sides(); track side.heading) {
          <dl class="min-w-0">
            <dt class="text-ink-soft">{{ side.heading }}</dt>
            <dd class="mt-1">
              @for (line of side.lines; track $index) {
                <span class="block truncate" [class]="$first ? 'text-base font-bold' : 'text-ink-soft'">{{
                  line
                }}</span>
              } @empty {
                <span class="text-ink-soft">Not known</span>
              }
            </dd>
          </dl>
        }
      </div>
      <app-tmreport asSection [data]="report()" />
      @if (isOpen()) {
        <br-button panelFooter [label]="'Open ' + kind().toLowerCase()" (onClick)="onOpen.emit()" />
      }
    </br-panel>
  `,
})
export class MonitoringReportComponent {
  readonly transaction = input.required<MonitoredTransaction>();
  /** "Order" or "Request". */
  readonly kind = input.required<string>();
  /** Whether the client still has an account, so that there is something to act on. */
  readonly isOpen = input(true);
  readonly onOpen = output();

  private readonly orders = inject(OrderService);
  protected readonly moneyText = moneyText;

  protected readonly report = computed(() => {
    // `checkedAt` is kept on the transaction, beside the report, but the report component takes
    // both in one object.
    const { report, checkedAt } = this.transaction();
    return { ...report, checkedAt };
  });
  /**
   * A request has one amount, which the template stretches over both columns; an order has two,
   * side by side.
   */
  protected readonly amounts = computed(() => {
    const { order, request } = this.transaction();
    if (!order) return [{ heading: 'Amount', sum: request?.amount, code: request?.currency?.currencyName }];
    return [
      { heading: 'Sells', sum: fxAmount(order), code: order.currencyFrom.currencyName },
      { heading: 'Buys', sum: order.amountTo, code: order.currencyTo.currencyName },
    ];
  });

  /** An order's payments show which bank the money came from. */
  private readonly payments = rxResource({
    // A request has no order id, so this is `undefined`, the resource stays idle and no payments
    // are requested.
    params: () => this.transaction().order?.id,
    stream: ({ params }) => (params ? this.orders.getTransactions(params) : of(undefined)),
  });
  /** A sender outside the platform is shown by the name that their bank reports, or by the bank, never by the client's name. */
  protected readonly sides = computed((): Side[] => {
    const { order, request } = this.transaction();
    if (order) {
      // Reading the value of a failed resource throws, hence `hasValue` first. Until the payments
      // are there, the sender is built without an account; the recipient doesn't depend on them.
      const payIn = this.payments.hasValue()
        ? this.payments.value()?.transactions.find(({ mode }) => mode === 'user_to_escrow')
        : undefined;
      // Money from the client's own wallet needs no bank details, so a fixed line replaces the
      // account.
      const sender = payIn?.isInitiatedFromWallet ? { heading: 'Sender', lines: ['The client’s wallet'] } : undefined;
      const recipient = order.deliverToWallet ? { heading: 'Recipient', lines: ['The client’s wallet'] } : undefined;
      return [
        sender ?? sideOf('Sender', payIn?.accountFrom as Account),
        recipient ?? sideOf('Recipient', recipientAccountOf(order)),
      ];
    }
    // Without an order there must be a request, or this destructuring throws.
    const {
      type,
      wallet,
      toWallet,
      userRecord,
      account,
      accountFrom,
      transactionSettlementResponse,
      cardTopUpRequest,
    } = request!;
    // The sender is named after the request's user here, not after the user on the wallet.
    if (type === 'wallet_to_account') return [walletSide('Sender', wallet, userRecord), sideOf('Recipient', account)];
    // No owner is passed, so each wallet is shown under its own user: the two may belong to
    // different companies.
    if (type === 'wallet_to_wallet') return [walletSide('Sender', wallet), walletSide('Recipient', toWallet)];
    // The name reported with the settlement comes first, then the card holder of a top-up. If
    // neither is there, `sideOf` falls back to the title of the sending account.
    const name = transactionSettlementResponse?.ultimateDebitorName ?? cardTopUpRequest?.cardHolder;
    // The remaining types are treated as money coming in from outside to the client's wallet.
    return [sideOf('Sender', accountFrom, name), walletSide('Recipient', wallet, userRecord)];
  });
}

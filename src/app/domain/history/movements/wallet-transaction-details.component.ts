/*
 * Shows one wallet movement in a side panel: its amount and state on top, general rows below, then
 * a section for each part of the counterparty that has something to show. Everything derives from
 * the `transaction` input through computed signals, so a new movement refreshes the whole panel.
 * Rows are first listed with possibly empty values; `rowsOf` drops the empty ones, and `sections`
 * then drops the headings left without rows. A movement paid by card also gets a button that opens
 * its receipt.
 */
import { Component, computed, inject, input } from '@angular/core';
import { Store } from '@ngrx/store';

import { bankCodeName } from '@app/core/format/bank.text';
import { moneyText } from '@app/core/format/amount';
import { FormatTimePipe } from '@app/core/format/format-time.pipe';
import { getCompanyName } from '@app/core/session/session.selector';
import { CardNetworkPipe } from '@app/domain/cards/card-network.pipe';
import { fxAmount } from '@app/domain/orders/order.amounts';
import { receipts } from '@app/domain/payments/receipts';
import { AccountUtils } from '@app/domain/recipients/account.utils';
import { DetailRow, DetailRowsComponent } from '@app/domain/wallets/detail-rows.component';
import { BrioAmountComponent } from '@brio/amount.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { outcomeOf } from '../outcome';
import { currencyOf, dealOf, directionOf, nameOf, partyOf, referenceOf, shownPurposeOf } from './movement.rules';
import type { CounterParty, WalletMovement } from './wallet.movement';

/** The details of one wallet movement: the other party, and how the money moved. */
@Component({
  selector: 'app-wallet-transaction-details-options',
  imports: [BrioAmountComponent, BrioButtonComponent, BrioPanelComponent, DetailRowsComponent],
  template: `
    <br-panel heading="Transaction details">
      @let movement = transaction();
      @let outcome = outcomeOf(movement);
      <span panelStatus class="br-badge" [class]="'br-badge-' + outcome.kind">{{ outcome.label }}</span>
      <div>
        <br-amount
          size="headline"
          [text]="moneyText('', movement.amount)"
          [code]="currencyOf(movement)"
          [direction]="directionOf(movement)"
          [struckThrough]="outcome.isStruckThrough"
        />
        <p class="mt-1 text-ink-soft">{{ partyOf(movement, companyName()) || nameOf(movement).title }}</p>
      </div>
      <app-detail-rows [rows]="rows()" />
      @for (section of sections(); track section.heading) {
        <section>
          <h3 class="mb-1 font-bold">{{ section.heading }}</h3>
          <app-detail-rows [rows]="section.rows" />
        </section>
      }
      @if (card(); as card) {
        <br-button
          panelFooter
          variant="secondary"
          icon="download"
          label="Download receipt"
          [busy]="receipts.busy()"
          (onClick)="receipts.open(card.requestId)"
        />
      }
    </br-panel>
  `,
})
export class WalletTransactionDetailsComponent {
  readonly transaction = input.required<WalletMovement>();

  /**
   * The button reads `busy` from the same object on which it calls `open`, so it reflects the
   * receipt that this panel requested.
   */
  protected readonly receipts = receipts();
  protected readonly moneyText = moneyText;
  protected readonly currencyOf = currencyOf;
  protected readonly directionOf = directionOf;
  /**
   * Passed to `partyOf` so that a transfer between the client's own wallets doesn't name the
   * client as the other party. The line under the amount then falls back to the movement's title.
   */
  protected readonly companyName = inject(Store).selectSignal(getCompanyName);
  protected readonly partyOf = partyOf;
  protected readonly nameOf = nameOf;
  protected readonly outcomeOf = outcomeOf;

  /**
   * Also decides whether the receipt button appears, since the receipt is opened by the card's
   * `requestId`.
   */
  protected readonly card = computed(() => this.transaction().counterParty?.cardDetail);
  /**
   * `dealOf` goes first because `referenceOf` is empty for `escrow_to_user`. If both are empty, as
   * for the proceeds of an order, the row disappears.
   */
  protected readonly rows = computed(() => {
    const movement = this.transaction();
    return rowsOf([
      ['Purpose', shownPurposeOf(movement)],
      ['Reference', dealOf(movement) || referenceOf(movement)],
      ['Date', new FormatTimePipe().transform(movement.createdAt, 'day')],
      ['Wallet', movement.wallet?.customReferenceLabel],
    ]);
  });
  /**
   * A movement without a counterparty is treated as an empty one. The template tracks sections by
   * their heading, so headings must stay unique.
   */
  protected readonly sections = computed(() =>
    sectionsOf(this.transaction().counterParty ?? {}).filter(({ rows }) => rows.length),
  );
}

/** The masked card number. Both fields start with the card's first digits. */
export function cardNumber({ bin = '', hashedCardNumber = '' }: NonNullable<CounterParty['cardDetail']>): string {
  // For "411111" and "411111******1111" this gives "4111-" + "11" + "*****1111". Cutting seven
  // characters removes the six digits that `bin` already supplies and one asterisk, so the dash
  // doesn't lengthen the result. This relies on a six-digit `bin`.
  return `${bin.slice(0, 4)}-${bin.slice(4)}${hashedCardNumber.slice(7)}`;
}

/**
 * Builds all five sections in display order, whichever details exist. Callers have to filter out
 * the empty ones.
 */
function sectionsOf(counterParty: CounterParty): { heading: string; rows: DetailRow[] }[] {
  const { settlementDetail, cardDetail, accountDetail, orderDetail, paymentLinkDetail } = counterParty;
  // The account helpers below receive an object even if the detail is null or missing.
  const account = accountDetail ?? {};
  // A missing amount or the number 0 gives an empty text, not a lone currency code, so that
  // `rowsOf` leaves the row out.
  const amountOrEmpty = (amount?: number | string, code?: string) =>
    amount ? moneyText('', amount) + ` ${code ?? ''}` : '';
  // The card section tests `cardDetail` first, because `cardNumber` destructures its argument and
  // would throw on null. For the same reason `fxAmount` is called only if there is an order.
  return [
    {
      heading: 'Settlement',
      rows: rowsOf([
        ['Paid by', settlementDetail?.ultimateDebitorName],
        ['IBAN', settlementDetail?.ultimateDebitorIban],
        ['Reference', settlementDetail?.reference],
      ]),
    },
    {
      heading: 'Card',
      rows: cardDetail
        ? rowsOf([
            ['Network', new CardNetworkPipe().transform(cardDetail.bin)],
            ['Number', cardNumber(cardDetail)],
          ])
        : [],
    },
    {
      heading: 'Bank account',
      rows: rowsOf([
        ['Name', AccountUtils.getTitle(account)],
        ['Bank', account.bankName],
        ['Account number', account.accountNumber],
        [bankCodeName(account), account.nationalId],
        ['Country', account.country],
      ]),
    },
    {
      heading: 'Order',
      rows: rowsOf([
        ['Reference', orderDetail?.reference],
        ['From', orderDetail && amountOrEmpty(fxAmount(orderDetail), orderDetail.currencyFrom?.currencyName)],
        ['To', amountOrEmpty(orderDetail?.amountTo, orderDetail?.currencyTo?.currencyName)],
      ]),
    },
    {
      heading: 'Payment link',
      rows: rowsOf([
        ['Reference', paymentLinkDetail?.reference],
        ['Customer', paymentLinkDetail?.customerName],
        ['Email address', paymentLinkDetail?.customerEmail],
      ]),
    },
  ];
}

/**
 * Keeps the given order and drops null, undefined and empty values. With an undefined "IBAN" and a
 * "Reference" of "R-1", one row is left. `flatMap` filters and maps in one step, which also
 * narrows the value to a string.
 */
function rowsOf(details: [key: string, value?: string | null][]): DetailRow[] {
  return details.flatMap(([key, value]) => (value ? [{ key, value }] : []));
}

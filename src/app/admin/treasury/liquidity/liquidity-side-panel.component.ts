/*
 * Shows one top-up as a list of labelled rows, recalculated whenever its input changes. The
 * amounts, rates and profit are formatted from the record alone, with no request of its own.
 * Currencies are optional in the record, so each row must also work without them.
 */
import { Component, computed, input } from '@angular/core';

import { BrioPanelComponent } from '@brio/panel.component';
import { amountText, subtract } from '@app/core/format/amount';
import { FormatTimePipe } from '@app/core/format/format-time.pipe';
import { rateFigure, rateText } from '@app/domain/currencies/rate.text';
import { quotedPair, topUpProfit } from '@app/domain/orders/order.utils';
import { DetailRowsComponent } from '@app/domain/wallets/detail-rows.component';
import type { LiquidityTopUpRecord } from '@app/admin/treasury/liquidity.service';

/** The details of one top-up. */
@Component({
  selector: 'app-liquidity-side-panel',
  imports: [BrioPanelComponent, DetailRowsComponent],
  template: `
    <br-panel [heading]="topUp().provider?.providerName || 'Top-up'">
      <app-detail-rows [rows]="rows()" />
    </br-panel>
  `,
})
export class LiquiditySidePanelComponent {
  readonly topUp = input.required<LiquidityTopUpRecord>();

  protected readonly rows = computed(() => {
    const topUp = this.topUp();
    const { currencyFrom, currencyTo } = topUp;
    // Only the amount paid is in the first currency. The amount received, the profit and what is
    // used or left are all in the second.
    const [from, to] = [currencyFrom?.currencyName, currencyTo?.currencyName];
    // A rate gets its direction from the quoted pair, which needs both currencies. If either is
    // missing, the bare figure is shown.
    const rate = (figure: number) =>
      currencyFrom && currencyTo ? rateText(figure, quotedPair({ currencyFrom, currencyTo })) : rateFigure(figure);
    // The used part isn't stored but derived: 1,000 received with 400 remaining gives 600 used by
    // orders.
    return [
      { key: 'Deal code', value: topUp.reference, isCopyable: true },
      { key: 'Trade reference', value: topUp.tradeReference, isCopyable: true },
      { key: 'Bought', value: new FormatTimePipe().transform(topUp.createdAt, 'day') },
      { key: 'Paid', value: amountText(topUp.topUpAmountFrom, from) },
      { key: 'Received', value: amountText(topUp.topUpAmount, to) },
      { key: 'Deal rate', value: rate(topUp.dealRate) },
      { key: 'Sell rate', value: rate(topUp.sellRate) },
      { key: 'PnL', value: amountText(topUpProfit(topUp), to) },
      { key: 'Allocation', value: topUp.allocation },
      { key: 'Used by orders', value: amountText(subtract(topUp.topUpAmount, topUp.remainingAmount), to) },
      { key: 'Left', value: amountText(topUp.remainingAmount, to) },
    ];
  });
}

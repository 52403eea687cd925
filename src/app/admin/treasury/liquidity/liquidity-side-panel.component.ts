import { Component, computed, input } from '@angular/core';

import { BrioPanelComponent } from '@brio/panel.component';
import { amountText, multiply, subtract } from '@app/core/format/amount';
import { FormatTimePipe } from '@app/core/format/format-time.pipe';
import { rateFigure } from '@app/domain/currencies/rate.text';
import { DetailRowsComponent } from '@app/domain/wallets/detail-rows.component';
import type { LiquidityTopUpRecord } from '@app/admin/treasury/liquidity.service';

/** One top-up in full. */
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
    const [from, to] = [topUp.currencyFrom?.currencyName, topUp.currencyTo?.currencyName];
    const rate = (figure: number) => `1 ${from} = ${rateFigure(figure)} ${to}`;
    return [
      { key: 'Deal code', value: topUp.reference, copied: true },
      { key: 'Trade reference', value: topUp.tradeReference, copied: true },
      { key: 'Bought', value: new FormatTimePipe().transform(topUp.createdAt, 'day') },
      { key: 'Paid', value: amountText(topUp.topUpAmountFrom, from) },
      { key: 'Received', value: amountText(topUp.topUpAmount, to) },
      { key: 'Deal rate', value: rate(topUp.dealRate) },
      { key: 'Sell rate', value: rate(topUp.sellRate) },
      { key: 'PnL', value: amountText(multiply(subtract(topUp.sellRate, topUp.dealRate), topUp.topUpAmountFrom), to) },
      { key: 'Allocation', value: topUp.allocation },
      { key: 'Used by orders', value: amountText(subtract(topUp.topUpAmount, topUp.remainingAmount), to) },
      { key: 'Left', value: amountText(topUp.remainingAmount, to) },
    ];
  });
}

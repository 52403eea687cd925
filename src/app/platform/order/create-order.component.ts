import { Component, effect, inject, signal } from '@angular/core';

import { queryParam } from '@app/core/pages/query.param';
import { TitleService } from '@app/core/pages/title.service';
import type { OrderDraft } from '@app/domain/orders/order.draft';
import { OrderStatusComponent } from '@app/domain/order-steps/order-status.component';
import { AdditionalHelpPanelComponent } from './additional-help-panel.component';
import { ConversionComponent } from './conversion.component';

/** Places an order, or changes one that the client has gone back to. */
@Component({
  selector: 'app-create-order',
  imports: [AdditionalHelpPanelComponent, ConversionComponent, OrderStatusComponent],
  host: { class: 'mx-auto block w-full max-w-5xl px-gutter py-6' },
  template: `
    <app-order-status class="mb-6 border-b border-line pb-4" status="" />
    <div class="flex items-start justify-center gap-8 max-lg:flex-col max-lg:items-center">
      <app-conversion
        class="w-full max-w-140"
        [(customRate)]="exchangeLaterTab"
        [draft]="draft"
        [currencyFrom]="currencyFrom()"
        [amountFrom]="amountFrom()"
        [currencyTo]="currencyTo()"
        [accountId]="accountId()"
      />
      <app-additional-help-panel class="flex-1" />
    </div>
  `,
})
export class CreateOrderComponent {
  protected readonly currencyFrom = queryParam('currencyFrom');
  protected readonly amountFrom = queryParam('amountFrom');
  protected readonly currencyTo = queryParam('currencyTo');
  protected readonly accountId = queryParam('accountId');

  protected readonly draft: OrderDraft = history.state ?? {};
  protected readonly exchangeLaterTab = signal(false);

  constructor() {
    const titles = inject(TitleService);
    effect(() => {
      const title = this.exchangeLaterTab() ? 'Exchange Later' : 'Exchange Now';
      titles.set(title);
      titles.setDashboardHeader(title);
    });
  }
}

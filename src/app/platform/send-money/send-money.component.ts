import { Component, inject } from '@angular/core';
import { Router, RouterLink } from '@angular/router';

import { TitleService } from '@app/core/pages/title.service';
import { SendMoneyCoreComponent } from './send-money-core.component';
import type { Workflow } from '@app/domain/wallets/send.workflow';

/** The send stepper as a page. Its address says what it is for. */
@Component({
  selector: 'v-send-money',
  imports: [RouterLink, SendMoneyCoreComponent],
  host: { class: 'mx-auto block w-full max-w-140 px-gutter py-6' },
  template: `
    @if (showTransactioBtn) {
      <a class="br-link mb-4 block w-fit" routerLink="/platform/history/send">Past payments</a>
    }
    <v-send-money-core [workflow]="workflow" />
  `,
})
export class SendMoneyComponent {
  private readonly address = inject(Router).url;
  protected readonly workflow: Workflow = { name: this.nameOf() };
  protected readonly showTransactioBtn = this.workflow.name === 'new-wallet';

  constructor() {
    const titles = inject(TitleService);
    const title = {
      'new-send-money-within-wallets': 'Convert between wallets',
      'new-wallet': 'Pay Now',
    }[`${this.workflow.name}` as 'new-wallet'];
    titles.setDashboardHeader(title ?? 'Convert & Make Payment');
  }

  private nameOf(): Workflow['name'] {
    if (this.address.includes('within-wallets')) return 'new-send-money-within-wallets';
    return this.address.includes('pay-now') ? 'new-wallet' : 'new-send-money';
  }
}

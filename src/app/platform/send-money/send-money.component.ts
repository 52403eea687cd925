/*
 * Derives the workflow from the router's URL once, when the component is created, and passes it to
 * the core component that the page wraps. The same name picks the dashboard heading and decides
 * whether the link to past payments appears.
 */
import { Component, inject } from '@angular/core';
import { Router, RouterLink } from '@angular/router';

import { TitleService } from '@app/core/pages/title.service';
import { SendMoneyCoreComponent, headingOf } from './send-money-core.component';
import type { Workflow } from '@app/domain/wallets/send.workflow';

/** The page for sending money. Its URL determines the workflow. */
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
  /**
   * Must stay above workflow, since field initialisers run in order and workflowName() reads it.
   */
  private readonly url = inject(Router).url;
  protected readonly workflow: Workflow = { name: this.workflowName() };
  protected readonly showTransactioBtn = this.workflow.name === 'new-wallet';

  constructor() {
    inject(TitleService).setDashboardHeader(headingOf(this.workflow.name));
  }

  /**
   * The first match wins, so a URL with both fragments counts as within wallets, and one with
   * neither gives 'new-send-money'.
   */
  private workflowName(): Workflow['name'] {
    if (this.url.includes('within-wallets')) return 'new-send-money-within-wallets';
    return this.url.includes('pay-now') ? 'new-wallet' : 'new-send-money';
  }
}

import { Component, inject, signal } from '@angular/core';

import { BrioTabDirective } from '@brio/tab.directive';
import { BrioTabsComponent } from '@brio/tabs.component';
import { TitleService } from '@app/core/pages/title.service';
import { PaymentWebhookComponent } from './payment-webhook.component';

/** Reports a payment to the platform if the bank's notice never arrived. */
@Component({
  selector: 'app-manual-webhook',
  imports: [BrioTabDirective, BrioTabsComponent, PaymentWebhookComponent],
  host: { class: 'block pb-6' },
  template: `
    <br-tabs flush keep label="Payments" [(active)]="activeTab">
      <br-tab heading="Incoming">
        <ng-template><app-payment-webhook mode="in" /></ng-template>
      </br-tab>
      <br-tab heading="Outgoing">
        <ng-template><app-payment-webhook mode="out" /></ng-template>
      </br-tab>
    </br-tabs>
  `,
})
export class ManualWebhookComponent {
  protected readonly activeTab = signal<string | number | undefined>('Incoming');

  constructor() {
    inject(TitleService).setDashboardHeader('Manual Webhooks');
  }
}

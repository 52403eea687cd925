/*
 * Frames the list of cases in a panel and passes its three inputs on unchanged, with the view type
 * fixed to "order" for payments and clients too.
 */
import { Component, input } from '@angular/core';

import type { SupportCase } from '@app/domain/cases/case';
import { BrioPanelComponent } from '@brio/panel.component';
import { AdminTicketsComponent } from './admin-tickets.component';

/** A panel with the cases about one order, payment or client. */
@Component({
  selector: 'app-inbox-panel',
  imports: [AdminTicketsComponent, BrioPanelComponent],
  template: `
    <br-panel flush [heading]="'Cases about ' + againstId()">
      <app-admin-tickets viewType="order" [againstId]="againstId()" [tickets]="tickets()" [total]="total()" />
    </br-panel>
  `,
})
export class InboxPanelComponent {
  readonly againstId = input.required<string>();
  readonly tickets = input.required<readonly SupportCase[]>();
  /**
   * The number of cases about the reference, which can exceed the length of `tickets`.
   */
  readonly total = input.required<number>();
}

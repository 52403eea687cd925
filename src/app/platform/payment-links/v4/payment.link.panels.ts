/*
 * Opens the details of a link or the form that creates, duplicates and changes links. The three
 * form methods differ just in their inputs: nothing for a new link, `formData` for a copy, and
 * `isUpdateSelected` as well for a change.
 */
import { Service, inject } from '@angular/core';
import { Store } from '@ngrx/store';

import { refreshPaylinks } from '@app/domain/payment-links/paylinks.action';
import { getPaylinks } from '@app/domain/payment-links/paylinks.feature';
import type { PaymentLinkDetails } from '@app/domain/payment-links/payment.link';
import { lazy } from '@brio/lazy';
import { PanelService } from '@brio/panel.service';
import { trackLinks } from './link.events';

/** Opens the panels for payment links. Once a link is created or changed, the list reloads to show it in its place. */
@Service()
export class PaymentLinkPanels {
  private readonly panels = inject(PanelService);
  private readonly store = inject(Store);
  private readonly list = this.store.selectSignal(getPaylinks);

  show(paymentLink: PaymentLinkDetails): void {
    // The details component imports this service, so a static import here would be circular; this
    // one loads on demand.
    const load = () => lazy(import('./payment-link-details.component')).then((m) => m.PaymentLinkDetailsComponent);
    this.panels.open(load, { inputs: { paymentLink }, size: 'md' });
  }

  create(): void {
    trackLinks('INITIATE_PAYMENT_LINKS_CREATION');
    this.open({});
  }

  duplicate(formData: PaymentLinkDetails): void {
    this.open({ formData });
  }

  change(formData: PaymentLinkDetails): void {
    this.open({ formData, isUpdateSelected: true });
  }

  private open(inputs: { formData?: PaymentLinkDetails; isUpdateSelected?: boolean }): void {
    const load = () => lazy(import('./generate-payment-link.component')).then((m) => m.GeneratePaymentLinkComponent);
    this.panels.open(load, { inputs, outputs: { newPaymentLinkEvent: () => this.refresh() } });
  }

  private refresh(): void {
    // Repeats the query that the list was loaded with. Without one there is no list to reload, so
    // nothing is dispatched.
    const query = this.list().loadedQuery;
    if (query) this.store.dispatch(refreshPaylinks(query));
  }
}

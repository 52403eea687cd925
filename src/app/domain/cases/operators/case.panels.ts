/*
 * Opens a panel for viewing, listing or raising cases and returns its handle, through which
 * callers learn that it has closed. Each component is imported dynamically inside `load`, which
 * keeps it out of the bundle of the pages that only offer a button for it.
 */
import { Service, inject } from '@angular/core';

import type { UserRecord } from '@app/core/session/user.record';
import { lazy } from '@brio/lazy';
import { type PanelHandle, PanelService } from '@brio/panel.service';
import type { SupportCase } from '@app/domain/cases/case';
import type { ChangedCase } from '@app/domain/cases/feedback/case.feedback';
import type { Order } from '@app/domain/orders/order';
import type { TransferRequest } from '@app/domain/wallets/transfer.request';

/** Records that an opener can pass to the view of a case. The view loads what it needs if none of them fits. */
export interface CaseContext {
  order?: Order;
  request?: TransferRequest;
  user?: UserRecord;
}

/** Opens the operators' panels for cases. */
@Service()
export class CasePanels {
  private readonly panels = inject(PanelService);

  /**
   * `ticket` comes after the spread context, so no key of the context can replace it. `onChange`
   * is connected to the panel's `changed` output.
   */
  view(ticket: SupportCase, context: CaseContext, onChange: (changed: ChangedCase) => void): PanelHandle<unknown> {
    const load = () => lazy(import('./view/view-ticket.component')).then((m) => m.ViewTicketComponent);
    return this.panels.open(load, { inputs: { ...context, ticket }, outputs: { changed: onChange }, size: 'lg' });
  }

  /**
   * `total` may be larger than the number of `tickets`, which can be just the first page.
   */
  inbox(againstId: string, tickets: readonly SupportCase[], total: number): PanelHandle<unknown> {
    const load = () => lazy(import('./inbox-panel.component')).then((m) => m.InboxPanelComponent);
    return this.panels.open(load, { inputs: { againstId, tickets, total }, size: 'xl' });
  }

  /**
   * The handle's `closed` emits `true` if a case was raised.
   */
  create(againstReference: string): PanelHandle<unknown> {
    const load = () => lazy(import('./create-ticket.component')).then((m) => m.CreateTicketComponent);
    return this.panels.open(load, { inputs: { againstReference } });
  }
}

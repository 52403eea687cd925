/*
 * Loads the support cases about a payment's recipient into an accordion whose four panels share
 * one set of signals, so the cases of one panel are held at a time. Opening a panel or turning a
 * page goes through loadTickets(), which resets the state with clear(), requests one page and then
 * fills `tickets` or sets `failed`. Each clear() raises `latestRequest`, and a response that
 * carries an older number is dropped. When the recipient changes, an effect closes the open panel,
 * so that cases of the previous recipient don't stay on screen.
 */
import { Component, effect, inject, input, signal, untracked } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import type { SupportCase } from '@app/domain/cases/case';
import { AdminTicketsComponent } from '@app/domain/cases/operators/admin-tickets.component';
import type { Order } from '@app/domain/orders/order';
import { AdminService } from '@app/domain/people/admin.service';
import type { TransferRequest } from '@app/domain/wallets/transfer.request';
import { BrioAccordionItemComponent } from '@brio/accordion-item.component';
import { BrioAccordionComponent } from '@brio/accordion.component';
import { BrioPaginationComponent } from '@brio/pagination.component';
import { BrioStateComponent } from '@brio/state.component';
import { FAILED, recipientOf } from './transaction.recipient';

/**
 * The two flags go into the query as they are; `title` is also the key by which the template
 * tracks the panels.
 */
interface CasePanel {
  title: string;
  isExactMatch: boolean;
  includeOtherCompany: boolean;
}

/** The cases about the recipient of a payment, and about recipients with a similar name. */
@Component({
  selector: 'app-transaction-beneficiary-cases',
  imports: [
    AdminTicketsComponent,
    BrioAccordionComponent,
    BrioAccordionItemComponent,
    BrioPaginationComponent,
    BrioStateComponent,
  ],
  host: { class: 'block' },
  template: `
    @if (recipient.beneficiaryName()) {
      <p class="pb-3 wrap-anywhere">
        <b>{{ recipient.beneficiaryName() }}</b> {{ recipient.beneficiaryId() }}
      </p>
    }
    <br-accordion>
      @for (panel of panels; track panel.title) {
        <br-accordion-item
          [heading]="panel.title"
          [open]="opened() === panel"
          (openChange)="loadTickets($event, panel)"
        >
          @if (failed()) {
            <br-state
              kind="failed"
              heading="The cases did not load"
              text="Please try again."
              (action)="loadTickets(true, panel, page())"
            />
          } @else if (tickets()?.length === 0) {
            <p class="text-ink-soft">No cases here.</p>
          } @else if (opened() === panel) {
            <div class="flex h-140"><app-admin-tickets [tickets]="tickets()" /></div>
            @if (total() > size) {
              <br-pagination
                class="py-3"
                label="Pages of cases"
                [page]="page()"
                [pageSize]="size"
                [total]="total()"
                (pageChange)="loadTickets(true, panel, $event)"
              />
            }
          }
        </br-accordion-item>
      }
    </br-accordion>
  `,
})
export class TransactionBeneficiaryCasesComponent {
  readonly order = input<Order | null>();
  readonly request = input<TransferRequest | null>();

  private readonly admin = inject(AdminService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  /**
   * Must stay below `order` and `request`, because fields are initialised in order and
   * recipientOf() is given both signals here.
   */
  protected readonly recipient = recipientOf(this.order, this.request);

  /**
   * The open panel is recognised by object identity, so these objects have to remain the same for
   * the life of the component.
   */
  protected readonly panels: readonly CasePanel[] = [
    { title: 'About this recipient', isExactMatch: true, includeOtherCompany: false },
    { title: 'About recipients with a similar name', isExactMatch: false, includeOtherCompany: false },
    { title: 'About this recipient at other clients', isExactMatch: true, includeOtherCompany: true },
    { title: 'About similar names at other clients', isExactMatch: false, includeOtherCompany: true },
  ];
  protected readonly opened = signal<CasePanel | null>(null);
  /** The cases of the open panel; `null` until they have loaded. */
  protected readonly tickets = signal<readonly SupportCase[] | null>(null);
  /**
   * Pagination appears only above `size`: 10 cases fit on one page without it, 11 need a second.
   */
  protected readonly total = signal(0);
  protected readonly page = signal(1);
  protected readonly size = 10;
  protected readonly failed = signal(false);
  private latestRequest = 0;

  constructor() {
    effect(() => {
      // Read only to make the effect run again when the order, request or recipient changes.
      this.recipient.subject();
      // clear() reads `opened`. If that were tracked, opening a panel would run this effect again
      // and close the panel at once.
      untracked(() => this.clear(null));
    });
  }

  async loadTickets(isOpen: boolean, panel: CasePanel, page = 1): Promise<void> {
    // When another panel has been opened meanwhile, the close event of the old one must not clear
    // the new one's cases. Only the panel that is still the open one resets the state.
    if (!isOpen) return this.opened() === panel ? void this.clear(null) : undefined;
    const requestNumber = this.clear(panel, page);
    const { isExactMatch, includeOtherCompany } = panel;
    const entityFields = { entityReference: this.recipient.reference(), entityType: this.recipient.entityType() };
    const query = {
      ...entityFields,
      isExactMatch,
      includeOtherCompany,
      page,
      customPageSize: this.size,
      listAll: false,
    };
    this.loader.setBusy();
    try {
      const response = await firstValueFrom(this.admin.getSimilarTickets<SupportCase>(query));
      // With request 1 pending, opening another panel makes `latestRequest` 2, so response 1 ends
      // here and cannot overwrite the newer list.
      if (requestNumber !== this.latestRequest) return;
      this.total.set(response.metadata?.total ?? 0);
      this.tickets.set([...(response.items ?? [])]);
    } catch {
      // A failure of an outdated request is dropped too, without a message.
      if (requestNumber !== this.latestRequest) return;
      this.failed.set(true);
      this.toaster.error(FAILED);
    } finally {
      // Runs for outdated responses as well, so each setBusy() is matched by one unsetBusy().
      this.loader.unsetBusy();
    }
  }

  /** Clears the list. Pending responses will be ignored. */
  private clear(opened: CasePanel | null, page = 1): number {
    // Keep the pagination while another page of the same panel loads.
    if (opened !== this.opened()) this.total.set(0);
    this.opened.set(opened);
    this.tickets.set(null);
    this.page.set(page);
    this.failed.set(false);
    // The caller keeps this number and compares it after waiting.
    return ++this.latestRequest;
  }
}

/*
 * Lists one company's invoices and lets an admin refund those that are paid. A change of company
 * restarts the list, and a refund goes from the row's button through a confirmation dialog to
 * refundInvoice. That method compares the invoice with its current record before it sends
 * anything, then reports the outcome and reloads the list. The refunding guard is shared by the
 * rows, so their buttons are disabled together while it is busy.
 */
import { Component, booleanAttribute, effect, inject, input, untracked } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { amountText } from '@app/core/format/amount';
import { ToasterService } from '@app/core/notices/toaster.service';
import { findRow } from '@app/core/requests/responses';
import { ConflictError, messageOf } from '@app/core/requests/failure';
import { onceOnly } from '@app/core/requests/once.only';
import { type Seen, ensureUnchanged } from '@app/core/requests/seen';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioConfirmationComponent } from '@brio/confirmation.component';
import { PanelService } from '@brio/panel.service';
import { InvoiceListComponent } from './invoice-list.component';
import { CompanyInvoices } from './company.invoices';
import { type Invoice, LumraInvoicesService } from './invoices.service';

/** The invoices of one company, which operators can refund. */
@Component({
  selector: 'app-invoicing',
  imports: [BrioButtonComponent, InvoiceListComponent],
  host: { class: 'block' },
  template: `
    <app-invoice-list [filters]="invoices">
      <ng-template #more let-invoice>
        @if (canRefund() && invoice.isPaid && !invoice.isRefunded) {
          <br-button
            class="align-middle"
            size="sm"
            variant="quiet-danger"
            label="Refund"
            [disabled]="refunding.busy()"
            (onClick)="refund(invoice)"
          >
            <span class="sr-only">{{ invoice.id }}</span>
          </br-button>
        }
      </ng-template>
    </app-invoice-list>
  `,
})
export class InvoicingComponent {
  readonly companyId = input.required<number | string | undefined>();
  /** The company's name in the refund question, if the page doesn't show it already. */
  readonly company = input('');
  readonly allowEdit = input(true, { transform: booleanAttribute });

  private readonly service = inject(LumraInvoicesService);
  private readonly session = inject(AuthenticatorService);
  private readonly toaster = inject(ToasterService);
  private readonly panels = inject(PanelService);
  protected readonly refunding = onceOnly();
  /**
   * The company is read when a request is made, not when the list is created, because inputs have
   * no value yet at that point. The assertion relies on the effect below, which starts the list
   * once there is a company.
   */
  protected readonly invoices = new CompanyInvoices((params) =>
    firstValueFrom(this.service.getAllCompanyInvoices({ companyId: this.companyId()!, params })),
  );

  constructor() {
    effect(() => {
      // Only companyId should trigger a restart. Without untracked, signals read during the
      // restart, such as the dates, could become dependencies, and choosing a date would then
      // clear the list. An empty id leaves the list as it is.
      if (this.companyId()) untracked(() => this.invoices.restart());
    });
  }

  protected canRefund(): boolean {
    return this.allowEdit() && this.session.isAdmin();
  }

  protected refund(invoice: Invoice): void {
    const amount = amountText(invoice.amount, invoice.currency);
    // Fixed when the dialog opens, so the refund goes to the company that the question was about
    // even if the input changes meanwhile.
    const companyId = `${this.companyId()}`;
    this.panels.openDialog(async () => BrioConfirmationComponent, {
      inputs: {
        danger: true,
        heading: `Refund ${amount}?`,
        text: `${this.company() || 'The company'} gets back what it has paid for ${invoice.id}.`,
        confirmLabel: `Refund ${amount}`,
        cancelLabel: 'Keep invoice',
        action: () => this.refundInvoice(companyId, invoice),
      },
    });
  }

  private async refundInvoice(companyId: string, invoice: Invoice): Promise<boolean> {
    const { id } = invoice;
    const message = 'Invoice amount refunded successfully.';
    // Looks the invoice up again by its id. It serves both the comparison before sending and the
    // question whether the refund has already happened.
    const read = () =>
      findRow(
        (_, params) => this.service.getAllCompanyInvoices({ companyId, params }),
        (row) => row.id === id,
      );
    // Skips the reload if the page has moved on to another company while the refund was running.
    const show = () => companyId === `${this.companyId()}` && this.invoices.refresh();
    try {
      await this.refunding.run<unknown, Seen<string>>({
        record: ['invoice', id],
        check: () =>
          ensureUnchanged(id, {
            recordLabel: 'invoice',
            shown: invoice,
            read,
            // Just these two flags decide whether a refund still makes sense. Converting them
            // makes a missing flag equal to false, so that difference alone isn't taken for a
            // change.
            dependsOn: ({ isPaid, isRefunded }) => [!!isPaid, !!isRefunded],
            show,
          }),
        send: (invoiceId) => this.service.refundInvoice(companyId, invoiceId),
        // Gives the record back if it is refunded by now, and undefined if it isn't or can't be
        // found.
        resultIfDone: async () => {
          const current = await read();
          return current?.isRefunded ? current : undefined;
        },
        message,
      });
      this.toaster.success(message);
      show();
      return true;
    } catch (failure) {
      // The failure can be of any kind, so the status is read as optional. A 404 gets a text of
      // its own, and the rest go through messageOf.
      const isUnknown = (failure as { status?: number }).status === 404;
      this.toaster.error(isUnknown ? 'Invalid Invoice' : messageOf(failure));
      // A conflict gives the dialog the same answer as a success, and other failures give it
      // false.
      return failure instanceof ConflictError;
    }
  }
}

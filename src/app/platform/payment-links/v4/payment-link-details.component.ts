/*
 * Shows one payment link in a panel and offers what can still be done with it. The title, the
 * active check and the menu entries are computed from the required `paymentLink` input, so they
 * follow when it changes. `canWrite` is read once, when the component is created, and hides both
 * the menu and the reminder button. Reminding and cancelling go through `actions` and close the
 * panel on success, while duplicating and changing hand over to a form that `PaymentLinkPanels`
 * opens.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, computed, inject, input } from '@angular/core';

import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { EPaymentLinkStatus, type PaymentLinkDetails } from '@app/domain/payment-links/payment.link';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioButtonDirective } from '@brio/button.directive';
import { BrioIconComponent } from '@brio/icon.component';
import { BrioMenuComponent, type BrioMenuEntry } from '@brio/menu.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioTooltipDirective } from '@brio/tooltip.directive';
import { DetailsPaymentLinkComponent } from '@app/platform/payment-links/details-payment-link.component';
import { LinkHeadingComponent } from '@app/platform/payment-links/link-heading.component';
import { linkActions } from '@app/platform/payment-links/link.actions';
import { TimelinePaymentLinkComponent } from '@app/platform/payment-links/timeline-payment-link.component';
import { PaymentLinkPanels } from './payment.link.panels';

/** A payment link: what it asks for, its progress, and what can be done with it. */
@Component({
  selector: 'v-payment-link-details',
  imports: [
    BrioButtonComponent,
    BrioButtonDirective,
    BrioIconComponent,
    BrioMenuComponent,
    BrioPanelComponent,
    BrioTooltipDirective,
    DetailsPaymentLinkComponent,
    LinkHeadingComponent,
    TimelinePaymentLinkComponent,
  ],
  template: `
    <br-panel [heading]="title()">
      <app-link-heading [paymentLink]="paymentLink()" />
      <div class="grid gap-8 md:grid-cols-[1fr_17rem]">
        <app-details-payment-link [paymentLinkDetails]="paymentLink()" />
        <section aria-label="History" class="max-md:border-t max-md:border-line max-md:pt-6">
          <app-timeline-payment-link [paymentLinkDetails]="paymentLink()" />
        </section>
      </div>
      <ng-container panelFooter>
        @if (canWrite) {
          <button type="button" brButton variant="icon" class="mr-auto" brTooltip="More actions" [brMenu]="entries()">
            <br-icon name="more_vert" />
          </button>
        }
        <a brButton variant="secondary" [href]="'mailto:' + paymentLink().customerEmail">Write to payer</a>
        @if (canWrite && isLinkActive()) {
          <br-button label="Send reminder" [busy]="actions.isReminding()" (onClick)="sendPaymentReminder()" />
        }
      </ng-container>
    </br-panel>
  `,
})
export class PaymentLinkDetailsComponent {
  readonly paymentLink = input.required<PaymentLinkDetails>();

  private readonly panel = inject(DialogRef);
  private readonly panels = inject(PaymentLinkPanels);
  protected readonly actions = linkActions();
  protected readonly canWrite = inject(AppDataService).checkIfPermissionExist(CorePermission.writePaymentLinkMenu);
  protected readonly isLinkActive = computed(() => this.paymentLink().status === EPaymentLinkStatus.ACTIVE);
  /**
   * Falls back to the customer's name only if the company name is null or undefined; an empty
   * company name is kept.
   */
  protected readonly title = computed(
    () => `Payment Link - ${this.paymentLink().userRecord?.company?.companyName ?? this.paymentLink().customerName}`,
  );

  /** Links that are no longer active can't be changed or cancelled. */
  protected readonly entries = computed((): BrioMenuEntry[] => {
    // Read once for the whole menu, so duplicate and change receive the link for which the entries
    // were built. Cancelling reads the input again when it is clicked.
    const link = this.paymentLink();
    const duplicate = {
      title: 'Duplicate',
      icon: 'add',
      action: () => this.closeAndOpen(() => this.panels.duplicate(link)),
    };
    const change = { title: 'Change', icon: 'edit', action: () => this.closeAndOpen(() => this.panels.change(link)) };
    const cancel = {
      title: 'Cancel payment link',
      icon: 'delete',
      danger: true,
      action: () => void this.cancelPaymentLink(),
    };
    // Duplicate is in both branches, so the menu is never empty, whatever the status.
    return (this.isLinkActive() ? [change, duplicate, cancel] : [duplicate]) as BrioMenuEntry[];
  });

  protected async sendPaymentReminder(): Promise<void> {
    // The panel stays open if the result is false, so the client can try again from the same
    // place.
    if (await this.actions.remind(this.paymentLink())) this.panel.close();
  }

  private async cancelPaymentLink(): Promise<void> {
    if (await this.actions.cancel(this.paymentLink())) this.panel.close();
  }

  /**
   * Takes a callback rather than a link, so that the details are closed before the form is
   * requested. `panel` refers to this dialog alone, so closing it can't affect the one opened
   * next.
   */
  private closeAndOpen(open: () => void): void {
    this.panel.close();
    open();
  }
}

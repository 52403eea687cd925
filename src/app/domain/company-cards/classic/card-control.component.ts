/*
 * Offers the actions on one card inside a panel and closes that panel once an action succeeds. An
 * action chosen in the template goes to `doAction`, which runs it directly or, for a deletion,
 * after a confirmation dialog; both ways end in `perform`. Resetting the PIN attempts has its own
 * path with its own busy state, and the buttons are told to wait while either is running. Failures
 * become toasts and leave the panel open.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, inject, input, output } from '@angular/core';

import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import type { CorporateCard } from '@app/domain/company-cards/corporate.card';
import { CardStateActionsComponent } from '@app/domain/company-cards/card-state-actions.component';
import { type CardAction, cardActions } from '@app/domain/company-cards/card.actions';
import { BrioAccordionItemComponent } from '@brio/accordion-item.component';
import { BrioAccordionComponent } from '@brio/accordion.component';
import { lazy } from '@brio/lazy';
import { PanelService } from '@brio/panel.service';
import { CardAddressesComponent } from './card-addresses.component';
import { CardPinComponent } from './card-pin.component';

/** Shows the PIN of a card, edits its user's addresses, and blocks, renews or deletes the card. */
@Component({
  selector: 'app-card-control',
  imports: [
    BrioAccordionComponent,
    BrioAccordionItemComponent,
    CardAddressesComponent,
    CardPinComponent,
    CardStateActionsComponent,
  ],
  host: { class: 'flex flex-col' },
  template: `
    <app-card-state-actions
      [status]="selectedCard().status"
      [isBlocked]="isBlocked()"
      [isAdmin]="isAdmin()"
      [busy]="actions.busy() || request.busy()"
      (selected)="doAction($event)"
      (resetPIN)="resetPINAttempts()"
    />
    <br-accordion class="border-t-0!">
      <br-accordion-item heading="View PIN">
        <app-card-pin [selectedCard]="selectedCard()" />
      </br-accordion-item>
      <br-accordion-item heading="Addresses of the card user">
        <app-card-addresses [selectedCard]="selectedCard()" (saved)="saved.emit($event); close()" />
      </br-accordion-item>
    </br-accordion>
  `,
})
export class CardControlComponent {
  readonly selectedCard = input.required<CorporateCard>();
  readonly isAdmin = input(false);
  readonly isBlocked = input(false);
  /**
   * Emitted only after the addresses are saved, just before the panel closes. Actions on the
   * card's state close the panel without emitting.
   */
  readonly saved = output<CorporateCard>();

  /**
   * Refers to the panel that contains this component, not to the confirmation dialog opened from
   * it.
   */
  private readonly panel = inject(DialogRef);
  private readonly panels = inject(PanelService);
  private readonly toaster = inject(ToasterService);
  protected readonly actions = cardActions();
  /**
   * Covers only the reset of PIN attempts; `actions.busy()` covers the other actions, so the
   * template has to combine the two.
   */
  protected readonly request = oneAtATime();

  /**
   * Deletion is the only action that asks first. The others start at once, and their promise is
   * deliberately not awaited, which is fine because `perform` catches failures itself.
   */
  protected async doAction(action: CardAction): Promise<void> {
    if (action !== 'delete') return void this.perform(action);
    this.panels.openDialog(
      () => lazy(import('@brio/confirmation.component')).then((m) => m.BrioConfirmationComponent),
      {
        inputs: {
          heading: 'Delete this card?',
          text: `The card that ends in ${this.selectedCard().lastFourDigits} can never be used again.`,
          confirmLabel: 'Delete card',
          cancelLabel: 'Keep card',
          danger: true,
          // Gives the dialog the boolean from `perform`, so it can tell a completed deletion from
          // one that failed or wasn't carried out.
          action: () => this.perform(action),
        },
      },
    );
  }

  /**
   * Closes the panel only on a truthy result. The `try` sits inside the task, so a failure becomes
   * a toast and `run` sees a task that ended normally.
   */
  protected resetPINAttempts(): Promise<void> {
    return this.request.run(async () => {
      try {
        if (await this.actions.resetPINAttempts(this.selectedCard())) this.close();
      } catch (failure) {
        this.toaster.error(messageOf(failure));
      }
    });
  }

  protected close(): void {
    this.panel.close();
  }

  /** Blocking and unblocking need no notice, as the list shows the new status. */
  private async perform(action: CardAction): Promise<boolean> {
    // Passed on to `cardActions`: "block" and "unblock" give true, while "delete" or a renewal
    // gives false.
    const isQuiet = action === 'block' || action === 'unblock';
    try {
      const isDone = await this.actions.perform(action, this.selectedCard(), { isAdmin: this.isAdmin(), isQuiet });
      // A false result without an exception closes nothing and shows no toast, so the user can try
      // again in the same panel.
      if (isDone) this.close();
      return isDone;
    } catch (failure) {
      this.toaster.error(messageOf(failure));
      // Reports the failure as false instead of throwing again, because `doAction` doesn't handle
      // a rejected promise.
      return false;
    }
  }
}

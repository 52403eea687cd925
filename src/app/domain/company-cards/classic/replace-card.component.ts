/*
 * Replaces a card after the user has chosen a reason and confirmed with a code. The button opens a
 * confirmation, whose callback receives the code and passes it on with the card, the reason and
 * the operator flag to the shared card actions. The surrounding dialog closes only if the action
 * reports success, so a failed attempt can be repeated with the same reason.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, inject, input, signal } from '@angular/core';

import { ToasterService } from '@app/core/notices/toaster.service';
import { ConfirmationModalService } from '@app/core/panels/confirmation.modal.service';
import { isForbidden, messageOf } from '@app/core/requests/failure';
import type { CorporateCard } from '@app/domain/company-cards/corporate.card';
import type { ECartaCardOperationFlag } from '@app/domain/company-cards/lumra.cards';
import { cardActions, reasonsOfReplacement } from '@app/domain/company-cards/card.actions';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioSelectComponent } from '@brio/select.component';

@Component({
  selector: 'app-replace-card',
  imports: [BrioButtonComponent, BrioSelectComponent],
  host: { class: 'flex flex-col items-start gap-4' },
  template: `
    <p class="text-ink-soft">
      The card that ends in {{ selectedCard().lastFourDigits }} stops working at once, and a new one with a new number
      is issued.
    </p>
    <br-select
      required
      class="w-full"
      label="Reason"
      [error]="{ required: 'Choose a reason.' }"
      [options]="reasonOfReplacement"
      [(value)]="selectedReasonOfReplacement"
    />
    <br-button label="Replace card" [busy]="busy()" (onClick)="showConfirmation()" />
  `,
})
export class ReplaceCardComponent {
  readonly selectedCard = input.required<CorporateCard>();
  readonly isAdmin = input(false);

  private readonly panel = inject(DialogRef);
  private readonly confirmation = inject(ConfirmationModalService);
  private readonly toaster = inject(ToasterService);
  private readonly actions = cardActions();
  /**
   * Shared with the card actions, so the button shows as busy while one of them runs.
   */
  protected readonly busy = this.actions.busy;
  protected readonly reasonOfReplacement = reasonsOfReplacement;
  protected readonly selectedReasonOfReplacement = signal<ECartaCardOperationFlag | null>(null);

  protected showConfirmation(): void {
    this.confirmation.showWithCode({
      text: 'Replace this card',
      summary: `The card that ends in ${this.selectedCard().lastFourDigits} stops working at once.`,
      confirmLabel: 'Replace card',
      cancelLabel: 'Keep card',
      // An arrow function keeps `this` bound to the component when the confirmation calls back.
      callback: (code) => this.replaceCard(code),
      isSidePanel: true,
    });
  }

  private async replaceCard(code: string): Promise<void> {
    // Read when the code arrives, not when the confirmation opens.
    const [isAdmin, reason] = [this.isAdmin(), this.selectedReasonOfReplacement()];
    try {
      // A falsy result without an error leaves the panel open.
      if (await this.actions.perform('replace', this.selectedCard(), { isAdmin, reason, code })) this.panel.close();
    } catch (failure) {
      // A forbidden request isn't reported here: the rejection goes back to whoever called the
      // callback. Other failures end in a toast.
      if (isForbidden(failure)) throw failure;
      this.toaster.error(messageOf(failure));
    }
  }
}

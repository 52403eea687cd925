/*
 * Lets the user change the state of one card from a panel and closes all panels once a change has
 * succeeded. A chosen action first opens the code dialog, whose callback performs it with the code
 * entered. Resetting the PIN attempts takes a separate path with its own guard and its own error
 * notice. Both paths feed one busy flag for the panel.
 */
import { Component, computed, inject, input, signal } from '@angular/core';

import { OtpV2ModalService } from '@app/core/codes/otp.v2.modal.service';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import { CardStatusDirective } from '@app/domain/company-cards/card.status.directive';
import type { CorporateCard } from '@app/domain/company-cards/corporate.card';
import type { ECartaCardOperationFlag } from '@app/domain/company-cards/lumra.cards';
import { CardStateActionsComponent } from '@app/domain/company-cards/card-state-actions.component';
import { type CardAction, cardActions } from '@app/domain/company-cards/card.actions';
import { BrioPanelComponent } from '@brio/panel.component';
import { PanelService } from '@brio/panel.service';

/** Blocks, unblocks, replaces, renews or deletes a card, each after a one-time code. */
@Component({
  selector: 'v-card-settings',
  imports: [BrioPanelComponent, CardStateActionsComponent, CardStatusDirective],
  template: `
    <br-panel heading="Card settings" [busy]="busy()">
      <span panelStatus cardStatus [status]="selectedCard().status"></span>
      <p class="text-ink-soft">{{ name() }}</p>
      <app-card-state-actions
        canReplace
        [status]="selectedCard().status"
        [isBlocked]="isBlocked()"
        [isAdmin]="isAdmin()"
        [(reason)]="selectedReasonOfReplacement"
        (selected)="confirmAndPerformAction($event)"
        (resetPIN)="resetPINAttempts()"
      />
    </br-panel>
  `,
})
export class CardSettingsComponent {
  readonly selectedCard = input.required<CorporateCard>();
  readonly isAdmin = input(false);
  readonly isBlocked = input(false);

  private readonly codes = inject(OtpV2ModalService);
  private readonly panels = inject(PanelService);
  private readonly toaster = inject(ToasterService);
  private readonly actions = cardActions();
  private readonly reset = oneAtATime();
  /**
   * Actions and the PIN reset are tracked separately, so the panel has to be busy while either is
   * running.
   */
  protected readonly busy = computed(() => this.actions.busy() || this.reset.busy());

  /**
   * Bound both ways to the state actions, and null until a reason is chosen there.
   */
  protected readonly selectedReasonOfReplacement = signal<ECartaCardOperationFlag | null>(null);
  protected readonly name = computed(() => {
    const { cardHolderFirstName, cardHolderLastName, lastFourDigits } = this.selectedCard();
    return `${cardHolderFirstName} ${cardHolderLastName}, ends ${lastFourDigits}`;
  });

  /**
   * `isDone` carries the result out of the callback, because the dialog's own result isn't used.
   * If the dialog ends without a successful action, it stays false and the panel remains open for
   * another try.
   */
  protected async confirmAndPerformAction(action: CardAction): Promise<void> {
    let isDone = false;
    await this.codes.open({
      authorises: `${action} the card that ends in ${this.selectedCard().lastFourDigits}`,
      // The admin flag and the reason are read when the code arrives, not when the dialog opens. A
      // failure of `perform` isn't caught here, so it rejects the callback's promise and is left
      // to the dialog.
      callbackFn: async (code) => {
        const [isAdmin, reason] = [this.isAdmin(), this.selectedReasonOfReplacement()];
        isDone = await this.actions.perform(action, this.selectedCard(), { isAdmin, reason, code });
      },
    });
    if (isDone) this.close();
  }

  protected resetPINAttempts(): Promise<void> {
    // The failure is caught inside the guarded task and shown as a notice, so the returned promise
    // doesn't reject because of it. The panel closes only if the reset reports success.
    return this.reset.run(async () => {
      try {
        if (await this.actions.resetPINAttempts(this.selectedCard())) this.close();
      } catch (failure) {
        this.toaster.error(messageOf(failure));
      }
    });
  }

  /** Returns to the list, which already shows the change. */
  protected close(): void {
    // Closing only this panel would leave the card's details open beneath it, since they are
    // opened through the same service.
    this.panels.closeAll();
  }
}

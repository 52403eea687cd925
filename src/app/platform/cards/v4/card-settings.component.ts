/*
 * Lets a cardholder or operator act on one card from a side panel. Blocking, unblocking,
 * replacing, renewing and deleting share one path: a code dialog opens, its callback performs the
 * action with the code, and the panel closes if that succeeded. Resetting PIN attempts takes a
 * shorter path, without a code, and reports its own errors. The panel counts as busy while either
 * path is at work.
 */
import { Component, computed, inject, input, signal } from '@angular/core';

import { OtpV2ModalService } from '@app/core/codes/otp.v2.modal.service';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import { CardStatusDirective } from '@app/domain/company-cards/card.status.directive';
import type { CorporateCard } from '@app/domain/company-cards/corporate.card';
import type { ECartaCardOperationFlag } from '@app/domain/company-cards/lumra.cards';
import { type CardAction, cardActions, reasonsOfReplacement } from '@app/platform/cards/card.actions';
import { BrioAccordionItemComponent } from '@brio/accordion-item.component';
import { BrioAccordionComponent } from '@brio/accordion.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { PanelService } from '@brio/panel.service';
import { BrioSelectComponent } from '@brio/select.component';

/** Blocks, replaces, renews or deletes a card, each after a one-time code. */
@Component({
  selector: 'v-card-settings',
  imports: [
    BrioAccordionComponent,
    BrioAccordionItemComponent,
    BrioButtonComponent,
    BrioPanelComponent,
    BrioSelectComponent,
    CardStatusDirective,
  ],
  template: `
    <br-panel heading="Card settings" [busy]="busy()">
      <span panelStatus cardStatus [status]="selectedCard().status"></span>
      <p class="text-ink-soft">{{ name() }}</p>
      <section class="flex items-start justify-between gap-4">
        <div>
          <h3 class="font-bold">{{ isBlocked() ? 'Unblock this card' : 'Block this card' }}</h3>
          <p class="text-ink-soft">
            {{
              isBlocked()
                ? 'It can be used again at once.'
                : 'Nobody can pay with it from now on. You can unblock it at any time.'
            }}
          </p>
        </div>
        @if (isBlocked()) {
          <br-button label="Unblock card" (onClick)="confirmAndPerformAction('unblock')" />
        } @else {
          <br-button label="Block card" (onClick)="confirmAndPerformAction('block')" />
        }
      </section>
      <br-accordion>
        <br-accordion-item heading="Replace">
          <p class="mb-4 text-ink-soft">This card stops working at once, and a new one with a new number is made.</p>
          <br-select label="Reason" [options]="reasonOfReplacement" [(value)]="selectedReasonOfReplacement" />
          <br-button
            class="mt-4"
            variant="secondary"
            label="Replace card"
            [disabled]="!selectedReasonOfReplacement()"
            (onClick)="confirmAndPerformAction('replace')"
          />
        </br-accordion-item>
        <br-accordion-item heading="Renew">
          <p class="mb-4 text-ink-soft">The card gets a new expiry date. Its number stays.</p>
          <br-button variant="secondary" label="Renew card" (onClick)="confirmAndPerformAction('renew')" />
        </br-accordion-item>
        <br-accordion-item heading="PIN attempts">
          <p class="mb-4 text-ink-soft">After too many wrong entries the PIN is locked. This counts them from zero.</p>
          <br-button
            variant="secondary"
            label="Reset PIN attempts"
            [busy]="reset.busy()"
            (onClick)="resetPINAttempts()"
          />
        </br-accordion-item>
        <br-accordion-item heading="Delete">
          <p class="mb-4 text-ink-soft">A deleted card never works again.</p>
          <br-button variant="quiet-danger" label="Delete card" (onClick)="confirmAndPerformAction('delete')" />
        </br-accordion-item>
      </br-accordion>
    </br-panel>
  `,
})
export class CardSettingsComponent {
  /**
   * Status, name and actions all read this input, so they concern whichever card is bound at that
   * moment.
   */
  readonly selectedCard = input.required<CorporateCard>();
  readonly isAdmin = input(false);
  /**
   * Supplied by the parent, not derived from the card's status here; it chooses between the block
   * and unblock texts and buttons.
   */
  readonly isBlocked = input(false);

  private readonly codes = inject(OtpV2ModalService);
  private readonly panels = inject(PanelService);
  private readonly toaster = inject(ToasterService);
  /**
   * Created in a field initialiser, which is an injection context, so the helper is able to inject
   * services.
   */
  private readonly actions = cardActions();
  /**
   * Separate from the other actions, so its own button can show that it is busy.
   */
  protected readonly reset = oneAtATime();
  /**
   * Covers the whole panel, so a reset in progress also marks the other actions as busy.
   */
  protected readonly busy = computed(() => this.actions.busy() || this.reset.busy());

  protected readonly reasonOfReplacement = reasonsOfReplacement;
  /**
   * Null until a reason is picked, which keeps the Replace button disabled.
   */
  protected readonly selectedReasonOfReplacement = signal<ECartaCardOperationFlag | null>(null);
  /**
   * For Ann Lee and a card ending in 4821 this reads "Ann Lee, ends 4821".
   */
  protected readonly name = computed(() => {
    const { cardHolderFirstName, cardHolderLastName, lastFourDigits } = this.selectedCard();
    return `${cardHolderFirstName} ${cardHolderLastName}, ends ${lastFourDigits}`;
  });

  protected async confirmAndPerformAction(action: CardAction): Promise<void> {
    // Set only by the callback. If the dialog ends without a code, the callback never runs, this
    // stays false and the settings remain open.
    let isDone = false;
    await this.codes.open({
      callbackFn: async (code) => {
        // Read when the code is submitted, not when the dialog opens. The reason goes along with
        // any action, and is null if none was picked.
        const [isAdmin, reason] = [this.isAdmin(), this.selectedReasonOfReplacement()];
        // Errors aren't caught here: they reject the callback's promise, which leaves their
        // handling to the code dialog. The assignment is then skipped, so the action doesn't count
        // as done.
        isDone = await this.actions.perform(action, this.selectedCard(), { isAdmin, reason, code });
      },
    });
    // Waits for the dialog to finish, so the settings don't disappear beneath it. Renewing, for
    // example, runs open, callback, perform, true, then close.
    if (isDone) this.close();
  }

  protected resetPINAttempts(): Promise<void> {
    // Goes through the one-at-a-time helper, whose busy state drives the button.
    return this.reset.run(async () => {
      try {
        // A false result leaves the panel open without a message from here; only a thrown error
        // reaches the toaster below.
        if (await this.actions.resetPINAttempts(this.selectedCard())) this.close();
      } catch (failure) {
        this.toaster.error(messageOf(failure));
      }
    });
  }

  /** Back to the list, which shows the change already. */
  protected close(): void {
    // Closes every open panel, not just this one, so any panel beneath it goes too.
    this.panels.closeAll();
  }
}

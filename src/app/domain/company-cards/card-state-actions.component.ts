/*
 * Chooses which actions to offer from the card's status and from who is looking, and reports the
 * chosen one to the host. The template has two independent parts: a section for blocking or
 * unblocking, and an accordion with the remaining actions. Both follow from `status`, so the host
 * must pass in the new status after an action for the offer to change. The reason for a
 * replacement is shared with the host through a two-way binding.
 */
import { Component, booleanAttribute, computed, input, model, output } from '@angular/core';

import type { ECartaCardOperationFlag } from '@app/domain/company-cards/lumra.cards';
import { BrioAccordionItemComponent } from '@brio/accordion-item.component';
import { BrioAccordionComponent } from '@brio/accordion.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioSelectComponent } from '@brio/select.component';
import { type CardAction, reasonsOfReplacement } from './card.actions';
import { isBlockedByLumra, isKnownStatus, canBlockOrUnblock } from './card.status';

/** Offers the actions that change a card's state. The host carries them out. */
@Component({
  selector: 'app-card-state-actions',
  imports: [BrioAccordionComponent, BrioAccordionItemComponent, BrioButtonComponent, BrioSelectComponent],
  host: { class: 'flex flex-col gap-5' },
  template: `
    @if (isBlockedByLumra()) {
      <section>
        <h3 class="font-bold">Lumra has blocked this card</h3>
        <p class="text-ink-soft">Only we can unblock or replace it. Please write to us in the chat.</p>
      </section>
    } @else if (canBlockOrUnblock(status())) {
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
          <br-button label="Unblock card" [busy]="busy()" (onClick)="selected.emit('unblock')" />
        } @else {
          <br-button label="Block card" [busy]="busy()" (onClick)="selected.emit('block')" />
        }
      </section>
    }
    @if (isKnownStatus(status())) {
      <br-accordion>
        @if (canReplace() && !isBlockedByLumra()) {
          <br-accordion-item heading="Replace">
            <p class="mb-4 text-ink-soft">
              This card stops working at once, and a new one with a new number is issued.
            </p>
            <br-select label="Reason" [options]="reasons" [(value)]="reason" />
            <br-button
              class="mt-4"
              variant="secondary"
              label="Replace card"
              [busy]="busy()"
              [disabled]="!reason()"
              (onClick)="selected.emit('replace')"
            />
          </br-accordion-item>
        }
        <br-accordion-item heading="Renew">
          <p class="mb-4 text-ink-soft">The card gets a new expiry date. Its number stays the same.</p>
          <br-button variant="secondary" label="Renew card" [busy]="busy()" (onClick)="selected.emit('renew')" />
        </br-accordion-item>
        <br-accordion-item heading="PIN attempts">
          <p class="mb-4 text-ink-soft">After too many wrong entries the PIN is locked. This resets the count.</p>
          <br-button variant="secondary" label="Reset PIN attempts" [busy]="busy()" (onClick)="resetPIN.emit()" />
        </br-accordion-item>
        <br-accordion-item heading="Delete">
          <p class="mb-4 text-ink-soft">A deleted card can never be used again.</p>
          <br-button variant="quiet-danger" label="Delete card" [busy]="busy()" (onClick)="selected.emit('delete')" />
        </br-accordion-item>
      </br-accordion>
    } @else {
      <p class="text-ink-soft">A card in this state can't be blocked, renewed or deleted here.</p>
    }
  `,
})
export class CardStateActionsComponent {
  /**
   * Tested by three separate rules, so a status may allow one part of the template and not the
   * other. If it isn't a known one, a short note takes the place of the accordion.
   */
  readonly status = input.required<string>();
  /**
   * Only switches between the wording and buttons for blocking and unblocking. It has no effect
   * where that section is hidden.
   */
  readonly isBlocked = input(false);
  readonly isAdmin = input(false);
  /**
   * Goes to each button here, so while one action is under way the others are busy too.
   */
  readonly busy = input(false);
  /** Whether the card can be replaced here. */
  readonly canReplace = input(false, { transform: booleanAttribute });
  /**
   * `null` means that nothing is chosen yet, which keeps the Replace button disabled. The host
   * reads the reason from this binding, as `selected` carries only the name of the action.
   */
  readonly reason = model<ECartaCardOperationFlag | null>(null);
  readonly selected = output<CardAction>();
  /**
   * Separate from `selected` because resetting the attempts isn't a `CardAction`.
   */
  readonly resetPIN = output<void>();

  /**
   * Takes precedence over `canBlockOrUnblock` and `canReplace`: if true, the first section becomes
   * an explanation and Replace disappears. Renew, PIN attempts and Delete stay, provided the
   * status is a known one.
   */
  protected readonly isBlockedByLumra = computed(() => isBlockedByLumra(this.status(), this.isAdmin()));
  protected readonly reasons = reasonsOfReplacement;
  /**
   * The imported functions are kept as members because a template can only call what its class
   * exposes.
   */
  protected readonly isKnownStatus = isKnownStatus;
  protected readonly canBlockOrUnblock = canBlockOrUnblock;
}

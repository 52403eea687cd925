/*
 * Shows a button for each kind of card and reports the clicked one through `selected`. The
 * component doesn't remember the choice: the parent has to pass it back through `value` for the
 * button to look chosen. Eligibility feeds into the computed list of kinds, where it changes the
 * text and availability of the physical card.
 */
import { Component, computed, input, output } from '@angular/core';

import { ECorporateCardType } from '@app/domain/company-cards/lumra.cards';
import { BrioChoiceDirective } from '@brio/choice.directive';
import { BrioIconComponent } from '@brio/icon.component';

/** The choice between a physical and a virtual card. */
@Component({
  selector: 'app-card-kinds',
  imports: [BrioChoiceDirective, BrioIconComponent],
  host: { role: 'radiogroup', 'aria-label': 'Kind of card', class: 'grid gap-3 sm:grid-cols-2' },
  template: `
    @for (kind of kinds(); track kind.type) {
      <button
        class="flex flex-col items-start gap-1 rounded-lg border p-4 text-left transition-colors duration-quick"
        [class]="
          kind.type === value() ? 'border-brand bg-brand-soft' : kind.isAvailable ? availableClass : unavailableClass
        "
        [brChoice]="kind.type === value()"
        [attr.aria-disabled]="!kind.isAvailable || null"
        (click)="selected.emit(kind.type)"
      >
        <br-icon [name]="kind.icon" />
        <span class="mt-1 font-bold">{{ kind.name }}</span>
        <span class="text-sm" [class.text-ink-soft]="kind.isAvailable">{{ kind.text }}</span>
      </button>
    }
  `,
})
export class CardKindsComponent {
  /**
   * While this is undefined, neither kind is marked as chosen.
   */
  readonly value = input<ECorporateCardType>();
  /** Whether the company can order physical cards. */
  readonly isEligible = input(true);
  readonly selected = output<ECorporateCardType>();

  protected readonly availableClass = 'border-line-strong hover:border-ink';
  /**
   * Applies only to a kind that isn't chosen: the template compares with `value` first, so a
   * chosen kind keeps the brand colours even if it becomes unavailable.
   */
  protected readonly unavailableClass = 'cursor-not-allowed border-line text-ink-faint';
  /**
   * `as const` keeps each icon's literal type, which would otherwise widen to `string`. The list
   * is rebuilt when eligibility changes, and tracking by `type` lets the existing buttons stay in
   * place.
   */
  protected readonly kinds = computed(() => [
    {
      type: ECorporateCardType.PHYSICAL,
      icon: 'credit_card' as const,
      name: 'Physical card',
      text: this.isEligible()
        ? 'Comes by post. For shops, cash machines and online.'
        : 'For companies registered in the United Kingdom only.',
      isAvailable: this.isEligible(),
    },
    {
      type: ECorporateCardType.VIRTUAL,
      icon: 'bolt' as const,
      name: 'Virtual card',
      text: 'Ready at once. For paying online.',
      isAvailable: true,
    },
  ]);
}

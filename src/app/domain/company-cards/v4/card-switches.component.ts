import { Component, inject, model, signal } from '@angular/core';

import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import type { CardUse, CorporateCard } from '@app/domain/company-cards/corporate.card';
import { cardActions } from '@app/domain/company-cards/card.actions';
import { BrioSwitchComponent } from '@brio/switch.component';

const uses: { name: CardUse; label: string }[] = [
  { name: 'online', label: 'Pay online' },
  { name: 'contactless', label: 'Pay contactless' },
  { name: 'atm', label: 'Withdraw cash' },
  { name: 'abroad', label: 'Pay abroad' },
];

/** Switches for what a card can be used for. If a change is refused, its switch returns to the previous state. */
@Component({
  selector: 'v-card-switches',
  imports: [BrioSwitchComponent],
  host: { class: 'flex flex-col items-start gap-4' },
  template: `
    @for (use of uses; track use.name) {
      <br-switch
        [label]="use.label"
        [checked]="!!card().settings?.[use.name]"
        [busy]="busy() && changingUse() === use.name"
        (checkedChange)="toggleCardSettings(use.name, $event)"
      />
    }
  `,
})
export class CardSwitchesComponent {
  readonly card = model.required<CorporateCard>();

  private readonly toaster = inject(ToasterService);
  private readonly actions = cardActions();
  protected readonly busy = this.actions.busy;
  protected readonly changingUse = signal<CardUse | null>(null);
  protected readonly uses = uses;

  protected async toggleCardSettings(use: CardUse, isAllowed: boolean): Promise<void> {
    if (this.busy()) return;
    this.changingUse.set(use);
    try {
      const changed = await this.actions.changeSetting(this.card, use, isAllowed);
      if (changed) this.card.set(changed);
    } catch (failure) {
      this.toaster.error(messageOf(failure));
    }
  }
}

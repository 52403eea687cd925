import { Component, inject, model } from '@angular/core';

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
        [busy]="use.actions.busy()"
        (checkedChange)="toggleCardSettings(use, $event)"
      />
    }
  `,
})
export class CardSwitchesComponent {
  readonly card = model.required<CorporateCard>();

  private readonly toaster = inject(ToasterService);
  /** Each switch has its own actions, so that the others can be changed while it's being saved. */
  protected readonly uses = uses.map((use) => ({ ...use, actions: cardActions() }));

  protected async toggleCardSettings({ name, actions }: (typeof this.uses)[number], isAllowed: boolean): Promise<void> {
    try {
      const changed = await actions.changeSetting(this.card, name, isAllowed);
      if (changed) this.card.set(changed);
    } catch (failure) {
      this.toaster.error(messageOf(failure));
    }
  }
}

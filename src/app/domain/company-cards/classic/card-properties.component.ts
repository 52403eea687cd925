import { DialogRef } from '@angular/cdk/dialog';
import { Component, computed, inject, input, linkedSignal, output } from '@angular/core';

import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import type { CorporateCard } from '@app/domain/company-cards/corporate.card';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { cardSaves } from './card.saves';

/** Changes the name printed on a card. */
@Component({
  selector: 'app-card-properties',
  imports: [BrioButtonComponent, BrioInputComponent, BrioPanelComponent],
  template: `
    <br-panel heading="Name on the card" [busy]="busy()">
      <form id="card-name" (submit)="$event.preventDefault(); updateCardProperties()">
        <br-input
          required
          label="Name on the card"
          [hint]="hint()"
          [error]="{ required: 'Enter the name.' }"
          [(value)]="embossedName"
        />
      </form>
      <br-button panelFooter variant="secondary" label="Cancel" [disabled]="busy()" (onClick)="close()" />
      <br-button panelFooter type="submit" form="card-name" label="Save name" [busy]="busy()" />
    </br-panel>
  `,
})
export class CardPropertiesComponent {
  readonly selectedCard = input.required<CorporateCard>();
  readonly saved = output<CorporateCard>();

  private readonly panel = inject(DialogRef);
  private readonly toaster = inject(ToasterService);
  private readonly saves = cardSaves();
  protected readonly busy = this.saves.busy;
  protected readonly embossedName = linkedSignal(() => this.selectedCard().cardHolderEmbossedName ?? '');
  protected readonly hint = computed(() => `For the card that ends in ${this.selectedCard().lastFourDigits}.`);

  protected async updateCardProperties(): Promise<void> {
    if (this.busy() || !this.embossedName().trim()) return;
    try {
      const card = await this.saves.embossedName(this.selectedCard(), this.embossedName().trim());
      if (!card) return;
      this.saved.emit(card);
      this.close();
    } catch (failure) {
      this.toaster.error(messageOf(failure));
    }
  }

  protected close(): void {
    this.panel.close();
  }
}

import { DialogRef } from '@angular/cdk/dialog';
import { Component, inject, input, linkedSignal, output } from '@angular/core';

import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import { familyStatuses, genders, titles } from '@app/domain/company-cards/card.holder.options';
import type { CorporateCard } from '@app/domain/company-cards/corporate.card';
import { ECartaCustomerTitle } from '@app/domain/company-cards/lumra.cards';
import { CardUserComponent } from '@app/domain/company-cards/card-user.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioSelectComponent } from '@brio/select.component';
import { cardSaves } from './card.saves';

const doctorTitles = titles.filter(({ value }) => value === ECartaCustomerTitle.DOCTOR);

/** Shows the user of a card, and edits the details that the card processor keeps. */
@Component({
  selector: 'app-card-user-details',
  imports: [BrioButtonComponent, BrioPanelComponent, BrioSelectComponent, CardUserComponent],
  template: `
    <br-panel heading="Card user" [busy]="busy()">
      <app-card-user [card]="selectedCard()" />
      <form
        id="card-holder"
        class="grid gap-5 border-t border-line pt-5"
        (submit)="$event.preventDefault(); updateCustomerProfile()"
      >
        <br-select label="Title" [options]="titles" [(value)]="title" />
        <br-select label="Gender" [options]="genders" [(value)]="gender" />
        <br-select label="Family status" [options]="familyStatuses" [(value)]="familyStatus" />
      </form>
      <br-button panelFooter variant="secondary" label="Cancel" [disabled]="busy()" (onClick)="close()" />
      <br-button panelFooter type="submit" form="card-holder" label="Save card user" [busy]="busy()" />
    </br-panel>
  `,
})
export class CardUserDetailsComponent {
  readonly selectedCard = input.required<CorporateCard>();
  readonly saved = output<CorporateCard>();

  private readonly panel = inject(DialogRef);
  private readonly toaster = inject(ToasterService);
  private readonly saves = cardSaves();
  protected readonly busy = this.saves.busy;
  protected readonly titles = [...doctorTitles, ...titles.filter((title) => !doctorTitles.includes(title))];
  protected readonly genders = genders;
  protected readonly familyStatuses = familyStatuses;
  protected readonly title = linkedSignal(() => this.selectedCard().cardHolderTitle);
  protected readonly gender = linkedSignal(() => this.selectedCard().cardHolderGender);
  protected readonly familyStatus = linkedSignal(() => this.selectedCard().cardHolderFamilyStatus);

  protected async updateCustomerProfile(): Promise<void> {
    if (this.busy()) return;
    const holder = {
      cardHolderGender: this.gender(),
      cardHolderTitle: this.title(),
      cardHolderFamilyStatus: this.familyStatus(),
    };
    try {
      const card = await this.saves.holder(this.selectedCard(), holder);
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

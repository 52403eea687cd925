import { DialogRef } from '@angular/cdk/dialog';
import { Component, inject, input, output, signal } from '@angular/core';
import { format } from 'date-fns';
import { firstValueFrom } from 'rxjs';

import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import { LumraCardsService } from '@app/domain/company-cards/cards.service';
import type { CorporateCard } from '@app/domain/company-cards/corporate.card';
import { CardStateActionsComponent } from '@app/domain/company-cards/card-state-actions.component';
import { type CardAction, cardActions } from '@app/domain/company-cards/card.actions';
import { BrioAccordionItemComponent } from '@brio/accordion-item.component';
import { BrioAccordionComponent } from '@brio/accordion.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioDateComponent } from '@brio/date.component';
import { BrioInputComponent } from '@brio/input.component';
import { lazy } from '@brio/lazy';
import { PanelService } from '@brio/panel.service';
import { CardAddressesComponent } from './card-addresses.component';
import { shownBriefly } from './shown.briefly';

/** Shows the PIN of a card, changes the addresses of its user, and blocks, renews or deletes it. */
@Component({
  selector: 'app-card-control',
  imports: [
    BrioAccordionComponent,
    BrioAccordionItemComponent,
    BrioButtonComponent,
    BrioDateComponent,
    BrioInputComponent,
    CardAddressesComponent,
    CardStateActionsComponent,
  ],
  host: { class: 'flex flex-col' },
  template: `
    <app-card-state-actions
      [isBlocked]="isBlocked()"
      [busy]="actions.busy() || request.busy()"
      (chosen)="doAction($event)"
      (resetPIN)="resetPINAttempts()"
    />
    <br-accordion class="border-t-0!">
      <br-accordion-item heading="View PIN">
        <form class="flex flex-col gap-4" (submit)="$event.preventDefault(); viewPin()">
          <div class="grid gap-4 sm:grid-cols-2">
            <br-input
              label="Security code"
              inputmode="numeric"
              autocomplete="off"
              maxlength="3"
              hint="The three digits on the card."
              [(value)]="cvc"
            />
            <br-date label="Date of birth" [max]="currentDateTime" [(value)]="dob" />
          </div>
          <div class="flex items-center gap-4">
            <br-button
              type="submit"
              variant="secondary"
              label="View PIN"
              [busy]="request.busy()"
              [disabled]="!isCvc(cvc()) || !dob()"
            />
            <span role="status" class="text-xl font-black">{{ pin.texts()['pin'] }}</span>
          </div>
        </form>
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
  readonly saved = output<CorporateCard>();

  private readonly panel = inject(DialogRef);
  private readonly panels = inject(PanelService);
  private readonly service = inject(LumraCardsService);
  private readonly toaster = inject(ToasterService);
  protected readonly actions = cardActions();
  protected readonly request = oneAtATime();

  protected readonly cvc = signal('');
  protected readonly dob = signal<Date | null>(null);
  protected readonly currentDateTime = new Date();
  protected readonly pin = shownBriefly(5000);
  protected readonly isCvc = (text: string) => /^\d{3}$/.test(text);

  protected async doAction(action: CardAction): Promise<void> {
    if (action !== 'delete') return void this.perform(action);
    this.panels.openDialog(
      () => lazy(import('@brio/confirmation.component')).then((m) => m.BrioConfirmationComponent),
      {
        inputs: {
          heading: 'Delete this card?',
          text: `The card that ends in ${this.selectedCard().lastFourDigits} never works again.`,
          verb: 'Delete card',
          wayOut: 'Keep card',
          danger: true,
          action: () => this.perform(action),
        },
      },
    );
  }

  protected resetPINAttempts(): Promise<void> {
    return this.request.run(async () => {
      try {
        if (await this.actions.resetPINAttempts(this.selectedCard())) this.close();
      } catch (failure) {
        this.toaster.error(messageOf(failure));
      }
    });
  }

  protected viewPin(): Promise<void> {
    return this.request.run(async () => {
      const [cvc, dob] = [this.cvc(), this.dob()];
      if (!this.isCvc(cvc) || !dob) return;
      try {
        const born = format(dob, 'ddMMyyyy');
        const { pin } = await firstValueFrom(this.service.showPin(this.selectedCard().reference, cvc, born));
        if (pin) this.pin.show('pin', pin);
      } catch (failure) {
        this.toaster.error(messageOf(failure, 'Please provide correct details to continue'));
      }
    });
  }

  protected close(): void {
    this.panel.close();
  }

  /** The list shows that a card is blocked, and needs no notice beside it. */
  private async perform(action: CardAction): Promise<boolean> {
    const isQuiet = action === 'block' || action === 'unblock';
    try {
      const isDone = await this.actions.perform(action, this.selectedCard(), { isAdmin: this.isAdmin(), isQuiet });
      if (isDone) this.close();
      return isDone;
    } catch (failure) {
      this.toaster.error(messageOf(failure));
      return false;
    }
  }
}

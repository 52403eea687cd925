import { Component, inject, input, signal } from '@angular/core';
import { format } from 'date-fns';
import { firstValueFrom } from 'rxjs';

import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import { LumraCardsService } from '@app/domain/company-cards/cards.service';
import type { CorporateCard } from '@app/domain/company-cards/corporate.card';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioDateComponent } from '@brio/date.component';
import { BrioInputComponent } from '@brio/input.component';
import { today } from '@brio/now';
import { shownBriefly } from './shown.briefly';

/** Shows the PIN of a card to who knows its security code and its holder's date of birth. */
@Component({
  selector: 'app-card-pin',
  imports: [BrioButtonComponent, BrioDateComponent, BrioInputComponent],
  template: `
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
        <br-date label="Date of birth" [max]="today()" [(value)]="dob" />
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
  `,
})
export class CardPinComponent {
  readonly selectedCard = input.required<CorporateCard>();

  private readonly service = inject(LumraCardsService);
  private readonly toaster = inject(ToasterService);
  protected readonly request = oneAtATime();

  protected readonly cvc = signal('');
  protected readonly dob = signal<Date | null>(null);
  protected readonly today = today;
  protected readonly pin = shownBriefly(5000);
  protected readonly isCvc = (text: string) => /^\d{3}$/.test(text);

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
}

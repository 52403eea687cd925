import { Component, inject, input, linkedSignal, signal } from '@angular/core';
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

/** Shows the PIN of a card to users who enter its security code and the holder's date of birth. */
@Component({
  selector: 'app-card-pin',
  imports: [BrioButtonComponent, BrioDateComponent, BrioInputComponent],
  template: `
    <form class="flex flex-col gap-4" (submit)="$event.preventDefault(); viewPin()">
      <div class="grid gap-4 sm:grid-cols-2">
        <br-input
          required
          label="Security code"
          inputmode="numeric"
          autocomplete="off"
          maxlength="3"
          hint="The three digits on the card."
          [error]="isCodeInvalid() ? 'Enter the three digits.' : { required: 'Enter the security code.' }"
          [(value)]="cvc"
        />
        <br-date
          required
          label="Date of birth"
          [error]="{ required: 'Enter the date of birth.' }"
          [max]="today()"
          [(value)]="dob"
        />
      </div>
      <div class="flex items-center gap-4">
        <br-button type="submit" variant="secondary" label="View PIN" [busy]="request.busy()" />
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
  protected readonly isCodeInvalid = linkedSignal({ source: this.cvc, computation: () => false });

  protected viewPin(): Promise<void> {
    return this.request.run(async () => {
      const [cvc, dob] = [this.cvc(), this.dob()];
      this.isCodeInvalid.set(!/^\d{3}$/.test(cvc));
      if (this.isCodeInvalid() || !dob) return;
      try {
        const birthDate = format(dob, 'ddMMyyyy');
        const { pin } = await firstValueFrom(this.service.showPin(this.selectedCard().reference, cvc, birthDate));
        if (pin) this.pin.show('pin', pin);
      } catch (failure) {
        this.toaster.error(messageOf(failure, 'Please provide correct details to continue'));
      }
    });
  }
}

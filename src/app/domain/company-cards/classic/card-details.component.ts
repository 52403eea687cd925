/*
 * Shows the holder, number, expiry date and security code of a card, masked until the user asks
 * for one. A button calls the matching method, which passes its request to `show`; the response is
 * merged into the `secrets` signal, and `details` is computed again with the real text in place of
 * the mask. One `oneAtATime` guard and one busy state serve all the details.
 */
import { Component, computed, inject, input, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import { CardExpiryDateFormatterPipe } from '@app/domain/company-cards/card-expiry-formatter.pipe';
import { CardNumberFormatterPipe } from '@app/domain/company-cards/card-number-formatter.pipe';
import { LumraCardsService } from '@app/domain/company-cards/cards.service';
import type { CardSecrets, CorporateCard } from '@app/domain/company-cards/corporate.card';
import { BrioIconButtonComponent } from '@brio/icon-button.component';

/**
 * Names a detail that can be requested here; the PIN is excluded, as this component doesn't show
 * it.
 */
type Detail = Exclude<keyof CardSecrets, 'pin'>;

/** The details printed on a card. Each one is requested separately, and stays visible until the panel closes. */
@Component({
  selector: 'app-card-details',
  imports: [BrioIconButtonComponent],
  host: { class: 'block rounded-lg border border-line p-4' },
  template: `
    <p class="font-bold">{{ cardHolderName() }}</p>
    <dl class="mt-3 flex flex-wrap gap-x-10 gap-y-3">
      @for (detail of details(); track detail.name) {
        <div>
          <dt class="text-sm text-ink-soft">{{ detail.label }}</dt>
          <dd class="flex items-center gap-1 font-bold whitespace-nowrap">
            {{ detail.text }}
            @if (canReveal()) {
              <br-icon-button
                size="sm"
                icon="visibility"
                [label]="'Show ' + detail.label.toLowerCase()"
                [busy]="busy() && requestedDetail() === detail.name"
                (onClick)="detail.show()"
              />
            }
          </dd>
        </div>
      }
    </dl>
  `,
})
export class CardDetailsComponent {
  readonly selectedCard = input.required<CorporateCard>();
  /**
   * Decided by the host. It controls only whether the buttons appear, and doesn't hide a detail
   * that has already been loaded.
   */
  readonly canReveal = input.required<boolean>();

  private readonly service = inject(LumraCardsService);
  private readonly toaster = inject(ToasterService);
  private readonly request = oneAtATime();
  protected readonly busy = this.request.busy;
  /**
   * Remembers which detail was asked for last and isn't cleared afterwards, so the template
   * combines it with `busy()` to put the spinner on one button only.
   */
  protected readonly requestedDetail = signal<Detail | null>(null);
  /**
   * Starts empty and gains a property with every successful request. A missing property means the
   * detail is still masked.
   */
  private readonly secrets = signal<Partial<CardSecrets>>({});

  /**
   * The embossed name wins if there is one; otherwise the first and last names are joined.
   */
  protected readonly cardHolderName = computed(() => {
    const { cardHolderEmbossedName, cardHolderFirstName, cardHolderLastName } = this.selectedCard();
    return cardHolderEmbossedName || `${cardHolderFirstName} ${cardHolderLastName}`;
  });
  /**
   * Defaults stand in for whatever `secrets` lacks. For a card ending in 1234 the number starts as
   * "xxxx-xxxx-xxxx-1234" and passes through the same pipe as a real number. The `name` values
   * have to match the keys given to `show`, or the spinner would miss its button.
   */
  protected readonly details = computed(() => {
    const { cardNumber = `xxxx-xxxx-xxxx-${this.selectedCard().lastFourDigits}`, expiryDate, cvc } = this.secrets();
    return [
      {
        name: 'cardNumber',
        label: 'Card number',
        text: new CardNumberFormatterPipe().transform(cardNumber),
        show: () => this.showCardNumber(),
      },
      {
        name: 'expiryDate',
        label: 'Expiry date',
        text: new CardExpiryDateFormatterPipe().transform(expiryDate ?? 'xxxx'),
        show: () => this.showExpiry(),
      },
      { name: 'cvc', label: 'Security code', text: cvc ?? 'xxx', show: () => this.showCVV() },
    ];
  });

  protected showCardNumber(): Promise<void> {
    return this.show('cardNumber', () => firstValueFrom(this.service.getCardNumber(this.selectedCard().reference)));
  }

  protected showExpiry(): Promise<void> {
    return this.show('expiryDate', () => firstValueFrom(this.service.getExpiry(this.selectedCard().reference)));
  }

  protected showCVV(): Promise<void> {
    return this.show('cvc', () => firstValueFrom(this.service.getCVC(this.selectedCard().reference)));
  }

  /**
   * Takes a function rather than a promise, so that the request starts only when the guarded task
   * runs. Passing a promise would send it before `run` had any say.
   */
  private show(name: Detail, load: () => Promise<Partial<CardSecrets>>): Promise<void> {
    return this.request.run(async () => {
      // Set inside the task, so the marked button changes only when a request really begins.
      this.requestedDetail.set(name);
      try {
        const response = await load();
        // Merges instead of replacing: after `{ cvc: '123' }`, a response of `{ expiryDate: '0927'
        // }` leaves both visible.
        this.secrets.update((secrets) => ({ ...secrets, ...response }));
      } catch (failure) {
        this.toaster.error(messageOf(failure));
      }
    });
  }
}

/*
 * Loads the user linked to a card and shows their name, email, phone and addresses. The request
 * depends on the card's user reference, and both `failure` and `cardUser` are derived from its
 * state. The template tests them in that order and shows a skeleton while neither has a value. A
 * card without a linked user needs no request and shows just the name stored on the card.
 */
import { Component, computed, inject, input } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { map } from 'rxjs';

import { messageOf } from '@app/core/requests/failure';
import { type Address, EAddressType } from '@app/core/session/address';
import { LumraCardsService } from '@app/domain/company-cards/cards.service';
import type { CardUser, CorporateCard } from '@app/domain/company-cards/corporate.card';
import { BrioAvatarComponent } from '@brio/avatar.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';

/** The user of a card, with their contact details and addresses. */
@Component({
  selector: 'app-card-user',
  imports: [BrioAvatarComponent, BrioSkeletonComponent],
  host: { class: 'block' },
  template: `
    @if (failure(); as text) {
      <p role="alert" class="text-control text-ink-soft">
        {{ text }} <button type="button" class="br-link" (click)="response.reload()">Try again</button>
      </p>
    } @else if (cardUser(); as user) {
      <div class="flex items-center gap-3">
        <br-avatar [avatars]="[user.name]" />
        <span class="min-w-0">
          <span class="block font-bold">{{ user.name }}</span>
          <span class="block text-sm wrap-anywhere text-ink-soft">{{ user.email }}</span>
        </span>
      </div>
      <dl class="mt-4 flex flex-col gap-3">
        @for (row of user.rows; track row.name) {
          <div>
            <dt class="text-sm text-ink-soft">{{ row.name }}</dt>
            @for (line of row.lines; track $index) {
              <dd class="mt-0.5">{{ line }}</dd>
            } @empty {
              <dd class="mt-0.5">-</dd>
            }
          </div>
        }
      </dl>
    } @else {
      <br-skeleton rows="3" />
    }
  `,
})
export class CardUserComponent {
  readonly card = input.required<CorporateCard>();

  private readonly service = inject(LumraCardsService);
  /**
   * An undefined reference leaves the resource idle, so nothing is requested. A response without a
   * result becomes an empty object, which still counts as a value and lets the names on the card
   * fill in.
   */
  protected readonly response = rxResource({
    params: () => this.card().associatedUserReference,
    stream: ({ params: reference }) =>
      this.service.getCardUser(reference).pipe(map(({ result }): Partial<CardUser> => result ?? {})),
  });
  /**
   * Falsy while there's no error, so the template moves on to the user.
   */
  protected readonly failure = computed(() => this.response.error() && messageOf(this.response.error()));
  /**
   * Undefined means that the user isn't there yet, which the template shows as a skeleton.
   */
  protected readonly cardUser = computed(() => {
    const { cardHolderFirstName, cardHolderLastName, associatedUserReference } = this.card();
    // Has to come before the check of the response: an idle resource has no value, so the skeleton
    // would otherwise stay for good.
    if (!associatedUserReference) return { name: `${cardHolderFirstName} ${cardHolderLastName}`, rows: [] };
    // Also guards the read below, because `value()` throws if the request has failed.
    if (!this.response.hasValue()) return undefined;
    const { firstName, lastName, email, countryCode, telephone, address } = this.response.value();
    // Takes the first address of the kind. If there's none, `addressLines` falls back to an empty
    // object and returns no lines, which the template shows as a dash.
    const linesOf = (kind: EAddressType) => addressLines(address?.find(({ addressType }) => addressType === kind));
    return {
      name: `${firstName ?? cardHolderFirstName} ${lastName ?? cardHolderLastName}`,
      email,
      rows: [
        { name: 'Phone', lines: telephone ? [`${countryCode} ${telephone}`] : [] },
        { name: 'Home address', lines: linesOf(EAddressType.HOME_ADDRESS) },
        { name: 'Delivery address', lines: linesOf(EAddressType.DELIVERY_ADDRESS) },
      ],
    };
  });
}

/**
 * Joins city and postcode on one line and drops whatever is missing. For example, '1 High Street',
 * 'Leeds', 'LS1' and 'GB' without the other fields give '1 High Street', 'Leeds LS1' and 'GB'.
 */
function addressLines({ addressLine1, addressLine2, city, zipcode, state, country }: Address = {}): string[] {
  return [addressLine1, addressLine2, [city, zipcode].filter(Boolean).join(' '), state, country].filter(
    (line) => !!line,
  ) as string[];
}

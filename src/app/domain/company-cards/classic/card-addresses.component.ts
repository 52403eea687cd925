/*
 * Loads the addresses of a card's user, gives every address its own form, and saves all of them
 * with one button. The resource follows the user's reference; `addresses` derives the forms from
 * its value, and the template shows a failure, the forms or a skeleton depending on that state.
 * Saving pairs the loaded addresses with the edited ones, hands both to `cardSaves`, and emits the
 * card that comes back.
 */
import { Component, computed, inject, input, output } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { map } from 'rxjs';

import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import { LumraCardsService } from '@app/domain/company-cards/cards.service';
import type { CorporateCard } from '@app/domain/company-cards/corporate.card';
import { AddressFieldsComponent, addressForm } from '@app/domain/company-cards/address-fields.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { cardSaves } from './card.saves';

/**
 * Keyed by `addressCategory`. Other categories get the plain label "Address".
 */
const addressLabels = { DA: 'Delivery address', HA: 'Home address' };

/** Edits the addresses that the card processor keeps for a card's user. */
@Component({
  selector: 'app-card-addresses',
  imports: [AddressFieldsComponent, BrioButtonComponent, BrioSkeletonComponent],
  host: { class: 'block' },
  template: `
    @if (failure(); as text) {
      <p role="alert" class="text-control text-ink-soft">
        {{ text }} <button type="button" class="br-link" (click)="response.reload()">Try again</button>
      </p>
    } @else if (addresses(); as addresses) {
      <form class="flex flex-col gap-6" (submit)="$event.preventDefault(); updateAddressProfile()">
        @for (address of addresses; track address.original) {
          <section [attr.aria-label]="address.name">
            <h4 class="mb-3 font-bold">{{ address.name }}</h4>
            <app-address-fields [form]="address.form" />
          </section>
        } @empty {
          <p class="text-ink-soft">We don’t have an address for this person.</p>
        }
        @if (addresses.length) {
          <br-button type="submit" variant="secondary" label="Save addresses" [busy]="busy()" />
        }
      </form>
    } @else {
      <br-skeleton rows="2" />
    }
  `,
})
export class CardAddressesComponent {
  readonly selectedCard = input.required<CorporateCard>();
  /**
   * Emits the card returned by a save, and only if there is one.
   */
  readonly saved = output<CorporateCard>();

  private readonly service = inject(LumraCardsService);
  private readonly toaster = inject(ToasterService);
  private readonly saves = cardSaves();
  protected readonly busy = this.saves.busy;
  /**
   * An unsuccessful response becomes an empty array, so the user sees the note about a missing
   * address rather than an error.
   */
  protected readonly response = rxResource({
    params: () => this.selectedCard().associatedUserReference,
    stream: ({ params: reference }) =>
      this.service.getCustomerAddress(reference).pipe(map(({ success, address }) => (success ? address : []))),
  });
  protected readonly failure = computed(() => this.response.error() && messageOf(this.response.error()));
  /**
   * Builds the forms as part of a computed value, so they live as long as the response does: edits
   * survive change detection, but a reload that brings a new value replaces the forms and drops
   * what was typed. The value is read only after `hasValue()`, as reading it after a failure
   * throws.
   */
  protected readonly addresses = computed(() => {
    if (!this.response.hasValue()) return undefined;
    return this.response.value().map((original) => {
      const form = addressForm();
      // `patchValue` skips properties for which the form has no control, so the whole address can
      // be passed.
      form.patchValue(original);
      return { original, form, name: addressLabels[original.addressCategory] ?? 'Address' };
    });
  });

  /**
   * Does nothing during a save. One invalid form stops the whole save, and all forms are then
   * marked as touched so that their errors can appear.
   */
  protected async updateAddressProfile(): Promise<void> {
    const addresses = this.addresses() ?? [];
    if (this.busy()) return;
    if (addresses.some(({ form }) => form.invalid)) return addresses.forEach(({ form }) => form.markAllAsTouched());
    try {
      const shown = addresses.map(({ original }) => original);
      // The original is spread first, so fields without a control, such as the category, are kept
      // while form values win. `shown` and `edited` have the same order and length.
      const edited = addresses.map(({ original, form }) => ({ ...original, ...form.getRawValue() }));
      const card = await this.saves.addresses(this.selectedCard(), shown, edited);
      // Without a card nothing is emitted, and the form stays open with its edits.
      if (card) this.saved.emit(card);
    } catch (failure) {
      this.toaster.error(messageOf(failure));
    }
  }
}

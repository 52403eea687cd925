/*
 * Lets the user narrow a card list by type, status or search text. The choices aren't kept here:
 * they live in the `LumraCardsFilters` object that the host passes in, which the template reads
 * back as the selected values. Picking a type or status writes it there and then emits
 * `refreshed`, while search text goes through `onSearch` and only updates the filters. The refresh
 * button emits the same event without changing a filter.
 */
import { Component, input, linkedSignal, output } from '@angular/core';

import { onSearch } from '@app/core/lists/on.search';
import { ECartaCardStatus as Status, ECorporateCardType } from '@app/domain/company-cards/lumra.cards';
import type { LumraCardsFilters } from '@app/domain/company-cards/cards.filters';
import { BrioFilterComponent } from '@brio/filter.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioInputComponent } from '@brio/input.component';

/** Filters a list of cards by type, status and text. */
@Component({
  selector: 'app-cards-filter-options',
  imports: [BrioFilterComponent, BrioIconButtonComponent, BrioInputComponent],
  host: {
    class: '-m-1 br-filters p-1 pb-5 max-md:-mx-gutter max-md:px-gutter',
  },
  template: `
    <br-input
      class="w-72 shrink-0 max-md:w-56"
      hideLabel
      type="search"
      label="Search cards"
      placeholder="Name or last four digits"
      [(value)]="typed"
    />
    <br-filter
      label="Type"
      all=""
      [options]="cardTypes"
      [value]="filters().cardType()"
      (valueChange)="setCardType($event)"
    />
    <br-filter
      label="Status"
      all=""
      [options]="cardStatuses"
      [value]="filters().cardStatus()"
      (valueChange)="setCardStatus($event)"
    />
    <br-icon-button class="ml-auto" label="Refresh" icon="refresh" (onClick)="refreshed.emit()" />
  `,
})
export class CardsFilterOptionsComponent {
  readonly filters = input.required<LumraCardsFilters>();
  /** Asks the host to reload the list. */
  readonly refreshed = output<void>();

  /**
   * Holds the text in the box, which may be ahead of the stored query. It is writable, but a
   * change of `searchQuery` elsewhere overwrites it.
   */
  protected readonly typed = linkedSignal(() => this.filters().searchQuery());
  protected readonly cardTypes = [
    { name: 'Physical', value: ECorporateCardType.PHYSICAL },
    { name: 'Virtual', value: ECorporateCardType.VIRTUAL },
  ];
  protected readonly cardStatuses = [
    { name: 'Active', value: Status.ACTIVATE },
    { name: 'Blocked', value: Status.BLOCKED },
    { name: 'Suspended', value: Status.SUSPENDED },
    { name: 'Temporarily Blocked', value: Status.TEMPORARILY_BLOCKED },
    { name: 'Damaged', value: Status.DAMAGED },
    { name: 'Fraudulent', value: Status.FRAUDULENT },
    { name: 'Lost', value: Status.LOST },
    { name: 'Stolen', value: Status.STOLEN },
  ];

  constructor() {
    // Skips text that is already the stored query, for example after `typed` was reset from it.
    onSearch(this.typed, (text) => text === this.filters().searchQuery() || this.filters().setSearchQuery(text));
  }

  protected setCardType(type: ECorporateCardType | ''): void {
    // Set before the event is emitted: handlers of an output run synchronously, so a host that
    // reloads at once reads the new type.
    this.filters().setCardType(type);
    this.refreshed.emit();
  }

  protected setCardStatus(status: Status | ''): void {
    this.filters().setCardStatus(status);
    this.refreshed.emit();
  }
}

/*
 * Renders the current page of cards as a table and lets the user reveal a security code in its
 * row. Rows, loading state and filters are read from the `LumraCardsFilters` that the host passes
 * in; opening a card or retrying is only emitted, so the host decides what follows. Revealing a
 * code is handled here: the request runs through a guard, and its result goes into `codes`, keyed
 * by the card's reference, where the row picks it up in place of its button.
 */
import { Component, inject, input, output, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { moneyText } from '@app/core/format/amount';
import { EnumFormatterPipe } from '@app/core/format/enum-formatter.pipe';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import { revealRule } from '@app/domain/company-cards/card.actions';
import { cardCurrency } from '@app/domain/company-cards/card.currency';
import { totalLimits } from '@app/domain/company-cards/total.limits';
import { CardStatusDirective } from '@app/domain/company-cards/card.status.directive';
import { LumraCardsService } from '@app/domain/company-cards/cards.service';
import type { CorporateCard } from '@app/domain/company-cards/corporate.card';
import { ECartaCardStatus } from '@app/domain/company-cards/lumra.cards';
import type { LumraCardsFilters } from '@app/domain/company-cards/cards.filters';
import { BrioAmountComponent } from '@brio/amount.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioColumnDirective, BrioRowMenuDirective } from '@brio/column.directive';
import { BrioStateComponent } from '@brio/state.component';
import { BrioTableComponent } from '@brio/table.component';
import { shownBriefly } from './shown.briefly';

/** One page of cards. The security code of an active card can be shown briefly. */
@Component({
  selector: 'app-card-list',
  imports: [
    BrioAmountComponent,
    BrioButtonComponent,
    BrioColumnDirective,
    BrioRowMenuDirective,
    BrioStateComponent,
    BrioTableComponent,
    CardStatusDirective,
    EnumFormatterPipe,
  ],
  host: { class: 'block' },
  template: `
    @let list = filters().list();
    @let cards = filters().rows();
    <br-table
      label="Cards"
      [rows]="cards"
      [loading]="list.loading"
      [placeholderRows]="list.pageSize"
      [failed]="list.error"
      [filtered]="filters().isFiltered()"
      (retry)="refreshed.emit()"
      (clearFilters)="filters().clear()"
      (opened)="selectedLumraCardEvent.emit($event)"
    >
      <ng-template brColumn="Card" phone="title" [of]="cards" let-card>
        <span class="block truncate font-bold">{{ card.cardHolderFirstName }} {{ card.cardHolderLastName }}</span>
        <span class="block text-sm text-ink-soft max-md:hidden">Ends {{ card.lastFourDigits }}</span>
      </ng-template>
      <ng-template brColumn="Type" phone="note" [of]="cards" let-card>
        {{ card.cardType | enumFormatter }}<span class="md:hidden">&ngsp;{{ card.lastFourDigits }}</span>
      </ng-template>
      <ng-template brColumn="Status" phone="unusual" [of]="cards" let-card>
        <span cardStatus [status]="card.status"></span>
      </ng-template>
      <ng-template brColumn="Monthly limit" align="right" phone="hidden" [of]="cards" let-card>
        <br-amount [text]="monthlyLimit(card)" [code]="currencyOf(card)" />
      </ng-template>
      <ng-template brRowMenu [of]="cards" let-card>
        @if (codes.texts()[card.reference]; as code) {
          <span class="inline-flex h-control-sm items-center px-3 font-bold" role="status">{{ code }}</span>
        } @else if (card.status === activeStatus && canReveal(card)) {
          <br-button
            variant="quiet"
            size="sm"
            label="Show code"
            [busy]="busy() && requestedReference() === card.reference"
            (onClick)="showCardCVV(card)"
          />
        }
      </ng-template>
      <br-state whenEmpty icon="credit_card" heading="No cards yet" text="Ordered cards will appear here." />
    </br-table>
  `,
})
export class CardListComponent {
  /**
   * Shared with the host, not a copy: clearing the filters from the table calls `clear()` on it
   * directly, which also refreshes the list. Its `rows()` may be null before the first load has
   * ended, so the table has to accept that.
   */
  readonly filters = input.required<LumraCardsFilters>();
  /**
   * Carries the opened card to the host. The list itself opens no panel.
   */
  readonly selectedLumraCardEvent = output<CorporateCard>();
  /** Asks the host to reload the list. */
  readonly refreshed = output<void>();

  private readonly service = inject(LumraCardsService);
  private readonly toaster = inject(ToasterService);
  /**
   * One guard for the whole table, not one per row, so `busy` says that some code is being
   * requested but not for which card.
   */
  private readonly codeRequest = oneAtATime();
  protected readonly busy = this.codeRequest.busy;
  /**
   * Tells the rows apart while `busy()` is true. It keeps the last reference after a request, so
   * on its own it doesn't mean that anything is loading.
   */
  protected readonly requestedReference = signal('');
  /**
   * Holds the revealed codes by card reference. While a row has an entry, the template shows the
   * code instead of the button; once the entry is gone, the button returns and a new request is
   * needed.
   */
  protected readonly codes = shownBriefly(3000);
  /**
   * A function that is called per card. The template requires both this and an active status
   * before it offers the button.
   */
  protected readonly canReveal = revealRule();
  /**
   * Templates can reach only members of the class, so the enum value is exposed as a field.
   */
  protected readonly activeStatus = ECartaCardStatus.ACTIVATE;
  /**
   * Formats the amount with an empty currency, because the template gives the currency code to
   * `br-amount` separately, through `currencyOf`.
   */
  protected readonly monthlyLimit = ({ limits }: CorporateCard) => moneyText('', totalLimits(limits).monthlyLimit);
  protected readonly currencyOf = cardCurrency();

  /**
   * Takes the reference out of the card before waiting, so the code is stored under the card that
   * was clicked even if the rows change in the meantime.
   */
  protected showCardCVV({ reference, status }: CorporateCard): Promise<void> {
    return this.codeRequest.run(async () => {
      // Repeats the template's condition, so a call for a card that isn't active ends before any
      // request is sent.
      if (status !== ECartaCardStatus.ACTIVATE) return;
      this.requestedReference.set(reference);
      try {
        const { cvc } = await firstValueFrom(this.service.getCVC(reference));
        // An empty code would add nothing to read, so the row keeps its button and no error is
        // shown.
        if (cvc) this.codes.show(reference, cvc);
      } catch (failure) {
        // A failed request leaves `codes` untouched; the user gets a toast and can press the
        // button again.
        this.toaster.error(messageOf(failure));
      }
    });
  }
}

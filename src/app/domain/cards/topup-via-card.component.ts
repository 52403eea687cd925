/*
 * Loads the saved cards and lets the client choose between one of them and a new card, then emits
 * the choice with its billing address. The list comes from the store; the selected card, the card
 * type and the edit mode are derived from it but can also be set directly, until a change in their
 * source recalculates them. Submitting the billing form runs `sendCardRequest`, which emits the
 * card choice and then the request.
 */
import { Component, computed, inject, input, linkedSignal, model, output } from '@angular/core';
import { Store } from '@ngrx/store';

import { isSame } from '@app/core/helpers/changes';
import type { TransferRequest } from '@app/domain/wallets/transfer.request';
import { EAcquiredSubscriptionType } from '@app/domain/cards/saved.card';
import type { Wallet } from '@app/domain/wallets/wallet';
import { HOW_TO_MAKE_ROOM, cardsInCurrency, isCardLimitReached } from './saved.card.limit';
import { loadSavedCards } from '@app/domain/cards/saved.cards.action';
import type { CardBillingDetails, SavedCard } from '@app/domain/wallets/saved.card.record';
import { addressOf, getSavedCards, getSavedCardsError } from '@app/domain/cards/saved.cards.feature';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioRadioComponent } from '@brio/radio.component';
import { BrioRadioGroupComponent } from '@brio/radio-group.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { CaptureBillingDetailsComponent } from './capture-billing-details.component';
import { ShowExistingCardsComponent } from './show-existing-cards.component';

type CardType = 'existing' | 'new';

/** The card and billing address that a request is paid with. */
export interface CardChoice {
  totalAmount: number;
  /**
   * Null if a saved card is used with its address unchanged.
   */
  billingDetails?: CardBillingDetails | null;
  subscriptionType: EAcquiredSubscriptionType;
  selectedSavedCard?: SavedCard;
}

/** Lets the client pay with a saved card, change its address, or use a new card. */
@Component({
  selector: 'v-topup-via-card',
  imports: [
    BrioBannerComponent,
    BrioRadioComponent,
    BrioRadioGroupComponent,
    BrioSkeletonComponent,
    BrioStateComponent,
    CaptureBillingDetailsComponent,
    ShowExistingCardsComponent,
  ],
  host: { class: 'flex flex-col gap-5' },
  template: `
    @if (allCards() || error()) {
      @if (!allCards()) {
        <br-banner
          kind="warning"
          text="Your saved cards did not load. You can still pay with a new one."
          action="Try again"
          (onAction)="load()"
        />
      }
      @if (savedCards().length) {
        <br-radio-group
          inline
          label="Card"
          [hint]="addNewCardtoolTipMsg()"
          [value]="cardType()"
          (valueChange)="changeCardType($event)"
        >
          <br-radio value="existing" label="Saved card" />
          <br-radio value="new" label="New card" [disabled]="!!addNewCardtoolTipMsg()" />
        </br-radio-group>
      } @else if (addNewCardtoolTipMsg(); as reason) {
        <br-state heading="No more cards can be added" [text]="reason + '. ' + HOW_TO_MAKE_ROOM" />
      }
      @if (cardType() === 'existing') {
        <v-show-existing-cards
          [savedCards]="savedCards()"
          [selectedCardId]="card()?.id"
          (selectExistingCard)="selectCard($event)"
          (editSavedCard)="selectCard($event, true)"
        />
      }
      @if (cardType() === 'existing' ? card() : !addNewCardtoolTipMsg()) {
        <v-capture-billing-details
          [action]="cardType() === 'new' ? 'create' : isCardEdit() ? 'update' : 'show'"
          [card]="cardType() === 'new' ? undefined : card()"
          [request]="request()"
          [(busy)]="busy"
          (submitEvent)="sendCardRequest($event.billingDetails)"
        />
      }
    } @else {
      <br-skeleton rows="2" />
    }
  `,
})
export class TopupViaCardComponent {
  readonly request = input.required<TransferRequest>();
  readonly wallet = input.required<Wallet>();
  readonly totalAmount = input.required<number>();
  readonly busy = model(false);
  readonly onCardBillingSubmitted = output<CardChoice>();
  /** Emits the request once its card has been chosen. */
  readonly onProceedCallback = output<TransferRequest>();
  readonly cardTypeChanged = output<CardType>();

  private readonly store = inject(Store);
  /**
   * Undefined until loaded, while an empty list counts as loaded. The template shows the skeleton
   * as long as there's neither a list nor an error.
   */
  protected readonly allCards = this.store.selectSignal(getSavedCards);
  protected readonly error = this.store.selectSignal(getSavedCardsError);
  protected readonly savedCards = computed(() => cardsInCurrency(this.wallet().currencyId, this.allCards()));
  protected readonly HOW_TO_MAKE_ROOM = HOW_TO_MAKE_ROOM;
  /**
   * Doubles as a flag: an empty text means there's room for a card, any other disables the choice
   * of a new one and gives the reason. The account's limit is checked first, then the limit of two
   * cards for this wallet.
   */
  protected readonly addNewCardtoolTipMsg = computed(() => {
    const limitText = 'The maximum number of cards have already been linked to your Lumra';
    if (isCardLimitReached(this.allCards())) return `${limitText} account`;
    return this.savedCards().length >= 2 ? `${limitText} wallet` : '';
  });
  /** The selected card, as long as it exists. A card saved on another page doesn't replace it. */
  protected readonly card = linkedSignal<readonly SavedCard[], SavedCard | undefined>({
    source: computed(() => this.savedCards()),
    // With card 2 selected, a new list of 1, 2 and 3 keeps card 2; a list of 1 and 3 falls back to
    // 1, and an empty list to undefined.
    computation: (cards, previous) => cards.find(({ id }) => id === previous?.value?.id) ?? cards[0],
    // A new list with the same cards mustn't undo what is being typed.
    equal: isSame,
  });
  /** Whether none of the saved cards can pay and there's no room for another. */
  readonly isUnavailable = computed(() => this.cardType() === 'new' && !!this.addNewCardtoolTipMsg());
  protected readonly cardType = linkedSignal<{ isLoaded: boolean; hasCards: boolean }, CardType>({
    source: computed(() => ({ isLoaded: !!this.allCards(), hasCards: !!this.savedCards().length })),
    // Without cards the type is 'new'. If the first list to load has cards, it selects 'existing',
    // and later lists keep the current type, so a refresh doesn't close the form for a new card.
    // After the last card is deleted, the type stays 'new' even if a card is added.
    computation: ({ hasCards }, previous) => {
      if (!hasCards) return 'new';
      return previous?.source.isLoaded ? previous.value : 'existing';
    },
  });
  /** Whether the selected card's address is being changed. */
  readonly isCardEdit = linkedSignal({
    source: computed(() => (this.cardType() === 'new' ? undefined : this.card()?.id)),
    // A change of card or type ends editing, because the source changes to another id or to
    // undefined.
    computation: () => false,
  });

  constructor() {
    this.load();
  }

  protected load(): void {
    this.store.dispatch(loadSavedCards());
  }

  protected changeCardType(type: CardType): void {
    this.cardType.set(type);
    // Emitted for a switch by the client, not when `cardType` is recalculated from the list.
    this.cardTypeChanged.emit(type);
  }

  protected selectCard(card: SavedCard, isCardEdit = false): void {
    this.card.set(card);
    // Has to follow the card: selecting another card changes the source of `isCardEdit`, which
    // would reset an earlier true to false.
    this.isCardEdit.set(isCardEdit);
  }

  protected sendCardRequest(billingDetails: CardBillingDetails | null): void {
    const isNew = this.cardType() === 'new';
    const { INIT, REUSE, UPDATE_BILLING } = EAcquiredSubscriptionType;
    this.isCardEdit.set(false);
    // Another attempt needs the new address even if the acquirer didn't store it.
    if (!isNew && billingDetails) this.card.update((card) => card && { ...card, ...addressOf(billingDetails) });
    // A new card gives INIT, a saved card with a changed address UPDATE_BILLING, and one without
    // billing details REUSE. `card` is read after the update above, so the emitted card already
    // has the new address.
    this.onCardBillingSubmitted.emit({
      totalAmount: this.totalAmount(),
      billingDetails,
      subscriptionType: isNew ? INIT : billingDetails ? UPDATE_BILLING : REUSE,
      selectedSavedCard: isNew ? undefined : this.card(),
    });
    // Outputs call their listeners synchronously, so a parent has already received the card choice
    // by now.
    this.onProceedCallback.emit(this.request());
  }
}

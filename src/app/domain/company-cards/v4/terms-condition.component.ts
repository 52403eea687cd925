/*
 * Gathers two things before an order can go on: a kind of card and the acceptance of the terms.
 * Each is kept in its own signal, filled by the events of the card picker and the checkbox.
 * Continue checks both, closes this panel and opens the next one with the chosen kind. The price
 * list is built once from the configuration and doesn't depend on the choice.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, computed, inject, input, signal } from '@angular/core';

import { Constants } from '@app/core/constants';
import { moneyText } from '@app/core/format/amount';
import type { UserRecord } from '@app/core/session/user.record';
import { openCardTerms } from '@app/domain/company-cards/card.terms';
import { CardsConfig, CartaUtils } from '@app/domain/company-cards/cards.utils';
import { ECorporateCardType } from '@app/domain/company-cards/lumra.cards';
import { CardKindsComponent } from '@app/domain/company-cards/card-kinds.component';
import { BrioAccordionItemComponent } from '@brio/accordion-item.component';
import { BrioAccordionComponent } from '@brio/accordion.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioCheckboxComponent } from '@brio/checkbox.component';
import { lazy } from '@brio/lazy';
import { BrioPanelComponent } from '@brio/panel.component';
import { PanelService } from '@brio/panel.service';
import { trackCards } from './card.order.panels';
import { BrioNeededComponent } from '@brio/needed.component';

/**
 * An amount of 0 reads "Free". Other amounts carry no currency here, as the heading above the list
 * names it.
 */
const priceText = (amount: number) => (amount ? moneyText('', amount) : 'Free');

/** The first panel of a card order: the kind of card, the prices and the terms. */
@Component({
  selector: 'v-terms-condition',
  imports: [
    BrioNeededComponent,
    BrioAccordionComponent,
    BrioAccordionItemComponent,
    BrioButtonComponent,
    BrioCheckboxComponent,
    BrioPanelComponent,
    CardKindsComponent,
  ],
  template: `
    <br-panel heading="Order a card">
      <br-needed text="Choose a card." [missing]="!cardType()">
        <app-card-kinds
          [value]="cardType()"
          [isEligible]="isEligibleForPhysicalCards()"
          (selected)="selectCard($event)"
        />
      </br-needed>
      <br-accordion>
        <br-accordion-item [open]="true" [heading]="'What cards cost, in ' + currency">
          <dl class="grid grid-cols-[1fr_auto] gap-x-6 gap-y-2">
            @for (row of prices; track row.name) {
              <dt class="text-ink-soft">{{ row.name }}</dt>
              <dd class="text-right">{{ row.price }}</dd>
            }
          </dl>
          <p class="mt-3 text-sm text-ink-soft">Last updated in {{ cardConfig.lastUpdated }}.</p>
        </br-accordion-item>
      </br-accordion>
      <p class="text-control text-ink-soft">
        Please read the
        <button type="button" class="br-link" (click)="viewPdf()">card policy and the card terms</button> first.
      </p>
      <br-checkbox
        required
        label="I accept the card policy and the card terms"
        [error]="{ required: 'Please accept them first.' }"
        (onChange)="checkboxClicked($event)"
      />
      <br-button panelFooter variant="secondary" label="Cancel" (onClick)="close()" />
      <br-button panelFooter label="Continue" (onClick)="createCard()" />
    </br-panel>
  `,
})
export class TermsConditionComponent {
  /**
   * May be absent or null, in which case eligibility is decided for an undefined country.
   */
  readonly loggedInUser = input<UserRecord | null>();

  /**
   * The reference to this panel itself, needed to close it. PanelService opens the one that
   * follows.
   */
  private readonly panel = inject(DialogRef);
  private readonly panels = inject(PanelService);
  protected readonly cardConfig = CardsConfig;
  protected readonly currency = Constants.PRICING_PLAN_CURRENCY;
  /**
   * Held as a field because a template can only call members of its class.
   */
  protected readonly viewPdf = openCardTerms;

  /**
   * Computed rather than read once, so that it follows a user record that arrives or changes after
   * the panel has opened.
   */
  protected readonly isEligibleForPhysicalCards = computed(() =>
    CartaUtils.isCompanyEligibleForPhysicalCards(this.loggedInUser()?.company?.country),
  );
  /**
   * Stays undefined until a permitted choice is made, which is what the "Choose a card." message
   * depends on.
   */
  protected readonly cardType = signal<ECorporateCardType | undefined>(undefined);
  protected readonly accepted = signal(false);
  /**
   * The template tracks rows by name, so each name must be unique. The number of virtual cards
   * skips priceText because it's a count: as a price, 0 would read "Free".
   */
  protected readonly prices = [
    { name: 'First card of your company', price: priceText(CardsConfig.setupCost) },
    { name: 'Physical card', price: priceText(CardsConfig.physicalCardCost) },
    { name: 'Delivery in the United Kingdom', price: priceText(CardsConfig.deliveryCostPhysicalCardUK) },
    { name: 'Delivery in Europe', price: priceText(CardsConfig.deliveryCostPhysicalCardEUR) },
    { name: 'Delivery elsewhere', price: priceText(CardsConfig.deliveryCostPhysicalCardOther) },
    { name: 'Virtual card', price: priceText(CardsConfig.virtualCardCost) },
    { name: 'Delivery of a virtual card', price: 'As for physical cards' },
    { name: 'Number of virtual cards', price: CardsConfig.virtualCardCount },
    { name: 'Cash withdrawal', price: priceText(CardsConfig.atmFee) },
    { name: 'Chargeback', price: priceText(CardsConfig.chargeback) },
  ];

  protected selectCard(type: ECorporateCardType): void {
    // Recorded before the eligibility check, so a refused choice of a physical card is tracked
    // too.
    trackCards(`ADD_CARD_SELECT_${type}`);
    // A refused choice leaves the earlier one in place: if another kind was selected before, it
    // stays selected and Continue would order that one.
    if (type === ECorporateCardType.PHYSICAL && !this.isEligibleForPhysicalCards()) return;
    this.cardType.set(type);
  }

  protected checkboxClicked({ checked }: { checked: boolean }): void {
    // Clearing the checkbox sets this back to false, which blocks Continue again.
    this.accepted.set(checked);
  }

  protected createCard(): void {
    const cardType = this.cardType();
    // Does nothing unless both conditions hold, so neither the tracking nor the closing happens
    // for an incomplete form. The check also narrows cardType, so the next panel gets a defined
    // value.
    if (!this.accepted() || !cardType) return;
    trackCards('COMPLETE_ADD_CARD');
    // Closes first, so that the order panel takes the place of this one instead of opening on top
    // of it.
    this.close();
    this.panels.open(() => lazy(import('./order-card.component')).then((m) => m.OrderCardComponent), {
      inputs: { cardType },
    });
  }

  protected close(): void {
    this.panel.close();
  }
}

/*
 * Asks for the kind of card and then for acceptance of the terms before an order starts. `view`
 * switches the panel from the first question to the second, and the footer button changes with it.
 * Once the terms are accepted, `orderCard` records the acceptance, closes this panel and passes
 * the chosen kind to the filters object, which continues the order. The client in `overrideUser`
 * is copied into that object beforehand, so that the order can be made for them.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, effect, inject, input, signal } from '@angular/core';
import { Store } from '@ngrx/store';

import { getUserProfileData } from '@app/core/session/session.selector';
import type { UserRecord } from '@app/core/session/user.record';
import { openCardTerms } from '@app/domain/company-cards/card.terms';
import { LumraCardsService } from '@app/domain/company-cards/cards.service';
import { ECorporateCardType } from '@app/domain/company-cards/lumra.cards';
import { CardKindsComponent } from '@app/domain/company-cards/card-kinds.component';
import { LumraCardsFilters } from '@app/domain/company-cards/cards.filters';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioCheckboxComponent } from '@brio/checkbox.component';
import { BrioPanelComponent } from '@brio/panel.component';

/** The first panel of a card order: the kind of card, then the terms. */
@Component({
  selector: 'app-terms-condition',
  imports: [BrioButtonComponent, BrioCheckboxComponent, BrioPanelComponent, CardKindsComponent],
  template: `
    <br-panel heading="Order a card">
      @if (view() === 'select-card') {
        <p class="text-ink-soft">Which card would you like?</p>
        <app-card-kinds [value]="cardType()" (selected)="cardType.set($event)" />
      } @else {
        <p class="text-ink-soft">
          Please read the
          <button type="button" class="br-link" (click)="viewPdf()">card policy and the card terms</button> first.
        </p>
        <br-checkbox
          required
          label="I accept the card policy and the card terms"
          [error]="{ required: 'Please accept them first.' }"
          (onChange)="checkboxClicked($event)"
        />
      }
      <ng-container panelFooter>
        <br-button variant="secondary" label="Cancel" (onClick)="close()" />
        @if (view() === 'select-card') {
          <br-button label="Continue" (onClick)="showTermsCondition()" />
        } @else {
          <br-button label="Continue" (onClick)="orderCard()" />
        }
      </ng-container>
    </br-panel>
  `,
})
export class CardsTermsConditionComponent {
  /** The client for whom an operator acts. */
  readonly overrideUser = input<UserRecord>();
  readonly type = input<ECorporateCardType>();

  private readonly panel = inject(DialogRef);
  private readonly service = inject(LumraCardsService);
  private readonly profile = inject(Store).selectSignal(getUserProfileData);
  private readonly cardsFilters = new LumraCardsFilters();
  protected readonly view = signal<'select-card' | 'terms'>('select-card');
  protected readonly cardType = signal(ECorporateCardType.VIRTUAL);
  protected readonly accepted = signal(false);
  protected readonly viewPdf = openCardTerms;

  constructor() {
    // Runs after the inputs are set, and again whenever one of them changes. A new client or type
    // therefore also replaces the kind that the user picked in the panel, with virtual as the
    // fallback.
    effect(() => {
      this.cardsFilters.overrideUser = this.overrideUser();
      this.cardType.set(this.type() ?? ECorporateCardType.VIRTUAL);
    });
  }

  protected showTermsCondition(): void {
    this.view.set('terms');
  }

  /**
   * Follows the box both ways, so unticking it withdraws the acceptance.
   */
  protected checkboxClicked({ checked }: { checked: boolean }): void {
    this.accepted.set(checked);
  }

  protected orderCard(): void {
    // Without acceptance the button does nothing: no record, no order, and the panel stays.
    if (!this.accepted()) return;
    // A profile without a reference skips the record but not the order. A failed record is ignored
    // as well.
    const reference = this.profile()?.profile?.reference;
    // The order doesn't wait until the acceptance is recorded.
    if (reference) this.service.saveAuditForTermsCondition(reference).subscribe({ error: () => undefined });
    this.close();
    // Called after this panel has closed. True stands for a physical card, false for a virtual
    // one.
    this.cardsFilters.requestCard(this.cardType() === ECorporateCardType.PHYSICAL);
  }

  protected close(): void {
    this.panel.close();
  }
}

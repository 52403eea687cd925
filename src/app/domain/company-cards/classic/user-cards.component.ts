/*
 * Renders the shared card tab for the user's own cards and, on creation, sets tab 1 as active in
 * the store.
 */
import { Component } from '@angular/core';

import { setActiveTab } from '@app/domain/company-cards/company.cards.action';
import { BaseCardComponent, cardTabImports, cardTabTemplate } from './base-card.component';

/** The cards that the user holds. */
@Component({ selector: 'app-user-cards', imports: cardTabImports, template: cardTabTemplate })
export class UserCardsComponent extends BaseCardComponent {
  constructor() {
    super();
    this.store.dispatch(setActiveTab({ tab: 1 }));
  }
}

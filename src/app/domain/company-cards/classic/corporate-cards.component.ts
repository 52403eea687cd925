import { Component } from '@angular/core';

import { BaseCardComponent, cardTabImports, cardTabTemplate } from './base-card.component';

/** The cards of the whole company. */
@Component({ selector: 'app-corporate-cards', imports: cardTabImports, template: cardTabTemplate })
export class CorporateCardsComponent extends BaseCardComponent {}

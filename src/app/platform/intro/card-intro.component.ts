/*
 * Fills the shared intro frame with text on cards and, for users who may order, a second button.
 * That button opens the terms panel and moves on to the cards page, while the frame's own button
 * calls the inherited skip().
 */
import { Component, inject } from '@angular/core';

import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import type { UserRecord } from '@app/core/session/user.record';
import { cardOrderPanels } from '@app/domain/company-cards/v4/card.order.panels';
import { BrioButtonComponent } from '@brio/button.component';
import { IntroFrameComponent } from './intro-frame.component';
import { ProductIntro } from './product.intro';
import { products } from './products';

/** Introduces corporate cards, with a button to order one. */
@Component({
  selector: 'v-card-intro',
  imports: [BrioButtonComponent, IntroFrameComponent],
  template: `
    <app-intro-frame [product]="product" [isSecondary]="canOrder" (skip)="skip()">
      <p introText class="mt-4 text-lg text-ink-soft">
        Virtual cards work at once, and physical ones come by post. You see every payment as it happens, and can block a
        lost card in a second.
      </p>
      @if (canOrder) {
        <br-button introTool size="lg" label="Order card" (onClick)="orderCard(loggedInUser())" />
      }
    </app-intro-frame>
  `,
})
export class CardIntroComponent extends ProductIntro {
  protected readonly product = products.card;
  /**
   * Decides two things in the template: whether the order button exists, and whether the frame's
   * start button steps back to secondary. It is read once, at creation.
   */
  protected readonly canOrder = inject(AppDataService).checkIfPermissionExist(CorePermission.writeCardMenu);
  private readonly orderPanels = cardOrderPanels();

  /** The panel stays open on top of the cards page. */
  protected orderCard(loggedInUser: UserRecord | null): void {
    this.orderPanels.showTerms(loggedInUser);
    // Starts right after showTerms, without waiting for an answer to the terms. The path comes
    // from the same product entry that fills the frame.
    void this.router.navigateByUrl(this.product.path);
  }
}

/*
 * Turns `TicketRaising` into a component with a panel and a template, and leaves loading, checking
 * and sending to the base class. Its own part is the analytics call made when the client leaves.
 */
import { Component } from '@angular/core';
import { FormsModule } from '@angular/forms';

import { Mparticle } from '@app/core/analytics/mparticle';
import { Page, UserJourney, UserSubJourney } from '@app/core/analytics/mparticle.events';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioSelectComponent } from '@brio/select.component';
import { BrioStateComponent } from '@brio/state.component';
import { BrioTextareaComponent } from '@brio/textarea.component';
import { TicketRaising } from '@app/domain/cases/raise-ticket/ticket.raising';

/** The panel in which a client raises a case. */
@Component({
  selector: 'v-raise-ticket',
  imports: [
    BrioButtonComponent,
    BrioPanelComponent,
    BrioSelectComponent,
    BrioStateComponent,
    BrioTextareaComponent,
    FormsModule,
  ],
  templateUrl: '../raise-ticket/ticket.raising.html',
})
export class RaiseTicketComponent extends TicketRaising {
  /**
   * A successful submit doesn't pass through here, because `onSubmit` closes the dialog itself.
   */
  protected override onLeave(): void {
    const { CUSTOMER_SUPPORT_NAVIGATION } = UserJourney;
    void Mparticle.track(
      CUSTOMER_SUPPORT_NAVIGATION,
      UserSubJourney.CUSTOMER_HUB,
      Page.TICKETS,
      'MILO_REQUEST_CREATED',
    );
    // Closes the dialog, which would otherwise stay open. The tracking above isn't awaited, so
    // closing doesn't wait for it.
    super.onLeave();
  }
}

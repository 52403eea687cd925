import { Component } from '@angular/core';
import { FormsModule } from '@angular/forms';

import { BrioButtonComponent } from '@brio/button.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioSelectComponent } from '@brio/select.component';
import { BrioStateComponent } from '@brio/state.component';
import { BrioTextareaComponent } from '@brio/textarea.component';
import { TicketRaising } from '@app/domain/cases/raise-ticket/ticket.raising';

/** The classic panel in which a client raises a case. */
@Component({
  selector: 'app-raise-ticket',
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
export class RaiseTicketComponent extends TicketRaising {}

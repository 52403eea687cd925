import { Component } from '@angular/core';

import { BrioButtonComponent } from '@brio/button.component';
import { BrioRadioComponent } from '@brio/radio.component';
import { BrioRadioGroupComponent } from '@brio/radio-group.component';
import { BrioTextareaComponent } from '@brio/textarea.component';
import { CaseFeedback } from '@app/domain/cases/feedback/case.feedback';

/** Lets a client rate and reopen a case, in the classic interface. */
@Component({
  selector: 'app-ticket-feedback',
  imports: [BrioButtonComponent, BrioRadioComponent, BrioRadioGroupComponent, BrioTextareaComponent],
  host: { class: 'block' },
  templateUrl: '../feedback/case.feedback.html',
})
export class TicketFeedbackComponent extends CaseFeedback {}

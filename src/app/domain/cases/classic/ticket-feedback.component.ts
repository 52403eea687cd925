import { Component } from '@angular/core';

import { BrioButtonComponent } from '@brio/button.component';
import { BrioRadioComponent } from '@brio/radio.component';
import { BrioRadioGroupComponent } from '@brio/radio-group.component';
import { BrioTextareaComponent } from '@brio/textarea.component';
import { CaseFeedback } from '@app/domain/cases/feedback/case.feedback';

/** The client's word on a case, beside the cases of operators too. */
@Component({
  selector: 'app-ticket-feedback',
  imports: [BrioButtonComponent, BrioRadioComponent, BrioRadioGroupComponent, BrioTextareaComponent],
  host: { class: 'block' },
  templateUrl: '../feedback/case.feedback.html',
})
export class TicketFeedbackComponent extends CaseFeedback {}

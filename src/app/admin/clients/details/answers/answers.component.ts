import { Component, input } from '@angular/core';

import type { UserRecord } from '@app/core/session/user.record';

/** A client’s answers to one section of the questionnaire. */
@Component({
  selector: 'app-answers',
  host: { class: 'block' },
  template: '',
})
export class AnswersComponent {
  readonly user = input.required<UserRecord>();
  readonly section = input<string>();
}

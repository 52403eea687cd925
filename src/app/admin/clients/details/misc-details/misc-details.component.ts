import { Component, booleanAttribute, input } from '@angular/core';

/** What else is known of a client. */
@Component({
  selector: 'app-misc-details',
  host: { class: 'block' },
  template: '',
})
export class MiscDetailsComponent {
  readonly allowEdit = input(false, { transform: booleanAttribute });
}

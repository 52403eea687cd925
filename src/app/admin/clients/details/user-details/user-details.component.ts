import { Component, booleanAttribute, input } from '@angular/core';

/** The person behind a client, and how she signs in. */
@Component({
  selector: 'app-user-details',
  host: { class: 'block' },
  template: '',
})
export class UserDetailsComponent {
  readonly allowEdit = input(false, { transform: booleanAttribute });
}

import { Component } from '@angular/core';

/** What the identity vendor has found out about a client. */
@Component({
  selector: 'app-amp-details',
  host: { class: 'block' },
  template: '',
})
export class AmpDetailsComponent {}

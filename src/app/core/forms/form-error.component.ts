import { Component, input } from '@angular/core';

import { BrioBannerComponent } from '@brio/banner.component';

/** An error about the form as a whole. Shows nothing without a message. */
@Component({
  selector: 'app-form-error',
  imports: [BrioBannerComponent],
  host: { class: 'block empty:hidden' },
  template: `
    @if (message(); as message) {
      <br-banner role="alert" kind="error" [text]="message" />
    }
  `,
})
export class FormErrorComponent {
  readonly message = input('');
}

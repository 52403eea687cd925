import { Component, input } from '@angular/core';

import { BrioBannerComponent } from '@brio/banner.component';

/** What is wrong with a form as a whole. Without a message there is nothing. */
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

import { Component, input } from '@angular/core';

import { BrioIconComponent } from '@brio/icon.component';

/** What is wrong with a form as a whole. Without a message there is nothing. */
@Component({
  selector: 'app-form-error',
  imports: [BrioIconComponent],
  host: { role: 'alert', class: 'block empty:hidden' },
  template: `
    @if (message(); as message) {
      <p class="flex items-start gap-3 rounded-md bg-error-soft px-4 py-3 text-control">
        <br-icon name="error-fill" class="mt-px text-error" />{{ message }}
      </p>
    }
  `,
})
export class FormErrorComponent {
  readonly message = input('');
}

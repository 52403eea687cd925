import { Component } from '@angular/core';

/** The brand's logo, in the size and colour of its host. */
@Component({
  selector: 'app-logo',
  host: { class: 'block', 'aria-hidden': 'true' },
  template: `
    <svg viewBox="0 0 32 32" fill="none">
      <path d="M9 5v17a5 5 0 0 0 5 5h9" stroke="currentColor" stroke-width="5" stroke-linecap="round" />
      <circle cx="21.5" cy="11.5" r="4" fill="#53c7bc" />
    </svg>
  `,
})
export class LogoComponent {}

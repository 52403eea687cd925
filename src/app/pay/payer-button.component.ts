import { Component, booleanAttribute, input } from '@angular/core';

import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';

/** The button for the next step: below the fields, or in a bar at the bottom on phones. */
@Component({
  selector: 'v-payer-button',
  imports: [BrioBannerComponent, BrioButtonComponent],
  host: {
    class:
      'block max-md:sticky max-md:bottom-0 max-md:z-sticky max-md:order-last max-md:-mx-gutter max-md:border-t max-md:border-line max-md:bg-raised max-md:px-gutter max-md:py-3 low:static',
  },
  template: `
    @if (blocked()) {
      <br-banner
        kind="warning"
        text="You cannot make any more payments on this payment link. Kindly reach out to Lumra support."
      />
    } @else {
      <br-button type="submit" size="lg" class="w-full" [label]="label()" [busy]="busy()" [disabled]="disabled()" />
    }
  `,
})
export class PayerButtonComponent {
  readonly label = input.required<string>();
  readonly busy = input(false, { transform: booleanAttribute });
  /** Whether this payer's device must not pay. A message then replaces the button. */
  readonly blocked = input(false);
  readonly disabled = input(false, { transform: booleanAttribute });
}

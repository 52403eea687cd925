import { Component, booleanAttribute, input, signal } from '@angular/core';

import { BrioButtonComponent } from '@brio/button.component';

/** A card for something long: it shows the beginning, and the rest on demand. */
@Component({
  selector: 'app-expandable-card',
  imports: [BrioButtonComponent],
  host: {
    class: 'block rounded-lg border bg-raised p-4',
    '[class]': "highlight() ? 'border-warning' : 'border-line'",
  },
  template: `
    <div [class]="isExpanded() ? '' : 'max-h-40 overflow-hidden'"><ng-content /></div>
    <br-button
      class="mt-2 -ml-3"
      size="sm"
      variant="quiet"
      [label]="isExpanded() ? 'Show less' : 'Show more'"
      (onClick)="isExpanded.set(!isExpanded())"
    />
  `,
})
export class ExpandableCardComponent {
  /** It needs somebody's attention. */
  readonly highlight = input(false, { transform: booleanAttribute });

  protected readonly isExpanded = signal(false);
}

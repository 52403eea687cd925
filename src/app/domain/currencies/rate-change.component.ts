import { Component, computed, input } from '@angular/core';

import { BrioIconComponent } from '@brio/icon.component';
import type { RateChange } from './rates';

const looks = {
  up: { tone: 'text-success', icon: 'arrow_upward', word: 'up' },
  down: { tone: 'text-error', icon: 'arrow_downward', word: 'down' },
} as const;

/** How much a rate has risen or fallen. */
@Component({
  selector: 'app-rate-change',
  imports: [BrioIconComponent],
  host: { class: 'inline-flex items-center gap-0.5 text-sm font-bold whitespace-nowrap', '[class]': 'look()?.tone' },
  template: `
    @if (look(); as look) {
      <br-icon class="size-4!" [name]="look.icon" />
      <span class="sr-only">{{ look.word }}</span>
    }
    {{ change().text }}
  `,
})
export class RateChangeComponent {
  readonly change = input.required<RateChange>();

  protected readonly look = computed(() => {
    const { diffPercentage } = this.change();
    return diffPercentage ? looks[diffPercentage > 0 ? 'up' : 'down'] : undefined;
  });
}

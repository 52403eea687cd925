/*
 * Turns the sign of a change into a colour, an arrow and a word for screen readers, since the text
 * has no sign.
 */
import { Component, computed, input } from '@angular/core';

import { BrioIconComponent } from '@brio/icon.component';
import type { RateChange } from './rates';

/**
 * `tone` is set on the host, so it colours the figure too.
 */
const styles = {
  up: { tone: 'text-success', icon: 'arrow_upward', label: 'up' },
  down: { tone: 'text-error', icon: 'arrow_downward', label: 'down' },
} as const;

/** How much a rate has risen or fallen. */
@Component({
  selector: 'app-rate-change',
  imports: [BrioIconComponent],
  host: { class: 'inline-flex items-center gap-0.5 text-sm font-bold whitespace-nowrap', '[class]': 'style()?.tone' },
  template: `
    @if (style(); as style) {
      <br-icon class="size-4!" [name]="style.icon" />
      <span class="sr-only">{{ style.label }}</span>
    }
    {{ change().text }}
  `,
})
export class RateChangeComponent {
  readonly change = input.required<RateChange>();

  protected readonly style = computed(() => {
    const { diffPercentage } = this.change();
    // Zero is falsy and gets no style, leaving just the text; -25 picks `down`.
    return diffPercentage ? styles[diffPercentage > 0 ? 'up' : 'down'] : undefined;
  });
}

/*
 * Draws a share as an arc over a full grey circle. `percentOf` turns `value` and `max` into a
 * whole percentage, which sets the arc's length, its default colour and the number read out by
 * screen readers. `text` replaces just the visible number; the percent sign after it stays.
 */
import { Component, computed, input, numberAttribute } from '@angular/core';

import { percentOf } from './progress-bar.component';

/**
 * The keys are the permitted values of `tone`. The class names are written out in full because
 * Tailwind finds classes by searching the source for whole names.
 */
const strokes = {
  brand: 'stroke-brand',
  success: 'stroke-success',
  warning: 'stroke-warning',
  error: 'stroke-error',
  ink: 'stroke-ink',
};

/** A ring with its percentage inside, green once complete, or in the colour of its `tone`. */
@Component({
  selector: 'br-progress-ring',
  host: { class: 'inline-block size-12 shrink-0' },
  template: `
    <svg
      viewBox="0 0 48 48"
      class="size-full"
      role="progressbar"
      aria-valuemin="0"
      aria-valuemax="100"
      [attr.aria-label]="label()"
      [attr.aria-valuenow]="percent()"
    >
      <circle cx="24" cy="24" r="20" fill="none" stroke-width="5" class="stroke-sunken" />
      @if (percent()) {
        <circle
          cx="24"
          cy="24"
          r="20"
          fill="none"
          stroke-width="5"
          stroke-linecap="round"
          pathLength="100"
          transform="rotate(-90 24 24)"
          [class]="strokes[tone() ?? (percent() === 100 ? 'success' : 'brand')]"
          [attr.stroke-dasharray]="percent() + ' 100'"
        />
      }
      <text x="24" y="28" text-anchor="middle" class="fill-ink text-xs font-bold">{{ text() || percent() }}%</text>
    </svg>
  `,
})
export class BrioProgressRingComponent {
  readonly label = input.required<string>();
  readonly value = input.required({ transform: numberAttribute });
  readonly max = input(100, { transform: numberAttribute });
  /**
   * Takes precedence over the automatic colour, even at 100 percent.
   */
  readonly tone = input<keyof typeof strokes>();
  /** The number inside the ring, if it isn't the share itself. */
  readonly text = input('');

  protected readonly strokes = strokes;
  /**
   * The circle's `pathLength` is 100, so this is directly the length of the dash: 3 of 8 is 37.5,
   * rounded to 38, and gives `38 100`. 199 of 200 stays at 99 and so isn't green yet. At 0 the arc
   * is left out, as its round ends would still show a dot.
   */
  protected readonly percent = computed(() => percentOf(this.value(), this.max()));
}

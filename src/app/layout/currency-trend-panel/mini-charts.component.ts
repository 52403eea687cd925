/*
 * Draws the latest rates as a small SVG line, scaled to fill the box, and colours it by the last
 * change.
 */
import { Component, computed, input } from '@angular/core';

const [WIDTH, HEIGHT, MARGIN] = [80, 40, 3];
const DAYS = 5;

/** The last few days of a rate at a glance. The figures are beside it. */
@Component({
  selector: 'app-mini-charts',
  host: { class: 'block', 'aria-hidden': 'true' },
  template: `
    <svg
      class="h-10 w-20"
      fill="none"
      stroke="currentColor"
      stroke-width="1.5"
      [attr.viewBox]="viewBox"
      [class]="tone()"
    >
      <polyline stroke-linecap="round" stroke-linejoin="round" [attr.points]="linePoints()" />
    </svg>
  `,
})
export class MiniChartsComponent {
  /** One rate per day, oldest first. */
  readonly data = input<readonly number[]>([]);

  protected readonly viewBox = `0 0 ${WIDTH} ${HEIGHT}`;
  /**
   * Takes the newest entries from the end, as the oldest comes first. Shorter lists are used
   * whole.
   */
  private readonly modifiedPoints = computed(() => this.data().slice(-DAYS));
  protected readonly tone = computed(() => {
    // Reversing puts the newest rate first. With no rates, both default to 0 and the tone is
    // neutral.
    const [last = 0, previous = 0] = this.modifiedPoints().toReversed();
    if (last === previous) return 'text-ink-soft';
    return last > previous ? 'text-success' : 'text-error';
  });
  protected readonly linePoints = computed(() => {
    const points = this.modifiedPoints();
    // With no points these are Infinity and -Infinity, but the map below then yields an empty
    // string.
    const [lowest, highest] = [Math.min(...points), Math.max(...points)];
    // Five points run from 3 to 77, with the middle one at 40. The minimum of 1 avoids 0 / 0 for a
    // single point.
    const x = (index: number) => MARGIN + (index / Math.max(1, points.length - 1)) * (WIDTH - 2 * MARGIN);
    // SVG's y axis points down, so the highest rate lands at 3 and the lowest at 37. If all rates
    // are equal, dividing by 1 keeps the line at 37.
    const y = (rate: number) => HEIGHT - MARGIN - ((rate - lowest) / (highest - lowest || 1)) * (HEIGHT - 2 * MARGIN);
    return points.map((rate, index) => `${x(index).toFixed(1)},${y(rate).toFixed(1)}`).join(' ');
  });
}

import { Component, booleanAttribute, computed, input, numberAttribute } from '@angular/core';

/** A progress bar. A `text`, such as "6 of 10", appears above it. With `limit`, the bar turns amber near its end. */
@Component({
  selector: 'br-progress-bar',
  host: { class: 'block' },
  template: `
    @if (text(); as text) {
      <div class="mb-1.5 flex justify-between gap-3 text-sm">
        <span>{{ label() }}</span><span class="text-ink-soft">{{ text }}</span>
      </div>
    }
    <div
      role="progressbar"
      aria-valuemin="0"
      aria-valuemax="100"
      class="overflow-hidden rounded-full bg-sunken"
      [class]="text() ? 'h-1.5' : 'h-1'"
      [attr.aria-label]="label()"
      [attr.aria-valuenow]="percent()"
      [attr.aria-valuetext]="text() || null"
    >
      <div
        class="h-full rounded-full transition-[width] duration-slow"
        [class]="limit() && percent() >= 90 ? 'bg-warning' : 'bg-brand'"
        [style.width.%]="percent()"
      ></div>
    </div>
  `,
})
export class BrioProgressBarComponent {
  readonly label = input.required<string>();
  readonly value = input.required({ transform: numberAttribute });
  readonly max = input(100, { transform: numberAttribute });
  readonly text = input('');
  readonly limit = input(false, { transform: booleanAttribute });

  protected readonly percent = computed(() => percentOf(this.value(), this.max()));
}

/** A whole percentage from 0 to 100, which is 100 only if nothing is left. */
export function percentOf(value: number, max: number): number {
  const share = max > 0 ? (value / max) * 100 : 0;
  return share >= 100 ? 100 : Math.min(99, Math.max(0, Math.round(share) || 0));
}

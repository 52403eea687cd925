import { Component, input } from '@angular/core';
import type { Plugin } from 'chart.js';

import type { ERiskTypeV4 } from '@app/core/session/company';
import { BrioProgressRingComponent } from '@brio/progress-ring.component';
import { SegmentsChartComponent } from './segments-chart.component';

/** A small ring chart of a percentage or of the parts of a whole. */
@Component({
  selector: 'app-doughnut-chart',
  imports: [BrioProgressRingComponent, SegmentsChartComponent],
  host: { class: 'chart-container block size-18' },
  template: `
    @if (chartType() === 'percentage') {
      <br-progress-ring
        class="size-full!"
        [label]="risk() ? 'Risk' : 'Completed'"
        [tone]="risk() ? tones[risk()!] : undefined"
        [text]="'' + (percentage() ?? 0)"
        [value]="percentage() ?? 0"
      />
    } @else {
      @defer {
        <app-segments-chart [data]="data()" [colors]="colors()" [plugins]="plugins()" />
      }
    }
  `,
})
export class DoughnutChartComponent {
  readonly chartType = input('percentage');
  /** From 0 to 100. */
  readonly percentage = input<number | string>();
  /** Colours the ring by risk instead of completion. */
  readonly risk = input<ERiskTypeV4 | null>();
  readonly data = input<number[]>([]);
  /** One colour for each part. */
  readonly colors = input<string[]>([]);
  readonly plugins = input<Plugin<'doughnut'>[]>([]);

  protected readonly tones = {
    LOW: 'success',
    MEDIUM: 'warning',
    HIGH: 'error',
    OUT_OF_RISK_APPETITE: 'ink',
  } as const;
}

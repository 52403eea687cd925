import { Component, computed, input } from '@angular/core';
import { ArcElement, ChartOptions, DoughnutController, Plugin } from 'chart.js';
import { BaseChartDirective, provideCharts } from 'ng2-charts';

/** The parts of a whole, drawn as a ring. */
@Component({
  selector: 'app-segments-chart',
  imports: [BaseChartDirective],
  providers: [provideCharts({ registerables: [ArcElement, DoughnutController] })],
  host: { class: 'block size-full' },
  template: ` <canvas baseChart type="doughnut" [data]="chart()" [options]="options" [plugins]="plugins()"></canvas> `,
})
export class SegmentsChartComponent {
  readonly data = input.required<number[]>();
  readonly colors = input.required<string[]>();
  readonly plugins = input<Plugin<'doughnut'>[]>([]);

  protected readonly chart = computed(() => ({
    datasets: [{ data: this.data(), backgroundColor: this.colors(), borderWidth: 0 }],
  }));
  protected readonly options: ChartOptions<'doughnut'> = {
    cutout: '75%',
    responsive: true,
    plugins: { tooltip: { enabled: false } },
  };
}

/*
 * Draws a doughnut chart with Chart.js and builds a new one whenever the data, colours or plugins
 * change.
 */
import { Component, ElementRef, effect, input, viewChild } from '@angular/core';
import { ArcElement, Chart, DoughnutController, type Plugin } from 'chart.js';

// Chart.js needs the parts of a chart type registered before the first chart is created.
Chart.register(ArcElement, DoughnutController);

/** Ring chart of the parts of a whole. */
@Component({
  selector: 'app-segments-chart',
  host: { class: 'block size-full' },
  template: '<canvas #canvas></canvas>',
})
export class SegmentsChartComponent {
  readonly data = input.required<number[]>();
  readonly colors = input.required<string[]>();
  readonly plugins = input<Plugin<'doughnut'>[]>([]);

  private readonly canvas = viewChild.required<ElementRef<HTMLCanvasElement>>('canvas');

  constructor() {
    effect((onCleanup) => {
      const chart = new Chart(this.canvas().nativeElement, {
        type: 'doughnut',
        data: { datasets: [{ data: this.data(), backgroundColor: this.colors(), borderWidth: 0 }] },
        options: { cutout: '75%', plugins: { tooltip: { enabled: false } } },
        plugins: this.plugins(),
      });
      // Runs before each rebuild and on destruction; Chart.js refuses a canvas that another chart
      // still occupies.
      onCleanup(() => chart.destroy());
    });
  }
}

/*
 * Draws line charts on a canvas with Chart.js and keeps them in step with the component's inputs.
 * The template adds a legend for two or more series and a box of fixed height, which the chart
 * fills. An effect builds the chart, and when an input that it reads changes, the old chart is
 * destroyed and a new one drawn instead of being updated. Colours and font come from the computed
 * style of the canvas, as drawing code can't resolve CSS variables.
 */
import { Component, ElementRef, booleanAttribute, effect, input, viewChild } from '@angular/core';
import {
  CategoryScale,
  Chart,
  Filler,
  LineController,
  LineElement,
  LinearScale,
  PointElement,
  Tooltip,
} from 'chart.js';

// Chart.js throws when a chart uses a controller, element or scale that isn't registered, so
// another chart type has to be added here first.
Chart.register(CategoryScale, Filler, LineController, LineElement, LinearScale, PointElement, Tooltip);

export interface BrioSeries {
  /**
   * Also the key of the legend's loop, so it should be unique within a chart.
   */
  name: string;
  /**
   * Matched to the labels by position. A single value makes no line, so it is drawn as a dot of
   * radius 3, while longer series show dots only on hover.
   */
  values: readonly number[];
}

/** How something went over time. The first series is teal and filled, a second one dashed. */
@Component({
  selector: 'br-line-chart',
  host: { class: 'block' },
  template: `
    @if (series().length > 1) {
      <div class="mb-2 flex gap-5 text-sm text-ink-soft">
        @for (one of series(); track one.name) {
          <span class="inline-flex items-center gap-1.5">
            <span
              [class]="$first ? 'size-2.5 rounded-sm bg-chart-1' : 'w-4 border-t-2 border-dashed border-chart-3'"
            ></span
            >{{ one.name }}
          </span>
        }
      </div>
    }
    <div class="relative" [style.height.px]="height()">
      <canvas #canvas role="img" [attr.aria-label]="label()"></canvas>
    </div>
  `,
})
export class BrioLineChartComponent {
  /** What it shows, for those who don't see it. */
  readonly label = input.required<string>();
  readonly labels = input.required<readonly string[]>();
  readonly series = input.required<readonly BrioSeries[]>();
  /**
   * In pixels. Only the template reads it, so a change resizes the box without running the effect.
   */
  readonly height = input(200);
  /** Writes a value beside the axis and in the tooltip. */
  readonly format = input<(value: number) => string>((value) => value.toLocaleString('en'));
  /** Begins the axis at zero, where the height itself is what counts. */
  readonly fromZero = input(false, { transform: booleanAttribute });
  readonly hideValues = input(false, { transform: booleanAttribute });
  readonly hideLabels = input(false, { transform: booleanAttribute });
  /** The most labels that stand below it. */
  readonly mostLabels = input(10);

  private readonly canvas = viewChild.required<ElementRef<HTMLCanvasElement>>('canvas');

  constructor() {
    effect((onCleanup) => {
      // Signals read inside `draw` count as dependencies of this effect, too.
      const chart = this.draw();
      // Runs before the next drawing and when the component is destroyed. Chart.js refuses a
      // canvas that another chart still occupies.
      onCleanup(() => chart.destroy());
    });
  }

  private draw(): Chart {
    const canvas = this.canvas().nativeElement;
    const style = getComputedStyle(canvas);
    // Trimmed, as custom properties may keep whitespace. The fill appends `1a` to a colour, an
    // alpha of 26/255 or about 10 %, which needs a six-digit hex value.
    const colour = (name: string) => style.getPropertyValue(`--color-${name}`).trim();
    const font = { family: style.fontFamily, size: 12 };
    const format = this.format();
    return new Chart(canvas, {
      type: 'line',
      data: {
        labels: [...this.labels()],
        datasets: this.series().map(({ name, values }, index) => ({
          label: name,
          data: [...values],
          borderColor: colour(index ? 'chart-3' : 'chart-1'),
          backgroundColor: `${colour('chart-1')}1a`,
          borderWidth: index ? 2 : 2.5,
          borderDash: index ? [5, 4] : [],
          fill: !index,
          pointRadius: values.length > 1 ? 0 : 3,
          pointHoverRadius: 4,
        })),
      },
      options: {
        animation: false,
        maintainAspectRatio: false,
        interaction: { mode: 'index', intersect: false },
        plugins: {
          legend: { display: false },
          tooltip: {
            backgroundColor: colour('ink'),
            titleColor: colour('raised'),
            bodyColor: colour('raised'),
            displayColors: false,
            callbacks: { label: ({ parsed }) => format(parsed.y ?? 0) },
          },
        },
        scales: {
          x: {
            border: { display: false },
            grid: { display: false },
            ticks: {
              display: !this.hideLabels(),
              color: colour('ink-soft'),
              font,
              maxTicksLimit: this.mostLabels(),
              maxRotation: 0,
            },
          },
          y: {
            beginAtZero: this.fromZero(),
            border: { display: false },
            grid: { color: colour('line') },
            ticks: {
              display: !this.hideValues(),
              color: colour('ink-soft'),
              font,
              maxTicksLimit: 6,
              // Tick values are typed as number or string, but `format` takes only numbers.
              callback: (value) => format(Number(value)),
            },
          },
        },
      },
    });
  }
}

/*
 * Draws series as lines on a canvas with Chart.js, which is fetched once the canvas exists. The
 * constructor's first effect calls `load`, which puts the `Chart` class in a signal. That wakes
 * the second effect, which calls `draw` and destroys the chart again before the next one is drawn.
 * As `draw` reads its inputs inside that effect, a change to one of them replaces the whole chart
 * instead of updating it. The legend and the optional hidden table come straight from the inputs
 * and don't wait for the library.
 */
import {
  Component,
  DestroyRef,
  ElementRef,
  booleanAttribute,
  effect,
  inject,
  input,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import type { Chart, ChartOptions } from 'chart.js';

import { lazy } from './lazy';

export interface BrioSeries {
  /**
   * Also the tracking key of the legend and of the table's rows, so it should be unique within a
   * chart.
   */
  name: string;
  /**
   * Matched to `labels` by position. A `null` leaves a gap in the line and appears as "-" in the
   * table.
   */
  values: readonly (number | null)[];
}

/**
 * How values change over time, drawn as a chart and described for screen readers. The first series is teal and filled, a second
 * one dashed. For a few single figures, use `br-figures`.
 */
@Component({
  selector: 'br-chart',
  host: { class: 'block' },
  template: `
    @if (series().length > 1) {
      <div class="mb-2 flex gap-5 text-sm text-ink-soft">
        @for (dataset of series(); track dataset.name) {
          <span class="inline-flex items-center gap-1.5"
            ><span [class]="legendClasses($index)"></span>{{ dataset.name }}</span
          >
        }
      </div>
    }
    <div class="relative" [style.height.px]="height()">
      <!-- Outside the flow, so that the canvas can't keep its own column wide. -->
      <canvas #canvas class="absolute inset-0" role="img" [attr.aria-label]="label()"></canvas>
      @if (hasFailed()) {
        <button type="button" class="br-link absolute inset-0" (click)="load()">
          The chart did not load. Try again
        </button>
      }
    </div>
    @if (screenReaderTable()) {
      <!-- The table is hidden by a wrapper, because a table itself would stay as wide as its figures. -->
      <div class="sr-only">
        <table>
          <caption>
            {{
              label()
            }}
          </caption>
          <thead>
            <tr>
              <td></td>
              @for (name of labels(); track $index) {
                <th scope="col">{{ name }}</th>
              }
            </tr>
          </thead>
          <tbody>
            @for (dataset of series(); track dataset.name) {
              <tr>
                <th scope="row">{{ dataset.name }}</th>
                @for (value of dataset.values; track $index) {
                  <td>{{ formatValue(value) }}</td>
                }
              </tr>
            }
          </tbody>
        </table>
      </div>
    }
  `,
})
export class BrioChartComponent {
  /** What the chart shows, for screen readers. */
  readonly label = input.required<string>();
  readonly labels = input.required<readonly string[]>();
  readonly series = input.required<readonly BrioSeries[]>();
  /**
   * In pixels. The canvas fills a box of this height, as `draw` turns off the fixed aspect ratio.
   */
  readonly height = input(200);
  /** Formats values for the axis, the tooltip and the table. */
  readonly format = input<(value: number) => string>((value) => value.toLocaleString('en'));
  /** Starts the axis at zero, for values whose absolute height matters. */
  readonly fromZero = input(false, { transform: booleanAttribute });
  /** Adds the figures as a table for screen readers. */
  readonly screenReaderTable = input(false, { transform: booleanAttribute });
  /** Adds each series on top of the previous one. */
  readonly stacked = input(false, { transform: booleanAttribute });
  /**
   * Hides the figures beside the y axis only; the tooltip and the table still show them.
   */
  readonly hideValues = input(false, { transform: booleanAttribute });
  readonly hideLabels = input(false, { transform: booleanAttribute });
  /** The maximum number of labels below the chart. */
  readonly maxLabels = input(10);

  private readonly canvas = viewChild<ElementRef<HTMLCanvasElement>>('canvas');
  /**
   * Undefined until the library has loaded. A class is a function, but `set` stores it as it is,
   * whereas `update` would call it.
   */
  private readonly chartClass = signal<typeof Chart | undefined>(undefined);
  protected readonly hasFailed = signal(false);

  constructor() {
    // The colours are part of the drawing, so a change of theme requires a new one.
    const root = document.documentElement;
    // A copy of the attribute as a signal, because an effect can't track the DOM itself.
    const theme = signal(root.dataset['theme']);
    const themeObserver = new MutationObserver(() => theme.set(root.dataset['theme']));
    themeObserver.observe(root, { attributeFilter: ['data-theme'] });
    // The root element outlives the component, so the observer has to be disconnected explicitly.
    inject(DestroyRef).onDestroy(() => themeObserver.disconnect());
    effect(() => {
      // The query has no result before the first render. `untracked` keeps anything read during
      // loading from becoming a dependency that would load again.
      if (this.canvas()) untracked(() => this.load());
    });
    effect((onCleanup) => {
      const canvas = this.canvas()?.nativeElement;
      theme();
      // The class is usually still missing on the first run. Reading its signal here is what runs
      // the effect again when `load` has set it.
      if (!canvas || !this.chartClass()) return;
      const chart = this.draw(canvas);
      // Chart.js refuses a canvas that another chart still uses, so the old chart must go before
      // the effect runs again. The cleanup also runs when the component is destroyed.
      onCleanup(() => chart.destroy());
    });
  }

  /** Loads the drawing code separately, so that the page doesn't wait for it. */
  protected load(): void {
    // Takes the retry button away while a new attempt is running.
    this.hasFailed.set(false);
    lazy(import('./chart.engine')).then(
      ({ Chart }) => this.chartClass.set(Chart),
      () => this.hasFailed.set(true),
    );
  }

  protected formatValue(value: number | null): string {
    // Only `null` becomes a dash; 0 is formatted like other figures.
    return value === null ? '-' : this.format()(value);
  }

  protected legendClasses(index: number): string {
    // Mirrors the colours and dashes in `draw`: index 0 is the filled series, and a higher index
    // is dashed in `chart-3`. Change both places together.
    return index ? 'w-4 border-t-2 border-dashed border-chart-3' : 'size-2.5 rounded-sm bg-chart-1';
  }

  private styleOf(canvas: HTMLCanvasElement) {
    // A canvas can't resolve CSS variables in its colours, so their current values are read from
    // the element's computed style.
    const style = getComputedStyle(canvas);
    const colour = (name: string) => style.getPropertyValue(`--color-${name}`).trim();
    const tooltip = {
      backgroundColor: colour('ink'),
      titleColor: colour('raised'),
      bodyColor: colour('raised'),
      displayColors: false,
    };
    return { colour, font: { family: style.fontFamily, size: 12 }, tooltip };
  }

  private draw(canvas: HTMLCanvasElement): Chart {
    const { colour, font, tooltip } = this.styleOf(canvas);
    // Read here, while the effect is tracking. The callbacks below may run much later, for example
    // when a tooltip opens, and a signal read there wouldn't cause a redraw.
    const format = this.format();
    const options: ChartOptions<'line'> = {
      animation: false,
      maintainAspectRatio: false,
      interaction: { mode: 'index', intersect: false },
      plugins: {
        legend: { display: false },
        tooltip: { ...tooltip, callbacks: { label: ({ parsed }) => format(parsed.y ?? 0) } },
      },
      scales: {
        x: {
          border: { display: false },
          grid: { display: false },
          ticks: {
            display: !this.hideLabels(),
            color: colour('ink-soft'),
            font,
            maxTicksLimit: this.maxLabels(),
            maxRotation: 0,
          },
        },
        y: {
          stacked: this.stacked(),
          beginAtZero: this.fromZero(),
          border: { display: false },
          grid: { color: colour('line') },
          ticks: {
            display: !this.hideValues(),
            color: colour('ink-soft'),
            font,
            maxTicksLimit: 6,
            callback: (value) => format(Number(value)),
          },
        },
      },
    };
    const labels = [...this.labels()];
    // The class is certain to be set, as the effect returns early without it. The fill is the
    // colour with `1a` appended, an opacity of 26/255 or about 10%, so `--color-chart-1` has to be
    // a six-digit hex colour. A single value has no line to show, so its point gets a radius of 3;
    // longer series show points only on hover.
    return new (this.chartClass()!)(canvas, {
      type: 'line',
      data: {
        labels,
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
      options,
    });
  }
}

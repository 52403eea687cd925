import { NgTemplateOutlet } from '@angular/common';
import {
  Component,
  DestroyRef,
  ElementRef,
  booleanAttribute,
  computed,
  effect,
  inject,
  input,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { outputFromObservable } from '@angular/core/rxjs-interop';
import type { Chart, ChartOptions } from 'chart.js';
import { Subject } from 'rxjs';

import { lazy } from './lazy';

export interface BrioSeries {
  name: string;
  values: readonly (number | null)[];
}

/** A place in the chart: of which label, in which series. */
export interface BrioChartPlace {
  index: number;
  series: number;
}

/** By what a series or a share is known in its list. */
const swatches = [
  ...['bg-chart-1', 'bg-chart-2', 'bg-chart-3', 'bg-chart-4', 'bg-chart-5', 'bg-chart-6'],
  'bg-line-strong',
];
const swatchOf = (place: number) => swatches[place % swatches.length];
const colourOf = (place: number) => swatchOf(place).slice('bg-'.length);

/**
 * Figures as a picture, and as text for those who don't see it. Of `kind` "line", how something went over time: the first
 * series is teal and filled, a second one dashed. "bars" stand beside each other, "shares" are parts of a whole, "rows"
 * compare single figures. Who listens to `choose` makes each figure a way to what is behind it.
 */
@Component({
  selector: 'br-chart',
  imports: [NgTemplateOutlet],
  host: { class: 'block' },
  template: `
    @switch (kind()) {
      @case ('shares') {
        <div class="flex flex-wrap items-center gap-x-8 gap-y-4">
          <div class="relative size-40 shrink-0" aria-hidden="true"><canvas #canvas></canvas></div>
          <ng-container [ngTemplateOutlet]="list" />
        </div>
      }
      @case ('rows') {
        <ng-container [ngTemplateOutlet]="list" />
      }
      @default {
        @if (series().length > 1) {
          <div class="mb-2 flex gap-5 text-sm text-ink-soft">
            @for (one of series(); track one.name) {
              <span class="inline-flex items-center gap-1.5"><span [class]="markOf($index)"></span>{{ one.name }}</span>
            }
          </div>
        }
        <div class="relative" [style.height.px]="height()">
          <!-- Outside the flow, it never keeps its own column wide. -->
          <canvas #canvas class="absolute inset-0" role="img" [attr.aria-label]="label()"></canvas>
          @if (hasFailed()) {
            <button type="button" class="br-link absolute inset-0" (click)="load()">
              The chart did not load. Try again
            </button>
          }
        </div>
        @if (told() || chosen.observed) {
          <!-- A table hides only within something else: by itself it stays as wide as its figures. -->
          <div [class]="chosen.observed ? 'mt-3 overflow-x-auto' : 'sr-only'">
            <table class="w-full">
              <caption class="sr-only">
                {{
                  label()
                }}
              </caption>
              <thead>
                <tr class="h-8 border-b border-line text-right text-xs text-ink-soft">
                  <td></td>
                  @for (name of labels(); track $index) {
                    <th class="pl-3 font-bold" scope="col">{{ name }}</th>
                  }
                </tr>
              </thead>
              <tbody>
                @for (one of series(); track one.name; let row = $index) {
                  <tr class="h-row border-b border-line">
                    <th class="text-left font-normal" scope="row">{{ one.name }}</th>
                    @for (value of one.values; track $index) {
                      <td class="pl-3 text-right">
                        @if (chosen.observed) {
                          <button
                            type="button"
                            class="min-w-10 rounded-sm py-2 text-right font-bold underline-offset-4 hover:underline"
                            [attr.aria-label]="one.name + ', ' + labels()[$index] + ', ' + written(value)"
                            (click)="chosen.next({ index: $index, series: row })"
                          >
                            {{ written(value) }}
                          </button>
                        } @else {
                          {{ written(value) }}
                        }
                      </td>
                    }
                  </tr>
                }
              </tbody>
            </table>
          </div>
        }
      }
    }

    <ng-template #list>
      <ul class="min-w-52 flex-1" [attr.aria-label]="label()">
        @for (row of rows(); track row.name) {
          <li class="border-b border-line last:border-0">
            @if (chosen.observed) {
              <button
                type="button"
                class="-mx-2 flex w-[calc(100%+1rem)] items-center gap-3 rounded-md px-2 py-2 text-left transition-colors duration-quick hover:bg-sunken/50"
                (click)="chosen.next({ index: $index, series: 0 })"
              >
                <ng-container [ngTemplateOutlet]="line" [ngTemplateOutletContext]="{ $implicit: row }" />
              </button>
            } @else {
              <div class="flex items-center gap-3 py-2">
                <ng-container [ngTemplateOutlet]="line" [ngTemplateOutletContext]="{ $implicit: row }" />
              </div>
            }
          </li>
        }
      </ul>
    </ng-template>
    <ng-template #line let-row>
      @if (kind() === 'shares') {
        <span class="size-2.5 shrink-0 rounded-sm" [class]="row.swatch"></span>
        <span class="min-w-0 flex-1 truncate">{{ row.name }}</span>
      } @else {
        <span class="w-28 shrink-0 truncate">{{ row.name }}</span>
        <span class="h-2 min-w-0 flex-1 rounded-full bg-sunken" aria-hidden="true">
          <span class="block h-full rounded-full bg-chart-1" [style.width.%]="row.length"></span>
        </span>
      }
      <span class="text-right font-bold tabular-nums" [style.min-width.ch]="kind() === 'rows' ? longest() : null">{{
        written(row.value)
      }}</span>
      @if (kind() === 'shares') {
        <span class="w-10 text-right text-ink-soft tabular-nums">{{ row.share }}%</span>
      }
    </ng-template>
  `,
})
export class BrioChartComponent {
  readonly kind = input<'line' | 'bars' | 'shares' | 'rows'>('line');
  /** What it shows, for those who don't see it. */
  readonly label = input.required<string>();
  readonly labels = input.required<readonly string[]>();
  readonly series = input.required<readonly BrioSeries[]>();
  readonly height = input(200);
  /** Writes a value beside the axis and in the tooltip. */
  readonly format = input<(value: number) => string>((value) => value.toLocaleString('en'));
  /** Begins the axis at zero, where the height itself is what counts. */
  readonly fromZero = input(false, { transform: booleanAttribute });
  /** Its figures follow as a table, for those who don't see it. */
  readonly told = input(false, { transform: booleanAttribute });
  /** Draws each line on top of the one before. */
  readonly stacked = input(false, { transform: booleanAttribute });
  readonly hideValues = input(false, { transform: booleanAttribute });
  readonly hideLabels = input(false, { transform: booleanAttribute });
  /** The most labels that stand below it. */
  readonly mostLabels = input(10);

  protected readonly chosen = new Subject<BrioChartPlace>();
  readonly choose = outputFromObservable(this.chosen);

  /** The single figures of the first series. */
  protected readonly rows = computed(() => {
    const values = this.labels().map((_, index) => this.series()[0]?.values[index] ?? 0);
    const [whole, most] = [values.reduce((sum, value) => sum + value, 0), Math.max(...values)];
    return this.labels().map((name, index) => ({
      ...{ name, value: values[index], swatch: swatchOf(index) },
      ...{ share: whole ? Math.round((values[index] / whole) * 100) : 0 },
      length: most ? (values[index] / most) * 100 : 0,
    }));
  });

  /** All bars end on one line, however long their figures are. */
  protected readonly longest = computed(() => Math.max(...this.rows().map(({ value }) => this.written(value).length)));

  private readonly canvas = viewChild<ElementRef<HTMLCanvasElement>>('canvas');
  private readonly engine = signal<typeof Chart | undefined>(undefined);
  protected readonly hasFailed = signal(false);

  constructor() {
    // Its colours are drawn, so another theme draws it anew.
    const page = document.documentElement;
    const theme = signal(page.dataset['theme']);
    const watch = new MutationObserver(() => theme.set(page.dataset['theme']));
    watch.observe(page, { attributeFilter: ['data-theme'] });
    inject(DestroyRef).onDestroy(() => watch.disconnect());
    effect(() => {
      if (this.canvas()) untracked(() => this.load());
    });
    effect((onCleanup) => {
      const canvas = this.canvas()?.nativeElement;
      theme();
      if (!canvas || !this.engine()) return;
      const chart = this.kind() === 'shares' ? this.drawShares(canvas) : this.draw(canvas);
      onCleanup(() => chart.destroy());
    });
  }

  /** What stands around it does not wait for what draws it. */
  protected load(): void {
    this.hasFailed.set(false);
    lazy(import('./chart.engine')).then(
      ({ Chart }) => this.engine.set(Chart),
      () => this.hasFailed.set(true),
    );
  }

  protected written(value: number | null): string {
    return value === null ? '-' : this.format()(value);
  }

  protected markOf(series: number): string {
    if (this.kind() === 'bars') return `size-2.5 rounded-sm ${swatchOf(series)}`;
    return series ? 'w-4 border-t-2 border-dashed border-chart-3' : 'size-2.5 rounded-sm bg-chart-1';
  }

  private colours(canvas: HTMLCanvasElement) {
    const style = getComputedStyle(canvas);
    const colour = (name: string) => style.getPropertyValue(`--color-${name}`).trim();
    const tooltip = {
      ...{ backgroundColor: colour('ink'), titleColor: colour('raised'), bodyColor: colour('raised') },
      displayColors: false,
    };
    return { colour, font: { family: style.fontFamily, size: 12 }, tooltip };
  }

  private drawShares(canvas: HTMLCanvasElement): Chart {
    const { colour, tooltip } = this.colours(canvas);
    return new (this.engine()!)(canvas, {
      type: 'doughnut',
      data: {
        labels: [...this.labels()],
        datasets: [
          {
            data: this.rows().map(({ value }) => value),
            backgroundColor: this.rows().map((_, index) => colour(colourOf(index))),
            borderColor: colour('raised'),
            borderWidth: 2,
          },
        ],
      },
      options: { animation: false, cutout: '70%', plugins: { legend: { display: false }, tooltip } },
    });
  }

  private draw(canvas: HTMLCanvasElement): Chart {
    const { colour, font, tooltip } = this.colours(canvas);
    const format = this.format();
    const options: ChartOptions<'line' | 'bar'> = {
      animation: false,
      maintainAspectRatio: false,
      interaction: { mode: 'index', intersect: false },
      onClick: ({ native }, _, chart) => this.open(chart, native),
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
            maxTicksLimit: this.mostLabels(),
            maxRotation: 0,
          },
        },
        y: {
          stacked: this.stacked(),
          beginAtZero: this.fromZero() || this.kind() === 'bars',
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
    if (this.kind() === 'bars') {
      // Long names stand in lines, so that none is left out on a phone.
      options.scales!['x']!.ticks!.callback = (_, index) => labels[index].split(/ (?!\/)/);
      return new (this.engine()!)(canvas, {
        type: 'bar',
        data: {
          labels,
          datasets: this.series().map(({ name, values }, index) => ({
            ...{ label: name, data: [...values], backgroundColor: colour(colourOf(index)) },
            ...{ borderRadius: 3, maxBarThickness: 28 },
          })),
        },
        options: options as ChartOptions<'bar'>,
      });
    }
    return new (this.engine()!)(canvas, {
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
      options: options as ChartOptions<'line'>,
    });
  }

  /** A press beside every figure does nothing. */
  private open(chart: Chart, event: Event | null): void {
    const [hit] = event ? chart.getElementsAtEventForMode(event, 'nearest', { intersect: true }, false) : [];
    if (hit) this.chosen.next({ index: hit.index, series: hit.datasetIndex });
  }
}

/*
 * Draws labelled figures as columns, a line, a ring or a list, using plain elements and SVG. The
 * inputs feed computed signals: `highestValue` sets the scale for heights and widths, and `rows`
 * joins each label with its figure from the first series. The line, the ring and the list are all
 * derived from `rows`, while the columns read `series` directly. Clicks go through one subject,
 * which also tells the template whether anybody listens.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, input } from '@angular/core';
import { outputFromObservable } from '@angular/core/rxjs-interop';
import { Subject } from 'rxjs';

import type { BrioSeries } from './chart.component';

/** The position of a figure: the index of its label, and of its series. */
export interface BrioFigurePosition {
  index: number;
  /**
   * Stays 0 for "shares" and "rows", as their list shows only the first series.
   */
  series: number;
}

/** The colours that distinguish series and shares. */
const swatches = [
  ...['bg-chart-1', 'bg-chart-2', 'bg-chart-3', 'bg-chart-4', 'bg-chart-5', 'bg-chart-6'],
  'bg-line-strong',
];
/**
 * Starts again after the last colour: index 6 gives "bg-line-strong", and index 7 gives
 * "bg-chart-1" once more.
 */
const swatchOf = (index: number) => swatches[index % swatches.length];

/**
 * In pixels. It is also the height of the line's view box, so one vertical unit there is one
 * pixel.
 */
const HEIGHT = 168;
/** Space for the figure above the highest bar or point. */
const LABEL_HEIGHT = 32;
/**
 * The 34 is the radius of the circles in the template, and both have to change together. The
 * result is about 213.6.
 */
const CIRCUMFERENCE = 2 * Math.PI * 34;
/** The gap that separates two shares. */
const GAP = 2;

/**
 * A few figures, drawn with their values instead of an axis. "bars" are side by side, "line" shows a change over time, "shares"
 * are parts of a whole, "rows" compare single figures. `selected` reports clicks on all kinds except "line".
 */
@Component({
  selector: 'br-figures',
  imports: [NgTemplateOutlet],
  host: { class: 'block' },
  template: `
    @switch (kind()) {
      @case ('bars') {
        <div role="group" class="grid auto-cols-fr grid-flow-col" [attr.aria-label]="label()">
          @for (name of labels(); track name; let index = $index) {
            <div>
              <div class="flex items-end justify-center gap-2 border-b border-line-strong" [style.height.px]="HEIGHT">
                @for (dataset of series(); track dataset.name) {
                  @let value = dataset.values[index] ?? 0;
                  <button
                    type="button"
                    class="flex w-12 flex-col items-center justify-end gap-1 rounded-t-sm hover:bg-sunken/50"
                    [attr.aria-label]="dataset.name + ', ' + name + ', ' + formatValue(value)"
                    (click)="clicks.next({ index, series: $index })"
                  >
                    <b>{{ formatValue(value) }}</b>
                    <span class="w-full" [class]="swatchOf($index)" [style.height.px]="heightOf(value)"></span>
                  </button>
                }
              </div>
              <p class="px-1 pt-2 text-center text-ink-soft" aria-hidden="true">{{ name }}</p>
            </div>
          }
        </div>
      }
      @case ('line') {
        <div class="relative">
          <svg
            aria-hidden="true"
            class="absolute inset-x-0 top-0 w-full border-b border-line-strong"
            preserveAspectRatio="none"
            [attr.height]="HEIGHT"
            [attr.viewBox]="'0 0 100 ' + HEIGHT"
          >
            <polyline
              fill="none"
              class="stroke-chart-1"
              stroke-width="2.5"
              vector-effect="non-scaling-stroke"
              [attr.points]="points()"
            />
          </svg>
          <dl class="grid auto-cols-fr grid-flow-col text-center" [attr.aria-label]="label()">
            @for (row of rows(); track row.name) {
              <div class="relative px-0.5" [style.padding-top.px]="HEIGHT + 8">
                <dt class="text-ink-soft">{{ row.name }}</dt>
                <dd
                  class="absolute inset-x-0 flex -translate-y-[calc(100%-5px)] flex-col items-center gap-1 font-bold after:size-2.5 after:rounded-full after:border-2 after:border-raised after:bg-chart-1"
                  [style.top.px]="HEIGHT - heightOf(row.value)"
                >
                  {{ formatValue(row.value) }}
                </dd>
              </div>
            }
          </dl>
        </div>
      }
      @case ('shares') {
        <div class="flex items-start gap-4">
          <svg class="size-19 shrink-0" viewBox="0 0 80 80" aria-hidden="true">
            @for (arc of arcs(); track $index) {
              <circle
                cx="40"
                cy="40"
                r="34"
                fill="none"
                stroke-width="11"
                transform="rotate(-90 40 40)"
                [style.stroke]="arc.colour"
                [attr.stroke-dasharray]="arc.dashes"
                [attr.stroke-dashoffset]="arc.offset"
              />
            } @empty {
              <circle cx="40" cy="40" r="34" fill="none" stroke="currentColor" stroke-width="11" class="text-line" />
            }
          </svg>
          <ng-container [ngTemplateOutlet]="list" />
        </div>
      }
      @default {
        <ng-container [ngTemplateOutlet]="list" />
      }
    }

    <ng-template #list>
      <ul class="min-w-0 flex-1" [attr.aria-label]="label()">
        @for (row of rows(); track row.name) {
          <li>
            @if (clicks.observed) {
              <button
                type="button"
                class="flex min-h-7 w-full items-center gap-2 rounded-sm text-left hover:bg-sunken/50 max-md:min-h-11"
                (click)="clicks.next({ index: $index, series: 0 })"
              >
                <ng-container [ngTemplateOutlet]="rowContent" [ngTemplateOutletContext]="{ $implicit: row }" />
              </button>
            } @else {
              <div class="flex min-h-7 items-center gap-2">
                <ng-container [ngTemplateOutlet]="rowContent" [ngTemplateOutletContext]="{ $implicit: row }" />
              </div>
            }
          </li>
        }
      </ul>
    </ng-template>
    <ng-template #rowContent let-row>
      @if (kind() === 'shares') {
        <span class="size-2.5 shrink-0 rounded-sm" [class]="row.swatch"></span>
        <span class="min-w-0 flex-1 truncate">{{ row.name }}</span>
      } @else {
        <span class="w-24 shrink-0 truncate">{{ row.name }}</span>
        <span class="min-w-0 flex-1" aria-hidden="true">
          <span class="block h-2 rounded-full bg-chart-1" [style.width.%]="row.barWidth"></span>
        </span>
      }
      <b class="text-right tabular-nums" [style.min-width.ch]="kind() === 'rows' ? maxTextLength() : null">{{
        formatValue(row.value)
      }}</b>
      @if (kind() === 'shares') {
        <span class="w-10 text-right text-ink-soft tabular-nums">{{ row.share }}%</span>
      }
    </ng-template>
  `,
})
export class BrioFiguresComponent {
  /**
   * The template treats "rows" as the default case, which shows the bare list.
   */
  readonly kind = input.required<'bars' | 'line' | 'shares' | 'rows'>();
  /** What the figures show, for screen readers. */
  readonly label = input.required<string>();
  /**
   * Their number decides how many figures are drawn. The template also tracks columns and rows by
   * this text, so labels should be distinct.
   */
  readonly labels = input.required<readonly string[]>();
  /** Only "bars" have more than one. */
  readonly series = input.required<readonly BrioSeries[]>();

  /**
   * A subject instead of a plain output, because the template reads `observed`: rows become
   * buttons only if there is a subscriber, and are otherwise plain text.
   */
  protected readonly clicks = new Subject<BrioFigurePosition>();
  /**
   * Subscribes to the subject only when a parent listens to `selected`, which keeps `observed`
   * meaningful.
   */
  readonly selected = outputFromObservable(this.clicks);

  /**
   * Templates can only reach members of the class, so the constant is repeated here.
   */
  protected readonly HEIGHT = HEIGHT;
  protected readonly swatchOf = swatchOf;
  /**
   * Covers all series, so that their bars share one scale, and counts missing values as 0. If
   * every value is 0, so is the result, and the code that divides by it checks for that. Without
   * any values it is -Infinity, but the figures then all count as 0, and their heights and widths
   * remain zero.
   */
  private readonly highestValue = computed(() =>
    Math.max(...this.series().flatMap(({ values }) => values.map((value) => value ?? 0))),
  );

  /** The figures of the first series. */
  protected readonly rows = computed(() => {
    // Follows the labels: a label without a value gets 0, and values beyond the last label are
    // ignored.
    const values = this.labels().map((_, index) => this.series()[0]?.values[index] ?? 0);
    const total = values.reduce((sum, value) => sum + value, 0);
    // With values of 30 and 120, the shares are 20 and 80 percent of the total, while the bars are
    // 25 and 100 percent of the highest. Shares are rounded one by one, so three equal values show
    // 33% each and add up to 99.
    return this.labels().map((name, index) => ({
      name,
      value: values[index],
      swatch: swatchOf(index),
      share: total ? Math.round((values[index] / total) * 100) : 0,
      barWidth: this.highestValue() ? (values[index] / this.highestValue()) * 100 : 0,
    }));
  });
  /** The length of the longest figure. Every row reserves this width, so that the bars have the same scale. */
  protected readonly maxTextLength = computed(() =>
    Math.max(...this.rows().map(({ value }) => this.formatValue(value).length)),
  );
  /**
   * Places each point in the middle of its label's column, on a width of 100: four labels give
   * 12.5, 37.5, 62.5 and 87.5. SVG counts downwards, so the height is subtracted. The template
   * positions the dots with the same formula, which keeps them on the line.
   */
  protected readonly points = computed(() => {
    const rows = this.rows();
    return rows
      .map(({ value }, index) => `${((index + 0.5) / rows.length) * 100},${HEIGHT - this.heightOf(value)}`)
      .join(' ');
  });
  /**
   * Draws every share as a full circle with a single visible dash. Values of 3 and 1 get lengths
   * of about 160.2 and 53.4, and the second dash starts where the first length ends.
   */
  protected readonly arcs = computed(() => {
    // Turns "bg-chart-1" into "var(--color-chart-1)". The colours are assigned before zeros are
    // dropped, so they still match the squares in the list.
    const rows = this.rows().map(({ value, swatch }) => ({ value, colour: `var(--color-${swatch.slice(3)})` }));
    const total = rows.reduce((sum, { value }) => sum + value, 0);
    // Carries the position from one share to the next, so the shares have to be mapped in order.
    let lengthBefore = 0;
    // A zero would otherwise still get the minimum dash. If all values are zero, nothing is left
    // to divide, and the template draws its empty ring.
    return rows
      .filter(({ value }) => value)
      .map(({ value, colour }, _, shown) => {
        const length = (value / total) * CIRCUMFERENCE;
        // A negative offset moves the dash forward along the circle.
        const offset = -lengthBefore;
        // Adds the whole length, gap included, so that gaps don't shift the later shares.
        lengthBefore += length;
        // A single share closes the ring without a gap. Among several, a tiny share keeps a dash
        // of 1, as subtracting the gap could leave nothing.
        const visibleLength = shown.length > 1 ? Math.max(length - GAP, 1) : CIRCUMFERENCE;
        return { colour, offset, dashes: `${visibleLength} ${CIRCUMFERENCE - visibleLength}` };
      });
  });

  /**
   * The highest value gets 168 - 32 = 136 pixels, and half of it gets 68. The rest is left for the
   * text above.
   */
  protected heightOf(value: number | null): number {
    return this.highestValue() ? ((value ?? 0) / this.highestValue()) * (HEIGHT - LABEL_HEIGHT) : 0;
  }

  /**
   * Groups thousands and keeps at most three decimals, the default of `toLocaleString`: 1234.5
   * becomes "1,234.5". `maxTextLength` measures this same text, so the reserved width follows any
   * change here.
   */
  protected formatValue(value: number): string {
    return value.toLocaleString('en');
  }
}

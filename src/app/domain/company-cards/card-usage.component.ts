/*
 * Combines the used and allowed figures into one entry per period, each shown as text above a
 * progress bar. The figures are matched with the names by position, and the entries are computed
 * again whenever a figure, the unit or the formatter changes.
 */
import { Component, booleanAttribute, computed, input } from '@angular/core';

import { BrioProgressBarComponent } from '@brio/progress-bar.component';

type Periods = readonly [today: number, week: number, month: number];
/**
 * Must stay in the order of the `Periods` tuple, as the index of a name selects its figures.
 */
const periodNames = ['Today', 'This week', 'This month'];

/** How much of a card's allowance has been used today, this week and this month. */
@Component({
  selector: 'app-card-usage',
  imports: [BrioProgressBarComponent],
  host: { class: 'grid grid-cols-3 gap-4 sm:gap-x-8' },
  template: `
    @for (period of periods(); track period.name) {
      <div [class]="boxed() ? 'rounded-lg border border-line p-4 max-sm:p-3' : ''">
        <div class="text-sm text-ink-soft">{{ period.name }}</div>
        <div class="mt-0.5 mb-2">
          <b>{{ period.used }}</b>&ngsp;<span class="text-sm text-ink-soft">of {{ period.allowed }} {{ unit() }}</span>
        </div>
        <br-progress-bar limit [label]="period.label" [value]="period.value" [max]="period.max" />
      </div>
    }
  `,
})
export class CardUsageComponent {
  readonly used = input.required<Periods>();
  readonly allowed = input.required<Periods>();
  /** Whether each period has its own box. */
  readonly boxed = input(false, { transform: booleanAttribute });
  /** Unit of the figures, such as a currency. */
  readonly unit = input('');
  /**
   * Shapes only the visible text and the label. The progress bar receives the plain numbers.
   */
  readonly formatFigure = input<(figure: number) => string>((figure) => `${figure}`);

  protected readonly periods = computed(() =>
    periodNames.map((name, index) => {
      const [value, max] = [this.used()[index], this.allowed()[index]];
      const [used, allowed] = [this.formatFigure()(value), this.formatFigure()(max)];
      // With 20 used of 100 in GBP, the first label is 'Today, 20 of 100 GBP'. Trimming removes
      // the space left at the end if the unit is empty.
      return { name, value, max, used, allowed, label: `${name}, ${used} of ${allowed} ${this.unit()}`.trim() };
    }),
  );
}

import { CdkTrapFocus } from '@angular/cdk/a11y';
import { OverlayModule } from '@angular/cdk/overlay';
import { Component, computed, input, linkedSignal, model, output } from '@angular/core';
import { subDays } from 'date-fns';

import { BrioButtonDirective } from './button.directive';
import { BrioCalendarComponent } from './calendar.component';
import { BrioDateControl, provideDateControl } from './date-control';
import { BrioFieldComponent } from './field.component';
import { BrioIconComponent } from './icon.component';
import { today } from './now';

/** The first and last day, both at midnight; either both are set or neither. */
export interface BrioDateRange {
  from: Date | null;
  to: Date | null;
}

export interface BrioDatePreset {
  name: string;
  range: () => BrioDateRange;
}

const emptyRange: BrioDateRange = { from: null, to: null };
const lastDays = (days: number) => () => ({ from: subDays(today(), days), to: today() });
export const defaultPresets: readonly BrioDatePreset[] = [
  { name: 'Today', range: lastDays(0) },
  { name: 'This Week', range: lastDays(7) },
  { name: 'This Month', range: lastDays(30) },
];

/** A field for a range of days: a preset, picked in the calendar, or typed as "3/6/2026 to 12/6/2026". */
@Component({
  selector: 'br-date-range',
  imports: [
    BrioButtonDirective,
    BrioCalendarComponent,
    BrioFieldComponent,
    BrioIconComponent,
    CdkTrapFocus,
    OverlayModule,
  ],
  providers: [provideDateControl(() => BrioDateRangeComponent)],
  host: { class: 'block' },
  templateUrl: './date.component.html',
})
export class BrioDateRangeComponent extends BrioDateControl<BrioDateRange> {
  readonly value = model(emptyRange);
  /** The named ranges beside the calendar; "Custom" follows them. */
  readonly presets = input(defaultPresets);
  /** The range that applies while none is selected. The calendar highlights it as if it were. */
  readonly defaultRange = input(emptyRange);
  /** The name of the preset that the user has clicked. */
  readonly presetPicked = output<string>();

  /** The first day clicked in the open calendar, until the second one is. */
  private readonly firstDay = linkedSignal<boolean, Date | null>({ source: this.isOpen, computation: () => null });
  protected readonly highlighted = computed(() => {
    if (this.firstDay()) return { from: this.firstDay(), to: null };
    return this.value().from ? this.value() : this.defaultRange();
  });
  protected override readonly shortcuts = computed(() => {
    const highlightedText = this.firstDay() ? '' : this.format(this.highlighted());
    const presets = this.presets().map(({ name, range }) => ({
      name,
      active: this.format(range()) === highlightedText,
      // Clicking the active preset again clears a filter.
      apply: () => this.pickPreset(name, this.isFilter && this.text() === this.format(range()) ? emptyRange : range()),
    }));
    const custom = {
      name: 'Custom',
      active: !!highlightedText && !presets.some(({ active }) => active),
      apply: () => this.pickPreset('Custom'),
    };
    return presets.length ? [...presets, custom] : [];
  });

  protected daysOf({ from, to }: BrioDateRange): Date[] {
    const days = [from, to].filter((day) => this.dateAdapter.getValidDateOrNull(day)) as Date[];
    return this.dateAdapter.sameDate(from, to) ? days.slice(1) : days;
  }

  protected valueOfDays(days: Date[]): BrioDateRange | undefined {
    if (days.length > 2) return undefined;
    const sorted = [...days].sort((a, b) => a.getTime() - b.getTime());
    return { from: sorted[0] ?? null, to: sorted.at(-1) ?? null };
  }

  protected pick(day: Date | null): void {
    const firstDay = this.firstDay();
    if (day && firstDay) this.selectAndClose(this.valueOfDays([firstDay, day])!);
    else this.firstDay.set(day);
  }

  private pickPreset(name: string, range?: BrioDateRange): void {
    if (range) this.selectAndClose(range);
    this.presetPicked.emit(name);
  }
}

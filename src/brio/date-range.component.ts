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

const none: BrioDateRange = { from: null, to: null };
const backTo = (days: number) => () => ({ from: subDays(today(), days), to: today() });
export const usualPresets: readonly BrioDatePreset[] = [
  { name: 'Today', range: backTo(0) },
  { name: 'This Week', range: backTo(7) },
  { name: 'This Month', range: backTo(30) },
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
  readonly value = model(none);
  /** The named ranges beside the calendar; "Custom" follows them. */
  readonly presets = input(usualPresets);
  /** The range that applies while none is selected. The calendar highlights it as if it were. */
  readonly inForce = input(none);
  /** The name of the preset that the user has clicked. */
  readonly presetPicked = output<string>();

  /** The first day clicked in the open calendar, until the second one is. */
  private readonly first = linkedSignal<boolean, Date | null>({ source: this.opened, computation: () => null });
  protected readonly marked = computed(() => {
    if (this.first()) return { from: this.first(), to: null };
    return this.value().from ? this.value() : this.inForce();
  });
  protected override readonly shortcuts = computed(() => {
    const shown = this.first() ? '' : this.write(this.marked());
    const named = this.presets().map(({ name, range }) => ({
      name,
      active: this.write(range()) === shown,
      // Clicking the active preset again clears a filter.
      take: () => this.pickPreset(name, this.isFilter && this.text() === this.write(range()) ? none : range()),
    }));
    const custom = {
      name: 'Custom',
      active: !!shown && !named.some(({ active }) => active),
      take: () => this.pickPreset('Custom'),
    };
    return named.length ? [...named, custom] : [];
  });

  protected daysOf({ from, to }: BrioDateRange): Date[] {
    const days = [from, to].filter((day) => this.dates.getValidDateOrNull(day)) as Date[];
    return this.dates.sameDate(from, to) ? days.slice(1) : days;
  }

  protected valueOfDays(days: Date[]): BrioDateRange | undefined {
    if (days.length > 2) return undefined;
    const inOrder = [...days].sort((a, b) => a.getTime() - b.getTime());
    return { from: inOrder[0] ?? null, to: inOrder.at(-1) ?? null };
  }

  protected pick(day: Date | null): void {
    const first = this.first();
    if (day && first) this.choose(this.valueOfDays([first, day])!);
    else this.first.set(day);
  }

  private pickPreset(name: string, range?: BrioDateRange): void {
    if (range) this.choose(range);
    this.presetPicked.emit(name);
  }
}

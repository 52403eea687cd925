import { CdkOverlayOrigin, type ConnectedPosition } from '@angular/cdk/overlay';
import {
  Directive,
  Provider,
  Signal,
  Type,
  computed,
  effect,
  inject,
  input,
  linkedSignal,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import type { ValidationErrors, Validator } from '@angular/forms';
import { DateAdapter, MAT_DATE_FORMATS } from '@angular/material/core';

import { BrioControl, provideControl, provideValidator } from './control';
import { dateProviders } from './date-adapter';
import { today } from './now';

export interface Shortcut {
  name: string;
  active: boolean;
  apply: () => void;
}

/** Below the field if there is room, otherwise above it. */
const positions: ConnectedPosition[] = [
  { originX: 'start', originY: 'bottom', overlayX: 'start', overlayY: 'top' },
  { originX: 'start', originY: 'top', overlayX: 'start', overlayY: 'bottom' },
];

/**
 * What the fields for a date and for a date range share: typed text, limits and a calendar.
 * Subclasses convert their value to a list of days and back. An empty list is the empty value.
 */
@Directive()
export abstract class BrioDateControl<T> extends BrioControl<T> implements Validator {
  /** The earliest and latest day allowed. */
  readonly min = input<Date | null>(null);
  readonly max = input<Date | null>(null);
  readonly placeholder = input('');

  /** Whether the field looks like a filter, which shows what it filters by. */
  protected readonly isFilter: boolean = false;
  protected readonly isOpen = signal(false);
  /** Whether the open calendar takes the focus. After a mouse click into the field, the field keeps it for typing. */
  protected readonly takesFocus = signal(true);
  protected readonly origin = viewChild.required(CdkOverlayOrigin);
  private readonly formatted = computed(() => this.format(this.value()));
  /** The text in the field: the value, or what the user is typing. */
  protected readonly text = linkedSignal(this.formatted);
  /** What the open calendar highlights. */
  protected abstract readonly highlighted: Signal<T>;
  protected readonly shortcuts: Signal<readonly Shortcut[]> = signal([]);
  protected readonly positions = positions;

  protected readonly dateAdapter = inject<DateAdapter<Date>>(DateAdapter);
  private readonly formats = inject(MAT_DATE_FORMATS);
  private readonly isUnreadable = linkedSignal({ source: this.formatted, computation: () => false });
  private revalidate: () => void = () => undefined;

  constructor() {
    super();
    effect(() => {
      this.min();
      this.max();
      untracked(() => this.revalidate());
    });
  }

  protected abstract daysOf(value: T): Date[];
  /** Converts typed days to a value, or returns `undefined` if there are too many. */
  protected abstract valueOfDays(days: Date[]): T | undefined;
  protected abstract pick(day: Date | null): void;

  override writeValue(value: T | null): void {
    this.isUnreadable.set(false);
    super.writeValue(value ?? this.valueOfDays([])!);
    this.text.set(this.format(this.value()));
  }

  validate(): ValidationErrors | null {
    return this.findErrors();
  }

  protected override findErrors(): ValidationErrors | null {
    if (this.isUnreadable()) return { unreadable: `Enter a date like ${this.formatDay(today())}.` };
    const [min, max, days] = [this.min(), this.max(), this.daysOf(this.value())];
    if (!days.length) return this.required() ? { required: true } : null;
    if (min && days.some((day) => this.dateAdapter.compareDate(day, min) < 0))
      return { dateMin: `Choose ${this.formatDay(min)} or later.` };
    if (max && days.some((day) => this.dateAdapter.compareDate(day, max) > 0))
      return { dateMax: `Choose ${this.formatDay(max)} or earlier.` };
    return null;
  }

  registerOnValidatorChange(revalidate: () => void): void {
    this.revalidate = revalidate;
  }

  protected open(takesFocus = true): void {
    if (this.isDisabled()) return;
    this.takesFocus.set(takesFocus);
    this.isOpen.set(true);
  }

  /**
   * Opens the calendar. On a touch screen it takes the focus, as the keyboard would cover it. Elsewhere the old date is selected,
   * so that typing replaces it.
   */
  protected openOnClick(event: MouseEvent): void {
    if (this.isOpen()) return;
    const [field, isTouch] = [event.target as HTMLInputElement, (event as PointerEvent).pointerType === 'touch'];
    if (!isTouch && field.selectionStart === field.selectionEnd) field.select();
    this.open(isTouch);
  }

  /** Keeps the text selected that Tab has selected, which the browser would deselect on click. */
  protected keepSelection(event: MouseEvent): void {
    const field = event.target as HTMLInputElement;
    const isSelected = field === document.activeElement && field.selectionStart !== field.selectionEnd;
    if (isSelected && !this.isOpen()) event.preventDefault();
  }

  /** While the calendar is open, Enter only accepts the date and closes the calendar. The next Enter submits the form. */
  protected acceptOnEnter(event: Event): void {
    this.finishTyping();
    if (this.isOpen()) event.preventDefault();
    this.isOpen.set(false);
  }

  protected closeOnOutsideClick(event: MouseEvent): void {
    const field: HTMLElement = this.origin().elementRef.nativeElement;
    if (!field.contains(event.target as Node)) this.isOpen.set(false);
  }

  protected clear(): void {
    this.acceptValue(this.valueOfDays([])!);
  }

  /** A date takes effect as soon as it is complete; an incomplete one changes nothing yet. */
  protected type(text: string): void {
    const value = this.read(text);
    if (value !== undefined) this.acceptValue(value);
    this.text.set(text);
  }

  protected finishTyping(): void {
    const text = this.text();
    const value = this.read(text);
    if (value === undefined) {
      // Makes the form validate again. The last readable date is kept, as an empty value would delete the stored one.
      this.isUnreadable.set(true);
      this.notifyForm(this.value());
    }
    this.text.set(value === undefined ? text : this.format(value));
    this.touched();
  }

  protected selectAndClose(value: T): void {
    this.acceptValue(value);
    this.isOpen.set(false);
  }

  private acceptValue(value: T): void {
    this.isUnreadable.set(false);
    this.enter(value);
  }

  private read(text: string): T | undefined {
    const parts = text.trim() ? text.trim().split(/\s+to\s+|\s+-\s+|\s*–\s*/i) : [];
    const days = parts.map((part) => this.dateAdapter.parse(part, this.formats.parse.dateInput));
    return days.every((day) => day && this.dateAdapter.isValid(day)) ? this.valueOfDays(days as Date[]) : undefined;
  }

  protected format(value: T): string {
    return this.daysOf(value)
      .map((day) => this.formatDay(day))
      .join(' to ');
  }

  private formatDay(day: Date): string {
    return this.dateAdapter.format(day, this.formats.display.dateInput);
  }
}

export function provideDateControl(control: () => Type<BrioDateControl<any>>): Provider[] {
  return [provideControl(control), provideValidator(control), dateProviders];
}

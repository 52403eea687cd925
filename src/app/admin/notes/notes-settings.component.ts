/*
 * Edits a note's settings as a form control. Nothing is shown until the form has passed in
 * settings through `writeValue`. From then on changes go through `valueChanged`, which copies the
 * settings, applies the rules between them, stores the copy and reports it to the form. The
 * reminder's day and time are both derived from its one date, and `remindOn` joins them again.
 */
import { Component, booleanAttribute, computed, forwardRef, input, linkedSignal, signal } from '@angular/core';
import { ControlValueAccessor, NG_VALIDATORS, NG_VALUE_ACCESSOR, ValidationErrors, Validator } from '@angular/forms';
import { addDays, set } from 'date-fns';

import { readDate } from '@app/core/format/read.date';
import type { UserRecord } from '@app/core/session/user.record';
import type { AdminNoteSettings } from '@app/domain/notes/notes.action';
import { BrioCheckboxComponent } from '@brio/checkbox.component';
import { BrioDateComponent } from '@brio/date.component';
import { now, today } from '@brio/now';
import { BrioSelectComponent } from '@brio/select.component';

type Setting = keyof AdminNoteSettings;

/**
 * Nine o'clock tomorrow in the browser's time zone.
 */
const nextMorning = () => set(addDays(now(), 1), { hours: 9, minutes: 0, seconds: 0, milliseconds: 0 });

/**
 * Two entries an hour: index 19 gives 19 >> 1 = 9 and is odd, so "09:30".
 */
const halfHourText = (index: number) => `${`${index >> 1}`.padStart(2, '0')}:${index % 2 ? '30' : '00'}`;

/** Who can see, edit and delete a note, and its reminder. Each change emits a new settings object. */
@Component({
  selector: 'app-notes-settings',
  imports: [BrioCheckboxComponent, BrioDateComponent, BrioSelectComponent],
  providers: [
    { provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => NotesSettingsComponent), multi: true },
    { provide: NG_VALIDATORS, useExisting: forwardRef(() => NotesSettingsComponent), multi: true },
  ],
  host: { class: 'block' },
  template: `
    @if (notesSettings(); as settings) {
      <fieldset class="flex flex-col items-start gap-3">
        <legend class="mb-3 font-bold">All colleagues may</legend>
        <br-checkbox
          label="See it"
          [checked]="!!settings.showToAll"
          (checkedChange)="valueChanged('showToAll', $event)"
        />
        @if (settings.showToAll) {
          <br-checkbox
            label="Change it"
            [checked]="!!settings.allowEditToAll"
            (checkedChange)="valueChanged('allowEditToAll', $event)"
          />
          @if (settings.allowEditToAll) {
            <br-checkbox
              label="Delete it"
              [checked]="!!settings.allowDeleteToAll"
              [disabled]="disableDeleteCheckbox()"
              (checkedChange)="valueChanged('allowDeleteToAll', $event)"
            />
          }
        }
      </fieldset>
      <fieldset class="mt-5 flex flex-col items-start gap-3">
        <legend class="mb-3 font-bold">Reminder</legend>
        <br-checkbox
          label="Set a reminder for this note"
          [checked]="!!settings.setReminder"
          (checkedChange)="valueChanged('setReminder', $event)"
        />
        @if (settings.setReminder) {
          <div class="grid w-full grid-cols-2 gap-4">
            <br-date
              required
              label="Day"
              [error]="{ required: 'Choose a day.' }"
              [min]="today()"
              [value]="day()"
              (valueChange)="remindOn($event, time())"
            />
            <br-select label="Time" [options]="times()" [value]="time()" (valueChange)="remindOn(day(), $event)" />
          </div>
          <br-checkbox
            label="Repeat it"
            [checked]="!!settings.isRecurring"
            (checkedChange)="valueChanged('isRecurring', $event)"
          />
        }
      </fieldset>
    }
  `,
})
export class NotesSettingsComponent implements ControlValueAccessor, Validator {
  readonly authorId = input<number>();
  readonly loggedInUser = input<UserRecord | null>();
  /**
   * A bare `edit` attribute counts as true. While it is false, the checkbox for deleting is never
   * disabled.
   */
  readonly edit = input(false, { transform: booleanAttribute });

  protected readonly today = today;
  protected readonly notesSettings = signal<AdminNoteSettings | null>(null);
  /**
   * A number rather than a `Date`, because equal numbers don't count as a change. Ticking another
   * checkbox therefore doesn't reset `day`, even if the user has emptied it.
   */
  private readonly reminderTime = computed(() => readDate(this.notesSettings()?.reminderDate).getTime());
  /** `null` if the user has emptied it. */
  protected readonly day = linkedSignal<Date | null>(() => new Date(this.reminderTime()));
  /**
   * Local time, cut to hours and minutes: "15:30:00 GMT..." becomes "15:30".
   */
  protected readonly time = computed(() => new Date(this.reminderTime()).toTimeString().slice(0, 5));
  /**
   * The 48 half hours plus the reminder's own time, so that 10:17 can still be shown as selected.
   * The set drops it if it is already there, and the leading zeros make sorting as text
   * chronological.
   */
  protected readonly times = computed(() =>
    [...new Set([...Array.from({ length: 48 }, (_, index) => halfHourText(index)), this.time()])]
      .sort()
      .map((name) => ({ name, value: name })),
  );
  /** Once colleagues can't delete the note any more, only its author can allow it again. */
  protected readonly disableDeleteCheckbox = computed(
    () => !this.notesSettings()?.allowDeleteToAll && !!this.edit() && this.authorId() !== this.loggedInUser()?.id,
  );
  /**
   * Does nothing until the form registers its callback.
   */
  private onChange: (settings: AdminNoteSettings) => void = () => undefined;

  valueChanged(name: Setting, value: boolean | Date): void {
    // A copy, so the object passed to `writeValue` stays as it was.
    const settings = { ...this.notesSettings(), [name]: value };
    // The order matters: hiding the note switches off editing, which on the next line switches off
    // deleting. Showing it again doesn't bring the other two back.
    if (!settings.showToAll) settings.allowEditToAll = false;
    if (!settings.allowEditToAll) settings.allowDeleteToAll = false;
    // A reminder in the past would never be sent.
    if (name === 'setReminder' && value && !(this.reminderTime() > now())) settings.reminderDate = nextMorning();
    this.notesSettings.set(settings);
    this.onChange(settings);
  }

  /**
   * Combines a day and a "15:30" style time into the reminder's date. Without a day it uses the
   * reminder's present one, so a new time is kept while the day field stays empty.
   */
  protected remindOn(day: Date | null, time: string): void {
    const [hours, minutes] = time.split(':').map(Number);
    const date = new Date(day ?? this.reminderTime());
    date.setHours(hours, minutes, 0, 0);
    // Emptying the day leaves the date as it was, so the form is not told of a change.
    if (date.getTime() !== this.reminderTime()) this.valueChanged('reminderDate', date);
    // Must come last. A changed date makes `day` follow the reminder again, which would refill a
    // field the user has emptied.
    this.day.set(day);
  }

  writeValue(settings: AdminNoteSettings | null): void {
    // Ignores `null`, so a form without a value leaves the present settings in place.
    if (settings) this.notesSettings.set(settings);
  }

  registerOnChange(onChange: (settings: AdminNoteSettings) => void): void {
    this.onChange = onChange;
  }

  registerOnTouched(): void {
    // The touched state isn't used here.
  }

  /**
   * Checks only that there are settings, not whether a reminder's day is filled in.
   */
  validate(): ValidationErrors | null {
    return this.notesSettings() ? null : { notesSettings: { valid: false } };
  }
}

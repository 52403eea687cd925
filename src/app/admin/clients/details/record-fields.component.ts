/*
 * Turns field descriptions into rows that can be read or edited in place. The record itself stays
 * in the holder: `rows` reads its saved copy, or its modified copy while editing, and setValue
 * writes only to the modified one. Saving goes through `send`, or through the holder if there is
 * none, and a save that doesn't succeed keeps the block in edit mode.
 */
import { Component, booleanAttribute, computed, input, signal } from '@angular/core';
import { FormsModule, type NgForm } from '@angular/forms';

import { TelephoneInputComponent } from '@app/core/forms/telephone-input.component';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import type { UserRecord } from '@app/core/session/user.record';
import { BrioCheckboxComponent } from '@brio/checkbox.component';
import { BrioDateComponent } from '@brio/date.component';
import { BrioInputComponent } from '@brio/input.component';
import { today } from '@brio/now';
import { BrioSelectComponent } from '@brio/select.component';
import { EditPanelComponent } from './edit-panel.component';
import { type RecordField, type RecordHolder, isSameValue, textOf } from './record.fields';

/** One block of a panel's record: shows its values, and lets permitted users edit them. */
@Component({
  selector: 'app-record-fields',
  imports: [
    BrioCheckboxComponent,
    BrioDateComponent,
    BrioInputComponent,
    BrioSelectComponent,
    EditPanelComponent,
    FormsModule,
    TelephoneInputComponent,
  ],
  host: { class: 'block text-control' },
  templateUrl: './record-fields.component.html',
})
export class RecordFieldsComponent<T = UserRecord> {
  /** The panel that holds the record. */
  readonly holder = input.required<RecordHolder<T>>();
  readonly heading = input.required<string>();
  readonly fields = input.required<readonly RecordField<T>[]>();
  readonly allowEdit = input(false, { transform: booleanAttribute });
  readonly saveLabel = input('Save');
  /** Saves this block, if it isn't saved with the record. Returns whether it was saved. */
  readonly send = input<(fields: readonly RecordField<T>[]) => Promise<boolean>>();

  protected readonly today = today;
  protected readonly editing = signal(false);
  protected readonly saving = oneAtATime();
  /**
   * Also true for an empty list of fields.
   */
  protected readonly isReadOnly = computed(() => this.fields().every(({ readOnly }) => readOnly));

  protected readonly rows = computed(() => {
    const [saved, changed] = [this.holder().original(), this.holder().modified()];
    if (!saved || !changed) return [];
    return this.fields().map((field) => {
      const value = field.read(this.editing() ? changed : saved);
      // Doubles as the mark of a change: it's empty if nothing changed, and "-" if the saved value
      // was empty. The hint and save both rely on that.
      const changedFrom = this.editing() && !isSameValue(field, saved, changed) ? textOf(field, field.read(saved)) : '';
      const isOn = field.kind !== 'flag' || !!value;
      return {
        field,
        value,
        changedFrom,
        hint: changedFrom && (changedFrom === '-' ? 'Was empty' : `Was ${changedFrom}`),
        text: textOf(field, value),
        classes: !isOn
          ? 'text-ink-soft'
          : field.restrictsWhen === 'on'
            ? 'font-bold text-error'
            : field.kind === 'flag'
              ? 'font-bold'
              : '',
        options: withValue(field, value),
      };
    });
  });
  private readonly editableRows = computed(() => this.rows().filter(({ field }) => !field.readOnly));
  protected readonly flagRows = computed(() => this.editableRows().filter(({ field }) => field.kind === 'flag'));
  protected readonly inputRows = computed(() => this.editableRows().filter(({ field }) => field.kind !== 'flag'));

  protected setValue(field: RecordField<T>, value: unknown): void {
    // A record that hasn't loaded stays as it is, since there is nothing to write into.
    this.holder().modified.update((record) => record && field.write(record, value));
  }

  protected async save({ valid }: NgForm): Promise<void> {
    if (!valid || !this.editing()) return;
    // Without a changed row, the block closes and no request is sent.
    if (!this.rows().some(({ changedFrom }) => changedFrom)) return this.editing.set(false);
    const send = this.send() ?? ((fields) => this.holder().update(fields));
    await this.saving.run(async () => {
      // Anything but a successful answer leaves the edited values on screen for another attempt.
      if (await send(this.fields())) this.editing.set(false);
    });
  }
}

/** Adds the stored value to the options if it's no longer one of them, so that it can be kept. */
function withValue({ kind, options = [] }: RecordField<any>, value: unknown) {
  // With options A and B and a stored C, the list becomes C, A, B. An empty value needs no option
  // of its own, and other kinds of field keep their options unchanged.
  if (kind !== 'choice' || !value || options.some((option) => option.value === value)) return options;
  return [{ name: `${value}`, value }, ...options];
}

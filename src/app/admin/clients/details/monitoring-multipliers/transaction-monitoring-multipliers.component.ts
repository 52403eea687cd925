/*
 * Lets staff set four monitoring multipliers, allow or disallow kinds of payments, and keep a list
 * of alternative names for one client. The multipliers are edited in the `modified` copy from the
 * base class and saved through its `update`. The flags and names go through `savePolicies`
 * instead, which takes its turn among the changes to the client, sends only the given policies and
 * then updates the shared record. `original` is the saved side in each comparison.
 */
import { Component, booleanAttribute, computed, inject, input, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { firstValueFrom } from 'rxjs';

import { mergeChanges } from '@app/core/helpers/changes';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { isSameId } from '@app/core/lists/by.id';
import { messageOf } from '@app/core/requests/failure';
import type { CompanySettings, UserRecord } from '@app/core/session/user.record';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioInputComponent } from '@brio/input.component';
import { PanelService } from '@brio/panel.service';
import { BrioSelectComponent } from '@brio/select.component';
import { BaseDetailsComponent } from '../base-details.component';
import { clientUpdater } from '../client.updater';
import { EditPanelComponent } from '../edit-panel.component';
import { RecordFieldsComponent } from '../record-fields.component';
import { type RecordField, field, isSameValue } from '../record.fields';
import { AltNameDialogComponent } from './alt-name-dialog.component';

/**
 * The values are strings because the choice is compared as text: a saved 0.5 becomes "0.5" and
 * matches the first option. "custom" is no number, so it has to be kept away from `Number()`.
 */
const multiplierOptions = [
  { name: 'Extra Small 0.5x', value: '0.5' },
  { name: 'Small 1x', value: '1' },
  { name: 'Medium 2x', value: '2' },
  { name: 'Large 5x', value: '5' },
  { name: 'Extra Large 10x', value: '10' },
  { name: 'Custom', value: 'custom' },
];
/**
 * These field objects are created once and compared by identity in `customFields`, so they mustn't
 * be rebuilt for each render.
 */
const multipliers = [
  field('companySettings', 'transactionVolumeMultiplier', 'Volume'),
  field('companySettings', 'transactionSizeMultiplier', 'Size'),
  field('companySettings', 'transactionQuantityMultiplier', 'Quantity'),
  field('companySettings', 'transactionCounterPartyMultiplier', 'Counter-parties'),
];
const allowingFlag = (name: keyof CompanySettings, label: string) =>
  field('companySettings', name, label, { kind: 'flag', flagTexts: ['Allowed', 'Not allowed'], restrictsWhen: 'off' });

/**
 * Null and undefined become "null" and "undefined", which match no option, so an unset multiplier
 * isn't a preset.
 */
const isPreset = (value: unknown) => multiplierOptions.some((option) => option.value === `${value}`);

/** How closely a client's transactions are monitored, and which other names count as the client's own. */
@Component({
  selector: 'app-transaction-monitoring-multipliers',
  imports: [
    BrioButtonComponent,
    BrioIconButtonComponent,
    BrioInputComponent,
    BrioSelectComponent,
    EditPanelComponent,
    FormsModule,
    RecordFieldsComponent,
  ],
  host: { class: 'flex flex-col gap-6 text-control' },
  template: `
    <form (ngSubmit)="updateTransactionMonitoringMultipliers()">
      <app-edit-panel
        heading="Monitoring multipliers"
        saveLabel="Save multipliers"
        [allowEdit]="allowEdit()"
        [busy]="saving.busy()"
        [(editMode)]="editing"
        (onCancel)="resetMultipliers()"
      >
        @for (row of rows(); track row.field.name) {
          @if (editing()) {
            <div class="grid gap-x-6 gap-y-3 border-b border-line py-3 sm:grid-cols-2">
              <br-select
                [label]="row.field.label"
                [options]="multiplierOptions"
                [hint]="row.hint"
                [value]="row.choice"
                (valueChange)="selectOption(row.field, $event)"
              />
              @if (row.choice === 'custom') {
                <br-input
                  figure="rate"
                  suffix="x"
                  [label]="'Custom ' + row.field.label.toLowerCase()"
                  [value]="row.value"
                  (valueChange)="selectOption(row.field, 'custom'); setValue(row.field, $event)"
                />
              }
            </div>
          } @else {
            <div class="flex min-h-row items-center justify-between gap-6 border-b border-line">
              <span>{{ row.field.label }}</span>
              <span>{{ row.text }}</span>
            </div>
          }
        }
      </app-edit-panel>
    </form>
    <app-record-fields
      heading="Payments classification"
      [holder]="this"
      [fields]="classification"
      [allowEdit]="allowEdit()"
      [send]="updatePaymentsClassification"
    />
    <app-edit-panel heading="Alternative names">
      @if (allowEdit()) {
        <br-button editTools size="sm" variant="secondary" icon="add" label="Add name" (onClick)="showAltNameModal()" />
      }
      @for (name of names(); track $index) {
        <div class="flex min-h-row items-center gap-1 border-b border-line">
          <span class="mr-auto wrap-anywhere">{{ name }}</span>
          @if (allowEdit()) {
            <br-icon-button size="sm" icon="edit" [label]="'Change ' + name" (onClick)="showAltNameModal(name)" />
            <br-icon-button
              size="sm"
              icon="delete"
              [label]="'Remove ' + name"
              [disabled]="savingNames.busy()"
              (onClick)="removeAltName(name)"
            />
          }
        </div>
      } @empty {
        <p class="py-3 text-ink-soft">Payments under these names count as the client’s own.</p>
      }
    </app-edit-panel>
  `,
})
export class TransactionMonitoringMultipliersComponent extends BaseDetailsComponent {
  readonly user = input.required<UserRecord>();
  readonly allowEdit = input(false, { transform: booleanAttribute });

  private readonly panels = inject(PanelService);
  private readonly updateClient = clientUpdater();
  protected readonly multiplierOptions = multiplierOptions;
  protected readonly editing = signal(false);
  protected readonly saving = oneAtATime();
  protected readonly savingNames = oneAtATime();
  /**
   * Fields for which "Custom" was chosen, even if their value equals a preset. Without this, the
   * input for a custom value would vanish as soon as the typed number matched an option.
   */
  private readonly customFields = signal<readonly RecordField[]>([]);

  /** The host's client, in its current version if it's the open client. */
  override readonly original = computed(() =>
    isSameId(this.activeClient()?.id, this.user().id) ? this.activeClient() : this.user(),
  );

  protected readonly classification = [
    allowingFlag('allowInboundIndividuals', 'Receive from individuals'),
    allowingFlag('allowInboundThirdParties', 'Receive from third parties'),
    allowingFlag('allowOutboundIndividuals', 'Pay individuals'),
    allowingFlag('allowOutboundThirdParties', 'Pay third parties'),
  ];
  protected readonly names = computed(() => this.original()?.companySettings?.firstPartyAltNames ?? []);

  /**
   * Combines the saved and the edited client into what each row shows. With 3 saved and 2 chosen,
   * the choice is "2" and the hint is "Was Custom 3x"; with 3 in both, the choice is "custom" and
   * the hint is empty.
   */
  protected readonly rows = computed(() => {
    const [saved, changed] = [this.original()!, this.modified()!];
    // Presets give their option's name, other values such as 3 give "Custom 3x", and an empty
    // value gives "Not set".
    const textOf = (value: unknown) =>
      multiplierOptions.find((option) => option.value === `${value}`)?.name ?? (value ? `Custom ${value}x` : 'Not set');
    return multipliers.map((field) => {
      const [savedValue, value] = [field.read(saved), field.read(changed) as number | null];
      const isCustom = !isPreset(value) || this.customFields().includes(field);
      // Both sides are compared as text with null and undefined as '', so 2 equals "2" and two
      // unset values show no hint.
      const hint = `${savedValue ?? ''}` === `${value ?? ''}` ? '' : `Was ${textOf(savedValue)}`;
      return { field, value, hint, text: textOf(savedValue), choice: isCustom ? 'custom' : `${value}` };
    });
  });

  /**
   * Choosing "Custom" keeps the current value as the starting point for typing. A preset removes
   * the custom entry and writes its number, such as "0.5" as 0.5.
   */
  protected selectOption(field: RecordField, choice: string): void {
    // The field is filtered out first, so choosing "Custom" again at each keystroke doesn't add it
    // twice.
    this.customFields.update((fields) => [
      ...fields.filter((other) => other !== field),
      ...(choice === 'custom' ? [field] : []),
    ]);
    if (choice !== 'custom') this.setValue(field, Number(choice));
  }

  protected setValue(field: RecordField, value: number | null): void {
    this.modified.update((client) => client && field.write(client, value));
  }

  /**
   * The custom choices are kept outside the edited client, so they have to be cleared along with
   * it.
   */
  protected resetMultipliers(): void {
    this.customFields.set([]);
    this.reset(multipliers);
  }

  /**
   * One value out of range stops the whole save: every multiplier goes back to its saved value
   * before the warning appears.
   */
  protected async updateTransactionMonitoringMultipliers(): Promise<void> {
    const changed = this.modified()!;
    if (!multipliers.every((multiplier) => isMultiplier(multiplier.read(changed)))) {
      this.resetMultipliers();
      const text = 'Custom multiplier values must be greater than 0 and lesser than equal to 100';
      return this.toaster.warning(text);
    }
    await this.saving.run(async () => {
      // When the update fails, the form stays in edit mode and the custom choices are kept.
      if (!(await this.update(multipliers))) return;
      this.customFields.set([]);
      this.editing.set(false);
    });
  }

  /**
   * An arrow property, since the template passes it to `app-record-fields` as a function. Only
   * flags that differ from the saved client are sent, with an unset one as false: changing just
   * `allowInboundIndividuals` to true sends that single entry.
   */
  protected readonly updatePaymentsClassification = (fields: readonly RecordField[]): Promise<boolean> => {
    const [saved, changed] = [this.original()!, this.modified()!];
    const edited = fields.filter((flag) => !isSameValue(flag, saved, changed));
    return this.savePolicies(async () => Object.fromEntries(edited.map((flag) => [flag.name, !!flag.read(changed)])));
  };

  /** Changes the given name, or adds one if none is given. */
  protected showAltNameModal(name = ''): void {
    this.panels.openDialog(async () => AltNameDialogComponent, {
      inputs: { name, save: (typed) => this.submitAltName(name, typed) },
    });
  }

  /**
   * An empty `name` means a new entry at the end; otherwise the first entry equal to `name` is
   * replaced. The result tells the dialog whether to close.
   */
  private async submitAltName(name: string, typed: string): Promise<boolean> {
    const names = this.names();
    const index = names.indexOf(name);
    // The name may have gone from the list while the dialog was open. Without this check,
    // `with(-1, typed)` would overwrite the last name.
    if (name && index < 0) {
      this.toaster.error('Error editing alt name');
      return false;
    }
    return this.saveNames(name ? names.with(index, typed) : [...names, typed]);
  }

  /**
   * Works on a copy of the list, so the names on screen change only when the save has updated the
   * shared record.
   */
  protected removeAltName(name: string): Promise<void> {
    const names = this.names();
    return this.savingNames.run(() => this.saveNames(names.toSpliced(names.indexOf(name), 1)));
  }

  /** The list is saved as a whole, so the edits are merged into the current one, which may contain a colleague's names. */
  private saveNames(names: string[]): Promise<boolean> {
    // The names shown are taken before waiting for a turn, as they're the list that the edit was
    // based on. Read later, they might already include another change.
    const [{ id }, shown] = [this.original()!, this.names()];
    // The current policies are loaded inside the callback, hence only once this change has its
    // turn, so they include what earlier queued changes saved.
    return this.savePolicies(async () => {
      const { policy } = await firstValueFrom(this.admin.getPolicies(id));
      return { firstPartyAltNames: mergeChanges(policy?.companySettings?.firstPartyAltNames, shown, names) };
    });
  }

  /** The shared record is updated only once the back end has accepted the change. */
  private async savePolicies(changes: () => Promise<CompanySettings>): Promise<boolean> {
    const client = this.original()!;
    try {
      // The key contains the client's id, so changes to the same client wait for each other,
      // including those sent by other panels under this key.
      await this.inTurn(['client', client.id], async () => {
        const policies = await changes();
        await firstValueFrom(this.admin.createPolicies({ id: client.id, ...policies }));
        // `original` is read again after the request, so settings that reached the open client's
        // record in the meantime stay under the new policies.
        this.updateClient(client, { companySettings: { ...this.original()!.companySettings, ...policies } });
      });
      return true;
    } catch (failure) {
      // A failure in loading, merging or saving ends here as a message and false, so callers
      // needn't catch anything.
      this.toaster.error(messageOf(failure));
      return false;
    }
  }
}

/**
 * Accepts numbers above 0 and up to 100: 0.5 and 100 pass, 0 and 100.5 don't. Null counts as 0 and
 * undefined as NaN, so an unset multiplier fails too.
 */
export function isMultiplier(value: unknown): boolean {
  return Number(value) > 0 && Number(value) <= 100;
}

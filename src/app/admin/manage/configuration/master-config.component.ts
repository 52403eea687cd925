/*
 * Loads the platform-wide settings and lets a permitted user change two idle time-outs and the New
 * FX switch. Typed time-outs are kept apart from the loaded settings until saved, and the form
 * shows the loaded value overlaid with the typed one. The save button and the switch end in the
 * same save routine, which reads the settings again, merges the changes into them and sends the
 * whole object. Switching New FX therefore saves pending time-outs as well, which the confirmation
 * question announces.
 */
import { Component, computed, inject, signal } from '@angular/core';

import { BrioButtonComponent } from '@brio/button.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { BrioSwitchComponent } from '@brio/switch.component';
import { confirmationPrompt } from '@app/admin/clients/details/confirmation.prompt';
import { mergeChanges } from '@app/core/helpers/changes';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { messageOf } from '@app/core/requests/failure';
import { type PlatformSettings, SettingsService } from './settings.service';
import { isValidTimeout } from './timeout.limits';

/**
 * Names the settings that hold a time-out, so one name can index both the loaded settings and the
 * typed values.
 */
type TimeoutField = 'idleTimeoutClient' | 'idleTimeoutAdmin';

/**
 * Repeats the limits in words, so it has to change together with isValidTimeout and the hint in
 * the template.
 */
const OUT_OF_RANGE = 'Enter 0.5 to 540 minutes (9 hours).';

/** Platform-wide settings. */
@Component({
  selector: 'app-master-config',
  imports: [BrioButtonComponent, BrioInputComponent, BrioSkeletonComponent, BrioStateComponent, BrioSwitchComponent],
  host: { class: 'block min-h-0 flex-1 overflow-y-auto px-gutter py-6' },
  template: `
    @if (setting(); as setting) {
      <div class="flex max-w-panel-sm flex-col gap-10" [inert]="!!runningAction()">
        <form class="flex flex-col items-start gap-5" (submit)="$event.preventDefault(); update()">
          <div>
            <h2 class="text-lg font-bold">Signing out</h2>
            <p class="text-ink-soft">
              Anyone who is inactive for this long is signed out, unless their role or account has its own limit.
            </p>
          </div>
          @for (field of fields; track field.name) {
            <br-input
              class="w-full max-w-80"
              figure="minutes"
              suffix="minutes"
              [label]="field.label"
              [value]="timeoutOf(field.name)"
              hint="0.5 to 540 minutes."
              [error]="problemOf(field.name)"
              [disabled]="!allowEdit"
              (valueChange)="edit(field.name, $event)"
            />
          }
          @if (allowEdit) {
            <br-button
              type="submit"
              label="Save time-outs"
              [class.invisible]="!touched()"
              [busy]="runningAction() === 'save'"
            />
          }
        </form>
        <section class="flex flex-col items-start gap-4">
          <div>
            <h2 class="text-lg font-bold">Conversions</h2>
            <p class="text-ink-soft">Applies to all clients immediately.</p>
          </div>
          <br-switch
            showState
            label="New FX"
            [checked]="!!setting.isNewFxEnabled"
            [busy]="runningAction() === 'switch'"
            [disabled]="!allowEdit || !isValid()"
            (checkedChange)="toggleStatus($event)"
          />
        </section>
      </div>
    } @else if (failure()) {
      <br-state kind="failed" heading="The settings did not load" [text]="failure()" (action)="loadData()" />
    } @else {
      <br-skeleton class="block h-11 max-w-80" />
      <br-skeleton class="mt-5 block h-11 max-w-80" />
    }
  `,
})
export class MasterConfigComponent {
  private readonly confirm = confirmationPrompt();
  private readonly settings = inject(SettingsService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  protected readonly allowEdit = inject(AppDataService).checkIfPermissionExist(
    CorePermission.editConfigurationPermission,
  );

  protected readonly fields: { name: TimeoutField; label: string }[] = [
    { name: 'idleTimeoutClient', label: 'Clients' },
    { name: 'idleTimeoutAdmin', label: 'Operators' },
  ];
  /**
   * The settings as last loaded or saved, undefined until the first load succeeds. Saving also
   * uses them as the base that shows which values were changed here.
   */
  protected readonly setting = signal<PlatformSettings | undefined>(undefined);
  protected readonly failure = signal('');
  /**
   * Empty when idle. Any other value makes the whole panel inert and blocks a second save.
   */
  protected readonly runningAction = signal<'save' | 'switch' | ''>('');
  /** Typed time-outs in seconds, by field. */
  protected readonly editedTimeouts = signal<Partial<Record<TimeoutField, number | null>>>({});
  /**
   * Compares as text, so a number and the same digits in a string count as equal. Typing a value
   * of 1200 seconds over a stored 900 marks the field as changed, and going back to 900 clears the
   * mark.
   */
  private readonly changedFields = computed(() =>
    this.fields.filter(({ name }) => `${this.timeoutOf(name)}` !== `${this.setting()?.[name]}`),
  );
  protected readonly touched = computed(() => this.changedFields().length > 0);
  /**
   * Covers both fields, because a save sends both; one bad time-out also disables the New FX
   * switch.
   */
  protected readonly isValid = computed(() => this.fields.every(({ name }) => isValidTimeout(this.timeoutOf(name))));

  constructor() {
    void this.loadData();
  }

  protected async loadData(): Promise<void> {
    // Clearing the old message brings the skeleton back during a retry, as the template shows it
    // when there are neither settings nor a failure.
    this.failure.set('');
    this.loader.setBusy();
    try {
      this.setting.set((await this.settings.details()).setting);
    } catch (failure) {
      this.failure.set(messageOf(failure));
    } finally {
      this.loader.unsetBusy();
    }
  }

  protected edit(field: TimeoutField, seconds: number | null): void {
    this.editedTimeouts.update((timeouts) => ({ ...timeouts, [field]: seconds }));
  }

  protected problemOf(field: TimeoutField): string {
    return isValidTimeout(this.timeoutOf(field)) ? '' : OUT_OF_RANGE;
  }

  protected async update(): Promise<void> {
    if (this.touched()) await this.save('save', {}, 'New configuration saved');
  }

  /**
   * Switching on with no pending time-outs leaves the question's text empty and saves at once;
   * switching off, or having unsaved time-outs, asks first. The labels come from one pair: 'Switch
   * on' gives the heading 'Switch New FX on for all clients?' and the cancel label 'Keep New FX
   * off'.
   */
  protected async toggleStatus(isNewFxEnabled: boolean): Promise<void> {
    const [confirmLabel, state] = isNewFxEnabled ? ['Switch on', 'off'] : ['Switch off', 'on'];
    const question = {
      heading: `${confirmLabel.replace(' ', ' New FX ')} for all clients?`,
      text: [
        ...(isNewFxEnabled ? [] : ['It will be off for all clients immediately, until you switch it on again.']),
        ...(this.touched() ? [`The time-outs you have entered will be saved too: ${this.changesText()}.`] : []),
      ].join(' '),
      confirmLabel,
      cancelLabel: `Keep New FX ${state}`,
    };
    if (question.text && !(await this.confirm(question))) return;
    await this.save('switch', { isNewFxEnabled }, 'New FX saved');
  }

  /**
   * The typed value wins whenever its key is present, even if it is null, so an emptied field does
   * not jump back to the loaded value. Null also stands for a setting that has no value or is not
   * loaded yet.
   */
  protected timeoutOf(field: TimeoutField): number | null {
    const editedTimeouts = this.editedTimeouts();
    return field in editedTimeouts ? editedTimeouts[field]! : (this.setting()?.[field] ?? null);
  }

  /** The edited time-outs in words, as switching New FX saves them too. */
  private changesText(): string {
    // Time-outs are held in seconds, so 900 for Clients reads 'Clients after 15 minutes'.
    const describe = ({ name, label }: { name: TimeoutField; label: string }) =>
      `${label} after ${Number(this.timeoutOf(name)) / 60} minutes`;
    return this.changedFields().map(describe).join(', ');
  }

  /**
   * Does nothing when the settings are not loaded, a time-out is out of range or another save is
   * running. The change argument is laid over the time-outs and the loaded settings, so the save
   * button can pass an empty one.
   */
  private async save(action: 'save' | 'switch', change: Partial<PlatformSettings>, message: string): Promise<void> {
    const setting = this.setting();
    if (!setting || !this.isValid() || this.runningAction()) return;
    this.runningAction.set(action);
    this.loader.setBusy();
    const timeouts = Object.fromEntries(this.fields.map(({ name }) => [name, Number(this.timeoutOf(name))]));
    try {
      // Settings are saved as a whole, and a colleague may have changed another one.
      const { setting: current } = await this.settings.details();
      // The arguments are the settings as they are now, as they were when shown here, and as they
      // should become. The middle one is what tells a change made here from one made by a
      // colleague.
      const merged = mergeChanges(current, setting, { ...setting, ...timeouts, ...change });
      this.setting.set((await this.settings.update(merged)).setting);
      // Runs only after a successful update, so a failed save keeps what was typed for another
      // try. Clearing lets the fields follow the settings that the server returned.
      this.editedTimeouts.set({});
      this.toaster.success(message);
    } catch (failure) {
      this.toaster.warning(messageOf(failure));
    } finally {
      this.loader.unsetBusy();
      // Has to run on failure too, or the panel would stay inert and refuse further saves.
      this.runningAction.set('');
    }
  }
}

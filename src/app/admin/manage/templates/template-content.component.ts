/*
 * Lets a user add, view, edit or delete one notification template in a dialog panel. The form is
 * filled from the `template` input on init, and `fields` turns its later changes into a signal
 * from which the summary is computed. On saving, a template with an id is read again and merged
 * with the edits, while one without an id is created through `once`. Deleting also goes through
 * `once`, after a comparison with the current record. Success closes the panel with `true`, which
 * tells the opener to reload its list; a failed save leaves it open.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, OnInit, computed, inject, input, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ReactiveFormsModule } from '@angular/forms';
import { firstValueFrom, map } from 'rxjs';

import { FormHandler } from '@app/core/forms/form.handler';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { ConfirmationModalService } from '@app/core/panels/confirmation.modal.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { fetchAllRows } from '@app/core/requests/responses';
import { isNotFound, messageOf } from '@app/core/requests/failure';
import { onceOnly } from '@app/core/requests/once.only';
import { type Seen, ensureUnchanged } from '@app/core/requests/seen';
import type { NotificationTemplate } from '@app/domain/messages/notification.template';
import { AdminService } from '@app/domain/people/admin.service';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioCheckboxComponent } from '@brio/checkbox.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioRadioGroupComponent } from '@brio/radio-group.component';
import { BrioRadioComponent } from '@brio/radio.component';
import { BrioRichTextComponent } from '@brio/rich-text.component';
import { BrioSelectComponent } from '@brio/select.component';
import { BrioTextareaComponent } from '@brio/textarea.component';
import { delayOptions, delayTriggers, isComplete, chaserText } from './chaser.rules';
import { RuleGroupComponent } from './rule-group.component';
import {
  type NotificationType,
  type TemplateForm,
  chaserOf,
  recordToSave,
  mergedRecordToSave,
  formOf,
  templateSchema,
} from './template.form';

/** Panel to add or edit a notification template. */
@Component({
  selector: 'app-template-content',
  imports: [
    BrioButtonComponent,
    BrioCheckboxComponent,
    BrioInputComponent,
    BrioPanelComponent,
    BrioRadioComponent,
    BrioRadioGroupComponent,
    BrioRichTextComponent,
    BrioSelectComponent,
    BrioTextareaComponent,
    ReactiveFormsModule,
    RuleGroupComponent,
  ],
  templateUrl: './template-content.component.html',
})
export class TemplateContentComponent implements OnInit {
  /**
   * A template without an `id` is a new one, which decides the heading and whether `update`
   * creates or changes a record.
   */
  readonly template = input.required<NotificationTemplate>();

  private readonly panel = inject(DialogRef);
  private readonly admin = inject(AdminService);
  private readonly confirmation = inject(ConfirmationModalService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private readonly once = onceOnly();
  protected readonly saving = oneAtATime();
  protected readonly allowEdit = inject(AppDataService).checkIfPermissionExist(CorePermission.templatesWrite);
  protected readonly isDone = signal(false);
  protected readonly heading = computed(() => {
    if (!this.template().id) return 'Add template';
    return this.allowEdit ? 'Edit template' : 'Template';
  });

  protected readonly kinds: { value: NotificationType; name: string; text: string }[] = [
    {
      value: 'hook',
      name: 'Hook Based',
      text: 'These notifications will be triggered when a certain action is initiated/completed',
    },
    {
      value: 'email',
      name: 'Email',
      text: 'These are predefined templates which can be used while sending emails.',
    },
    {
      value: 'rule',
      name: 'Rule Based',
      text: 'These notifications will be triggered automatically only if they follow certain rules',
    },
  ];
  protected readonly delayOptions = delayOptions;
  protected readonly delayTriggers = delayTriggers;
  /**
   * `formOf({})` provides every field of `TemplateForm`, so the controls match the keys that
   * `ngOnInit` passes to `setValue`, which throws on a mismatch.
   */
  protected readonly form = FormHandler.formControlsV2<TemplateForm>(formOf({}));
  /**
   * Reads the raw value because the one that `valueChanges` emits can leave out disabled controls.
   */
  protected readonly fields = toSignal(
    this.form.valueChanges.pipe(map(() => this.form.getRawValue() as TemplateForm)),
    {
      initialValue: formOf({}),
    },
  );
  protected readonly isSubmitted = signal(false);
  /**
   * Stays empty until both parts are there: a new template starts with the delay `1 day` but no
   * rules, so it has no summary yet.
   */
  protected readonly summary = computed(() => {
    const { rules, delay, trigger } = this.fields();
    return isComplete(rules) && delay.length ? chaserText({ ...rules, value: delay, trigger }) : '';
  });

  ngOnInit(): void {
    const template = this.template();
    const fields = formOf(template);
    // The kind depends only on whether there is a rule text, so an unreadable one still opens as
    // `rule`, but with no conditions. Validation then demands new ones before saving.
    if (fields.notificationType === 'rule' && !chaserOf(template))
      this.toaster.error('The rule of this template can’t be read. Please set it again.');
    // `setValidators` doesn't validate by itself, so it comes first and `setValue` runs the check
    // on the opened values.
    this.form.setValidators(FormHandler.validate(templateSchema));
    this.form.setValue(fields);
    if (!this.allowEdit) this.form.disable();
  }

  protected async update(): Promise<void> {
    this.isSubmitted.set(true);
    // This can't be left to the next check: a disabled form has the status `DISABLED`, so its
    // `invalid` is false.
    if (!this.allowEdit) return;
    if (this.form.invalid) return;
    const form = this.form.getRawValue() as TemplateForm;
    const { id } = this.template();
    await this.saving.run(async () => {
      this.loader.setBusy();
      try {
        await (id ? this.change(id, form) : this.create(recordToSave(this.template(), form)));
        this.toaster.success(id ? 'Template updated' : 'Template created');
        this.close(true);
      } catch (failure) {
        this.toaster.error(messageOf(failure, 'Something went wrong'));
      } finally {
        this.loader.unsetBusy();
      }
    });
  }

  protected deleteTemplateDialog(): void {
    this.confirmation.show('delete template', () => this.deleteTemplate(this.template().id!));
  }

  /**
   * `hasChanged` becomes the dialog's result, on which the list decides whether to reload. It
   * stays false if the panel is closed without a change.
   */
  protected close(hasChanged = false): void {
    this.isDone.set(hasChanged);
    this.panel.close(hasChanged);
  }

  private async deleteTemplate(id: number): Promise<void> {
    await this.once.run({
      record: ['template', id],
      check: () => this.recheck(id),
      send: (seen) => firstValueFrom(this.admin.deleteTemplate(seen)),
      // An empty object stands for "already deleted", and `undefined` means that the template
      // still exists.
      resultIfDoneByAnyone: async () => ((await this.readTemplate()) ? undefined : {}),
      message: 'Template deleted',
    });
    this.toaster.success('Template deleted');
    this.close(true);
  }

  /**
   * Checks for a colleague's changes before the template is deleted. If there are any, the panel closes and the list is reloaded.
   */
  private recheck(id: number): Promise<Seen<number>> {
    const shown = this.template();
    return ensureUnchanged(id, {
      recordLabel: 'template',
      shown,
      read: () => this.readTemplate(),
      // Only values that the form holds are compared. A change to `actionableLink`, for instance,
      // isn't among them, as `formOf` doesn't read it.
      dependsOn: (template) => Object.values(formOf(template)),
      show: () => this.close(true),
    });
  }

  /** Templates are saved as a whole, and a colleague may have edited another part. */
  private async change(id: number, form: TemplateForm): Promise<unknown> {
    const opened = this.template();
    // If the template has been deleted meanwhile, the opened one takes its place in the merge, and
    // the update request is still sent.
    const current = (await this.readTemplate()) ?? opened;
    return firstValueFrom(this.admin.updateTemplate({ ...mergedRecordToSave(current, opened, form), id }));
  }

  /** A duplicate would notify every client twice. */
  private create(template: NotificationTemplate): Promise<unknown> {
    return this.once.run<unknown>({
      actionKey: ['create a template', template],
      send: () => firstValueFrom(this.admin.createTemplate(template)),
      // Looks for an existing copy by title, through all pages of the search results.
      existing: () =>
        fetchAllRows((page) => this.admin.getTemplates({ ...page, listAll: false, searchQuery: template.type ?? '' })),
      sent: template,
      message: 'Template created',
    });
  }

  /** Returns the current template, or `undefined` if it was deleted. */
  private async readTemplate(): Promise<NotificationTemplate | undefined> {
    const response = await firstValueFrom(this.admin.getTemplateDetails(this.template().id!)).catch((failure) => {
      // Only "not found" counts as deleted. If other failures also gave `undefined`, a lost
      // connection would look like a finished deletion in `deleteTemplate`.
      if (!isNotFound(failure)) throw failure;
      return undefined;
    });
    return response?.template;
  }
}

/*
 * Edits a case template in a form and saves it either as a new one or as changes to the one passed
 * in. Form values also flow through a signal to the tag and people pickers, which need the current
 * selection. Submitting checks the input, shapes the values and hands them to one of two save
 * paths. The path for an existing template compares three versions, the one on the server, the one
 * first opened and the form, so that a save does not undo the work of colleagues. Success closes
 * the panel with `true`.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, OnInit, inject, input } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';

import { notBlank } from '@app/core/forms/not.blank';
import { mergeChangedFields, mergeListChanges, onlyChanges } from '@app/core/helpers/changes';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { fetchAllRows } from '@app/core/requests/responses';
import { messageOf } from '@app/core/requests/failure';
import { onceOnly } from '@app/core/requests/once.only';
import {
  CM_Priority,
  type CaseTag,
  type CaseTemplate,
  MAX_SUMMARY_LENGTH,
  type PersonStamp,
  TicketStatus,
  TicketType,
} from '@app/domain/cases/case';
import { CaseManagementService } from '@app/domain/cases/case-management.service';
import { PeoplePicker, TagPicker } from '@app/domain/cases/operators/pickers';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioCheckboxComponent } from '@brio/checkbox.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioSelectComponent } from '@brio/select.component';
import { BrioTextareaComponent } from '@brio/textarea.component';
import { audiences } from './template.fields';

/**
 * With nonNullable, a reset returns to the initial value instead of null. The three selects that
 * start without a choice therefore have to name null in their type.
 */
const requiredControl = <T>(value: T) => new FormControl<T>(value, { nonNullable: true, validators: notBlank });
/**
 * A function, because title and summary have the same rules but each need a control of their own;
 * a shared one would give both the same value.
 */
const titleControl = () =>
  new FormControl('', { nonNullable: true, validators: [notBlank, Validators.maxLength(MAX_SUMMARY_LENGTH)] });

/** Adds or edits a template for cases. */
@Component({
  selector: 'app-add-template-cm',
  imports: [
    BrioButtonComponent,
    BrioCheckboxComponent,
    BrioInputComponent,
    BrioPanelComponent,
    BrioSelectComponent,
    BrioTextareaComponent,
    ReactiveFormsModule,
  ],
  template: `
    <br-panel [heading]="template() ? 'Edit template' : 'Add template'" [busy]="busy()">
      <form id="template" class="flex flex-col gap-5" [formGroup]="form" (ngSubmit)="onSubmit()">
        <br-input
          formControlName="title"
          label="Title"
          [error]="{ required: 'Enter a title.', maxlength: 'Use at most ' + maxLength + ' characters.' }"
        />
        <br-select formControlName="visibleFor" label="For" [options]="audiences" />
        <br-input
          formControlName="summary"
          label="Summary of the case"
          [error]="{ required: 'Enter a summary.', maxlength: 'Use at most ' + maxLength + ' characters.' }"
        />
        <br-textarea
          formControlName="description"
          label="Description"
          rows="4"
          [error]="{ required: 'Enter a description.' }"
        />
        <div class="grid gap-5 sm:grid-cols-3">
          <br-select
            formControlName="status"
            label="Status"
            [options]="statuses"
            [error]="{ required: 'Choose one.' }"
          />
          <br-select
            formControlName="priority"
            label="Priority"
            [options]="priorities"
            [error]="{ required: 'Choose one.' }"
          />
          <br-select formControlName="type" label="Type" [options]="types" [error]="{ required: 'Choose one.' }" />
        </div>
        <br-select
          multiple
          remote
          formControlName="tags"
          label="Tags"
          placeholder="Search, or type a new one"
          [error]="{ required: 'Choose at least one.' }"
          [loading]="tags.loading()"
          [searchFailed]="tags.failed()"
          [options]="tags.options()"
          [compareWith]="tags.isSame"
          (searched)="tags.typed.set($event ?? '')"
        />
        <br-select
          multiple
          remote
          formControlName="assignees"
          label="Assignees"
          placeholder="Type a name"
          [error]="{ required: 'Choose who works on it.' }"
          [loading]="people.loading()"
          [searchFailed]="people.failed()"
          [options]="people.options()"
          [compareWith]="people.isSame"
          (searched)="people.typed.set($event ?? '')"
        />
        <br-checkbox
          formControlName="isPrivate"
          label="Cases created from it are private"
          hint="Clients still see the cases they raise."
        />
      </form>
      <br-button panelFooter variant="secondary" label="Cancel" [disabled]="busy()" (onClick)="close()" />
      <br-button
        panelFooter
        type="submit"
        form="template"
        [label]="template() ? 'Save template' : 'Add template'"
        [busy]="busy()"
      />
    </br-panel>
  `,
})
export class AddTemplateCmComponent implements OnInit {
  /** `undefined` for a new template. */
  readonly template = input<CaseTemplate>();

  private readonly panel = inject(DialogRef);
  private readonly cases = inject(CaseManagementService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private readonly saving = onceOnly();
  protected readonly busy = this.saving.busy;
  protected readonly maxLength = MAX_SUMMARY_LENGTH;
  protected readonly audiences = audiences;
  protected readonly statuses = TicketStatus;
  protected readonly priorities = CM_Priority;
  protected readonly types = TicketType;
  /**
   * Control names must equal the field names of CaseTemplate: patchValue fills them by name, and
   * the raw value becomes the body of the request. isPrivate has no validator, since unticked is a
   * valid answer.
   */
  protected readonly form = new FormGroup({
    title: titleControl(),
    summary: titleControl(),
    status: requiredControl<CaseTemplate['status'] | null>(null),
    priority: requiredControl<CaseTemplate['priority'] | null>(null),
    type: requiredControl<CaseTemplate['type'] | null>(null),
    visibleFor: requiredControl<CaseTemplate['visibleFor']>('all'),
    description: requiredControl(''),
    tags: requiredControl<CaseTag[]>([]),
    assignees: requiredControl<PersonStamp[]>([]),
    isPrivate: new FormControl(false, { nonNullable: true }),
  });
  /**
   * Must come after the form and before the pickers. The initial value covers the time until the
   * first change, and filling the form in ngOnInit counts as a change, so the tags and assignees
   * of an edited template arrive here too.
   */
  private readonly fields = toSignal(this.form.valueChanges, { initialValue: this.form.value });
  /**
   * Both pickers get a function instead of a list, so they see the selection as it is when they
   * ask. The type of valueChanges makes every field optional, hence the empty list as a fallback.
   */
  protected readonly tags = new TagPicker(() => this.fields().tags ?? []);
  protected readonly people = new PeoplePicker(() => this.fields().assignees ?? []);

  /**
   * The input has no value until after construction. A new template skips this and keeps the
   * defaults above.
   */
  ngOnInit(): void {
    const template = this.template();
    if (template) this.form.patchValue(template);
  }

  protected async onSubmit(): Promise<void> {
    const { isPrivate, ...fields } = this.form.getRawValue();
    // A second submit during a save ends here silently, before it can touch the loader or show a
    // warning.
    if (this.busy()) return;
    // A summary that is too long also makes the form invalid, so this check has to come first for
    // its own message to appear.
    if (fields.summary.length > MAX_SUMMARY_LENGTH)
      return this.toaster.warning('The summary should have 50 characters at most');
    if (this.form.invalid) return this.toaster.warning('Please fill mandatory fields');
    const template = this.template();
    // Each assignee is sent with the type 'admin', whatever type it had. For isPrivate, a ticked
    // box sends `true`, an unticked box on a private template sends `false`, and an unticked box
    // on a new or public template leaves the field out.
    const formValues = {
      ...fields,
      assignees: fields.assignees.map((user) => ({ ...user, type: 'admin' })),
      // Cases from a template are public by default, so `false` is only sent to change a private template.
      ...((isPrivate || template?.isPrivate) && { isPrivate }),
    } as Partial<CaseTemplate>;
    this.loader.setBusy();
    try {
      // Awaited here so that a rejection from either path reaches the catch below, which shows the
      // message and leaves the panel open.
      await (template ? this.updateTemplate(template, formValues) : this.add(formValues));
      this.toaster.success(template ? 'Template updated' : 'New template added');
      this.panel.close(true);
    } catch (failure) {
      this.toaster.error(messageOf(failure));
    } finally {
      this.loader.unsetBusy();
    }
  }

  protected close(): void {
    this.panel.close();
  }

  /**
   * There is no id to refer to yet, so the key is a fixed one, and `existing` looks up templates
   * by the title being added.
   */
  private add(template: Partial<CaseTemplate>): Promise<unknown> {
    return this.saving.run<unknown>({
      actionKey: ['case template'],
      send: () => this.cases.addTemplate(template),
      existing: () => fetchAllRows((_, rowRange) => this.cases.getTemplates({ ...rowRange, search: template.title })),
      sent: template,
    });
  }

  /** Tags and assignees are saved as whole lists, so the user's changes are merged with those colleagues have made since. */
  private updateTemplate(template: CaseTemplate, formValues: Partial<CaseTemplate>): Promise<unknown> {
    // People are matched by this reference, because the lists hold different objects for the same
    // person, and those from the form have had their type overwritten.
    const referenceOf = ({ clientReference }: PersonStamp) => clientReference;
    // Works out what to send against a given server version. It is a function because it is needed
    // twice, before sending and when testing whether the edit is already in place, each time with
    // a fresh read.
    const changesSince = (current: CaseTemplate): Partial<CaseTemplate> => {
      // The form values are laid over the opened template, so a field that the form leaves out,
      // such as an omitted isPrivate, counts as untouched by the user.
      const changes = mergeChangedFields(current, template, { ...template, ...formValues });
      // Without a change to the assignees there is nothing to merge, and the field stays out of
      // the request.
      if (!changes.assignees) return changes;
      // Suppose the template opened with X, the user added Y and a colleague added Z. Then
      // `theirs` is X and Z, `before` is X, and `after` is X and Y, which shows who added whom. A
      // missing list counts as empty.
      const [theirs, before, after] = [current, template, formValues].map(({ assignees = [] }) => assignees);
      return { ...changes, assignees: mergeListChanges(theirs, before, after, referenceOf) };
    };
    return this.saving.run<unknown, Partial<CaseTemplate>>({
      record: ['case template', template.id],
      // The result becomes the body passed to `send`. If the read finds no template, the opened
      // one takes its place, and the changes are those the user made to what was on screen.
      check: async () => changesSince((await this.cases.readTemplate(template)) ?? template),
      send: (body) => this.cases.editTemplate(template.id, body),
      // Applies the user's changes to the current server version and counts what would still
      // differ. If the user set a new priority and the server already has it, no keys remain and
      // the current template is the result. Any remaining key, or a template that is not found,
      // gives `undefined`.
      resultIfDoneByAnyone: async () => {
        const current = await this.cases.readTemplate(template);
        return current && !Object.keys(onlyChanges(current, { ...current, ...changesSince(current) })).length
          ? current
          : undefined;
      },
    });
  }
}

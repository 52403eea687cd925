/*
 * Shows a form in a panel and saves it as a new macro or as changes to the one passed in. The
 * optional input decides between the two throughout: it sets the heading and button, prefills the
 * form, and picks the request. Submitting validates first, then sends, then closes the panel with
 * `true` so that the opener knows to reload. On failure the panel stays open with what the user
 * typed.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, OnInit, inject, input } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';

import { notBlank } from '@app/core/forms/not.blank';
import { onlyChanges } from '@app/core/helpers/changes';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { fetchAllRows } from '@app/core/requests/responses';
import { messageOf } from '@app/core/requests/failure';
import { onceOnly } from '@app/core/requests/once.only';
import { MAX_SUMMARY_LENGTH, type Macro } from '@app/domain/cases/case';
import { CaseManagementService } from '@app/domain/cases/case-management.service';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioRadioComponent } from '@brio/radio.component';
import { BrioRadioGroupComponent } from '@brio/radio-group.component';
import { BrioTextareaComponent } from '@brio/textarea.component';
import { macroLabels } from '@app/domain/cases/operators/macros/macro.list';

/** Adds or edits a macro. */
@Component({
  selector: 'app-add-macro',
  imports: [
    BrioButtonComponent,
    BrioInputComponent,
    BrioPanelComponent,
    BrioRadioComponent,
    BrioRadioGroupComponent,
    BrioTextareaComponent,
    ReactiveFormsModule,
  ],
  template: `
    <br-panel [heading]="macro() ? 'Edit macro' : 'Add macro'" [busy]="busy()">
      <form id="macro" class="flex flex-col gap-5" [formGroup]="form" (ngSubmit)="onSubmit()">
        <br-input
          formControlName="title"
          label="Title"
          [error]="{ required: 'Enter a title.', maxlength: 'Use at most ' + maxLength + ' characters.' }"
        />
        <br-textarea formControlName="response" label="Text" rows="6" [error]="{ required: 'Enter the text.' }" />
        <br-radio-group inline formControlName="visibleFor" label="Label">
          @for (label of labels; track label.value) {
            <br-radio [value]="label.value" [label]="label.name" />
          }
        </br-radio-group>
      </form>
      <br-button panelFooter variant="secondary" label="Cancel" [disabled]="busy()" (onClick)="onCancel()" />
      <br-button
        panelFooter
        type="submit"
        form="macro"
        [label]="macro() ? 'Save macro' : 'Add macro'"
        [busy]="busy()"
      />
    </br-panel>
  `,
})
export class AddMacroComponent implements OnInit {
  /** `undefined` for a new macro. */
  readonly macro = input<Macro>();

  private readonly panel = inject(DialogRef);
  private readonly cases = inject(CaseManagementService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  /**
   * Wraps the whole submit, and its busy state drives the panel and both buttons. The next field
   * is separate and concerns just the creation of a macro.
   */
  private readonly saving = oneAtATime();
  private readonly adding = onceOnly();
  protected readonly busy = this.saving.busy;
  protected readonly maxLength = MAX_SUMMARY_LENGTH;
  protected readonly labels = macroLabels;
  /**
   * The control names must match the fields of a macro, because the form is filled and read by
   * name.
   */
  protected readonly form = new FormGroup({
    title: new FormControl('', {
      nonNullable: true,
      validators: [notBlank, Validators.maxLength(MAX_SUMMARY_LENGTH)],
    }),
    response: new FormControl('', { nonNullable: true, validators: notBlank }),
    visibleFor: new FormControl<Macro['visibleFor']>('all', { nonNullable: true, validators: notBlank }),
  });

  /**
   * Inputs are not set yet in the constructor, so the form is filled here. Fields of the macro
   * that have no control, such as its id, are ignored by patchValue. A new macro keeps the
   * defaults: two empty texts and the label 'all'.
   */
  ngOnInit(): void {
    const macro = this.macro();
    if (macro) this.form.patchValue(macro);
  }

  protected onSubmit(): Promise<void> {
    return this.saving.run(async () => {
      // Returns before the loader is set to busy, so there is nothing to undo for an invalid form.
      if (this.form.invalid) return this.toaster.warning('Please add mandatory fields');
      this.loader.setBusy();
      // Both are read once, before the request, so that the data sent and the message shown
      // afterwards belong to the same macro.
      const [macro, fields] = [this.macro(), this.form.getRawValue()];
      try {
        // The form values are laid over the full macro, so fields without a control are equal on
        // both sides. If just the title was edited, the title is the one difference. The await
        // keeps a rejected request inside this try block.
        await (macro
          ? this.cases.updateMacro(macro.id, onlyChanges(macro, { ...macro, ...fields }))
          : this.add(fields));
        this.toaster.success(macro ? 'Macro updated' : 'New Macro added');
        this.panel.close(true);
      } catch (failure) {
        this.toaster.error(messageOf(failure));
      } finally {
        // Runs after success and failure alike; otherwise a failed request would leave the loader
        // busy.
        this.loader.unsetBusy();
      }
    });
  }

  /**
   * A new macro has no id yet, so the key is the same for any new macro and `sent` carries its
   * content. `existing` looks up macros by the title being added.
   */
  private add(macro: Partial<Macro>): Promise<unknown> {
    // Searches under all labels, not just the one chosen in the form.
    const query = { search: macro.title, visibleFor: 'all' };
    return this.adding.run<unknown>({
      actionKey: ['macro'],
      sent: macro,
      // Both requests are passed as functions, so nothing is sent until `run` calls them.
      send: () => this.cases.addMacro(macro),
      existing: () => fetchAllRows((_, rowRange) => this.cases.getMacros({ ...rowRange, ...query })),
    });
  }

  protected onCancel(): void {
    this.panel.close();
  }
}

/*
 * Shows one case template in a panel, from which it can be deleted or handed over for editing.
 * Deletion first asks for confirmation with a code, then compares the template with its current
 * state, and only then sends the request. The panel closes with true after a deletion, which tells
 * the opener to reload its list; the other ways out pass no result.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, computed, inject, input, output } from '@angular/core';

import { ToasterService } from '@app/core/notices/toaster.service';
import { ConfirmationModalService } from '@app/core/panels/confirmation.modal.service';
import { onceOnly } from '@app/core/requests/once.only';
import { type Seen, ensureUnchanged } from '@app/core/requests/seen';
import type { CaseTemplate } from '@app/domain/cases/case';
import { CaseManagementService } from '@app/domain/cases/case-management.service';
import { type CaseFact, CaseFactsComponent } from '@app/domain/cases/operators/case-facts.component';
import { nameOf } from '@app/domain/cases/person.stamp';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { optionNameOf } from './template.fields';

@Component({
  selector: 'app-view-template',
  imports: [BrioButtonComponent, BrioPanelComponent, CaseFactsComponent],
  template: `
    <br-panel [heading]="template().title">
      @if (template().description; as text) {
        <p class="wrap-anywhere whitespace-pre-line">{{ text }}</p>
      }
      <app-case-facts [facts]="facts()" />
      <br-button
        panelFooter
        class="mr-auto"
        variant="quiet-danger"
        label="Delete template"
        (onClick)="deleteTemplate()"
      />
      <br-button panelFooter variant="secondary" label="Close" (onClick)="close()" />
      <br-button panelFooter icon="edit" label="Edit template" (onClick)="editTemplate()" />
    </br-panel>
  `,
})
export class ViewTemplateComponent {
  readonly template = input.required<CaseTemplate>();
  /** Asks the opener to show the form in place of this panel. */
  readonly edit = output<void>();

  private readonly panel = inject(DialogRef);
  private readonly cases = inject(CaseManagementService);
  private readonly confirmation = inject(ConfirmationModalService);
  private readonly toaster = inject(ToasterService);
  private readonly deleting = onceOnly();
  /**
   * Label and value pairs, computed again when the template input changes. The defaults stand in
   * for undefined, not for null. Tags named "A" and "B" become "A, B", and an unknown status
   * becomes "-".
   */
  protected readonly facts = computed((): CaseFact[] => {
    const { summary = '', status, priority, type, visibleFor, tags = [], assignees = [], isPrivate } = this.template();
    return [
      ['Summary', summary],
      ['Status', optionNameOf('status', status)],
      ['Priority', optionNameOf('priority', priority)],
      ['Type', optionNameOf('type', type)],
      ['For', optionNameOf('visibleFor', visibleFor)],
      ['Tags', tags.map(({ name }) => name).join(', ')],
      ['Assignees', assignees.map(nameOf).join(', ')],
      ['Private', isPrivate ? 'Yes' : 'No'],
    ];
  });

  protected editTemplate(): void {
    // The event goes out before the panel closes, since an Angular output can no longer emit once
    // its component is destroyed.
    this.edit.emit();
    this.close();
  }

  protected deleteTemplate(): void {
    this.confirmation.showWithCode({
      text: 'delete this template',
      summary: `“${this.template().title}” will be deleted for all colleagues.`,
      confirmLabel: 'Delete template',
      cancelLabel: 'Keep template',
      // The success notice and the closing come after the awaited deletion, so a failure skips
      // both and rejects the promise that the confirmation service got from this callback.
      callback: async (code) => {
        // The ID reaches the delete call as the Seen value that recheck returns. The last option
        // answers true if the template can no longer be read, and undefined rather than false if
        // it still exists, so an existing template doesn't count as deleted.
        await this.deleting.run<unknown, Seen<string>>({
          record: ['case template', this.template().id],
          check: () => this.recheck(),
          send: (id) => this.cases.deleteTemplate(id, code),
          resultIfDoneByAnyone: async () => !(await this.read()) || undefined,
        });
        this.toaster.success('Template deleted');
        this.panel.close(true);
      },
    });
  }

  private recheck(): Promise<Seen<string>> {
    const shown = this.template();
    return ensureUnchanged(shown.id, {
      recordLabel: 'template',
      shown,
      read: () => this.read(),
      // Only these three fields are compared, so a change of priority or tags alone doesn't count
      // as a change here.
      dependsOn: ({ title, summary, description }) => [title, summary, description],
      // Closing with true makes the opener reload, so that its rows are no longer those from
      // before the change.
      show: () => this.panel.close(true),
    });
  }

  private read(): Promise<CaseTemplate | undefined> {
    return this.cases.readTemplate(this.template());
  }

  protected close(): void {
    this.panel.close();
  }
}

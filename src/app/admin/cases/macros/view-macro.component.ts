/*
 * Shows one macro in a panel, from which it can be edited or deleted. Editing is left to the
 * opener through an event. Deleting runs from the confirmation to a recheck of the macro, then the
 * request, and ends by closing the panel with `true`, which makes the opener reload. Both the
 * recheck and the test for a macro that is already gone use the same lookup.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, inject, input, output } from '@angular/core';

import { ToasterService } from '@app/core/notices/toaster.service';
import { ConfirmationModalService } from '@app/core/panels/confirmation.modal.service';
import { onceOnly } from '@app/core/requests/once.only';
import { searchById } from '@app/core/lists/by.id';
import { type Seen, ensureUnchanged } from '@app/core/requests/seen';
import type { Macro } from '@app/domain/cases/case';
import { CaseManagementService } from '@app/domain/cases/case-management.service';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioPanelComponent } from '@brio/panel.component';

@Component({
  selector: 'app-view-macro',
  imports: [BrioButtonComponent, BrioPanelComponent],
  template: `
    <br-panel [heading]="macro().title">
      <span panelStatus class="br-badge br-badge-light">{{ macro().visibleFor.toUpperCase() }}</span>
      <p class="wrap-anywhere whitespace-pre-line">{{ macro().response }}</p>
      <br-button panelFooter class="mr-auto" variant="quiet-danger" label="Delete macro" (onClick)="deleteMacro()" />
      <br-button panelFooter variant="secondary" label="Close" (onClick)="close()" />
      <br-button panelFooter icon="edit" label="Edit macro" (onClick)="editMacro()" />
    </br-panel>
  `,
})
export class ViewMacroComponent {
  readonly macro = input.required<Macro>();
  /** Asks the opener to show the form in place of this panel. */
  readonly edit = output<void>();

  private readonly panel = inject(DialogRef);
  private readonly cases = inject(CaseManagementService);
  private readonly confirmation = inject(ConfirmationModalService);
  private readonly toaster = inject(ToasterService);
  private readonly deleting = onceOnly();

  protected editMacro(): void {
    // An output cannot emit once its component is destroyed, so the event must go out before the
    // panel closes.
    this.edit.emit();
    this.close();
  }

  protected deleteMacro(): void {
    this.confirmation.showWithCode({
      text: 'delete this macro',
      summary: `“${this.macro().title}” will be deleted for all colleagues.`,
      confirmLabel: 'Delete macro',
      cancelLabel: 'Keep macro',
      // Runs with the code from the confirmation, which is passed on with the delete request. The
      // success message and the closing come after the await, so a failed deletion skips both and
      // the panel stays open.
      callback: async (code) => {
        // The last option looks the macro up again: if it is no longer found, the result is
        // `true`, whoever deleted it. If it still exists, the result is `undefined`, meaning not
        // done.
        await this.deleting.run<unknown, Seen<string>>({
          record: ['macro', this.macro().id],
          check: () => this.recheck(),
          send: (id) => this.cases.deleteMacro(id, code),
          resultIfDoneByAnyone: async () => !(await this.read()) || undefined,
        });
        this.toaster.success('The macro was deleted');
        this.panel.close(true);
      },
    });
  }

  private recheck(): Promise<Seen<string>> {
    // The title and text on screen are what the comparison depends on; the label is not part of
    // it. To show the current state, the panel closes with `true`, so that the list behind it
    // reloads.
    const shown = this.macro();
    return ensureUnchanged(shown.id, {
      recordLabel: 'macro',
      shown,
      read: () => this.read(),
      dependsOn: ({ title, response }) => [title, response],
      show: () => this.panel.close(true),
    });
  }

  /**
   * getMacros takes a search text, not an id, so the title narrows the search and the id
   * identifies the macro. Searching under all labels still covers a macro whose label has changed.
   * Callers read `undefined` as "no longer there".
   */
  private read(): Promise<Macro | undefined> {
    const { id, title } = this.macro();
    return searchById(
      id,
      title,
      (search) => (_, rowRange) => this.cases.getMacros({ ...rowRange, visibleFor: 'all', search }),
    );
  }

  protected close(): void {
    this.panel.close();
  }
}

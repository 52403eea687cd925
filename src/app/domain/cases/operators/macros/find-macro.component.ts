/*
 * Shows the macros in a panel and closes it with the one that was picked. The component creates
 * the list, the table displays and drives it, and the table's selection ends the dialog.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, inject } from '@angular/core';

import type { Macro } from '@app/domain/cases/case';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioStateComponent } from '@brio/state.component';
import { MacroList } from './macro.list';
import { MacroTableComponent } from './macro-table.component';

/** The picker's result; `undefined` if no macro was chosen. */
export interface SelectedMacro {
  macro: Macro;
}

/** Panel for choosing a macro to insert into a message. */
@Component({
  selector: 'app-find-macro',
  imports: [BrioPanelComponent, BrioStateComponent, MacroTableComponent],
  template: `
    <br-panel flush heading="Insert a macro">
      <app-macro-table [list]="list" (selected)="selectedMacro($event)">
        <br-state whenEmpty icon="bolt" heading="No macros yet" text="Macros can be created under Cases, Macros." />
      </app-macro-table>
    </br-panel>
  `,
})
export class FindMacroComponent {
  private readonly panel = inject<DialogRef<SelectedMacro>>(DialogRef);
  /**
   * Must be created while the component is being constructed, because the constructor of
   * `MacroList` calls `inject`, which throws outside an injection context.
   */
  protected readonly list = new MacroList();

  protected selectedMacro(macro: Macro): void {
    this.panel.close({ macro });
  }
}

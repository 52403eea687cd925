/*
 * Lists macros with label pills and opens panels to view, add or edit one. The pills, the refresh
 * button and the table share one MacroList. Selecting a row opens the view panel, whose edit event
 * leads to the same form that the add buttons open. Every panel opened here goes through
 * reloadAfter, so the list loads again once a panel closes with a change.
 */
import { Component, inject } from '@angular/core';

import { TitleService } from '@app/core/pages/title.service';
import type { Macro } from '@app/domain/cases/case';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { lazy } from '@brio/lazy';
import { type PanelHandle, PanelService } from '@brio/panel.service';
import { BrioPillsComponent } from '@brio/pills.component';
import { BrioStateComponent } from '@brio/state.component';
import { MacroList, macroLabels } from '@app/domain/cases/operators/macros/macro.list';
import { MacroTableComponent } from '@app/domain/cases/operators/macros/macro-table.component';

/** The macros: texts that operators can insert into their messages. */
@Component({
  selector: 'app-macros',
  imports: [BrioButtonComponent, BrioIconButtonComponent, BrioPillsComponent, BrioStateComponent, MacroTableComponent],
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  template: `
    <app-macro-table [list]="list" (selected)="selectMacro($event)">
      <br-pills
        class="mr-auto"
        label="Label"
        [options]="labels"
        [value]="list.activeLabel()"
        (onChange)="list.onActivate($event.value)"
      />
      <br-icon-button label="Refresh" icon="refresh" (onClick)="list.load()" />
      <div class="br-next shrink-0">
        <br-button icon="add" label="Add macro" (onClick)="addMacro()" />
      </div>
      <br-state
        whenEmpty
        icon="bolt"
        heading="No macros yet"
        text="A macro is text that you write once, and add to your messages with one click."
      >
        <br-button variant="secondary" icon="add" label="Add macro" (onClick)="addMacro()" />
      </br-state>
    </app-macro-table>
  `,
})
export class MacrosComponent {
  private readonly panels = inject(PanelService);
  protected readonly list = new MacroList();
  protected readonly labels = macroLabels;

  constructor() {
    inject(TitleService).setDashboardHeader('Macros');
  }

  /**
   * The add buttons call this without a macro, which gives an empty form; the view panel's edit
   * event passes the macro to change.
   */
  protected addMacro(macro?: Macro): void {
    // The import sits inside a function, so the form's code is not requested until the panel
    // service calls it.
    const load = () => lazy(import('./add-macro.component')).then((m) => m.AddMacroComponent);
    this.reloadAfter(this.panels.open(load, { inputs: { macro } }));
  }

  /**
   * Editing involves two panels with a subscription each. The view panel closes without a result
   * and causes no reload, while the form opened by addMacro reports its own changes.
   */
  protected selectMacro(macro: Macro): void {
    const load = () => lazy(import('./view-macro.component')).then((m) => m.ViewMacroComponent);
    this.reloadAfter(this.panels.open(load, { inputs: { macro }, outputs: { edit: () => this.addMacro(macro) } }));
  }

  /** Panels close with `true` if something was changed. */
  private reloadAfter(panel: PanelHandle<unknown>): void {
    // Cancelling closes a panel without a value, which counts as unchanged.
    panel.closed.subscribe((isChanged) => void (isChanged && this.list.load()));
  }
}

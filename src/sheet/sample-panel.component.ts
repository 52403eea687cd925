/*
 * A sample side panel that fills the frame's slots for tools, bar, body and footer with a menu, a
 * stepper, two fields and buttons. The menu and the footer share the same two actions: closing
 * this panel through its dialog reference, or opening a further one through the panel service.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, inject } from '@angular/core';

import { BrioButtonComponent } from '@brio/button.component';
import { BrioButtonDirective } from '@brio/button.directive';
import { BrioIconComponent } from '@brio/icon.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioMenuComponent, BrioMenuEntry } from '@brio/menu.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { PanelService } from '@brio/panel.service';
import { BrioSelectComponent } from '@brio/select.component';
import { BrioStep, BrioStepperComponent } from '@brio/stepper.component';
import { BrioTooltipDirective } from '@brio/tooltip.directive';

@Component({
  imports: [
    BrioButtonComponent,
    BrioButtonDirective,
    BrioIconComponent,
    BrioMenuComponent,
    BrioTooltipDirective,
    BrioInputComponent,
    BrioPanelComponent,
    BrioSelectComponent,
    BrioStepperComponent,
  ],
  template: `
    <br-panel heading="Add recipient">
      <button type="button" panelTools brButton variant="icon" brTooltip="More" [brMenu]="actions">
        <br-icon name="more_vert" />
      </button>
      <br-stepper panelBar [steps]="steps" />
      <br-select label="Country of the bank" [options]="countries" value="DE" />
      <br-input label="IBAN" value="DE89 3704 0044 0532 0130 00" hint="Rheinufer Bank, Cologne" />
      <ng-container panelFooter>
        <button type="button" class="br-link mr-auto" (click)="openAnother()">Use a saved one</button>
        <br-button variant="secondary" label="Cancel" (onClick)="panel.close()" />
        <br-button label="Add recipient" (onClick)="panel.close()" />
      </ng-container>
    </br-panel>
  `,
})
export class SamplePanelComponent {
  /**
   * One step is completed, one is active and two carry neither flag, so the stepper shows each of
   * these states.
   */
  protected readonly steps: BrioStep[] = [
    { id: 1, title: 'Amount', completed: true },
    { id: 2, title: 'Recipient', active: true },
    { id: 3, title: 'Funding' },
    { id: 4, title: 'Confirm' },
  ];
  /**
   * The select in the template starts with `DE`, which has to match a `value` in this list.
   */
  protected readonly countries = [
    { name: 'Germany', value: 'DE' },
    { name: 'Poland', value: 'PL' },
  ];
  /**
   * The arrow functions read `this.panel` only when an entry is chosen. That's why they can refer
   * to a field that is initialised further down.
   */
  protected readonly actions: BrioMenuEntry[] = [
    { title: 'Start again', icon: 'refresh', action: () => this.panel.close() },
    { title: 'Use a saved one', action: () => this.openAnother() },
  ];
  protected readonly panel = inject(DialogRef);
  private readonly panels = inject(PanelService);

  protected openAnother(): void {
    // Opens the same component again on top, at size `xs`, and doesn't close the current panel, so
    // panels can stack to any depth. The class is already in memory; the async function merely
    // gives it the promise form of a loader.
    this.panels.open(async () => SamplePanelComponent, { size: 'xs' });
  }
}

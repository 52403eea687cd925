import { DialogRef } from '@angular/cdk/dialog';
import { Component, inject } from '@angular/core';

import { BrioButtonComponent } from '@brio/button.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { PanelService } from '@brio/panel.service';

@Component({
  imports: [BrioButtonComponent, BrioInputComponent, BrioPanelComponent],
  template: `
    <br-panel heading="Add recipient">
      <br-input label="Name" value="Rheinufer Handel" />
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
  protected readonly panel = inject(DialogRef);
  private readonly panels = inject(PanelService);

  protected openAnother(): void {
    this.panels.open(async () => SamplePanelComponent, { size: 'xs' });
  }
}

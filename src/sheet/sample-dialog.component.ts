/*
 * A small dialog with one text field, which closes itself through the dialog reference and hands a
 * text back to its opener.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, inject } from '@angular/core';

import { BrioButtonComponent } from '@brio/button.component';
import { BrioDialogComponent } from '@brio/dialog.component';
import { BrioInputComponent } from '@brio/input.component';

@Component({
  imports: [BrioButtonComponent, BrioDialogComponent, BrioInputComponent],
  template: `
    <br-dialog heading="Name this wallet">
      <br-input label="Name" hint="Only your team sees it." value="Tax reserve" />
      <ng-container dialogFooter>
        <br-button variant="secondary" label="Cancel" (onClick)="dialog.close()" />
        <br-button label="Save name" (onClick)="dialog.close('Tax reserve')" />
      </ng-container>
    </br-dialog>
  `,
})
export class SampleDialogComponent {
  /**
   * The type parameter is the type of the result: Save closes with a fixed string, while Cancel
   * passes nothing, so the opener gets undefined.
   */
  protected readonly dialog = inject<DialogRef<string>>(DialogRef);
}

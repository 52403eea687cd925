/*
 * Names the recipient in a dialog and closes it with the user's choice, 'edit' or 'continue'. It
 * changes nothing itself, so whoever opens it has to act on the result.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, inject, input } from '@angular/core';

import { BrioButtonComponent } from '@brio/button.component';
import { BrioDialogComponent } from '@brio/dialog.component';

/** Asks what to do about a recipient without an email address. */
@Component({
  selector: 'app-missing-email',
  imports: [BrioButtonComponent, BrioDialogComponent],
  template: `
    <br-dialog heading="No email address">
      <p class="text-ink-soft">
        We have no email address for {{ recipient() }}, so we cannot tell them that money is on its way.
      </p>
      <ng-container dialogFooter>
        <br-button variant="secondary" label="Add email address" (onClick)="dialog.close('edit')" />
        <br-button label="Continue without" (onClick)="dialog.close('continue')" />
      </ng-container>
    </br-dialog>
  `,
})
export class MissingEmailComponent {
  readonly recipient = input.required<string>();
  /**
   * A CDK dialog that is dismissed without a choice closes with undefined, so the opener has to
   * handle that besides these two results.
   */
  protected readonly dialog = inject<DialogRef<'edit' | 'continue'>>(DialogRef);
}

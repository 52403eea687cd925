/*
 * Asks for one name in a small form and hands the typed text to the `save` function supplied by
 * the opener. The dialog closes only when that function resolves to true; otherwise it stays open
 * with the text still in place for another try.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, inject, input, linkedSignal } from '@angular/core';
import { FormsModule, type NgForm } from '@angular/forms';

import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioDialogComponent } from '@brio/dialog.component';
import { BrioInputComponent } from '@brio/input.component';

/** Asks for another name that the client uses in payments. */
@Component({
  selector: 'app-alt-name-dialog',
  imports: [BrioButtonComponent, BrioDialogComponent, BrioInputComponent, FormsModule],
  template: `
    <form #form="ngForm" novalidate (ngSubmit)="submit(form)">
      <br-dialog [heading]="name() ? 'Change name' : 'Add name'" [busy]="saving.busy()">
        <br-input
          required
          name="name"
          label="Alternative name"
          [error]="{ required: 'Please enter an Alt Name' }"
          [(ngModel)]="typed"
        />
        <ng-container dialogFooter>
          <br-button variant="secondary" label="Cancel" [disabled]="saving.busy()" (onClick)="dialog.close()" />
          <br-button type="submit" [label]="name() ? 'Save name' : 'Add name'" [busy]="saving.busy()" />
        </ng-container>
      </br-dialog>
    </form>
  `,
})
export class AltNameDialogComponent {
  /** The name to change; empty to add one. */
  readonly name = input('');
  /** Returns whether the name was saved. */
  readonly save = input.required<(name: string) => Promise<boolean>>();

  protected readonly dialog = inject(DialogRef);
  protected readonly saving = oneAtATime();
  /**
   * A writable copy of the input: typing changes only this signal, and a new value of `name`
   * replaces what was typed.
   */
  protected readonly typed = linkedSignal(() => this.name());

  protected async submit({ valid }: NgForm): Promise<void> {
    // `novalidate` turns off the browser's own check, so an empty required field has to be stopped
    // here.
    if (!valid) return;
    await this.saving.run(async () => {
      if (await this.save()(this.typed())) this.dialog.close();
    });
  }
}

import { DialogRef } from '@angular/cdk/dialog';
import { Directive, inject, input, output } from '@angular/core';
import type { FormControl } from '@angular/forms';

/**
 * What the drawers for changing the email address or mobile number of a registration share. They only emit the new value: the
 * opener saves it, shows any `problem` and closes the drawer.
 */
@Directive()
export abstract class EditDrawer {
  readonly busy = input(false);
  readonly problem = input('');
  /** The country of the business, which preselects the dial code of a phone number. */
  readonly country = input<string>();
  readonly onEdit = output<string>();

  protected abstract readonly field: FormControl<string>;
  private readonly dialog = inject(DialogRef);

  protected onSubmit(): void {
    this.field.markAsTouched();
    if (this.field.valid && !this.busy()) this.onEdit.emit(this.field.value);
  }

  protected handleCancel(): void {
    this.dialog.close();
  }
}

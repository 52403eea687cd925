import { DialogRef } from '@angular/cdk/dialog';
import { Directive, inject, input, output } from '@angular/core';
import type { FormControl } from '@angular/forms';

/**
 * What the drawers share that take another address or number for a one-time code. They only hand it over: who has
 * opened them stores it, tells of a `problem`, and closes them.
 */
@Directive()
export abstract class EditDrawer {
  readonly busy = input(false);
  readonly problem = input('');
  /** In which the business registers: a telephone number begins there. */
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

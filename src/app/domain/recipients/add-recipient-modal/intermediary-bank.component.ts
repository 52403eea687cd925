/*
 * Shows the fields of an intermediary bank and fills in its name and address from the country and
 * routing number. The form arrives as an input, which can't be read during construction, so
 * `typed` starts empty and `ngOnInit` fills it. After that, form changes copy the raw values into
 * `typed`, from which `bankLookUp` derives the code to search for. Details of a bank that is found
 * are patched into the same form.
 */
import { Component, DestroyRef, OnInit, inject, input, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ReactiveFormsModule } from '@angular/forms';

import type { Values } from '@app/core/forms/auto.fill';
import { BrioInputComponent } from '@brio/input.component';
import { BrioOption, BrioSelectComponent } from '@brio/select.component';
import { bankLookUp } from './bank.look.up';
import { type IntermediaryForm, definedFields } from './recipient.form';

/** The bank that passes payments on to the recipient's bank. */
@Component({
  selector: 'app-intermediary-bank',
  imports: [BrioInputComponent, BrioSelectComponent, ReactiveFormsModule],
  host: { class: 'grid gap-5 sm:grid-cols-2' },
  template: `
    <ng-container [formGroup]="form()">
      <br-select label="Country of this bank" formControlName="ffcBeneficiaryCountryCode" [options]="countries()" />
      <br-input
        label="Routing number"
        formControlName="ffcRoutingNumber"
        autocomplete="off"
        [busy]="bank.busy()"
        [error]="bank.error()"
      />
      <br-input label="Name of this bank" formControlName="ffcBankName" autocomplete="off" />
      <br-input label="Address of this bank" formControlName="ffcBankAddress" autocomplete="off" />
      <br-input label="Account number at this bank" formControlName="ffcAccountNumber" autocomplete="off" />
    </ng-container>
  `,
})
export class IntermediaryBankComponent implements OnInit {
  readonly form = input.required<IntermediaryForm>();
  readonly countries = input.required<readonly BrioOption[]>();
  /** The country of the recipient's bank, which is also the default for this one. */
  readonly countryCode = input<string>();

  private readonly destroyRef = inject(DestroyRef);
  private readonly typed = signal<IntermediaryForm['value']>({});
  readonly bank = bankLookUp({
    code: () => {
      const { ffcBeneficiaryCountryCode: countryCode = '', ffcRoutingNumber: nationalId } = this.typed();
      // A routing number is enough to search: without a country, the code has an empty string for
      // it.
      return nationalId ? { countryCode, nationalId } : undefined;
    },
    toValues: ({ bankName: ffcBankName, beneficiaryAddress: ffcBankAddress }) =>
      definedFields({ ffcBankName, ffcBankAddress }),
    // A function, because `savedValues` only gets its content in `ngOnInit`, long after this call.
    saved: () => this.savedValues,
    read: () => this.form().getRawValue(),
    write: (values) => this.form().patchValue(values),
  });
  private savedValues: Values = {};

  ngOnInit(): void {
    const form = this.form();
    const { ffcBeneficiaryCountryCode: country, ffcBankName, ffcBankAddress } = form.controls;
    // A saved country stays. The default has to be set before `typed` is filled below, as nothing
    // is subscribed to the form yet.
    if (!country.value) country.setValue(this.countryCode() ?? '');
    this.savedValues = { ffcBankName: ffcBankName.value, ffcBankAddress: ffcBankAddress.value };
    this.typed.set(form.getRawValue());
    // The raw value also contains disabled controls, which the emitted value leaves out.
    form.valueChanges.pipe(takeUntilDestroyed(this.destroyRef)).subscribe(() => this.typed.set(form.getRawValue()));
  }
}

import { Component, OnInit, input } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';

import { BrioInputComponent } from '@brio/input.component';
import { BrioOption, BrioSelectComponent } from '@brio/select.component';
import { bankLookUp } from './bank.look.up';
import { type IntermediaryForm, known } from './recipient.form';

/** The bank that passes payments on to the recipient's. */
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
      <br-input label="Account number there" formControlName="ffcAccountNumber" autocomplete="off" />
    </ng-container>
  `,
})
export class IntermediaryBankComponent implements OnInit {
  readonly form = input.required<IntermediaryForm>();
  readonly countries = input.required<readonly BrioOption[]>();
  /** Where the recipient's bank is: as a rule, so is this one. */
  readonly countryCode = input<string>();

  protected readonly bank = bankLookUp(({ bankName: ffcBankName, beneficiaryAddress: ffcBankAddress }) =>
    this.form().patchValue(known({ ffcBankName, ffcBankAddress })),
  );

  ngOnInit(): void {
    const { ffcBeneficiaryCountryCode: country, ffcRoutingNumber: code } = this.form().controls;
    if (!country.value) country.setValue(this.countryCode() ?? '');
    this.bank.follow(code.valueChanges, () =>
      code.value ? { countryCode: country.value, nationalId: code.value } : undefined,
    );
  }
}

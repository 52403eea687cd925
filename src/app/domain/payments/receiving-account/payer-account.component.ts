/*
 * Provides the controls for the payer's account and the inputs that show them. A host puts
 * `payerFields()` into its own form group and places the component inside that form; the inputs
 * find their controls by name through the surrounding `FormGroupDirective`. The names in the
 * template and in `payerFields` therefore have to match.
 */
import { Component, inject } from '@angular/core';
import { ControlContainer, FormControl, FormGroupDirective, ReactiveFormsModule } from '@angular/forms';

import { notBlank } from '@app/core/forms/not.blank';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { validIban } from '@app/domain/recipients/iban';
import { BrioInputComponent } from '@brio/input.component';

/**
 * Exported so that inputs which a host adds as content can show the same text.
 */
export const payerErrors = { required: 'This is needed to match the payment.' };
/**
 * A function, so that each form gets controls of its own and shares no values with another.
 * `nonNullable` makes a reset return to the empty string instead of `null`.
 */
export const requiredControl = () => new FormControl('', { nonNullable: true, validators: notBlank });

/** The form fields for the account that a bank transfer comes from. */
export const payerFields = () => ({
  representativeName: requiredControl(),
  accountNumber: new FormControl('', { nonNullable: true, validators: [notBlank, validIban()] }),
  bankName: requiredControl(),
  transactionID: new FormControl('', { nonNullable: true }),
});

/** The inputs for `payerFields`, to be used inside their form. More inputs can be added as content. */
@Component({
  selector: 'v-payer-account',
  imports: [BrioInputComponent, ReactiveFormsModule],
  viewProviders: [{ provide: ControlContainer, useExisting: FormGroupDirective }],
  host: { class: 'flex flex-col gap-5 border-t border-line pt-5' },
  template: `
    <h3 class="font-bold">{{ isOperator ? "The client's account" : 'Your account' }}</h3>
    <br-input formControlName="representativeName" label="Account holder" [error]="errors" />
    <br-input formControlName="accountNumber" label="Account number or IBAN" [error]="errors" />
    <br-input formControlName="bankName" label="Bank" [error]="errors" />
    <ng-content />
    <br-input
      formControlName="transactionID"
      [label]="'Transaction ID of ' + (isOperator ? 'the' : 'your') + ' bank'"
      optional
    />
  `,
})
export class PayerAccountComponent {
  protected readonly errors = payerErrors;
  /** Operators record what a client has paid. */
  protected readonly isOperator = inject(AuthenticatorService).isAdmin();
}

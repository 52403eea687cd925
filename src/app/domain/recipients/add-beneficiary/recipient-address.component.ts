/*
 * Shows the address controls of the beneficiary form in a grid. The parent owns the form group and
 * passes it in, so typed values and errors live in the parent's form and nothing has to be sent
 * back. The inputs only affect how the fields look and which countries are offered; the group's
 * validators decide what is valid.
 */
import { Component, booleanAttribute, input } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';

import { BrioInputComponent } from '@brio/input.component';
import { BrioOption, BrioSelectComponent } from '@brio/select.component';
import type { BeneficiaryForm } from './beneficiary.form';

/** The recipient's address, which some payments require. */
@Component({
  selector: 'app-recipient-address',
  imports: [BrioInputComponent, BrioSelectComponent, ReactiveFormsModule],
  host: { class: 'grid gap-5 sm:grid-cols-2' },
  template: `
    <ng-container [formGroup]="form()">
      <br-input
        class="sm:col-span-2"
        label="Street"
        formControlName="beneficiaryAddress"
        autocomplete="off"
        [optional]="!required()"
        [error]="{ required: 'Enter the street and number.', pattern }"
      />
      <br-input
        optional
        class="sm:col-span-2"
        label="Second line"
        formControlName="beneficiaryAddressSecondary"
        autocomplete="off"
        [error]="{ pattern }"
      />
      <br-input
        label="City"
        formControlName="beneficiaryCity"
        autocomplete="off"
        [optional]="!required()"
        [error]="{ required: 'Enter the city.' }"
      />
      <br-input
        label="Postcode"
        formControlName="beneficiaryPostcode"
        autocomplete="off"
        [optional]="!required()"
        [error]="{ required: 'Enter the postcode.' }"
      />
      <br-input
        label="State or province"
        formControlName="beneficiaryStateOrProvince"
        autocomplete="off"
        [optional]="!required()"
        [error]="{ required: 'Enter the state or province.' }"
      />
      <br-select
        label="Country"
        placeholder="Choose a country"
        formControlName="beneficiaryCountryCode"
        [options]="countries()"
        [optional]="!required()"
        [error]="{ required: 'Choose the country.' }"
      />
    </ng-container>
  `,
})
export class RecipientAddressComponent {
  readonly form = input.required<BeneficiaryForm['controls']['address']>();
  readonly countries = input.required<readonly BrioOption[]>();
  /**
   * Only marks the fields as optional or not. It has to agree with the needsAddress function given
   * to beneficiaryForm, or an empty field would look optional and still be refused. A bare
   * attribute without a value counts as true.
   */
  readonly required = input(false, { transform: booleanAttribute });

  /**
   * Describes the pattern of addressLine in beneficiaryForm, so both have to change together.
   * "Flat 2, 12 Corn Exchange" passes, while "2/12 Corn Exchange" fails because of the slash.
   */
  protected readonly pattern = 'Use up to 35 letters, digits, commas and spaces.';
}

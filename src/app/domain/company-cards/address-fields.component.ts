/*
 * Builds a reactive form for a postal address and shows its fields. A parent calls `addressForm`,
 * keeps the group and hands it to the component, whose inputs bind to the controls by name. Values
 * and validity therefore live in the parent's group, and the component holds no state of its own.
 */
import { Component, input } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule } from '@angular/forms';

import { CountrySelectorComponent } from '@app/core/forms/country-selector.component';
import { notBlank } from '@app/core/forms/not.blank';
import { BrioInputComponent } from '@brio/input.component';

/**
 * Has the same keys as the form's controls, so a value of this type can fill the whole form.
 * Importers share this one object, so copy it before changing a field.
 */
export const emptyAddress = { addressLine1: '', addressLine2: '', city: '', state: '', zipcode: '', country: '' };
export type CardPostalAddress = typeof emptyAddress;

/** Creates the form for a postal address. */
export function addressForm() {
  // A non-nullable control goes back to its initial text on reset instead of `null`, which keeps
  // the value's type a plain string.
  const requiredField = () => new FormControl('', { nonNullable: true, validators: notBlank });
  const optionalField = () => new FormControl('', { nonNullable: true });
  return new FormGroup({
    addressLine1: requiredField(),
    addressLine2: optionalField(),
    city: requiredField(),
    state: optionalField(),
    zipcode: requiredField(),
    country: requiredField(),
  });
}
export type AddressForm = ReturnType<typeof addressForm>;

@Component({
  selector: 'app-address-fields',
  imports: [BrioInputComponent, CountrySelectorComponent, ReactiveFormsModule],
  host: { class: 'block' },
  template: `
    <div class="grid gap-5 sm:grid-cols-2" [formGroup]="form()">
      <br-input
        class="sm:col-span-2"
        formControlName="addressLine1"
        label="Street and number"
        [error]="{ required: 'Enter the street and number.' }"
      />
      <br-input class="sm:col-span-2" optional formControlName="addressLine2" label="Second line" />
      <br-input formControlName="city" label="City" [error]="{ required: 'Enter the city.' }" />
      <br-input formControlName="zipcode" label="Postcode" [error]="{ required: 'Enter the postcode.' }" />
      <br-input optional formControlName="state" label="State or county" />
      <v-country-selector formControlName="country" label="Country" [error]="{ required: 'Choose the country.' }" />
    </div>
  `,
})
export class AddressFieldsComponent {
  /**
   * Renaming a control in `addressForm` also means renaming its `formControlName` in the template,
   * where the names are plain text.
   */
  readonly form = input.required<AddressForm>();
}

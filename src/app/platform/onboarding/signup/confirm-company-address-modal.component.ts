/*
 * Shows a company's registered address in an editable form, adds a second form if it operates
 * elsewhere, and emits both addresses when they are valid. Each input address becomes one form,
 * and `operatesElsewhere` decides whether the second is shown, validated and used. Both the input
 * and the output hold the registered address first and the operating one second, so positions
 * matter throughout. Closing the panel in another way emits nothing from here.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, OnInit, inject, input, output, signal } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule } from '@angular/forms';

import { CountrySelectorComponent } from '@app/core/forms/country-selector.component';
import { notBlank } from '@app/core/forms/not.blank';
import { Utils } from '@app/core/helpers/utils';
import type { Address } from '@app/core/session/address';
import type { RegistryCompany } from '@app/domain/onboarding/onboarding.service';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioCheckboxComponent } from '@brio/checkbox.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPanelComponent } from '@brio/panel.component';

/**
 * The defaults replace `undefined` but not `null`. The address type has no control, so it plays no
 * part in comparing two forms, and `confirm` has to add it again.
 */
const formOf = ({ addressLine1 = '', addressLine2 = '', city = '', state = '', zipcode = '', country = '' }: Address) =>
  new FormGroup({
    addressLine1: new FormControl(addressLine1, { nonNullable: true, validators: notBlank }),
    addressLine2: new FormControl(addressLine2, { nonNullable: true }),
    city: new FormControl(city, { nonNullable: true, validators: notBlank }),
    state: new FormControl(state, { nonNullable: true }),
    zipcode: new FormControl(zipcode, { nonNullable: true, validators: notBlank }),
    country: new FormControl(country, { nonNullable: true, validators: notBlank }),
  });

/** Asks the client to confirm the address from the register, and for the operating address if that's different. */
@Component({
  selector: 'v-confirm-company-address-modal',
  imports: [
    BrioButtonComponent,
    BrioCheckboxComponent,
    BrioInputComponent,
    BrioPanelComponent,
    CountrySelectorComponent,
    ReactiveFormsModule,
  ],
  template: `
    <form (submit)="$event.preventDefault(); confirm()">
      <br-panel inSteps heading="Confirm the address" [done]="isConfirmed()">
        <p>
          <b>{{ company().name }}</b>
          <span class="block text-sm text-ink-soft">{{ company().identificationNumber }}</span>
        </p>
        @for (form of shownForms(); track form) {
          <fieldset class="flex flex-col gap-5" [formGroup]="form">
            <legend class="mb-4 text-lg font-bold">{{ $first ? 'Registered address' : 'Where it operates' }}</legend>
            <br-input label="Address" formControlName="addressLine1" required />
            <br-input label="Second line" formControlName="addressLine2" optional />
            <div class="grid gap-5 sm:grid-cols-2">
              <br-input label="City" formControlName="city" required />
              <br-input label="Postcode" formControlName="zipcode" required />
            </div>
            <br-input label="State or region" formControlName="state" optional />
            <v-country-selector label="Country" formControlName="country" required />
          </fieldset>
          @if ($first) {
            <br-checkbox label="It operates from another address" [(checked)]="operatesElsewhere" />
          }
        }
        <br-button panelFooter type="submit" label="Confirm address" />
      </br-panel>
    </form>
  `,
})
export class ConfirmCompanyAddressModalComponent implements OnInit {
  readonly company = input.required<RegistryCompany>();
  /** The registered address, then the operating one. */
  readonly companyAddress = input.required<Address[]>();
  readonly confirmAddress = output<Address[]>();

  protected readonly operatesElsewhere = signal(false);
  protected readonly isConfirmed = signal(false);
  /**
   * Filled in `ngOnInit`, as required inputs can't be read while the component is being
   * constructed.
   */
  private forms: ReturnType<typeof formOf>[] = [];
  private readonly panel = inject(DialogRef);

  ngOnInit(): void {
    this.forms = this.companyAddress().map(formOf);
    const [registered, operating] = this.forms.map((form) => form.getRawValue());
    // Two equal addresses start with the checkbox off and one form shown. Leeds and Derby,
    // confirmed earlier, start with it on, so the operating address is visible again.
    this.operatesElsewhere.set(!Utils.areObjectsEqual(registered, operating));
  }

  protected shownForms() {
    // Unticking the checkbox hides the second form but keeps its values, so they return if it is
    // ticked again.
    return this.operatesElsewhere() ? this.forms : this.forms.slice(0, 1);
  }

  protected confirm(): void {
    const forms = this.shownForms();
    // Touches fields the client never visited, so that their errors can show as well.
    forms.forEach((form) => form.markAllAsTouched());
    // Checks the shown forms alone: a blank city in the hidden operating form must not block the
    // confirmation.
    if (forms.some(({ invalid }) => invalid)) return;
    this.isConfirmed.set(true);
    // Goes through the input addresses, not the forms, so two addresses come out even if one form
    // is shown. In that case `forms[1]` is undefined and the registered values are used for both:
    // York alone gives York twice, each with its own type.
    this.confirmAddress.emit(
      this.companyAddress().map(({ type }, index) => ({ ...(forms[index] ?? forms[0]).getRawValue(), type })),
    );
    // Follows the emit, because the opener reads its selection again when the panel closes.
    this.panel.close();
  }
}
